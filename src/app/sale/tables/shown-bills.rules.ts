import type { PosSale, SaleDetail } from '../../core/records/sale.model';

type Lines = readonly SaleDetail[];
type Bills = NonNullable<PosSale['table_consults']>;

/*
 * An invoice names the bills that its guests were shown. Each line says on which ones it stood, so that they go with it
 * to another table, or into a part that is paid by itself. One without any line left stays with its table.
 */

export const standsOn = (lines: Lines, bill: Bills[number]): boolean =>
  lines.some((line) => line.in_table_consults && line.table_consults?.includes(bill));

/** Those that lines take along when they leave; guests who leave nothing behind take all. */
export const billsOfLeaving = ({ table_consults = [] }: PosSale, lines: Lines, isWhole: boolean): Bills =>
  table_consults.filter((bill) => isWhole || standsOn(lines, bill));

/** Those of a sale that is left with some of its lines. */
export const billsOfStaying = ({ table_consults }: PosSale, left: Lines, gone: Lines): Bills | undefined =>
  table_consults?.filter((bill) => !standsOn(gone, bill) || standsOn(left, bill));

/** Those of a part that is paid by itself. What stands in no line is named by every part: else by none. */
export const billsOfPart = ({ table_consults }: PosSale, whole: Lines, part: Lines): Bills | undefined =>
  table_consults?.filter((bill) => !standsOn(whole, bill) || standsOn(part, bill));

export const joinBills = (some: Bills = [], others: Bills = []): Bills => [...new Set([...some, ...others])];
