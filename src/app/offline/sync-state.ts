import { computed, inject, Injectable } from '@angular/core';
import { OfflineStatus, SyncingStatus } from '../core/enums';
import { UserRecordStore } from '../core/session/user-record.store';

/**
 * How synchronisation and offline mode stand, for the screens that show it. Only `SyncService` and
 * `OfflineModeService` write here.
 */
@Injectable({ providedIn: 'root' })
export class SyncState {
  private readonly store = inject(UserRecordStore);
  /** This station sends what the location has written down. */
  readonly canStart = this.store.perSession(false);
  readonly status = this.store.perSession(SyncingStatus.stopped);
  /** As far as this station knows, nobody sends it: the master station's agent is not there yet. */
  readonly isMasterSilent = computed(() => this.status() === SyncingStatus.has_warnings);
  /** The master station's switch, as this one last saw it: "on" while the stations make their documents themselves. */
  readonly offline = this.store.perSession(OfflineStatus.off);
}
