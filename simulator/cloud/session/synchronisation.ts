import type { SyncStatus } from '../../../src/app/core/records/sync-status.model.ts';
import type { Routes } from '../call.ts';
import { refuse } from '../refusal.ts';

export const synchronisationRoutes: Routes = {
  'GET rest/status_sync': (): SyncStatus => ({ can_sync: true, can_use_offline: false }),
  'POST rest/bulk_data_sync': ({ company, body }) => {
    if (body.company !== company.code || !Array.isArray(body.records))
      throw refuse('Os registos não são desta empresa.');
    return {};
  },
};
