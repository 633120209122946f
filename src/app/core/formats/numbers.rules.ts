export interface Separators {
  decimal: string;
  thousands: string;
}

/** A company without separators writes 12,50; one sign never means both. */
export function separators(decimal: string, thousands: string): Separators {
  const sign = decimal || ',';
  return { decimal: sign, thousands: thousands === sign ? '' : thousands };
}

/** Half up, on the double as it is: 2.675 gives 2.68, 1.005 gives 1, -0.125 gives -0.12. */
export function roundValue(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  return (Math.round(value * scale) + 0) / scale;
}

/** What somebody typed, as a number. Nothing counts as 0; what can't be read is NaN. */
export function readNumber(value: unknown, { decimal, thousands }: Separators): number {
  if (typeof value === 'number') return value;
  let text = String(value || '0').replace(/\s/g, '');
  if (text.includes('.') && text.includes(',')) text = text.replaceAll(decimal === ',' ? '.' : ',', '');
  text = text.replaceAll(',', thousands === ',' ? '' : '.');
  // Two points can't both be decimal points: 1.234.567 is grouped.
  if (/^[+-]?\d{1,3}(\.\d{3}){2,}$/.test(text)) text = text.replaceAll('.', '');
  const number = Number.parseFloat(text);
  return Number.isFinite(number) ? number : NaN;
}

// Ten decimals at most: 0.1 + 0.2 is 0.3 to everybody but the computer.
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
