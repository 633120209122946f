/*
 * Checks that the parts apportioned add up to the amount again, all-zero weights included.
 */
import { apportion } from './sales-facts.ts';

it.each([
  [1, [1, 1, 1], [0.33, 0.34, 0.33]],
  [0.01, [5, 5], [0.01, 0]],
  [10, [0, 3], [0, 10]],
  [0, [0, 0], [0, 0]],
])('splits %s over %j so that the parts add up to it', (amount, weights, parts) => {
  expect(apportion(amount, weights)).toEqual(parts);
});
