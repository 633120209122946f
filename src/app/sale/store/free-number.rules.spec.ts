/*
 * Checks the choice of a new sale's number: with 5, 2 and 1 taken, 2 lacks its successor, so 3
 * opens.
 */
import { freeSaleNumber } from './free-number.rules';

it.each([
  [[], 1, false, 1],
  [[5, 2, 1], 1, false, 3],
  [[2, 3], 1, false, 1],
  [[], 0, false, 1],
  [[7], 7, true, null],
  [[1], 7, true, 7],
])(
  'beside the sales %j, a terminal of number %i (table needed: %s) opens %s',
  (taken, ownNumber, onlyOwn, number) => {
    expect(freeSaleNumber(taken, { ownNumber, onlyOwn })).toBe(number);
  },
);
