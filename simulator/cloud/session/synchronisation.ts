/*
 * Answers the till's calls about working offline: what the location allows, whether sales are
 * still waiting, and the upload of what was stored meanwhile.
 */
import type { StoredSyncRecord } from '../../../src/app/core/records/sync-record.model.ts';
import type { PendingSyncs, SyncStatus } from '../../../src/app/core/records/sync-status.model.ts';
import type { Routes } from '../call.ts';
import { insert } from '../company.ts';
import { takeOfflineSales } from '../offline/bulk-sales.ts';
import { refuse } from '../refusal.ts';

export const synchronisationRoutes: Routes = {
  'GET rest/status_sync': ({ location: { offline } }): SyncStatus => ({
    ...(offline.canSync && { can_sync: true }),
    ...(offline.canUseOffline && { can_use_offline: true }),
  }),
  'POST rest/bulk_sale_sync': takeOfflineSales,
  'GET check_offline_sync': ({ location: { offline } }): PendingSyncs | undefined => {
    // Each busy answer uses up one of the count: with busyAnswers at 2, two calls report pending
    // sales and the third gets undefined.
    if (!offline.busyAnswers) return undefined;
    offline.busyAnswers -= 1;
    return { uses_offline: true, has_pending_sale_syncs: true };
  },
  'POST rest/bulk_data_sync': ({ company, body }) => {
    // Checked before the loop, so a batch for another company inserts no record.
    if (body.company !== company.code || !Array.isArray(body.records))
      throw refuse('Os registos não são desta empresa.');
    for (const record of body.records as StoredSyncRecord[]) insert(company, 'salesmen_actions', record);
  },
};
