import type { DocumentNumberConfirmation } from '../../core/records/document-number.model';
import type {
  OfflineSaleRecord,
  OfflineSalesStored,
  StoredOfflineSale,
} from '../../core/records/offline-sale.model';
import type { Settings } from '../../core/session/settings';
import type { Agent } from './agent';
import { databaseOperations } from './database-operations';

/** Where the agent keeps the database, and when that was begun. Both stay until it is begun anew. */
interface OfflinePath {
  db_path?: string;
  db_name?: string;
  db_created?: string;
}

/** The documents that were made offline: they wait here for the cloud service, and can be seen and printed again. */
export const offlineSalesOperations = (agent: Agent, settings: Settings) => {
  const database = databaseOperations<StoredOfflineSale, OfflineSaleRecord>(agent, {
    records: 'offline_sales',
    file: 'db_offline',
    key: () => settings.syncSalesKey,
  });
  return {
    offlineInit: database.init,
    offlineStatus: database.status,
    offlinePath: async (): Promise<OfflinePath> =>
      (await agent.get<OfflinePath | null>('master', 'db_offline/path/')) ?? {},
    offlineSalesList: database.list,
    /** A record that somebody else has locked is refused with the code "offline_sale_is_locked". */
    offlineSalesGet: database.get,
    /** Nothing also when several documents have that key: nobody could tell which one is meant. */
    offlineSalesGetByDocKey: async (
      docKey: string,
      { lock = false } = {},
    ): Promise<StoredOfflineSale | null> => {
      const [found, ...others] = await database.list({ doc_key: docKey });
      if (!found?.guid || others.length) return null;
      return lock ? database.get(found.guid, { lock }) : found;
    },

    offlineSalesAdd: (records: readonly OfflineSaleRecord[]) => database.add<OfflineSalesStored>(records),
    /**
     * Stores the document, moves its numbering record on and unlocks that, all or nothing. Only for agents whose status
     * has `useSyncServerMultiOffline`. One that was not answered may have been stored all the same.
     */
    offlineSalesAddSingle: (
      sale: OfflineSaleRecord,
      numberGuid: string,
      numberData: DocumentNumberConfirmation,
    ): Promise<OfflineSalesStored> =>
      agent.post('master', 'offline_sales/add_single/', {
        sale,
        doc_number_guid: numberGuid,
        doc_number_data: numberData,
      }),
    offlineSalesUpdate: database.update,
    offlineSalesDelete: database.delete,
    offlineSalesDeleteAll: database.deleteAll,
    offlineSalesLock: database.lock,
    offlineSalesUnlock: database.unlock,

    offlineSalesStart: database.start,
    offlineSalesOnSuccess: database.onSuccess,
    offlineSalesOnError: database.onError,
    /** Ends a run whose records were marked one by one; the agent leaves those as they are. */
    offlineSalesOnFinish: database.onError,
  };
};
