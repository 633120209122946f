import { KdsOrderStatus } from '../../core/enums';
import type { KdsOrder, KdsOrderDetail } from '../../core/records/kds-order.model';
import type { PosSale } from '../../core/records/sale.model';

export type KdsView = KdsOrderStatus.in_preparation | KdsOrderStatus.completed;

/** An order as it stands in its sale, which tells whose it is. */
export interface PlacedOrder {
  order: KdsOrder;
  sale: PosSale;
  /** Its cook has done something to it that has to wait, since a waiter has its table open: as it is meanwhile. */
  stored?: KdsOrder;
  /** Its place on the display stays empty for a moment. */
  hasGone?: boolean;
}

type Dish = Pick<KdsOrderDetail, 'hash' | 'quantity'>;

/** What a cook does to an order: ticks a dish, finishes or reopens it all, or calls it urgent. */
export type Deed =
  | { is: 'dish'; dish: Dish; status: KdsView }
  | { is: 'order'; status: KdsView }
  | { is: 'priority'; prioritize: boolean };

/** Plain data: it may have to wait, even until the display has been started anew. */
export interface Touch extends Place {
  id: string;
  deed: Deed;
  /** It could not be stored at once. */
  isHeld: boolean;
}

interface Place {
  sale: Pick<PosSale, 'guid'>;
  order: Pick<KdsOrder, 'number' | 'printer_type' | 'created'>;
}

type OrderName = Pick<KdsOrder, 'number' | 'printer_type'>;

export const isSameOrder = (a: OrderName, b: OrderName): boolean =>
  a.number === b.number && a.printer_type === b.printer_type;

/** Tells an order from all others of the location. */
export const orderKey = ({ order, sale }: PlacedOrder): string =>
  [sale.guid, order.number, order.printer_type].join('|');

/** Those of one section, or of all without one. */
export function ordersOf(sales: readonly PosSale[], section: string): PlacedOrder[] {
  return sales.flatMap((sale) =>
    (sale.orders_kds ?? [])
      .filter((order) => !section || order.printer_type === section)
      .map((order) => ({ order, sale })),
  );
}

/**
 * Where an order stands now: dishes that change table take theirs along, and what was done to a dish follows it. Where
 * units of it are at both tables, each has been done.
 */
export function placesOf<P extends PlacedOrder>(
  { order, sale, deed }: Place & { deed?: Deed },
  orders: readonly P[],
): P[] {
  const same = orders.filter(
    (placed) => isSameOrder(placed.order, order) && placed.order.created === order.created,
  );
  const here = same.filter((placed) => placed.sale.guid === sale.guid);
  const isHere = deed?.is === 'dish' ? here.some((placed) => holds(placed.order, deed.dish)) : here.length;
  return isHere ? here : same;
}

const holds = ({ details }: KdsOrder, { hash, quantity }: Dish): boolean =>
  details.some((row) => row.hash === hash && !isAnnulled(row) && row.quantity >= quantity);

/** The same sale where nothing changes. */
export function withChangedOrder(
  sale: PosSale,
  order: OrderName,
  change: (order: KdsOrder) => KdsOrder,
): PosSale {
  const present = sale.orders_kds?.find((one) => isSameOrder(one, order));
  const changed = present && change(present);
  return changed === present
    ? sale
    : { ...sale, orders_kds: sale.orders_kds!.map((one) => (one === present ? changed! : one)) };
}

/** The orders as the cook has left them, also where that is not stored yet. */
export const withTouches = (orders: readonly PlacedOrder[], touches: readonly Touch[]): PlacedOrder[] =>
  touches.reduce<PlacedOrder[]>(
    (all, touch) => {
      const places = placesOf(touch, all);
      return all.map((placed) => {
        if (!places.includes(placed)) return placed;
        const stored = placed.stored ?? (touch.isHeld ? placed.order : undefined);
        return { ...placed, order: withDeed(placed.order, touch.deed), ...(stored && { stored }) };
      });
    },
    [...orders],
  );

/** What was ordered first is cooked first, after what is urgent; of what is done, the newest comes first. */
export function inTurnOf(view: KdsView, orders: readonly PlacedOrder[]): PlacedOrder[] {
  const shown = orders.filter(({ order }) => order.status === view);
  // After 9999 the numbers begin anew, so the time counts first.
  const age = ({ order: a }: PlacedOrder, { order: b }: PlacedOrder) =>
    compare(a.created, b.created) || compare(a.number, b.number);
  return view === KdsOrderStatus.completed
    ? shown.sort((a, b) => age(b, a))
    : shown.sort((a, b) => Number(b.order.prioritize) - Number(a.order.prioritize) || age(a, b));
}

const compare = (a: string, b: string) => (a < b ? -1 : Number(a > b));

/** The same order where nothing is left to do. */
export function withDeed(order: KdsOrder, deed: Deed): KdsOrder {
  switch (deed.is) {
    case 'dish':
      return withDishStatus(order, deed.dish, deed.status);
    case 'order':
      // Another display may have opened a dish again meanwhile.
      return deed.status === KdsOrderStatus.completed && !isAllDone(order)
        ? order
        : withStatus(order, deed.status);
    case 'priority':
      return order.prioritize === deed.prioritize ? order : { ...order, prioritize: deed.prioritize };
  }
}

/** What was taken back stays so: nobody cooks it again because the rest of its order is opened anew. */
export function withStatus(order: KdsOrder, status: KdsView): KdsOrder {
  const details = order.details.map((row) => (isAnnulled(row) ? row : { ...row, status }));
  return { ...order, status, details };
}

/**
 * The same order where the dish is there no more, or its order is no longer prepared. What joined it since the cook has
 * read it is not done either.
 */
export function withDishStatus(order: KdsOrder, { hash, quantity }: Dish, status: KdsView): KdsOrder {
  const row = order.details.find((one) => one.hash === hash && !isAnnulled(one));
  if (!row || row.status === status || order.status !== KdsOrderStatus.in_preparation) return order;
  if (status === KdsOrderStatus.completed && row.quantity > quantity) return order;
  return { ...order, details: order.details.with(order.details.indexOf(row), { ...row, status }) };
}

export const isAllDone = (order: KdsOrder): boolean =>
  order.details.every(({ status }) => status !== KdsOrderStatus.in_preparation);

const isAnnulled = ({ status }: KdsOrderDetail) => status === KdsOrderStatus.annulled;
