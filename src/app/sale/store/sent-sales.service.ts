import { inject, Injectable } from '@angular/core';
import type { PosSale, SentSale } from '../../core/records/sale.model';
import { SaleStorageService } from './sale-storage.service';
import { sentOf } from './sent-sale.rules';

/**
 * Open sales that were sent, and may have their document by now. The stored sale says so: whichever terminal goes on with
 * it then knows.
 */
@Injectable({ providedIn: 'root' })
export class SentSalesService {
  private readonly storage = inject(SaleStorageService);

  /** Call it before a sale is sent. */
  remember(sent: PosSale): Promise<PosSale> {
    const sent_at = new Date().toISOString();
    return this.storage.changeWithoutTotals(sent, (newest) => ({ ...newest, sent: { ...sent, sent_at } }));
  }

  /** It has this document: whoever would have it paid, at any terminal, needs not look for that. */
  async rememberIssued({ guid, id, total_amount, _total_amount }: PosSale): Promise<void> {
    if (!id) return;
    const issued: SentSale['issued'] = {
      id,
      total_amount_currency: total_amount,
      _total_amount_currency: _total_amount,
    };
    await this.storage.changeQuietly(guid, (stored) => {
      const sent = sentOf(stored);
      // The customer gets his paper here.
      return sent && !sent.issued ? { ...stored, sent: { ...sent, issued, wants_paper: false } } : stored;
    });
  }

  /** It has no document: the cloud service has refused it, or never got it. */
  forget(sale: PosSale): Promise<PosSale> {
    return this.storage.changeWithoutTotals(sale, ({ sent: _, ...newest }) => newest);
  }

  /** As it was sent. Null when it was not, by the newest copy of this till. */
  async of(sale: PosSale): Promise<SentSale | null> {
    return sentOf(await this.storage.newestPosSale(sale));
  }

  async has(sale: PosSale): Promise<boolean> {
    return (await this.of(sale)) !== null;
  }

  /** The first of these sales that may have its document. */
  async firstOf(sales: readonly PosSale[]): Promise<PosSale | null> {
    for (const sale of sales) if (await this.has(sale)) return sale;
    return null;
  }
}
