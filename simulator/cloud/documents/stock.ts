/*
 * Moves stock by changing products and their lots in place. One loop checks and a second one
 * writes, so a refusal comes before any figure has changed.
 */
import { find, type Company } from '../company.ts';
import { round } from '../money.ts';
import { refuse } from '../refusal.ts';
import type { StoredLine, StoredProduct } from '../tables.ts';

/** Takes the goods of these lines out of a warehouse, or puts them back. All lines move, or none. */
export function moveStock(
  company: Company,
  warehouse: number,
  lines: readonly StoredLine[],
  isReturn = false,
): void {
  if (!company.config.use_stock_management) return;
  const moves = lines
    .map((line) => ({ product: find(company, 'products', line.product), line }))
    .filter(({ product }) => product?.do_stock_management) as { product: StoredProduct; line: StoredLine }[];
  // A warehouse without a figure counts as 0. Three decimals suit goods sold by weight: 1.2 less
  // 0.35 gives 0.85.
  const after = (stock: number | undefined, line: StoredLine): number =>
    round((stock ?? 0) + (isReturn ? line.base_qty : -line.base_qty), 3);

  // Returns only add, so they skip the check.
  for (const { product, line } of isReturn ? [] : moves) {
    if (!product.can_have_negative_stock && after(product.stock[warehouse], line) < 0)
      throw refuse(`${product.short_description}: não há stock suficiente.`);
  }
  for (const { product, line } of moves) {
    product.stock[warehouse] = after(product.stock[warehouse], line);
    const lot = product.lots.find((candidate) => candidate.value === line.lot_number);
    if (lot) lot.stock = after(lot.stock, line);
  }
}
