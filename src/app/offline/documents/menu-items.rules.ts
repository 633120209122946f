import { roundValue } from '../../core/formats/numbers.rules';
import type { SaleDetail } from '../../core/records/sale.model';

/**
 * The lines of a document have a tax each, so a menu hands its value to what was eaten and drunk: its items follow it
 * as lines of their own, and the menu stays with nothing but its name.
 */
export function withMenuItemsAsLines(lines: readonly SaleDetail[], currencyDecimals: number): SaleDetail[] {
  return lines.flatMap((line) => {
    const items = (line.is_menu && line.menu_items) || [];
    if (!items.length) return [line];
    const value = line.base_qty * line.line_unit_value;
    const weights = items.map((item) => item.line_unit_value);
    const shares = sharedOut(value, weights, currencyDecimals);
    // What the discounts leave of the menu, they leave of each item.
    const left = value ? (line.line_total_value ?? 0) / value : 0;
    return [
      { ...line, menu_items: [], line_unit_value: 0, line_total_value: 0 },
      ...items.map((item, index) => ({
        ...item,
        line_discount1: line.line_discount1,
        line_unit_value: shares[index]! / line.base_qty,
        line_total_value: shares[index]! * left,
      })),
    ];
  });
}

/** Shares an amount by weights, or evenly where there are none. The last one takes what rounding leaves. */
function sharedOut(amount: number, weights: readonly number[], decimals: number): number[] {
  const sum = weights.reduce((all, weight) => all + weight, 0);
  let rest = amount;
  return weights.map((weight, index) => {
    if (index === weights.length - 1) return rest;
    const share = roundValue(amount * (sum ? weight / sum : 1 / weights.length), decimals);
    rest -= share;
    return share;
  });
}
