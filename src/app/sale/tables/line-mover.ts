import { InjectionToken } from '@angular/core';
import type { PosSale } from '../../core/records/sale.model';

export interface LineMove {
  sale: PosSale;
  action: 'partial' | 'transfer' | 'annul';
  title: string;
  /** Above the list that the lines move to. */
  actionTitle?: string;
  formButtonText?: string;
  formButtonIcon?: string;
  formButtonColor?: string;
}

/** Both sides as the operator left them; nothing is stored yet. */
export interface MovedSale {
  original: PosSale;
  /** At least one line, in a sale of its own that was made by `newSalePartial`. */
  partial: PosSale;
}

/** Lets the operator move lines, or parts of them, out of a sale; rejects with `Cancelled` when he leaves. */
export type LineMover = (move: LineMove) => Promise<MovedSale>;

/** The dialog stands among the selling screens, which hand it in. */
export const LINE_MOVER = new InjectionToken<LineMover>('LINE_MOVER', {
  factory: () => () => Promise.reject(new Error('No line mover was handed in')),
});
