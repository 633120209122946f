/*
 * Checks how a sale is divided into parts, and how a paid part is taken off its table again. The
 * lines of both sides are built with an identity, because the matching goes by it before it turns
 * to looser likenesses. The later cases change a line on the table after it was set aside, so that
 * each needs another of those likenesses.
 */
import { aLine, aPayment, aTableSale } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import { withIdentity } from '../lines/line-identity.rules';
import { applySalePartial, newSalePartial, splitAmong } from './partial-sales.rules';

const settings = saleSettings();
/**
 * Identity is worked out last, here and wherever a line is changed below: one carried over from
 * before the change would match wrongly.
 */
const coffees = (base_qty: number) => withIdentity(aLine({ base_qty, line_unit_value: 5 }));
const wine = withIdentity(aLine({ code: 'WINE', line_unit_value: 9 }));

// In the first case the wine (9) goes to the first share, two coffees to the second (5, then 10),
// and the last coffee to the first again, as 9 is less than 10: 14 and 10. Two units among four
// people give two shares, and no lines give none.
it.each([
  [
    [coffees(3), wine],
    2,
    [
      ['(1/2)', 14],
      ['(2/2)', 10],
    ],
  ],
  [
    [coffees(2)],
    4,
    [
      ['(1/2)', 5],
      ['(2/2)', 5],
    ],
  ],
  [[], 3, []],
])('deals the dearest first, each to whoever has the least', (details, people, expected) => {
  let guid = 0;
  const shares = splitAmong(aTableSale({ details }), people, settings, () => `share-${++guid}`);
  expect(shares.map((share) => [share.partial_number, share.total_amount])).toEqual(expected);
  expect(new Set(shares.map((share) => share.guid)).size).toBe(expected.length);
});

it('leaves each serial number in one part, and takes just that off the sale', () => {
  const serials = { use_serial_number: true, serial_number: '71,72', _serial_number: 'A71,A72' };
  const sale = aTableSale({
    details: [withIdentity(aLine({ base_qty: 2, line_unit_value: 5, ...serials }))],
  });
  // Each unit keeps its own number, so taking off the second part must remove 72 and not just any
  // one of the two.
  const [, second] = splitAmong(sale, 2, settings, () => 'part');
  expect(second!.details).toMatchObject([{ base_qty: 1, serial_number: '72', _serial_number: 'A72' }]);
  const { sale: left, unmatched } = applySalePartial(sale, second!, settings);
  expect(left.details).toMatchObject([{ base_qty: 1, serial_number: '71', _serial_number: 'A71' }]);
  expect(unmatched).toEqual([]);
});

it('starts a part without the money, the tip and the lock of the table', () => {
  const held = { is_locked: true, updated_terminal_id: 1 };
  const table = aTableSale({ details: [wine], payments: [aPayment()], amount_tip: 2, ...held });
  const part = newSalePartial(table, { guid: 'part', partialNumber: '(1/2)' }, settings);
  expect(part).toMatchObject({ payments: [], amount_tip: 0, total_amount_received: 0, is_locked: false });
});

describe('what was paid leaves the table', () => {
  const paid = (...details: ReturnType<typeof aLine>[]) => aTableSale({ details, is_partial: true });

  it('unit by unit, also where equal lines stand side by side', () => {
    // Equal lines are summed before the paid one is subtracted: 1 + 3 - 1 leaves 3, at 5 each 15.
    const table = aTableSale({ details: [coffees(1), coffees(3)] });
    const { sale, unmatched } = applySalePartial(table, paid(coffees(1)), settings);
    expect(sale).toMatchObject({ details: [{ base_qty: 3 }], total_amount: 15 });
    expect(unmatched).toEqual([]);
  });
  it('although the kitchen got the line since, or the table saw its bill', () => {
    // The paid coffee knows neither order nor bill, so it is found only once these are
    // disregarded; the one that stays keeps its order number.
    const sent = withIdentity({ ...coffees(2), order: true, order_number: '0007', in_table_consults: true });
    const { sale, unmatched } = applySalePartial(aTableSale({ details: [sent] }), paid(coffees(1)), settings);
    expect(sale.details).toMatchObject([{ base_qty: 1, order_number: '0007' }]);
    expect(unmatched).toEqual([]);
  });
  it.each([
    ['of its own order, whatever they cost by now', '0007', '0007'],
    ['that wait for the kitchen, before others that it has cooked', '0009', ''],
  ])('dishes %s', (_which, order_number, gone) => {
    const inOrder = (number: string, change = {}) =>
      withIdentity({ ...coffees(1), order: number !== '', order_number: number, ...change });
    // Paid from 0007, the discounted dish goes, because its order counts before its price. No line
    // has 0009, so order numbers are then ignored, and the waiting line goes before the cooked
    // 0006.
    const table = [inOrder('0006'), inOrder(''), inOrder('0007', { line_discount1: 10 })];
    const { sale } = applySalePartial(aTableSale({ details: table }), paid(inOrder(order_number)), settings);
    const left = sale.details.map((line) => line.order_number);
    expect(left).toEqual(['0006', '', '0007'].filter((number) => number !== gone));
  });
  it('at its own price, where an equal dish of the same order was discounted', () => {
    const soup = { order: true, order_number: '0007', in_table_consults: true };
    const dear = withIdentity({ ...coffees(1), ...soup });
    const cheap = withIdentity({ ...dear, line_discount1: 10 });
    // Differs from `cheap` only in the bill mark, which rules out an exact match. Price and
    // discount are compared before the order alone; otherwise `dear`, which stands first, would be
    // taken.
    const before = withIdentity({ ...cheap, in_table_consults: false });
    const { sale } = applySalePartial(aTableSale({ details: [dear, cheap] }), paid(before), settings);
    expect(sale.details).toMatchObject([dear]);
  });
  it.each([
    ['a discount', { line_discount1: 10 }],
    ['another price', { line_unit_value: 4 }],
    ['another salesman', { salesman: 2 }],
    ['a note to the kitchen', { order_messages: [{ id: 1, description: 'Curto' }] }],
  ])('although the line got %s since', (_what, change) => {
    // The change came after the part was set aside. Where nothing closer matches, the product code
    // decides, and 3 - 2 leaves one coffee with its change; the wine has another code and is not
    // touched.
    const table = aTableSale({ details: [withIdentity({ ...coffees(3), ...change }), wine] });
    const { sale, unmatched } = applySalePartial(table, paid(coffees(2)), settings);
    expect(sale.details).toMatchObject([{ base_qty: 1, ...change }, { code: 'WINE' }]);
    expect(unmatched).toEqual([]);
  });
  it('and what the table no longer has is told', () => {
    // One coffee less three paid gives -2, reported as a positive quantity of 2. The wine is not
    // taken in their place.
    const { sale, unmatched } = applySalePartial(
      aTableSale({ details: [coffees(1), wine] }),
      paid(coffees(3)),
      settings,
    );
    expect(sale.details).toMatchObject([{ code: 'WINE' }]);
    expect(unmatched).toMatchObject([{ code: 'COFFEE', base_qty: 2 }]);
  });
});
