import type { PosSale } from '../../core/records/sale.model';
import type { SaleSettings } from '../sale-settings.model';
import { withTotals } from '../totals.rules';

/** A discount as the operator gives it: in percent, or in money off the total. */
export interface GivenDiscount {
  mode: 'percentage' | 'value';
  value: number;
}

export function isDiscount({ mode, value }: GivenDiscount): boolean {
  return Number.isFinite(value) && value >= 0 && (mode === 'value' || value <= 100);
}

/** The sale with the discount; more money than there is to pay takes all of it. */
export function withGlobalDiscount(
  sale: PosSale,
  { mode, value }: GivenDiscount,
  settings: SaleSettings,
): PosSale {
  if (mode === 'percentage') return { ...sale, global_discount1: value };
  const total = undiscounted(sale, settings);
  return { ...sale, global_discount1: total > 0 ? (100 * Math.min(value, total)) / total : 0 };
}

/** The money that the present discount takes off. */
export function discountedAmount(sale: PosSale, settings: SaleSettings): number {
  if (!sale.global_discount1) return 0;
  return undiscounted(sale, settings) - withTotals(sale, settings).total_amount;
}

const undiscounted = (sale: PosSale, settings: SaleSettings) =>
  withTotals({ ...sale, global_discount1: 0 }, settings).total_amount;
