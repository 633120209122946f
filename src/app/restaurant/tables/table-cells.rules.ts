import type { ActionButton } from '../../components/actions/action-button';
import { TableStatus } from '../../core/enums/tables';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { RestZone } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';
import type { TableWork } from './table-mode';
import {
  isLockedElsewhere,
  isTable,
  saleInfo,
  saleStatus,
  tableColor,
  tableNote,
  type TableFacts,
} from './tables-view.rules';
import type { TableView } from './tables-view.rules';

export const NEW_TAKE_AWAY = 'new-take-away';

type Cell = ActionButton<string | number>;

/** Its colour stands along the foot; a table whose guests have their bill stands out, filled with it. */
function look(status: TableStatus, isLocked: boolean): Pick<Cell, 'badge' | 'color'> {
  const badge = tableColor(status, isLocked) || 'light';
  if (status !== TableStatus.occupied_consulted) return { badge };
  return { badge: isLocked ? badge : 'light', color: tableColor(status) };
}

export function tableCells(views: readonly TableView[], size: number | string, { info }: TableFacts): Cell[] {
  return views
    .filter(({ table }) => isTable(table))
    .map((view) => ({
      id: view.table.id,
      text: escapeHtml(view.name),
      // Where the staff eats, each table bears a salesman's name itself.
      second:
        view.sale && !view.sale.is_internal_consumption && info !== 'salesmen'
          ? view.sale._salesman || 'Empregado ?'
          : '',
      ...look(view.status, view.isLocked),
      badgeText: escapeHtml(view.isAskingForBill && info === 'totals' ? 'A Pedir Conta' : view.info),
      subText: cellNote(view),
      size,
      faded: view.isOut,
      active: view.isOrigin,
    }));
}

function cellNote(view: TableView): string {
  const note = view.isAskingForBill && !view.hasPendingOrders ? '(SubTotal Digital)' : tableNote(view);
  return note || (view.isLocked ? '(Mesa Bloqueada)' : view.isDefault ? '(Mesa por Defeito)' : '');
}

interface TakeAwayFacts {
  /** Where there is little room: "TA". */
  isShort: boolean;
  today: string;
  /** "Hoje", "Amanhã" … */
  dayOf(date: string): string;
}

/** In a zone of take-aways the open orders, the next to be fetched first, and the way to a new one. */
export function takeAwayCells(
  zone: RestZone,
  size: number | string,
  facts: TableFacts,
  more: TakeAwayFacts,
): Cell[] {
  // Before the open orders are known, the way to a new one would stand where one of them is about to appear.
  if (facts.isConfiguring || !facts.sales) return [];
  const tables = new Map((zone.tables ?? []).filter(isTable).map((table) => [table.table_number, table.id]));
  const due = ({ take_away_date = '', take_away_hour = '' }: PosSale) =>
    `${take_away_date} ${take_away_hour}`;
  const open = facts.sales
    .filter(({ number }) => tables.has(number))
    .toSorted((a, b) => (due(a) < due(b) ? -1 : Number(due(a) > due(b))));
  const cells: Cell[] = open.map((sale) => {
    const isPending = facts.hasPendingOrders(sale);
    const isLate = Boolean(sale.take_away_date && sale.take_away_date < more.today);
    const color = isPending ? 'light' : 'warning';
    return {
      id: tables.get(sale.number)!,
      // Its number would be cut, were this broken in two.
      text: `<span class="tk-cut">${more.isShort ? 'TA' : 'Take-Away'}</span> #${sale.number}`,
      second: sale.take_away_name || 'Nome ?',
      third: sale.take_away_contact && `Tel: ${sale.take_away_contact}`,
      badge: isLate ? 'danger' : color,
      badgeText: escapeHtml(
        `${sale.take_away_date ? more.dayOf(sale.take_away_date) : 'Data ?'} às ${sale.take_away_hour || 'Hora ?'}`,
      ),
      subText: isPending ? '(Take-Away por Pedir)' : '(Em Preparação)',
      size,
    };
  });
  if (open.length >= tables.size) return cells;
  return [...cells, { id: NEW_TAKE_AWAY, text: 'Novo +<br>Take-Away', icon: 'call-outline', size }];
}

/** Where no tables are billed: a place for each number. */
export function saleCells(count: number, size: number | string, facts: TableFacts): Cell[] {
  const sales = new Map(facts.sales?.map((sale) => [Number(sale.number), sale]));
  return Array.from({ length: Math.max(count, ...sales.keys()) }, (_, index) => {
    const number = index + 1;
    const sale = sales.get(number) ?? null;
    const status = facts.sales ? saleStatus(sale) : TableStatus.empty;
    const isConsulted = status === TableStatus.occupied_consulted;
    return {
      id: number,
      text: String(number),
      ...look(status, isLockedElsewhere(sale, facts.terminalId)),
      badgeText: escapeHtml(saleInfo(sale, facts)),
      subText: isConsulted ? '(SubTotal)' : number === facts.defaultNumber ? '(Venda por Defeito)' : '',
      size,
      faded: facts.mode.is !== 'table_register' && !sale,
    };
  });
}

/** Says where the last touch was that it is being carried out. */
export function withWork(cells: readonly Cell[], work: TableWork | null): readonly Cell[] {
  if (!work) return cells;
  const saying = (cell: Cell) => (cell.badge ? { badgeText: work.text } : { text: work.text });
  return cells.map((cell) => (cell.id === work.id ? { ...cell, ...saying(cell) } : cell));
}
