/*
 * Checks that a discount given in money, which is stored as a percentage, gives the expected total
 * and can be turned back into money, and which entries are accepted at all.
 */
import { aLine, aSale } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import { withTotals } from '../totals.rules';
import { discountedAmount, isDiscount, withGlobalDiscount } from './global-discount.rules';

const settings = saleSettings();
const extra = {
  id: 1,
  description: 'Queijo',
  quantity: 1,
  extraProductId: 9,
  extraProductPrice: 1,
  extraProductTotalPrice: 1,
};

// The extra adds 1 to the line, so the first case has 8 to pay: 3 off is stored as 37.5% and
// leaves 5. In the last case 20 is cut to 8, which is 100%.
it.each([
  ['3 euros', 7, 3, 5],
  ['an amount that is no round part of the total', 6.9, 0.01, 7.89],
  ['more than there is to pay', 7, 20, 0],
])('takes %s off, extras included', (_what, line_unit_value, value, total) => {
  const sale = aSale({ details: [aLine({ line_unit_value, order_messages: [extra] })] });
  const discounted = withTotals(withGlobalDiscount(sale, { mode: 'value', value }, settings), settings);
  expect(discounted.total_amount).toBe(total);
  // Subtracting totals leaves floating-point remainders, for example with 7.9 and 7.89, hence the
  // approximate comparison.
  expect(discountedAmount(discounted, settings)).toBeCloseTo(line_unit_value + 1 - total);
});

// With a total of 0 the share cannot be calculated; the result must be 0 and not NaN.
it('takes nothing off an empty sale', () => {
  expect(withGlobalDiscount(aSale(), { mode: 'value', value: 3 }, settings).global_discount1).toBe(0);
});

// The upper limit of 100 applies to percentages only.
it.each([
  ['percentage', 100, true],
  ['percentage', 100.5, false],
  ['value', 250, true],
  ['value', -5, false],
  // What is read from a lone "."
  ['percentage', NaN, false],
] as const)('in %s takes %d: %s', (mode, value, isTaken) => {
  expect(isDiscount({ mode, value })).toBe(isTaken);
});
