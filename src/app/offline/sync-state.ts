import { inject, Injectable } from '@angular/core';
import { SyncingStatus } from '../core/enums';
import { UserRecordStore } from '../core/session/user-record.store';

/** How the synchronisation stands, for the screens that show it. `SyncService` alone writes here. */
@Injectable({ providedIn: 'root' })
export class SyncState {
  private readonly store = inject(UserRecordStore);
  /** This station sends what the location has written down. */
  readonly canStart = this.store.perSession(false);
  readonly status = this.store.perSession(SyncingStatus.stopped);
}
