import { TablesAction, TableStatus, TableType } from '../../core/enums/tables';
import type { RestTable, RestZone } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import { isHeld } from '../../sale/store/locks.rules';
import { hasDigitalTableConsult } from '../table-consults/table-consults.rules';
import type { TableInfo, TableMode } from './table-mode';

/** A table, or another thing of a zone, as the screen shows it now. */
export interface TableView {
  table: RestTable;
  name: string;
  sale: PosSale | null;
  status: TableStatus;
  /** Another terminal works on it. */
  isLocked: boolean;
  isDefault: boolean;
  hasPendingOrders: boolean;
  isAskingForBill: boolean;
  /** The other end of the transfer is wanted. */
  isOrigin: boolean;
  /** The next touch can do nothing with it. */
  isOut: boolean;
  info: string;
}

export interface TableFacts {
  /** Null while nobody has said which are open. */
  sales: readonly PosSale[] | null;
  mode: TableMode;
  info: TableInfo;
  isConfiguring: boolean;
  terminalId: number;
  /** The number of the sale that the terminal opens by itself. */
  defaultNumber: number;
  now: Date;
  money(value: number): string;
  hasPendingOrders(sale: PosSale): boolean;
}

/** Others are pillars, plants and floors. */
export const isTable = ({ is_table }: RestTable): boolean => is_table !== false;

/**
 * Somebody may delete a table, or its whole zone, while guests sit there. It stays in sight until they have paid: an open
 * sale is reached by its table alone.
 */
export function withDeletedTables(
  zone: RestZone,
  zones: readonly RestZone[],
  sales: readonly PosSale[],
): RestZone {
  const numbers = new Set(
    zones.flatMap(({ tables = [] }) => tables.map((table) => Number(table.table_number))),
  );
  const isOfZone = ({ table_zone }: PosSale) =>
    (zones.find(({ id }) => isSameId(id, table_zone)) ?? zones[0])?.id === zone.id;
  const deleted = sales
    .filter((sale) => sale.table && !numbers.has(Number(sale.number)) && isOfZone(sale))
    .map((sale, index) => ({
      id: sale.table!,
      table_number: Number(sale.number),
      table_type: TableType.SQUARE_4,
      position_x: index * 120,
    }));
  return deleted.length ? { ...zone, tables: [...(zone.tables ?? []), ...deleted] } : zone;
}

export function saleStatus(sale: PosSale | null): TableStatus {
  if (!sale) return TableStatus.free;
  return sale.table_consults?.length ? TableStatus.occupied_consulted : TableStatus.occupied;
}

/** On the room's plan as in the grid; none while nobody has said which tables are open. */
export function tableColor(status: TableStatus, isLocked = false): string {
  if (isLocked) return 'danger';
  switch (status) {
    case TableStatus.free:
      return 'success';
    case TableStatus.occupied:
    case TableStatus.occupied_consulted:
      return 'warning';
    default:
      return '';
  }
}

export const isLockedElsewhere = (sale: PosSale | null, terminalId: number): boolean =>
  sale !== null && isHeld(sale) && !isSameId(sale.updated_terminal_id, terminalId);

export function saleInfo(sale: PosSale | null, { info, money, now }: TableFacts): string {
  if (!sale) return '';
  switch (info) {
    case 'totals':
      return money(sale.total_amount);
    case 'times': {
      const minutes = Math.round(Math.abs(now.getTime() - Date.parse(sale.created)) / 60_000);
      return sale._created_time ? `${sale._created_time} / ${minutes} Min` : '';
    }
    case 'salesmen':
      return sale._salesman ?? '';
    case 'seats':
      return sale.table_number_of_seats ? `${sale.table_number_of_seats} Pessoas` : '';
  }
}

/** All things of the zone, the tables by their numbers. */
export function tableViews(zone: RestZone, facts: TableFacts): TableView[] {
  const byNumber = new Map(facts.sales?.map((sale) => [Number(sale.number), sale]));
  return (zone.tables ?? [])
    .toSorted((a, b) => a.table_number - b.table_number)
    .map((table) => tableView(table, byNumber.get(Number(table.table_number)) ?? null, facts));
}

function tableView(table: RestTable, open: PosSale | null, facts: TableFacts): TableView {
  const sale = isTable(table) && !facts.isConfiguring ? open : null;
  const isOrigin =
    facts.mode.is === TablesAction.table_transfer && isSameId(facts.mode.from?.number, table.table_number);
  return {
    table,
    name: sale?.table_description || table.description || String(table.table_number),
    sale,
    status: facts.isConfiguring || !facts.sales ? TableStatus.empty : saleStatus(sale),
    isLocked: isLockedElsewhere(sale, facts.terminalId),
    isDefault: isSameId(table.table_number, facts.defaultNumber),
    hasPendingOrders: Boolean(sale && !sale.is_internal_consumption && facts.hasPendingOrders(sale)),
    isAskingForBill: Boolean(sale && hasDigitalTableConsult(sale)),
    isOrigin,
    isOut: isOut(facts.mode, sale),
    info: isOrigin ? 'Transferir Para?' : saleInfo(sale, facts),
  };
}

function isOut(mode: TableMode, sale: PosSale | null): boolean {
  switch (mode.is) {
    case TablesAction.table_register:
      return false;
    case TablesAction.table_transfer:
      return !mode.from && !sale;
    case TablesAction.table_unlock:
      return !sale || !(isHeld(sale) || hasDigitalTableConsult(sale));
    default:
      return !sale;
  }
}

/** In few words, on top of the table. */
export function tableNote(view: TableView): string {
  if (view.hasPendingOrders) return '(Pedidos por Efectuar)';
  if (view.status !== TableStatus.occupied_consulted) return '';
  return view.isAskingForBill ? '(A Pedir Conta)' : '(SubTotal)';
}
