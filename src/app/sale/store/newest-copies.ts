import type { PosSale } from '../../core/records/sale.model';

/** Where a sale lives: offline ones only on the screen, a waiter's working copy on his terminal. */
export type Place = 'screen' | 'terminal' | 'store';
export const placeOf = (sale: PosSale): Place =>
  sale.is_offline ? 'screen' : sale.is_active ? 'terminal' : 'store';

const stampOf = ({ updated }: PosSale) => updated ?? '';

/** What was last stored from here of each sale, with the stamps of all copies that it has overtaken. */
export class NewestCopies {
  private readonly copies = new Map<string, { newest: PosSale; overtaken: Set<string> }>();

  /**
   * A copy that was overtaken by saves from here gives way to the last of them. One that another terminal has
   * overtaken stays as it is: the master station refuses it.
   */
  of(sale: PosSale): PosSale {
    const copy = this.copies.get(sale.guid);
    return copy && placeOf(copy.newest) === placeOf(sale) && copy.overtaken.has(stampOf(sale))
      ? copy.newest
      : sale;
  }

  /** A copy was sent to the store, which has stamped it anew. */
  add(sent: PosSale, stored: PosSale): void {
    const overtaken = this.copies.get(sent.guid)?.overtaken ?? new Set();
    this.copies.set(sent.guid, {
      newest: stored,
      overtaken: overtaken.add(stampOf(sent)).add(stampOf(stored)),
    });
  }

  forget(guid: string): void {
    this.copies.delete(guid);
  }
}
