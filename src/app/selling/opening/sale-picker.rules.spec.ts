/*
 * Checks that a new sale takes the terminal's own number 1 while free, otherwise the last plus
 * one.
 */
import { aSale } from '../../../testing/a-sale';
import { nextSaleNumber } from './sale-picker.rules';

it.each([
  [[1, 2, 5], 6],
  [[2, 5], 1],
  [[], 1],
])('with the sales %j open, a new one gets the number %i', (numbers, expected) => {
  const sales = numbers.map((number) => aSale({ number }));
  expect(nextSaleNumber(sales, 1)).toBe(expected);
});
