/*
 * Tests with random sales that splitting, moving, paying, merging and annulling lines neither lose
 * nor add units or money. `counted` reduces lines to totals per product, and an operation passes
 * when the parts it returns count the same as the lines it was given. Two more tests go through
 * `withTotals` and look at rounded bills: shares may differ by a few half cents, rearranged lines
 * not at all. Failures name the seed, with which the same case can be run again.
 */
import type { PosSale, SaleDetail } from '../core/records/sale.model';
import { aTableSale } from '../../testing/a-sale';
import { pick, type Random, randomFrom, randomSale } from '../../testing/random-sale';
import { saleSettings } from '../../testing/sale-settings';
import { kitchenSettings } from '../../testing/kitchen-settings';
import { planAnnulments, planOrders, withAnnulments } from './kitchen/order-plan.rules';
import { expandExtraProducts } from './lines/extra-products.rules';
import { takenBack, takeUnits } from './lines/line-units.rules';
import { mergeLines } from './lines/lines.rules';
import {
  applySalePartial,
  type MovedLines,
  moveLines,
  moveUnits,
  splitAmong,
  splitSaleDetails,
} from './tables/partial-sales.rules';
import { withTotals } from './totals.rules';

type Lines = readonly SaleDetail[];
const settings = saleSettings();
/**
 * Knows no product by code, but makes one up for any id, so 7 gives "EXTRA 7".
 */
const products = {
  getProductLibrary: () => null,
  getProductLibraryById: (id: number | string) => ({
    id: Number(id),
    code: `EXTRA ${id}`,
    short_description: '',
  }),
};

/** What a customer would count on the table: units of each product, extras and menu items included, and the money. */
function counted(lines: Lines): Record<string, number> {
  const units: Record<string, number> = { money: 0 };
  const add = (name: string, quantity: number) => (units[name] = (units[name] ?? 0) + quantity);
  for (const line of lines) {
    add(line.code, line.base_qty);
    // Two units at 5.00 with 10 % off count as 9.00. The discount applies to the line's own price,
    // not to its extras below.
    add('money', line.base_qty * line.line_unit_value * (1 - (line.line_discount1 ?? 0) / 100));
    for (const item of line.menu_items ?? []) add(`item ${item.code}`, item.base_qty);
    for (const { description, quantity, extraProductPrice = 0 } of line.order_messages ?? []) {
      if (quantity === undefined) continue;
      // The quantity of an extra carries no sign of its own and takes that of the line: two extras
      // on a line of -1 count as -2.
      add(description, quantity * Math.sign(line.base_qty));
      add('money', quantity * extraProductPrice * Math.sign(line.base_qty));
    }
  }
  // Sums near zero are dropped, so a product that was added and taken back equals one that never
  // was there. Rounding to nine decimals makes 0.1 + 0.2 equal 0.3.
  return Object.fromEntries(
    Object.entries(units).flatMap(([name, sum]) =>
      Math.abs(sum) < 1e-6 ? [] : [[name, Number(sum.toFixed(9))]],
    ),
  );
}

const someUnits = (random: Random) => pick(random, [0.5, 1, 2, 2.5, 100]);

/** Each takes the lines of a sale apart in its own way, and gives all the parts. */
const operations: Record<string, (lines: Lines, random: Random) => Lines> = {
  merged: (lines) => mergeLines(lines, settings),
  'split into units': splitSaleDetails,
  'split among people': (lines, random) =>
    splitAmong(aTableSale({ details: lines }), pick(random, [1, 2, 3, 40]), settings, () => 'share').flatMap(
      (share) => share.details,
    ),
  'moved to another table and partly back': (lines, random) => {
    // The second move swaps the lists, so `back.from` is what stayed on the other table and
    // `back.to` is the first table again. Together they must be the whole.
    const there = moveSome({ from: lines, to: [] }, random);
    const back = moveSome({ from: there.to, to: there.from }, random);
    return [...back.from, ...back.to];
  },
  'moved as a whole': (lines) => moveLines({ from: lines, to: [] }, lines).to,
  'paid in parts': (lines, random) => {
    // Replaced after each payment by what is left to pay. The shares were all cut from the full
    // sale before the loop began.
    let sale = aTableSale({ details: lines });
    const paid: SaleDetail[] = [];
    for (const share of splitAmong(sale, pick(random, [2, 3, 5]), settings, () => 'share')) {
      const applied = applySalePartial(sale, share, settings);
      expect(applied.unmatched).toEqual([]);
      paid.push(...share.details);
      sale = applied.sale;
      // Checked after each share, not only at the end: what is paid and what is open always make
      // up the original lines.
      expect(counted([...paid, ...sale.details])).toEqual(counted(lines));
    }
    expect(sale.details).toEqual([]);
    return paid;
  },
  'sent to the kitchen and annulled in part': (lines, random) => {
    // Only lines that were ordered can be annulled in the kitchen, and of each just some units are
    // taken.
    const chosen = lines.filter((line) => line.order).map((line) => takeUnits(line, someUnits(random)).taken);
    const sale = withAnnulments(aTableSale({ details: lines }), chosen);
    const plan = planOrders(sale, '0009', kitchenSettings());
    const annulled = plan.cancelled.map(takenBack);
    // The plan lists cancelled units the other way round; turned by `takenBack`, they must count
    // exactly as what was chosen.
    expect(counted(annulled)).toEqual(counted(chosen));
    return [...plan.sale.details, ...annulled];
  },
  'annulled as a whole': (lines) => {
    const plan = planAnnulments(aTableSale({ details: lines }), kitchenSettings());
    // Once the whole table is annulled, no line may still refer to an order.
    expect(plan.sale.details.some((line) => line.order)).toBe(false);
    return [...plan.sale.details, ...plan.cancelled.map(takenBack)];
  },
};

it.each(Object.entries(operations))('nothing is lost or won when lines are %s', (_, takeApart) => {
  for (let seed = 1; seed <= 400; seed++) {
    // One generator makes the sale and then steers the operation, so the seed fixes both.
    const random = randomFrom(seed);
    const { details } = randomSale(random);
    expect(counted(takeApart(details, random)), `seed ${seed}`).toEqual(counted(details));
  }
});

/**
 * Walks through the lines as they were at the start while the lists change along the way. About
 * six in ten lines are moved, each with a random number of units.
 */
function moveSome(lists: MovedLines, random: Random): MovedLines {
  return lists.from.reduce(
    (moved, line) => (random() < 0.6 ? moveUnits(moved, line, someUnits(random)) : moved),
    lists,
  );
}

it('shares come to the bill, but for the half cent that each document may round', () => {
  for (let seed = 1; seed <= 400; seed++) {
    const sale = withTotals(randomSale(randomFrom(seed)), settings);
    const shares = splitAmong(sale, 3, settings, () => 'share');
    const sum = shares.reduce((all, share) => all + share.total_amount, 0);
    const difference = Math.abs(sum - sale.total_amount);
    // Each share and the sale itself may be off by half a cent: three shares allow 0.005 × 4 =
    // 0.02. The tiny rest is for floating point.
    expect(difference, `seed ${seed}`).toBeLessThanOrEqual(0.005 * (shares.length + 1) + 1e-9);
  }
});

// Stricter than counting: the rounded totals must be identical, so these changes may not even
// shift a rounding.
it.each<[string, (lines: Lines) => Lines]>([
  [
    'sent to the kitchen',
    (lines) => planOrders(aTableSale({ details: lines }), '0009', kitchenSettings()).sale.details,
  ],
  ['merged', (lines) => mergeLines(lines, settings)],
  ['split into units', splitSaleDetails],
  ['listed as a document has them', (lines) => expandExtraProducts(lines, { products, timestamp: 0 })],
])('a table costs the same, to the cent, when its lines are %s', (_, change) => {
  const totalOf = (sale: PosSale) => withTotals(sale, settings).total_amount;
  // Collects the seeds that differ instead of stopping at the first, so a failure shows how many
  // sales are affected and which.
  const differing = Array.from({ length: 2000 }, (_seed, index) => index + 1).filter((seed) => {
    const sale = randomSale(randomFrom(seed));
    return totalOf({ ...sale, details: change(sale.details) }) !== totalOf(sale);
  });
  expect(differing, 'seeds').toEqual([]);
});
