/*
 * Gives the generic database operations of the agent their sync names, bound to the `db_sync`
 * records and file. Calls pass straight through to `databaseOperations`; only the path is asked of
 * the master station's agent here.
 */
import type { StoredSyncRecord, SyncDataRecord } from '../../core/records/sync-record.model';
import type { Settings } from '../../core/session/settings';
import type { Agent } from './agent';
import { databaseOperations } from './database-operations';

/** What salesmen did and how the tables stood, kept until the cloud service gets it. */
export const syncOperations = (agent: Agent, settings: Settings) => {
  const database = databaseOperations<StoredSyncRecord, SyncDataRecord>(agent, {
    records: 'db_sync',
    file: 'db_sync',
    // A function, so the key is read from the settings when it is called, not when these
    // operations are built.
    key: () => settings.syncKey,
  });
  return {
    syncInit: database.init,
    syncStatus: database.status,
    // Hands on the reply as it comes, so a caller may get null.
    syncPath: () => agent.get('master', 'db_sync/path/'),
    syncList: database.list,
    syncGet: database.get,
    syncAdd: database.add,
    syncUpdate: database.update,
    syncDelete: database.delete,
    syncDeleteAll: database.deleteAll,
    syncLock: database.lock,
    syncUnlock: database.unlock,
    syncStart: database.start,
    syncOnSuccess: database.onSuccess,
    syncOnError: database.onError,
  };
};
