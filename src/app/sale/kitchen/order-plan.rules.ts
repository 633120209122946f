import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { withIdentity } from '../lines/line-identity.rules';
import { pendingTwin, takenBack, takeUnits, withoutDust } from '../lines/line-units.rules';
import { mergeLines, sumOfEqual } from '../lines/lines.rules';
import { isPending } from '../lines/pending-lines.rules';
import { withDisplayOrders } from './display-orders.rules';
import { asKitchenReads, asSent, asWaiting, kitchenIdentity } from './kitchen-lines.rules';
import type { KitchenSettings } from './kitchen-settings.model';
import { bySection, type SectionLines } from './sections.rules';

type Lines = readonly SaleDetail[];

/** Everything that one order changes, worked out before anything is stored or printed. */
export interface KitchenPlan {
  /** Once this is stored, the kitchen may be told. */
  sale: PosSale;
  orders: SectionLines;
  annulments: SectionLines;
  /** Lines taken back, with quantities below 0. */
  cancelled: Lines;
}

/**
 * The lines that an order sends, equal ones as one: two tables that were put together may hold the same. `left` are those
 * that go on waiting.
 */
export function pendingLines({ details }: PosSale, left: Lines = []): Lines {
  const pending = sumOfEqual([...details.filter(isPending), ...left.map(takenBack)]);
  return pending.filter((line) => line.base_qty !== 0);
}

/** Waits to be cooked, and not to be taken back. */
export function isToCook(line: SaleDetail): boolean {
  return isPending(line) && line.base_qty > 0;
}

/** Sends what waits, but for the lines `left`; without a number only what is taken back, and new lines go on waiting. */
export function planOrders(
  sale: PosSale,
  number: string,
  settings: KitchenSettings,
  left: Lines = [],
): KitchenPlan {
  const pending = pendingLines(sale, left);
  const added = pending.filter((line) => line.base_qty > 0);
  return plan(
    sale,
    {
      orders: number ? added.map((line) => asSent(line, number)) : [],
      annulments: pending.filter((line) => line.base_qty < 0),
      waiting: number ? left : [...left, ...added],
    },
    settings,
  );
}

/**
 * The sale that was paid, once the kitchen has its dishes. Its lines, total and payments stay as the customer has read them.
 */
export function asOrdered(paid: PosSale, number: string): PosSale {
  const details = paid.details.map((line) => {
    if (!isPending(line)) return line;
    if (line.base_qty < 0) return asSent(line, line.order_number);
    return number ? asSent(line, number) : line;
  });
  return { ...paid, details, ...(paid.is_partial && number && { ordered_as: number }) };
}

/** Takes back all that the kitchen has. What it never had keeps waiting. */
export function planAnnulments(sale: PosSale, settings: KitchenSettings): KitchenPlan {
  const annulments = sale.details
    .filter((line) => !isPending(line) && line.base_qty > 0)
    .map((line) => pendingTwin(line, -line.base_qty));
  return plan(sale, { orders: [], annulments, waiting: sale.details.filter(isPending) }, settings);
}

/** A part is not paid after all: the kitchen drops what was ordered for it, and at its table those dishes wait again. */
export function planUnpaid(table: PosSale, part: PosSale, settings: KitchenSettings): KitchenPlan {
  const annulments = part.details
    .filter((line) => !isPending(line) && line.order_number === part.ordered_as)
    .map((line) => pendingTwin(line, -line.base_qty));
  const waiting = table.details.filter(isPending);
  const { cancelled } = plan(table, { orders: [], annulments, waiting }, settings);
  const again = cancelled.map((line) => asWaiting(takenBack(line)));
  const dropped = plan(table, { orders: [], annulments, waiting: [...waiting, ...again] }, settings);
  // Nobody has taken anything off the table.
  return { ...dropped, cancelled: [] };
}

/** Lines of a table as they stand there once its parts are gone: what was ordered for one of them waits again. */
export function afterParts(lines: Lines, parts: readonly PosSale[]): Lines {
  const dropped = new Set(parts.flatMap(({ ordered_as }) => ordered_as ?? []));
  return lines.map((line) => (dropped.has(line.order_number) ? asWaiting(line) : line));
}

/**
 * The sale with units of sent lines about to be taken back, in place of what was about to be taken back of them. More of
 * the same may wait beside them: that stays.
 */
export function withAnnulments(sale: PosSale, chosen: Lines): PosSale {
  const twins = chosen.map((line) => pendingTwin(line, -line.base_qty));
  const hashes = new Set(twins.map(({ hash }) => hash));
  const others = sale.details.filter(({ hash, base_qty }) => base_qty > 0 || !hashes.has(hash));
  return { ...sale, details: [...others, ...twins] };
}

function plan(
  sale: PosSale,
  { orders, annulments, waiting }: { orders: Lines; annulments: Lines; waiting: Lines },
  settings: KitchenSettings,
): KitchenPlan {
  let sent: Lines = sale.details.filter((line) => !isPending(line));
  const cancelled = annulments.flatMap((annulment) => {
    const { left, taken } = takeBack(sent, annulment);
    sent = left;
    return taken;
  });
  const told = { ordered: asKitchenReads(orders, settings), annulled: asKitchenReads(cancelled, settings) };
  const changed = { ...sale, details: mergeLines([...sent, ...orders, ...waiting], settings) };
  return {
    sale: withDisplayOrders(changed, told, settings),
    orders: bySection(told.ordered, sale.table_zone, settings),
    annulments: bySection(told.annulled, sale.table_zone, settings),
    cancelled,
  };
}

/**
 * Takes units off the sent lines themselves: the kitchen is never told to drop what it doesn't have. The line may have
 * another price by now, or stand on a bill, and then no longer equals the one that takes it back.
 */
function takeBack(sent: Lines, annulment: SaleDetail): { left: Lines; taken: Lines } {
  const { hash } = withIdentity({ ...annulment, order: true });
  const dish = kitchenIdentity(annulment);
  const alike = [
    ...sent.filter((line) => line.hash === hash),
    ...sent.filter((line) => line.hash !== hash && kitchenIdentity(line) === dish),
  ];
  const rests = new Map<SaleDetail, SaleDetail | null>();
  const taken: SaleDetail[] = [];
  let missing = -annulment.base_qty;
  for (const line of alike) {
    if (missing <= 0) break;
    const part = takeUnits(line, missing);
    rests.set(line, part.rest);
    taken.push(takenBack(part.taken));
    missing = withoutDust(missing - part.taken.base_qty);
  }
  return { left: sent.flatMap((line) => (rests.has(line) ? (rests.get(line) ?? []) : line)), taken };
}
