import { inject } from '@angular/core';
import { injectLater, later } from '../core/later';
import type { SyncService } from './sync.service';
import { SyncState } from './sync-state';

export const fetchSync = later(() => import('./sync.service').then((file) => file.SyncService));

/** For screens that want something sent first: on stations that don't send anything it does nothing. Never rejects. */
export function injectSync(): (work: (sync: SyncService) => Promise<unknown>) => Promise<void> {
  const state = inject(SyncState);
  const sync = injectLater(fetchSync);
  return async (work) => {
    if (state.canStart())
      await sync()
        .then(work)
        .catch(() => undefined);
  };
}
