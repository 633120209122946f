/*
 * Fills a company with closed till sessions, their sales and a cash movement each, all derived
 * from one fixed number sequence. For each entry of `DAYS` it picks a till, builds a session,
 * sends its sales through `emit` and then moves half of the takings with `moveCash`. Every random
 * choice draws from the same generator, so adding, removing or reordering a draw changes all that
 * follows. Product stocks are copied before the first sale and put back after the last.
 */
import { DateTime } from 'luxon';
import { nextId, priceOf, type Company, type Row, type TillSession } from './company.ts';
import { emit, moveCash } from './sales.ts';
import { figuresOf } from './till-figures.ts';
import { today } from './till-sessions.ts';
import type { World } from './world.ts';

/**
 * One session per entry, so yesterday, listed twice, gets two.
 */
const DAYS = [0, 1, 1, 2, 3, 4, 6, 9, 13, 20, 34];

/** The same numbers at every start. */
function* digits(): Generator<number, number> {
  // The loop has no end, so `next().value` is a number at every draw. The product stays near 1e14
  // at most, which a double holds exactly.
  for (let seed = 2025; ; seed = (seed * 48_271) % 2_147_483_647) yield seed;
}

/** Sales of the last weeks, through the same door as the till's own, so that lists and figures have something to show. */
export function writeHistory(world: World, company: Company): void {
  const user = world.users[0]!;
  const random = digits();
  const pick = <T>(from: readonly T[]): T => from[random.next().value % from.length]!;
  // At least one product must pass: from an empty list `pick` gives undefined, and reading its
  // code throws.
  const products = company.tables.products.filter(
    (product) =>
      !product.has_lots && !product.is_disable_touch && !product.is_obsolete && product.product_type === 131,
  );
  // Copies, because a reference would change along with the stock. They are matched by index at
  // the end, so `products` must keep its order.
  const stocks = products.map((product) => ({ ...product.stock }));

  // Oldest day first, so sessions are appended in date order. The spread keeps `reverse` from
  // turning `DAYS` itself around.
  for (const daysAgo of [...DAYS].reverse()) {
    const till = company.tills[random.next().value % company.tills.length]!;
    const seat = world.seatAt(user, company, till);
    const now = DateTime.fromJSDate(world.now(), { zone: company.timeZone });
    const date = DateTime.fromISO(today(world, company), { zone: company.timeZone }).minus({ days: daysAgo });
    // Today's first shift has just ended, whatever the hour; other days were worked through.
    const at = (hour: number): DateTime =>
      daysAgo === 0
        ? now.minus({ minutes: (20 - hour) * 4 })
        : date.set({ hour, minute: random.next().value % 60 });
    // Today the session opened 48 minutes ago, (20 - 8) * 4, and closes now; on other days each
    // call of `at` draws a minute of its own.
    const session: TillSession = {
      id: nextId(company.sessions),
      tillId: till.id,
      userId: user.id,
      date: date.toISODate() ?? '',
      isOpen: false,
      workingCapital: 50,
      asksOpenValue: false,
      openedAt: at(8).toUTC().toISO() ?? '',
      closedAt: at(20).toUTC().toISO(),
    };
    company.sessions.push(session);
    for (let index = 0; index < 6; index += 1) {
      const details = Array.from({ length: 1 + (random.next().value % 4) }, () => pick(products)).map(
        (product: Row) => ({
          code: product.code,
          base_qty: product.read_weight_from_scale ? 0.5 : 1 + (random.next().value % 3),
          line_unit_value: priceOf(product, 1),
        }),
      );
      // The sixth sale is an invoice with a payment term and no payment; the five before it are
      // paid at once, by method 1 about half the time.
      const isInvoice = index === 5;
      emit(
        { ...seat, session, at: at(9 + index).toJSDate() },
        {
          document_nature: isInvoice ? 301 : pick([302, 303]),
          party_id: isInvoice ? pick([2, 3, 5]) : 1,
          salesman: pick([1, 2, 3]),
          details,
          ...(isInvoice ? { payment_term: 2 } : { payments: [{ payment_method: pick([1, 1, 2, 4]) }] }),
        },
      );
    }
    // Comes after the sales loop because `figuresOf` reads what the session has sold; half of
    // 75.50 moves as 37.
    moveCash(
      { ...seat, session, at: at(18).toJSDate() },
      true,
      'Depósito Bancário',
      Math.floor(figuresOf(company, [session]).sales / 2),
    );
  }
  // The shelves of the first morning are as the demo data says.
  products.forEach((product, index) => (product.stock = stocks[index]));
}
