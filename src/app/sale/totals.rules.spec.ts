/*
 * Runs `withTotals` on small sales and pins down the rounding, the payments and the texts that
 * come out. `totalOf` fills up partial lines and a partial sale with the test builders, so a test
 * names just the fields its result depends on. One `settings` object serves unless a test passes
 * another, and the test on lines that are kept relies on that.
 */
import { DocumentNature } from '../core/enums';
import type { PosSale, SaleDetail } from '../core/records/sale.model';
import { aLine, aPayment, aSale } from '../../testing/a-sale';
import { saleSettings } from '../../testing/sale-settings';
import { withTotals } from './totals.rules';

const settings = saleSettings();
/**
 * Two times 0.50 makes 1.00 for the whole line, however many units it has: 2 × 8 + 1 = 17, and
 * 15.3 after 10 %. For units taken back the sign turns: −8 − 1 = −9.
 */
const cheese = { id: 1, description: 'Queijo', extraProductId: 9, extraProductPrice: 0.5, quantity: 2 };
const totalOf = (lines: Partial<SaleDetail>[], change: Partial<PosSale> = {}, other = settings) =>
  withTotals(aSale({ details: lines.map(aLine), ...change }), other);

// A row holds its title, the expected total, the lines and what differs in the sale. The first
// goes 2 × 10 = 20, then 18, then 16.2. A third off 9,000,000 counts as 33.333333 %, which leaves
// 6,000,000.03 and not an even 6,000,000. The last extra counts as 0.333 × 100 = 33.3, where
// 0.33349 would give 33.35.
it.each<[string, number, Partial<SaleDetail>[], Partial<PosSale>]>([
  [
    'a global discount comes after that of the line',
    16.2,
    [{ base_qty: 2, line_unit_value: 10, line_discount1: 10 }],
    { global_discount1: 10 },
  ],
  ['halves go up', 0.13, [{ line_unit_value: 0.125 }], {}],
  ['the binary product decides what is a half', 2.68, [{ line_unit_value: 2.675 }], {}],
  ['and what is not', 1, [{ line_unit_value: 1.005 }], {}],
  [
    'a discount counts as its document will write it',
    6000000.03,
    [{ base_qty: 9000, line_unit_value: 1000 }],
    { global_discount1: 100 / 3 },
  ],
  [
    'extras have the global discount too',
    15.3,
    [{ base_qty: 2, line_unit_value: 8, order_messages: [cheese] }],
    { global_discount1: 10 },
  ],
  [
    'extras of units taken back are taken off',
    -9,
    [{ base_qty: -1, line_unit_value: 8, order_messages: [cheese] }],
    {},
  ],
  [
    'offline documents list their extras apart',
    8,
    [{ line_unit_value: 8, order_messages: [cheese] }],
    { is_offline: true },
  ],
  [
    'a quantity counts with the decimals that are shown',
    3.33,
    [{ base_qty: 0.33349, line_unit_value: 10 }],
    {},
  ],
  [
    'and so does that of an extra, which its document lists apart',
    33.3,
    [{ line_unit_value: 0, order_messages: [{ ...cheese, quantity: 0.33349, extraProductPrice: 100 }] }],
    {},
  ],
])('%s: %f', (_, total, lines, change) => {
  expect(totalOf(lines, change).total_amount).toBe(total);
});

it('comes to whole coins in a currency without smaller ones', () => {
  const yen = saleSettings({ currencyNumDecimals: 0 });
  const payments = [aPayment({ amount_received_currency: 500 })];
  // 10 % off 325 leaves 292.5, which goes up to 293. The change is taken from the rounded total:
  // 500 − 293 = 207.
  const sale = totalOf([{ line_unit_value: 325 }], { global_discount1: 10, payments }, yen);
  expect(sale).toMatchObject({ total_amount: 293, amount_cash_change: 207 });
});

it('comes to what its only line says, whatever the price and the discount', () => {
  const discounts = [0, 5, 10, 15, 20, 25, 30, 40, 50, 75];
  // Tries prices from 0.01 to 100.00 with each discount and collects those that differ, so that a
  // failure shows the prices.
  const differing = discounts.flatMap((line_discount1) =>
    Array.from({ length: 10000 }, (_, cents) => (cents + 1) / 100).filter((line_unit_value) => {
      const { details, _total_amount } = totalOf([{ line_unit_value, line_discount1 }]);
      return details[0]?._line_total_value !== _total_amount;
    }),
  );
  expect(differing).toEqual([]);
});

// The tip stays between zero and the change: 5 falls to 3.8 and −1 rises to 0. In the last row 10
// of 16.20 is paid, so there is no change to take a tip from.
it.each([
  [[20], 5, { total_due_amount: 0, amount_cash_change: 3.8, amount_tip: 3.8 }],
  [[20], -1, { total_due_amount: 0, amount_cash_change: 3.8, amount_tip: 0 }],
  [[4, 6], 1, { total_due_amount: 6.2, amount_cash_change: 0, amount_tip: 0 }],
])('of 16,20 paid with %j and a tip of %f', (amounts, amount_tip, expected) => {
  const payments = amounts.map((amount_received_currency) => aPayment({ amount_received_currency }));
  expect(totalOf([{ line_unit_value: 16.2 }], { payments, amount_tip })).toMatchObject(expected);
});

it('writes again only the lines that changed, unless the settings did', () => {
  const first = totalOf([{}, { code: 'TEA' }]);
  const [coffee, tea] = first.details;
  const second = withTotals({ ...first, details: [{ ...coffee!, base_qty: 3 }, tea!] }, settings);
  // `toBe` asks for the very same object: a line that was not touched must be handed on, not
  // copied.
  expect(second.details[1]).toBe(tea);
  expect(second._total_amount).toBe('3,20 €');
  expect(withTotals(second, saleSettings({ currencyNumDecimals: 1 }))._total_amount).toBe('3,2 €');
});

it('gives an order to deliver the next day, unless a day was agreed', () => {
  const order = { document_nature: DocumentNature.purchase_order };
  // Rests on the clock of the test settings, which stands at the day before.
  expect(totalOf([], order).required_delivery_date).toBe('2025-03-15');
  expect(totalOf([], { ...order, required_delivery_date: '2025-04-01' }).required_delivery_date).toBe(
    '2025-04-01',
  );
});

it('names the salesman and the price line', () => {
  expect(totalOf([], { salesman: 1, price_line: 2 })).toMatchObject({
    _salesman: 'Maria',
    _price_line: 'Esplanada',
  });
  // An id that is not in the list gives an empty name, not an error.
  expect(totalOf([], { salesman: 99 })).toMatchObject({ _salesman: '', _price_line: '' });
});
