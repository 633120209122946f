import { InjectionToken } from '@angular/core';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';

export interface CancelledLines {
  sale: PosSale;
  /** With quantities below 0. */
  lines: readonly SaleDetail[];
  salesman: number | null;
}

/**
 * Keeps who took back what the kitchen already had. The synchronisation hands it in; without it nothing is kept.
 */
export const CANCELLED_RECORD = new InjectionToken<(cancelled: CancelledLines) => Promise<unknown>>(
  'CANCELLED_RECORD',
  { factory: () => () => Promise.resolve() },
);
