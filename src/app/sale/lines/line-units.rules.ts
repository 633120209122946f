import { roundValue } from '../../core/formats/numbers.rules';
import type { DetailOrderMessage, SaleDetail } from '../../core/records/sale.model';
import { withIdentity } from './line-identity.rules';

/*
 * A line of 2 burgers with 2 cheeses is two burgers with a cheese each. Kitchen messages count for the whole line
 * and some of them cost money, so whatever moves units takes its share of the messages along: what is taken and
 * what is left always make up the line as it was.
 */

/** Documents list quantities no finer than this: what an extra is charged for must be what its document says. */
const MOST_DECIMALS = 3;

export interface TakenUnits {
  taken: SaleDetail;
  /** Nothing when the whole line was taken. */
  rest: SaleDetail | null;
}

/** Takes units off a line; all of it when it holds no more than that. */
export function takeUnits(line: SaleDetail, units: number): TakenUnits {
  if (line.base_qty <= units) return { taken: line, rest: null };
  const taken = withUnits(line, units);
  return { taken, rest: combined([line, takenBack(taken)]) };
}

/** The same line with another quantity, and with as much of its messages as belongs to that. */
export function withUnits(line: SaleDetail, units: number): SaleDetail {
  const ratio = line.base_qty ? units / line.base_qty : 1;
  // Half a cheese goes with half a burger only.
  const wholeOnly = Number.isInteger(units);
  return {
    ...line,
    base_qty: units,
    ...(line.order_messages && {
      order_messages: line.order_messages.map((message) => {
        if (isUncounted(message)) return message;
        const quantity = messageQuantity(message);
        const share = quantity * Math.abs(ratio);
        const isWhole = wholeOnly && Number.isInteger(quantity);
        return { ...message, quantity: roundValue(share, isWhole ? 0 : MOST_DECIMALS) };
      }),
    }),
    ...(line.menu_items && {
      menu_items: line.menu_items.map((item) => withUnits(item, withoutDust(item.base_qty * ratio))),
    }),
  };
}

/**
 * The line that waits for the kitchen beside a sent one: it orders more of the same or, below 0, takes units back.
 * Once sent it merges with that line.
 */
export function pendingTwin(sent: SaleDetail, units: number): SaleDetail {
  return unsent(withUnits(sent, units));
}

/** A sent line as it was before, with everything in it. */
function unsent(line: SaleDetail): SaleDetail {
  return withIdentity({
    ...line,
    order: false,
    ...(line.menu_items && { menu_items: line.menu_items.map(unsent) }),
  });
}

/** Turns units around: added to the same units, nothing is left. */
export function takenBack(line: SaleDetail): SaleDetail {
  return {
    ...line,
    base_qty: -line.base_qty,
    ...(line.menu_items && { menu_items: line.menu_items.map(takenBack) }),
  };
}

/** Equal lines as one: the first, with the units, messages and bills of all. */
export function combined(lines: readonly [SaleDetail, ...SaleDetail[]]): SaleDetail {
  const [first] = lines;
  if (lines.length === 1) return first;
  const units = withoutDust(lines.reduce((sum, line) => sum + line.base_qty, 0));
  const bills = new Set(lines.flatMap((line) => line.table_consults ?? []));
  return {
    ...first,
    base_qty: units,
    ...(bills.size && { table_consults: [...bills] }),
    ...(first.order_messages && {
      // Equal lines carry the same messages in the same order.
      order_messages: first.order_messages.map((message, index) => {
        const same = lines.map((line) => ({ line, message: line.order_messages?.[index] }));
        if (same.every((one) => !one.message || isUncounted(one.message))) return message;
        const quantity = same.reduce(
          (sum, one) => sum + (one.message ? messageQuantity(one.message) * Math.sign(one.line.base_qty) : 0),
          0,
        );
        return { ...message, quantity: withoutDust(quantity * (Math.sign(units) || 1)) };
      }),
    }),
    ...(first.menu_items && {
      menu_items: first.menu_items.map((item, index) =>
        combined([item, ...lines.slice(1).flatMap((line) => line.menu_items?.[index] ?? [])]),
      ),
    }),
  };
}

/** Once when nobody said how often; 0 is 0. */
export function messageQuantity({ quantity }: DetailOrderMessage): number {
  return quantity ?? 1;
}

/** Free texts and separators, which go with every part of a line. */
function isUncounted({ quantity, extraProductId }: DetailOrderMessage): boolean {
  return quantity === undefined && !extraProductId;
}

/** 0.3 - 0.1 is 0.2 to everybody but the computer. */
export function withoutDust(value: number): number {
  return roundValue(value, 8);
}
