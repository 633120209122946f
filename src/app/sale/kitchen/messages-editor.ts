import { InjectionToken } from '@angular/core';
import type { PriceField } from '../../core/records/product.model';
import type { DetailOrderMessage, SaleDetail } from '../../core/records/sale.model';

interface MessagesToEdit {
  title: string;
  line: SaleDetail;
  activePriceLine: PriceField | null;
}

/** Gives the messages as the operator left them; rejects with `Cancelled` when he leaves without confirming. */
export type MessagesEditor = (asked: MessagesToEdit) => Promise<readonly DetailOrderMessage[]>;

/** The dialog stands among the selling screens, which hand it in. */
export const MESSAGES_EDITOR = new InjectionToken<MessagesEditor>('MESSAGES_EDITOR', {
  factory: () => () => Promise.reject(new Error('No editor of messages was handed in')),
});
