import { inject, Injectable } from '@angular/core';
import { UserRecordStore } from '../core/session/user-record.store';

/** What home must know of the sales before they are fetched. */
@Injectable({ providedIn: 'root' })
export class NextSale {
  /** The sale that the sale page opens next: a document was copied into it. */
  readonly number = inject(UserRecordStore).perSession<number | null>(null);
}
