import type { Company } from './company.ts';

/** Half-up, as the fiscal rules want it; the small step keeps 1.005 from falling short. */
export const round = (value: number, decimals = 2): number => {
  const factor = 10 ** decimals;
  return (Math.sign(value) * Math.round(Math.abs(value) * factor + 1e-7)) / factor;
};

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
