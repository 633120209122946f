/*
 * Condenses the zones and sales of a location into one sync record: two counts as strings and a
 * JSON snapshot of the open sales. The zones are narrowed first, then the sales are matched
 * against them, and that one list feeds both the counts and the snapshot. Everything comes in as
 * arguments, the moment included, so equal input gives an equal record.
 */
import { SyncActionType } from '../core/enums';
import type { RestZone } from '../core/records/restaurant.model';
import type { PosSale, SaleDetail } from '../core/records/sale.model';
import type { SyncDataRecord } from '../core/records/sync-record.model';
import { isSameId, only } from '../core/utils/values.rules';

// prettier-ignore
const SALE_KEYS = [
  'number', 'party_name', 'party_fiscal_number', 'price_line', '_price_line', 'salesman', '_salesman', 'table', 'table_zone',
  '_table_zone', 'table_description', 'table_number', 'table_time', 'is_take_away', 'total_amount', '_total_amount', 'created',
  '_created_time', 'updated', 'updated_terminal_id', 'updated_terminal_name', 'updated_fullname',
] as const satisfies readonly (keyof PosSale)[];
/**
 * Copied for take-away sales only. The satisfies clause makes the compiler reject a key that
 * PosSale doesn't have.
 */
const TAKE_AWAY_KEYS = [
  'take_away_name',
  'take_away_call_date',
  'take_away_call_hour',
  'take_away_date',
  'take_away_hour',
  'take_away_contact',
  'take_away_address',
] as const satisfies readonly (keyof PosSale)[];
// prettier-ignore
const LINE_KEYS = [
  'code', 'base_qty', '_base_qty', 'measure_unit_code', 'line_unit_value', '_line_unit_value', 'line_total_value', '_line_total_value',
  'line_discount1', '_line_discount1', 'short_description', 'is_menu', 'is_menu_child',
] as const satisfies readonly (keyof SaleDetail)[];

interface TablesStatusFacts {
  syncKey: string;
  locationId: number;
  terminalId: number;
  userId: number;
  /** "YYYY-MM-DD HH:MM:SS" */
  moment: string;
}

/** How many tables are free, and what stands on the others, for whoever looks at the shop from the cloud service. */
export function tablesStatusRecord(
  restZones: readonly RestZone[],
  sales: readonly PosSale[],
  { syncKey, locationId, terminalId, userId, moment }: TablesStatusFacts,
): SyncDataRecord {
  // Dropped before both counts, so tables for internal consumption are neither free nor occupied.
  const zones = restZones.filter((zone) => zone.id && !zone.is_internal_consumption);
  const occupied = sales.filter((sale) => isOpen(sale) && zones.some((zone) => standsIn(zone, sale)));
  const tables = zones.reduce((count, zone) => count + (zone.tables?.length ?? 0), 0);
  // Occupied counts sales, not tables, hence the floor at 0: 2 tables with 3 open sales give '0'
  // free and '3' occupied.
  return {
    key: syncKey,
    type: SyncActionType.tables_status,
    type_description: 'Estado das Mesas',
    value1: moment,
    value2: String(Math.max(0, tables - occupied.length)),
    value3: String(occupied.length),
    value4: [locationId, terminalId, userId].join(';'),
    value5: JSON.stringify(occupied.map(snapshotOf)),
    value6: `Estado das Mesas às ${moment}`,
  };
}

const isOpen = ({ id, details, is_partial, is_offline }: PosSale) =>
  details.length > 0 && !id && !is_partial && !is_offline;

function standsIn(zone: RestZone, { table_zone, table_number = 0 }: PosSale): boolean {
  // A missing maximum becomes 0, which means no upper limit. A zone without a list of tables
  // matches no sale, whatever its range.
  const { table_number_range_min: min = 0, table_number_range_max: max = 0, tables = [] } = zone;
  return (
    isSameId(zone.id, table_zone) &&
    table_number >= min &&
    (max <= 0 || table_number <= max) &&
    tables.some((table) => isSameId(table.table_number, table_number))
  );
}

/**
 * The defaults keep these keys in the JSON, since JSON.stringify leaves out undefined properties.
 * Spreading a falsy is_take_away adds nothing.
 */
const snapshotOf = (sale: PosSale) => ({
  ...only(sale, SALE_KEYS),
  ...(sale.is_take_away && only(sale, TAKE_AWAY_KEYS)),
  table_show_number_of_seats: sale.table_show_number_of_seats ?? false,
  table_number_of_seats: sale.table_number_of_seats ?? 0,
  table_consults: sale.table_consults ?? [],
  details: sale.details.map((line) => only(line, LINE_KEYS)),
});
