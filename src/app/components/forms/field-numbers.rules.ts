import { formatNumber, readNumber, roundValue, type Separators } from '../../core/formats/numbers.rules';
import type { FieldFormat } from './form.model';

/** How the company writes, reads and rounds numbers. */
export interface FieldNumbers {
  separators: Separators;
  /** 0: as many as the number has. */
  decimals: Record<FieldFormat, number>;
}

/**
 * The number that a typed or pasted text means, or NaN. A text that is only partly a number is refused,
 * since "12x" saved as 12 is a loss that nobody sees.
 */
export function readTypedNumber(text: string, { separators }: FieldNumbers): number {
  const bare = text.replace(/[\s€%]/g, '');
  const number = /^[-+]?(?=.*\d)[\d.,]+$/.test(bare) ? readNumber(bare, separators) : NaN;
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
