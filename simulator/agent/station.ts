import { Refusal } from '../answer.ts';

/** Record of an open sale as the till sends it: only what the store itself reads is named. */
export type StoredSale = Record<string, unknown> & { updated?: string };

interface Branding {
  values: Record<string, unknown>;
  pictures: Map<string, Buffer>;
}

/** Everything that one station's device agent remembers. */
export class Station {
  credentials = { username: '', password: '' };
  /** Small texts that stations share, such as the last order number, by their address and key. */
  readonly notes = new Map<string, unknown>();
  private readonly sales = new Map<string, StoredSale>();
  private readonly removed = new Set<string>();
  private readonly brandings = new Map<string, Branding>();
  private lastStamp = 0;

  allSales(): Record<string, StoredSale> {
    return Object.fromEntries(this.sales);
  }

  sale(key: string): StoredSale | undefined {
    return this.sales.get(key);
  }

  /** Stores the sale under a new stamp, unless another station has saved or removed it since it was read. */
  saveSale(key: string, sale: StoredSale, now: Date): string {
    const stored = this.sales.get(key);
    if (this.removed.has(key) || (stored?.updated ?? '') > (sale.updated ?? ''))
      throw new Refusal(400, {
        error_code: 'sale_out_of_date',
        message: 'A venda foi entretanto actualizada por outro posto.',
      });
    // Two saves never share a stamp, not even within a millisecond or after the clock was put back.
    this.lastStamp = Math.max(now.getTime(), this.lastStamp + 1);
    const updated = new Date(this.lastStamp).toISOString();
    this.sales.set(key, { ...sale, updated });
    return updated;
  }

  removeSale(key: string): void {
    if (this.sales.delete(key)) this.removed.add(key);
  }

  forgetSales(): void {
    this.sales.clear();
    this.removed.clear();
  }

  branding(company: string): Branding {
    const branding = this.brandings.get(company) ?? { values: {}, pictures: new Map<string, Buffer>() };
    this.brandings.set(company, branding);
    return branding;
  }

  forgetBranding(company: string): void {
    this.brandings.delete(company);
  }
}
