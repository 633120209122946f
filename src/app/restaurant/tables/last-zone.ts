import { inject, Injectable } from '@angular/core';
import { UserRecordStore } from '../../core/session/user-record.store';

/** The zone in which somebody last opened a table: the tables come up there again. */
@Injectable({ providedIn: 'root' })
export class LastZone {
  readonly id = inject(UserRecordStore).perSession<number | null>(null);
}
