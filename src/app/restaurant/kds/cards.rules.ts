import { KdsOrderStatus } from '../../core/enums';
import type { KdsOrderDetail } from '../../core/records/kds-order.model';
import type { DetailOrderMessage, PosSale } from '../../core/records/sale.model';
import { messageText, separatorOf } from '../../sale/kitchen/messages.rules';
import { type Billing, getSaleBillingName } from '../../sale/store/sale-names.rules';
import { isAllDone, orderKey, type PlacedOrder } from './kds-orders.rules';

/** What a cook reads of an order. */
export interface OrderCard extends PlacedOrder {
  key: string;
  color: 'success' | 'warning' | 'danger' | 'medium';
  /** Only where the display shows several sections. */
  section: string;
  title: string;
  subtitle: string;
  lines: readonly CardLine[];
  /** What its key does. */
  action: 'complete' | 'prioritize' | 'reopen';
  elapsed: string;
  /** Something that the cook has done to it is not stored yet. */
  waits: boolean;
}

interface CardLine {
  row: KdsOrderDetail;
  quantity: string;
  messages: readonly string[];
  canToggle: boolean;
  waits: boolean;
}

export interface CardSettings extends Billing {
  showsSection: boolean;
  /** Minutes. */
  warningAfter: number;
  dangerAfter: number;
  /** How the dishes stood when the cook came: none moves away under his finger. */
  touched: ReadonlyMap<string, KdsOrderStatus>;
  getInDays(date: string | null | undefined, labelOnly: boolean): string;
  getMinDiff(from: string, to: Date): number;
  getTimeElapsed(start: string, end: Date): string;
}

export function orderCard(placed: PlacedOrder, now: Date, settings: CardSettings): OrderCard {
  const { order, sale, stored } = placed;
  const isOpen = order.status === KdsOrderStatus.in_preparation;
  const key = orderKey(placed);
  const lines = order.details.map((row, index) => ({
    row,
    // An item of a menu is one, unless it was chosen more than once.
    quantity: row.is_menu_child && row.quantity === 1 ? '' : String(row.quantity),
    messages: (row.messages ?? []).filter(({ quantity }) => quantity !== 0).map(noteText),
    canToggle: isOpen && row.status !== KdsOrderStatus.annulled,
    waits: stored ? stored.details[index]?.status !== row.status : false,
  }));
  const stood = (row: KdsOrderDetail) => {
    // Where only some units are taken back, the place is for those that are still wanted.
    const isLast = row === order.details.findLast(({ hash }) => hash === row.hash);
    return (isLast && settings.touched.get(dishKey(key, row.hash))) || row.status;
  };
  return {
    ...placed,
    key,
    color: isOpen ? ageColor(placed, now, settings) : 'medium',
    section: settings.showsSection ? `-- ${order._printer_type || 'Unknown'} --` : '',
    title:
      getSaleBillingName(sale, settings) +
      (sale.table_show_number_of_seats ? ` - ${sale.table_number_of_seats} Pax` : ''),
    subtitle: sale.is_take_away ? takeAwayText(sale, settings) : '',
    lines: openFirst(lines, ({ row }) => stood(row) === KdsOrderStatus.in_preparation),
    action: !isOpen ? 'reopen' : isAllDone(order) ? 'complete' : 'prioritize',
    elapsed: settings.getTimeElapsed(order.created, now) || '--',
    waits: stored !== undefined,
  };
}

export const dishKey = (orderKey: string, hash: string): string => `${orderKey}|${hash}`;

/** How they stand now, for `CardSettings.touched`. */
export const dishesOf = (placed: PlacedOrder): [string, KdsOrderStatus][] =>
  placed.order.details.map(({ hash, status }) => [dishKey(orderKey(placed), hash), status]);

/** What is still to be cooked stands above what is done; a menu keeps together with what was chosen for it. */
function openFirst(lines: readonly CardLine[], isOpen: (line: CardLine) => boolean): CardLine[] {
  const dishes: CardLine[][] = [];
  for (const line of lines) {
    const above = dishes.at(-1);
    if (line.row.is_menu_child && above?.[0]!.row.is_menu) above.push(line);
    else dishes.push([line]);
  }
  const open = dishes.filter((dish) => dish.some(isOpen));
  return [...open, ...dishes.filter((dish) => !open.includes(dish))].flat();
}

function ageColor({ order }: PlacedOrder, now: Date, settings: CardSettings): OrderCard['color'] {
  const age = settings.getMinDiff(order.created, now);
  if (order.prioritize || age >= settings.dangerAfter) return 'danger';
  return age >= settings.warningAfter ? 'warning' : 'success';
}

function takeAwayText(sale: PosSale, { getInDays }: CardSettings): string {
  const day = sale.take_away_call_date ? `${getInDays(sale.take_away_date, true)} ` : '';
  const hour = sale.take_away_call_hour ? `às ${sale.take_away_hour}` : 'Hora ?';
  return `${sale.take_away_name || 'Nome ?'} - ${day}${hour}`;
}

function noteText(message: DetailOrderMessage): string {
  const separator = separatorOf(message);
  return separator ? separator.repeat(12) : `→ ${message.quantity ?? 1} x ${messageText(message)}`;
}

interface Grid {
  columns: number;
  rows: number;
}

/**
 * Four cards a row; on an upright screen fewer, so that they can still be read from afar. The fewer orders there are, the
 * larger their cards.
 */
export function gridOf(perPage: number, count: number): { wide: Grid; upright: Grid } {
  const rows = { 4: 1, 12: 3, 16: 4 }[perPage] ?? 2;
  const columns = Math.max(2, rows);
  return {
    wide: filledBy(count, { columns: Math.max(4, Math.ceil(perPage / rows)), rows }, 3),
    upright: filledBy(count, { columns, rows: Math.ceil(perPage / columns) }, 2),
  };
}

/** How many cards can stand there, whichever way the screen is turned. */
export const roomIn = ({ wide, upright }: ReturnType<typeof gridOf>): number =>
  Math.min(wide.columns * wide.rows, upright.columns * upright.rows);

/** No card moves to where another one stood: what has gone leaves its place empty, and what is new comes behind. */
export function inPlace(stood: readonly PlacedOrder[], now: readonly PlacedOrder[]): PlacedOrder[] {
  const left = new Map(now.map((placed) => [orderKey(placed), placed]));
  const kept = stood.map((placed) => left.get(orderKey(placed)) ?? { ...placed, hasGone: true });
  const known = new Set(stood.map(orderKey));
  return [...kept, ...now.filter((placed) => !known.has(orderKey(placed)))];
}

function filledBy(count: number, full: Grid, fewest: number): Grid {
  const columns = Math.min(full.columns, Math.max(fewest, count));
  return { columns, rows: Math.min(full.rows, Math.max(1, Math.ceil(count / columns))) };
}

/** The last page that still holds something, when what was on this one has gone. */
export const existingPage = (page: number, count: number, perPage: number): number =>
  Math.max(0, Math.min(page, Math.ceil(count / perPage) - 1));
