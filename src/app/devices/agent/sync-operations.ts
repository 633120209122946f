import type { SyncActionType } from '../../core/enums';
import type { StoredSyncRecord, SyncDataRecord } from '../../core/records/sync-record.model';
import type { Settings } from '../../core/session/settings';
import type { Agent } from './agent';

/** What the master station's agent keeps until the cloud service gets it. */
export const syncOperations = (agent: Agent, settings: Settings) => {
  const ofRun = (step: string) => `db_sync/${encodeURIComponent(settings.syncKey)}/${step}/`;
  return {
    syncAdd: (records: readonly SyncDataRecord[]) => agent.post('master', 'db_sync/add/', records),
    /** Whether the agent can keep anything. */
    syncStatus: async (): Promise<boolean> =>
      !!(await agent.get<{ status?: unknown } | null>('master', 'db_sync/status/'))?.status,
    /** The oldest first. */
    syncList: async (
      filters: { synced?: boolean; type?: SyncActionType },
      limit = 999,
    ): Promise<StoredSyncRecord[]> => {
      const query = {
        key: settings.syncKey,
        ...filters,
        limit,
        offset: 0,
        order: 'id',
        order_direction: 'ASC',
      };
      return (await agent.get<StoredSyncRecord[] | null>('master', 'db_sync/', query)) ?? [];
    },
    syncDelete: (guid: string) => agent.post('master', `db_sync/${encodeURIComponent(guid)}/delete/`),

    /** A run gives the records to send; its end tells the agent what became of them. */
    syncStart: () => agent.post<StoredSyncRecord[]>('master', ofRun('start')),
    syncOnSuccess: () => agent.post('master', ofRun('on_success')),
    syncOnError: () => agent.post('master', ofRun('on_error')),
  };
};
