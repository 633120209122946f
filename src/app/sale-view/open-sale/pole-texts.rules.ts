/*
 * Builds the two lines for the customer's display: the product that was added or taken away, and
 * the sale's total below it. Both line functions cut the description to the places their
 * right-hand text leaves free, then share the same total line. Nothing is stored between calls.
 */
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { getDisplayLine } from '../../devices/displays/pole-display.rules';

/** Characters of one line of the display. */
const WIDTH = 20;
const DELETED = ' APAGADO';
const TOTAL = 'TOTAL:';

export type PoleLines = [string, string];

export const WELCOME: PoleLines = [
  getDisplayLine('SEJA BEM-VINDO', 'center'),
  getDisplayLine('CLIENTE SEGUINTE', 'center'),
];

interface PoleFormats {
  thousandsSeparator: string;
  /** A unit price without currency symbol. */
  unitValue: (value: number) => string;
}

/** "CAFE COM LEIT 2X1,50" */
export function lineOnPole(line: SaleDetail, sale: PosSale, formats: PoleFormats): PoleLines {
  const description = getDisplayLine((line.short_description || 'Produto').toUpperCase());
  const right = ` ${getDisplayLine(`${line.base_qty || 1}X${formats.unitValue(line.line_unit_value || 0)}`).trim()}`;
  // A right part longer than the line would make this end negative without the floor of 0, and
  // slice would then count from the end of the description.
  return [description.slice(0, Math.max(0, WIDTH - right.length)) + right, totalOnPole(sale, formats)];
}

export function deletedLineOnPole(line: SaleDetail, sale: PosSale, formats: PoleFormats): PoleLines {
  const description = getDisplayLine((line.short_description || 'Producto').toUpperCase());
  return [description.slice(0, WIDTH - DELETED.length) + DELETED, totalOnPole(sale, formats)];
}

/** No figure of a large total may be lost: the currency goes first, then the separators. */
function totalOnPole(
  { _total_amount = '' }: PosSale,
  { thousandsSeparator }: Pick<PoleFormats, 'thousandsSeparator'>,
): string {
  const total = _total_amount.replace(/\s/g, ' ').replaceAll('€', 'EUR');
  const bare = total.replace(/[^\d.,\s'-]/g, '').trim();
  const shortest = thousandsSeparator ? bare.replaceAll(thousandsSeparator, '') : bare;
  const room = WIDTH - TOTAL.length;
  const shown = [total, bare].find((text) => text.length <= room) ?? shortest;
  return TOTAL + shown.padStart(room);
}
