import { formatNumber, readNumber, roundValue, type Separators } from '../../core/formats/numbers.rules';
import type { FieldFormat } from './form.model';

/** How the company writes, reads and rounds numbers. */
export interface FieldNumbers {
  separators: Separators;
  /** 0: as many as the number has. */
  decimals: Record<FieldFormat, number>;
}

/** Digits with at most one sign between them, or in groups of three with the decimals behind. */
const WRITTEN = {
  ',': /^[-+]?(\d*[.,]?\d*|\d{1,3}(\.\d{3})+(,\d*)?)$/,
  '.': /^[-+]?(\d*[.,]?\d*|\d{1,3}(,\d{3})+(\.\d*)?)$/,
};

/**
 * The number that a typed or pasted text means, or NaN. A text that is only partly a number is refused,
 * since "12x" saved as 12, or "1,234.50" as 1.23, is a loss that nobody sees.
 */
export function readTypedNumber(text: string, { separators }: FieldNumbers): number {
  const bare = text.replace(/[\s€%]/g, '');
  const isNumber = /\d/.test(bare) && WRITTEN[separators.decimal === '.' ? '.' : ','].test(bare);
  const number = isNumber ? readNumber(bare, separators) : NaN;
  return Math.abs(number) <= Number.MAX_SAFE_INTEGER ? number : NaN;
}

export function roundFor(format: FieldFormat, value: number, { decimals }: FieldNumbers): number {
  return decimals[format] > 0 ? roundValue(value, decimals[format]) : value;
}

/** Grouped at rest, plain while the operator types. */
export function drawNumber(
  value: number,
  format: FieldFormat,
  { decimals, separators }: FieldNumbers,
  isGrouped = true,
): string {
  const text = decimals[format] > 0 ? value.toFixed(decimals[format]) : value;
  return formatNumber(text, isGrouped ? separators : { ...separators, thousands: '' });
}
