export interface Separators {
  decimal: string;
  thousands: string;
}

/**
 * The separators that the company has set, or a decimal comma. A thousands separator that equals the decimal one is
 * left out: nobody could read 1,234,50.
 */
export function separators(decimal: string, thousands: string): Separators {
  const sign = decimal || ',';
  return { decimal: sign, thousands: thousands === sign ? '' : thousands };
}

/**
 * Halves go up, also below zero: -0.125 gives -0.12. The binary number decides what a half is, as in the cloud service:
 * 2.675 gives 2.68, but 1.005 gives 1.
 */
export function roundValue(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  return (Math.round(value * scale) + 0) / scale;
}

/** A company with 0 decimals may never have set any: it sells 0.3 kg, too. */
export function roundQuantity(quantity: number, decimals: number): number {
  return decimals > 0 ? roundValue(quantity, decimals) : quantity;
}

/** What somebody typed, as a number. Nothing counts as 0; what can't be read is NaN. */
export function readNumber(value: unknown, { decimal, thousands }: Separators): number {
  if (typeof value === 'number') return value;
  let text = String(value || '0').replace(/\s/g, '');
  if (text.includes('.') && text.includes(',')) text = text.replaceAll(decimal === ',' ? '.' : ',', '');
  text = text.replaceAll(',', thousands === ',' ? '' : '.');
  // Two points can't both be decimal points: 1.234.567 is grouped.
  if (/^[+-]?\d{1,3}(\.\d{3}){2,}$/.test(text)) text = text.replaceAll('.', '');
  // Nobody means 1000 with "1e3". A cloud service may write a nothing of ten decimals as "0E-10", though.
  const number = /\de\+?\d/i.test(text) ? NaN : Number.parseFloat(text);
  return Number.isFinite(number) ? number : NaN;
}

/** Money that somebody typed: without cents, 12.500 can only be grouped. */
export function readMoney(value: unknown, signs: Separators, decimals: number): number {
  const isGrouped =
    decimals === 0 && typeof value === 'string' && /^[+-]?\d{1,3}([.,]\d{3})+$/.test(value.trim());
  return isGrouped ? Number(value.replace(/[.,]/g, '')) : readNumber(value, signs);
}

/**
 * An amount as the cloud service writes it, "1.234,50 €": there the separators mean what the company has set, while
 * somebody who types 1.234 may mean either.
 */
export function readAmount(text: string, { decimal, thousands }: Separators): number {
  const plain = text.replace(/\s/g, '').replaceAll(thousands, '').replace(decimal, '.');
  return Number(/-?\d+(\.\d+)?/.exec(plain)?.[0] ?? NaN);
}

// Ten decimals at most, or 0.1 + 0.2 would show as 0.30000000000000004.
const shortest = new Intl.NumberFormat('en-US', {
  useGrouping: false,
  maximumFractionDigits: 10,
  signDisplay: 'negative',
});

/** A number, or the text of one with "." as decimal point, in the company's writing. */
export function formatNumber(value: number | string, { decimal, thousands }: Separators): string {
  if (Number.isNaN(Number(value))) return '--';
  const [whole = '', fraction] = (typeof value === 'number' ? shortest.format(value) : value).split('.');
  const grouped = whole.replace(/\B(?=(\d{3})+(?!\d))/g, () => thousands);
  return fraction === undefined ? grouped : grouped + decimal + fraction;
}
