import {
  formatNumber,
  readMoney,
  readNumber,
  roundValue,
  type Separators,
} from '../../core/formats/numbers.rules';
import type { FieldFormat } from './form.model';

/** How the company writes, reads and rounds numbers. */
export interface FieldNumbers {
  separators: Separators;
  /** 0: as many as the number has. */
  decimals: Record<FieldFormat, number>;
  /** A price shows no fewer than these. */
  leastPriceDecimals: number;
}

/** Numbers as they came: 0.125 where the form shows 0,13. */
export const unrounded = (numbers: FieldNumbers): FieldNumbers => ({
  ...numbers,
  decimals: { discount: 0, percentage: 0, currency: 0, price: 0, quantity: 0 },
});

/** Digits with at most one sign between them, or in groups of three with the decimals behind. */
const WRITTEN = {
  ',': /^[-+]?(\d*[.,]?\d*|\d{1,3}(\.\d{3})+(,\d*)?)$/,
  '.': /^[-+]?(\d*[.,]?\d*|\d{1,3}(,\d{3})+(\.\d*)?)$/,
};

/**
 * The number that a typed or pasted text means, or NaN. A text that is only partly a number is refused,
 * since "12x" saved as 12, or "1,234.50" as 1.23, is a loss that nobody sees.
 */
export function readTypedNumber(
  text: string,
  { separators, decimals }: FieldNumbers,
  format?: FieldFormat,
): number {
  const bare = text.replace(/[\s€%]/g, '');
  const isNumber = /\d/.test(bare) && WRITTEN[separators.decimal === '.' ? '.' : ','].test(bare);
  const isMoney = format === 'currency' || format === 'price';
  const read = () => (isMoney ? readMoney(bare, separators, decimals[format]) : readNumber(bare, separators));
  const number = isNumber ? read() : NaN;
  return Math.abs(number) <= Number.MAX_SAFE_INTEGER ? number : NaN;
}

export function roundFor(format: FieldFormat, value: number, { decimals }: FieldNumbers): number {
  return decimals[format] > 0 ? roundValue(value, decimals[format]) : value;
}

/** Grouped at rest, plain while the operator types. */
export function drawNumber(
  value: number,
  format: FieldFormat,
  numbers: FieldNumbers,
  isGrouped = true,
): string {
  const { separators } = numbers;
  const decimals = shownDecimals(value, format, numbers);
  const text = decimals > 0 ? value.toFixed(decimals) : value;
  return formatNumber(text, isGrouped ? separators : { ...separators, thousands: '' });
}

function shownDecimals(
  value: number,
  format: FieldFormat,
  { decimals, leastPriceDecimals }: FieldNumbers,
): number {
  const most = decimals[format];
  if (format !== 'price' || most === 0) return most;
  const [, fraction = ''] = String(roundValue(value, most)).split('.');
  return Math.max(fraction.length, leastPriceDecimals);
}
