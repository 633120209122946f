import type { PosSale, SaleDetail } from '../../core/records/sale.model';

/** A changed line is another object, so the text of all others is known. */
const texts = new WeakMap<SaleDetail, string>();

/** The sale as JSON. Of a long one only the lines that are new are written anew: every touch stores it whole. */
export function saleText({ details, ...sale }: PosSale): string {
  return `${textOf(sale).slice(0, -1)},"details":[${details.map(lineText).join()}]}`;
}

function lineText(line: SaleDetail): string {
  const known = texts.get(line);
  if (known !== undefined) return known;
  const text = textOf(line);
  texts.set(line, text);
  return text;
}

/** A browser stores a text in half the time and room when it has no letter beyond Latin 1; the "€" is the one. */
const textOf = (value: object): string => JSON.stringify(value).replaceAll('€', '\\u20ac');
