import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';

/**
 * Among terminals that bill tables, one with the lite version sells under plain numbers. Its sale 1 is not the guests' table
 * 1: neither kind of terminal may find the other's sales, or the bar's coffee comes onto the guests' bill.
 */
export function isOfOwnKind(
  { table }: Pick<PosSale, 'table'>,
  settings: Pick<Settings, 'locationMixesTablesWithSales' | 'isPosBillingSystemTables'>,
): boolean {
  return !settings.locationMixesTablesWithSales || Boolean(table) === settings.isPosBillingSystemTables;
}
