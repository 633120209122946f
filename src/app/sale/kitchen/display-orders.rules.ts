import { KdsOrderStatus } from '../../core/enums';
import type { KdsOrder, KdsOrderDetail } from '../../core/records/kds-order.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { findByField } from '../../core/utils/values.rules';
import { dishIdentity, lineIdentity } from '../lines/line-identity.rules';
import { combined, takenBack, type TakenUnits, takeUnits } from '../lines/line-units.rules';
import { sumOfEqual } from '../lines/lines.rules';
import type { SaleFormats } from '../sale-settings.model';
import { asKitchenReads, kitchenIdentity } from './kitchen-lines.rules';
import type { KitchenSettings } from './kitchen-settings.model';
import { mirrorOf } from './sections.rules';

type Orders = readonly KdsOrder[];
type Rows = readonly KdsOrderDetail[];
type Lines = readonly SaleDetail[];
type Formats = Pick<KitchenSettings, 'formats'>;

/*
 * Kitchen displays read their orders out of the stored sales. An order has one row for each dish; a dish taken back
 * stays there as annulled, followed by a row with what is left of it.
 */

/** The sale with what its displays are to show now; lines are given as the kitchen reads them. */
export function withDisplayOrders(
  sale: PosSale,
  { ordered, annulled }: { ordered: Lines; annulled: Lines },
  settings: KitchenSettings,
): PosSale {
  if (!settings.posUseOrdersKds) return sale;
  let orders: Orders = sale.orders_kds ?? [];
  for (const dish of dishes(annulled)) orders = withoutDish(orders, dish, settings);
  for (const dish of dishes(ordered)) {
    for (const section of displaysOf(dish, sale, settings))
      orders = withDish(orders, dish, newOrder(sale, dish.order_number, section, settings), settings);
  }
  return { ...sale, orders_kds: orders };
}

const dishes = (lines: Lines): Lines =>
  sumOfEqual(
    lines.filter((line) => line.order && line.order_number),
    lineIdentity,
  );

function displaysOf(
  { order_printer_type }: SaleDetail,
  { table_zone }: PosSale,
  settings: KitchenSettings,
): string[] {
  if (!order_printer_type) return [];
  const printer = settings.getRestPrinter(table_zone, order_printer_type);
  const mirror = mirrorOf(printer, table_zone, settings);
  return [...(printer?.use_kds ? [order_printer_type] : []), ...(mirror?.useKds ? [mirror.section] : [])];
}

function withDish(orders: Orders, dish: SaleDetail, empty: KdsOrder, { formats }: Formats): Orders {
  const place = orders.findIndex((order) => isSameOrder(order, empty));
  const order = orders[place] ?? empty;
  const changed = {
    ...order,
    status: KdsOrderStatus.in_preparation,
    details: withRow(order.details, rowOf(dish, formats), formats),
  };
  return place < 0 ? [...orders, changed] : orders.with(place, changed);
}

/** Wherever the dish is shown: its section may have another display by now. */
function withoutDish(orders: Orders, dish: SaleDetail, settings: Formats): Orders {
  return orders.map((order) => {
    const { left } = takeDish(order, takenBack(dish), settings);
    // What is ready stays ready.
    const annulled = (row: KdsOrderDetail) => ({ ...row, status: KdsOrderStatus.annulled });
    const details = order.details.flatMap((row) =>
      left.has(row) ? [annulled(row), ...left.get(row)!] : row,
    );
    return left.size ? { ...order, details } : order;
  });
}

interface TakenDish {
  /** What each row that showed the dish has left. */
  left: ReadonlyMap<KdsOrderDetail, Rows>;
  taken: Rows;
}

/**
 * Takes units of a dish out of the rows of an order: first out of the line's own, then out of those of the same dish,
 * which may have had another price, salesman or discount when it was sent.
 */
function takeDish({ number, details }: KdsOrder, dish: SaleDetail, { formats }: Formats): TakenDish {
  const identity = kitchenIdentity(dish);
  const isOther = (row: KdsOrderDetail) => Number(row.hash !== dish.hash);
  const alike = details
    .filter((row) => isLive(row) && dishIdentity(row.hash) === identity)
    .sort((a, b) => isOther(a) - isOther(b));
  const left = new Map<KdsOrderDetail, Rows>();
  const taken: KdsOrderDetail[] = [];
  let missing = number === dish.order_number ? dish : null;
  for (const row of alike) {
    if (!missing) break;
    const units: TakenUnits = takeUnits(missing, row.quantity);
    const rest = combined([unitsOf(row), takenBack(units.taken)]);
    left.set(row, rest.base_qty > 0 ? [withUnitsOf(row, rest, formats)] : []);
    taken.push(withUnitsOf(row, units.taken, formats));
    missing = units.rest;
  }
  return { left, taken };
}

interface MovedOrders {
  /** What stays with the table that the lines leave. */
  rest: Orders;
  moved: Orders;
}

/** The kitchen goes on with dishes that change table: takes their rows out of the orders of the table they leave. */
export function takeDisplayOrders(orders: Orders = [], lines: Lines, settings: Formats): MovedOrders {
  const leaving = dishes(asKitchenReads(lines, { posUseMenus: true }));
  const moved: KdsOrder[] = [];
  const rest = orders.flatMap((order) => {
    let details = order.details;
    const leave = leaving.flatMap((dish) => {
      const { left, taken } = takeDish({ ...order, details }, dish, settings);
      details = details.flatMap((row) => left.get(row) ?? row);
      return taken;
    });
    if (leave.length) moved.push({ ...order, details: leave });
    return details.length ? { ...order, details } : [];
  });
  return { rest, moved };
}

/** The orders of a table with those of lines that have come from another. */
export function joinDisplayOrders(sale: PosSale, moved: Orders, { formats }: Formats): Orders {
  return moved.reduce<Orders>((orders, order) => {
    const place = orders.findIndex((one) => isSameOrder(one, order));
    const present = orders[place];
    if (!present) return [...orders, { ...order, ...tableOf(sale) }];
    const details = order.details.reduce((rows, row) => withRow(rows, row, formats), present.details);
    return orders.with(place, { ...present, status: lessDone(present, order), details });
  }, sale.orders_kds ?? []);
}

const isSameOrder = (a: KdsOrder, b: KdsOrder) => a.number === b.number && a.printer_type === b.printer_type;

const lessDone = (a: { status: KdsOrderStatus }, b: { status: KdsOrderStatus }) =>
  a.status === KdsOrderStatus.completed ? b.status : a.status;

const isLive = ({ status }: KdsOrderDetail) => status !== KdsOrderStatus.annulled;

/** A line has one row at a time besides annulled ones. */
function withRow(rows: Rows, row: KdsOrderDetail, formats: SaleFormats): Rows {
  const present = rows.find((one) => isLive(one) && one.hash === row.hash);
  if (!present) return [...rows, row];
  const sum = withUnitsOf(present, combined([unitsOf(present), unitsOf(row)]), formats);
  return rows.with(rows.indexOf(present), { ...sum, status: lessDone(present, row) });
}

/** A row as a line, so that units and their messages are counted in one place. */
const unitsOf = ({ quantity, messages }: KdsOrderDetail): SaleDetail => ({
  timestamp: 0,
  code: '',
  base_qty: quantity,
  line_unit_value: 0,
  short_description: '',
  order: true,
  order_number: '',
  hash: '',
  order_messages: messages,
});

const withUnitsOf = (
  row: KdsOrderDetail,
  { base_qty, order_messages }: SaleDetail,
  formats: SaleFormats,
): KdsOrderDetail => ({
  ...row,
  quantity: base_qty,
  _quantity: formats.renderFormatQuantity(base_qty),
  messages: order_messages,
});

function rowOf(line: SaleDetail, formats: SaleFormats): KdsOrderDetail {
  return {
    hash: line.hash,
    status: KdsOrderStatus.in_preparation,
    quantity: line.base_qty,
    _quantity: formats.renderFormatQuantity(line.base_qty),
    description: line.order_description || line.short_description,
    long_description: line.long_description,
    messages: line.order_messages,
    is_menu: line.is_menu,
    is_menu_child: line.is_menu_child,
    group_id: line.order_group_id,
    group_print_sequence_order: line.order_group_print_sequence_order,
    group_description: line.order_group_description,
  };
}

function newOrder(sale: PosSale, number: string, section: string, settings: KitchenSettings): KdsOrder {
  const { activeSalesmanId, activeSalesman, restOrderPrinterTypes, now } = settings;
  return {
    number,
    status: KdsOrderStatus.in_preparation,
    created: now().toISOString(),
    elapsed: '00:00',
    printer_type: section,
    _printer_type: findByField(restOrderPrinterTypes, 'code', section)?.description ?? '',
    prioritize: false,
    details: [],
    ...tableOf(sale),
    ...(activeSalesmanId
      ? { salesman: activeSalesmanId, _salesman: activeSalesman }
      : { salesman: sale.salesman, _salesman: sale._salesman }),
  };
}

const tableOf = (sale: PosSale) => ({
  sale_guid: sale.guid,
  table_number: sale.table_number,
  table_description: sale.table_description,
  table_zone_id: sale.table_zone,
  table_zone: sale._table_zone,
  table_number_of_seats: sale.table_number_of_seats || 1,
});
