import { InjectionToken } from '@angular/core';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';

export interface TransferredLines {
  /** As it was before. */
  sale: PosSale;
  lines: readonly SaleDetail[];
  salesman: number | null;
  originTable: number | null;
  targetTable: number | null;
}

/** Keeps who moved what between tables. The synchronisation hands it in; without it nothing is kept. */
export const TRANSFER_RECORD = new InjectionToken<(moved: TransferredLines) => Promise<unknown>>(
  'TRANSFER_RECORD',
  { factory: () => () => Promise.resolve() },
);
