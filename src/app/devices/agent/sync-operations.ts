import type { SyncDataRecord } from '../../core/records/sync-record.model';
import type { Agent } from './agent';

/** What the master station's agent keeps until the cloud service gets it. */
export const syncOperations = (agent: Agent) => ({
  syncAdd: (records: readonly SyncDataRecord[]) => agent.post('master', 'db_sync/add/', records),
});
