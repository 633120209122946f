import { OfflineStatus } from '../../core/enums';
import type { StoredOfflineSale } from '../../core/records/offline-sale.model';
import type { Settings } from '../../core/session/settings';
import type { Agent } from './agent';
import { listPart } from './database-operations';
import { listOf } from './replies.rules';

const OFFLINE_SWITCH = 'config_offline/OFFLINE_STATUS';

/**
 * While the stations of a location work by themselves, it still names the one that was their master. That one may go on
 * selling offline, and it alone sends what it has made.
 */
export const formerMasterOperations = (agent: Agent, settings: Settings) => ({
  hasFormerMaster: async (): Promise<boolean> =>
    !settings.locationPosUseMultiStation &&
    settings.locationPosMasterStationIp !== '' &&
    !(await agent.master.isNamedMaster()),

  sellsFormerMasterOffline: async (): Promise<boolean> =>
    (await agent.get<{ value?: string } | null>('named', OFFLINE_SWITCH))?.value === OfflineStatus.on,
  haveFormerMasterSellOffline: (isOffline: boolean) =>
    agent.post('named', `${OFFLINE_SWITCH}/update/`, {
      value: isOffline ? OfflineStatus.on : OfflineStatus.off,
    }),
  /** Those that wait there for the cloud service. */
  documentsOfFormerMaster: async (): Promise<StoredOfflineSale[]> =>
    listOf(
      await agent.get('named', 'offline_sales/', {
        key: settings.syncSalesKey,
        synced: false,
        ...listPart(),
      }),
    ),
});
