/*
 * Pins `totalsOf` with hand-worked sums: tax inside the price, both discounts, and tax added on
 * top. Each case depends on when a value is rounded.
 */
import { totalsOf, type PricedLine } from './totals.ts';

const line = (change: Partial<PricedLine>): PricedLine => ({
  quantity: 1,
  unitValue: 1,
  discount: 0,
  taxRate: 23,
  ...change,
});

it('takes the tax out of prices that include it, by rate', () => {
  const totals = totalsOf(
    [line({ quantity: 2, unitValue: 0.9, taxRate: 13 }), line({ unitValue: 1.8 })],
    0,
    true,
  );
  // At 13%, 1.80 holds 0.2071 of tax, at 23% 0.3366; the net is 3.60 less the rounded 0.21 and
  // 0.34.
  expect(totals).toMatchObject({
    total: 3.6,
    net: 3.05,
    taxes: [
      { rate: 13, net: 1.59, tax: 0.21 },
      { rate: 23, net: 1.46, tax: 0.34 },
    ],
  });
});

it('rounds the sum, not the lines, after both discounts', () => {
  const lines = [
    line({ quantity: 3, unitValue: 0.333, discount: 10 }),
    line({ quantity: 0.125, unitValue: 24.9 }),
  ];
  // The lines come to 0.854145 and 2.956875, together 3.81102.
  expect(totalsOf(lines, 5, true).total).toBe(3.81);
});

it('adds the tax to prices without it', () => {
  expect(
    totalsOf([line({ unitValue: 10, taxRate: 6 }), line({ unitValue: 10, taxRate: 0 })], 0, false),
  ).toMatchObject({ lines: 20, total: 20.6, net: 20 });
});
