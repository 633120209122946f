import type { PosSale } from '../../src/app/core/records/sale.model.ts';
import { Refusal } from '../answer.ts';

/** One line of what happened to the shared sales. */
export interface SaleEvent {
  at: string;
  /** Or `last_order` and `last_sale`, for the numbers that stations share. */
  action: string;
  number?: number | string;
  lines?: number;
  quantity?: number;
  total?: number;
  isLocked?: boolean;
  salesman?: string;
  /** Which terminal did it, and who. */
  terminal?: string;
  fullname?: string;
}

/** The open sales that several stations work on. */
export class SaleStore {
  private readonly sales = new Map<string, PosSale>();
  private lastStamp = 0;
  readonly log: SaleEvent[] = [];

  get isEmpty(): boolean {
    return this.sales.size === 0;
  }

  all(): Record<string, PosSale> {
    return Object.fromEntries(this.sales);
  }

  get(key: string): PosSale | undefined {
    return this.sales.get(key);
  }

  /** Stores the sale under a new stamp, unless the stored copy is newer. One that is gone begins anew. */
  save(key: string, sale: PosSale, now: Date): string {
    const stored = this.sales.get(key);
    if (sale.updated && stored && stored.updated! > sale.updated) {
      throw new Refusal(409, {
        error_code: 'sale_out_of_date',
        message: 'A venda foi entretanto actualizada por outro posto.',
      });
    }
    // Two saves never share a stamp, not even within a millisecond or after the clock was put back.
    this.lastStamp = Math.max(now.getTime(), this.lastStamp + 1);
    const updated = new Date(this.lastStamp).toISOString();
    this.sales.set(key, { ...sale, updated });
    this.note(sale.log_action ?? 'update', sale, now);
    return updated;
  }

  remove(key: string, action: string, now: Date): void {
    const sale = this.sales.get(key);
    if (!sale) throw new Refusal(500);
    this.sales.delete(key);
    this.note(action || 'delete', sale, now);
  }

  clear(): void {
    this.sales.clear();
  }

  private note(action: string, sale: PosSale, now: Date): void {
    this.log.push({
      at: now.toISOString(),
      action,
      number: sale.number,
      lines: sale.details?.length ?? 0,
      quantity: sale.details?.reduce((sum, { base_qty }) => sum + base_qty, 0) ?? 0,
      total: sale.total_amount,
      isLocked: sale.is_locked,
      salesman: sale._salesman,
      terminal: sale.updated_terminal_name ?? '',
      fullname: sale.updated_fullname ?? '',
    });
  }
}
