/*
 * Pairs every table of a zone with the open sale of the same number or, without a zone, lists the
 * open sales themselves, sorted by number in both cases.
 */
import type { RestTable, RestZone } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';

/** A place to sell at: a table or, where none are billed, a sale that is open. */
export interface SalePlace {
  number: number;
  name: string;
  table: RestTable | null;
  sale: PosSale | null;
}

export function placesOf(zone: RestZone | null, sales: readonly PosSale[]): SalePlace[] {
  if (!zone)
    return sales
      .toSorted((a, b) => a.number - b.number)
      .map((sale) => ({ number: sale.number, name: String(sale.number), table: null, sale }));
  // A table whose is_table is unset stays in: only an explicit false takes it out.
  return (zone.tables ?? [])
    .filter((table) => table.is_table !== false)
    .toSorted((a, b) => a.table_number - b.table_number)
    .map((table) => ({
      number: table.table_number,
      name: table.description || String(table.table_number),
      table,
      sale: sales.find(({ number }) => number === table.table_number) ?? null,
    }));
}
