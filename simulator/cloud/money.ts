import type { Company } from './company.ts';

/** Half-up on the binary product, as the tills round too: both sides must come to the same cent. */
export const round = (value: number, decimals = 2): number =>
  Math.round(value * 10 ** decimals) / 10 ** decimals;

export function numberText(
  company: Company,
  value: number,
  decimals = company.config.currency__num_decimals,
): string {
  const [whole = '0', fraction] = Math.abs(round(value, decimals)).toFixed(decimals).split('.');
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, company.config.thousands_separator);
  return `${value < 0 ? '-' : ''}${grouped}${fraction ? company.config.decimal_separator + fraction : ''}`;
}

export const moneyText = (company: Company, value: number): string =>
  `${numberText(company, value)} ${company.config.currency__symbol}`;

/** Pieces have no decimals: "21,000" reads as thousands. */
export const quantityText = (company: Company, quantity: number): string =>
  numberText(company, quantity, Number.isInteger(quantity) ? 0 : 3);
