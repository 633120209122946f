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
    const weights = items.map((item) => item.line_unit_value);
    const share = (amount: number) => sharedOut(amount, weights, currencyDecimals);
    // Before discounts and after them: taken off a share that has them already, they would count twice.
    const values = share(line.base_qty * line.line_unit_value);
    const totals = share(line.line_total_value ?? 0);
    return [
      { ...line, menu_items: [], line_unit_value: 0, line_total_value: 0 },
      ...items.map((item, index) => ({
        ...item,
        line_discount1: line.line_discount1,
        line_unit_value: values[index]! / line.base_qty,
        line_total_value: totals[index]!,
      })),
    ];
  });
}

/** Shares an amount by weights, or evenly where there are none. The last one takes what rounding leaves. */
function sharedOut(amount: number, weights: readonly number[], decimals: number): number[] {
  const total = roundValue(amount, decimals);
  const sum = roundValue(
    weights.reduce((all, weight) => all + weight, 0),
    decimals,
  );
  let rest = total;
  return weights.map((weight, index) => {
    if (index === weights.length - 1) return rest;
    const share = roundValue(sum ? (weight / sum) * total : total / weights.length, decimals);
    rest -= share;
    return share;
  });
}
