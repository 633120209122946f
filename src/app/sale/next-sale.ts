import { inject, Injectable } from '@angular/core';
import { UserRecordStore } from '../core/session/user-record.store';

/** Apart from `SaleService`, because the home screen reads it and must not wait for everything that sells. */
@Injectable({ providedIn: 'root' })
export class NextSale {
  /** The sale that the sale page opens next: a document was copied into it. */
  readonly number = inject(UserRecordStore).perSession<number | null>(null);

  /** For the page that opens it: what it opens later is up to itself again. */
  take(): number | null {
    const number = this.number();
    this.number.set(null);
    return number;
  }
}
