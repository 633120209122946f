import { round } from '../money.ts';

export interface PricedLine {
  quantity: number;
  unitValue: number;
  /** Percent. */
  discount: number;
  /** Percent. */
  taxRate: number;
}

export interface Totals {
  /** Sum of the lines as they were priced, with or without tax. */
  lines: number;
  total: number;
  net: number;
  taxes: { rate: number; net: number; tax: number }[];
}

interface TotalsOptions {
  decimals?: number;
  /** What the till has charged: where the sum lies between two cents, either is right. */
  charged?: number;
}

/** Lines stay unrounded; the sum, to the `decimals` of the currency, and the tax of each rate are rounded once. */
export function totalsOf(
  lines: readonly PricedLine[],
  globalDiscount: number,
  isTaxIncluded: boolean,
  { decimals = 2, charged = NaN }: TotalsOptions = {},
): Totals {
  const byRate = new Map<number, number>();
  let sum = 0;
  for (const { quantity, unitValue, discount, taxRate } of lines) {
    const discounted = unitValue - (unitValue * discount) / 100;
    const value = quantity * (discounted - (discounted * globalDiscount) / 100);
    sum += value;
    byRate.set(taxRate, (byRate.get(taxRate) ?? 0) + value);
  }
  const taxes = [...byRate].map(([rate, value]) => {
    const tax = round(isTaxIncluded ? value - value / (1 + rate / 100) : (value * rate) / 100);
    return { rate, net: isTaxIncluded ? round(round(value) - tax) : round(value), tax };
  });
  const tax = taxes.reduce((all, one) => all + one.tax, 0);
  const isCharged = Math.abs(charged - sum) < 0.5 / 10 ** decimals + 1e-8;
  const priced = isCharged ? charged : round(sum, decimals);
  const total = isTaxIncluded ? priced : round(priced + tax, decimals);
  return { lines: priced, total, net: round(total - tax), taxes };
}
