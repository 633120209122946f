import type { PosSale } from '../../core/records/sale.model';

/** The page around the open sale. It alone knows where the operator goes on when the sale is gone. */
export abstract class SaleScreen {
  /** Shows what a change stores. When nothing is stored, the copy on the screen may be out of date. */
  abstract showStored(change: Promise<PosSale>): Promise<void>;
  /** Leaves the sale for the tables. Without tables, the sale that is next takes its place. */
  abstract gotoTables(): Promise<void>;
}
