import type { PosSale } from '../core/records/sale.model';

export interface ClosedSale {
  /** The sale with its document's id and total. */
  sale: PosSale;
  /**
   * Settles when the operator has seen the change, and all that follows from the document is stored: with the codes of
   * what he has scanned for the next customer since.
   */
  seen: Promise<readonly string[]>;
}

/** How an attempt to close a sale has ended, for the screen that started it. */
export type PaymentOutcome =
  | ({ is: 'finalized' } & ClosedSale)
  /** Nothing was issued. Read the sale again: prompts on the way may have changed it. */
  | { is: 'cancelled' }
  /** The operator wants to choose a customer first: open the sale's customer menu. */
  | { is: 'customer-wanted' }
  /** The operator wants to split the table's bill: show the tables. */
  | { is: 'tables' };
