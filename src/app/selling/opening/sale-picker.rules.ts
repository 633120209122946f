import type { PosSale } from '../../core/records/sale.model';

export function salesToChoose(sales: readonly PosSale[]): PosSale[] {
  return sales.filter((sale) => !sale.is_internal_consumption).sort((a, b) => a.number - b.number);
}

/** The terminal's own number while it is free, then the one after the last. */
export function nextSaleNumber(sales: readonly PosSale[], own: number): number {
  if (!sales.some(({ number }) => number === own)) return own;
  return (sales.at(-1)?.number ?? 0) + 1;
}
