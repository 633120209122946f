import { inject, Injectable, InjectionToken } from '@angular/core';
import type { PosSale, SaleDetail } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';

/** Lines that somebody took back from the kitchen (with quantities below 0) or, with a `target`, moved there. */
export interface LinesTaken {
  sale: PosSale;
  lines: readonly SaleDetail[];
  salesman: number | null;
  target?: PosSale;
}

/** Writes it down. The synchronisation hands it in; without it nothing is kept. */
export const SALESMAN_RECORD = new InjectionToken<(taken: LinesTaken) => Promise<unknown>>(
  'SALESMAN_RECORD',
  { factory: () => () => Promise.resolve() },
);

/** Keeps who took lines off a table, for companies that want to know. */
@Injectable({ providedIn: 'root' })
export class SalesmanRecordService {
  private readonly settings = inject(Settings);
  private readonly write = inject(SALESMAN_RECORD);

  /** Nobody waits for it: the lines are gone, whether or not it can be written down. */
  keep(taken: Omit<LinesTaken, 'salesman'>): void {
    const { posSaveSalesmanActions, posUseSalesmanAuthentication, activeSalesmanId } = this.settings;
    if (!posSaveSalesmanActions || !taken.lines.length) return;
    const salesman = (posUseSalesmanAuthentication && activeSalesmanId) || (taken.sale.salesman ?? null);
    void this.write({ ...taken, salesman }).catch(() => undefined);
  }
}
