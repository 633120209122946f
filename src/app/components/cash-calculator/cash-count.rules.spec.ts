/*
 * Pins the counting rules: exact totals, the order of the counted pieces, and how typed text
 * becomes a number.
 */
import { cashTotal, counted, piecesOf } from './cash-count.rules';

it.each([
  [{}, 0],
  [{ '0.10': 3, '0.20': 1 }, 0.5],
  [{ '0.10': 3 }, 0.3],
  [{ '500': 12 }, 6000],
  [{ '0.01': 7, '0.05': 11, '2': 4, '20': 3, '100': 0 }, 68.62],
])('counts %o as exactly %d euros', (counts, total) => {
  // `toBe` allows no rounding error. The last case adds 7 + 55 + 800 + 6000 cents, so 6862 cents
  // make 68.62.
  expect(cashTotal(counts)).toBe(total);
});

it('lists what was counted in the order of the drawer, with each sum as short as it can be written', () => {
  expect(
    counted({ '20': 2, '0.10': 3, '5': 0 }).map((one) => `${one.text} x ${one.count} = ${one.subtotal}`),
  ).toEqual(['0.10 x 3 = 0.3', '20 x 2 = 40']);
});

it.each([
  ['12', 12],
  [3, 3],
  ['4.9', 4],
  ['', 0],
  ['.', 0],
  ['-2', 0],
  [undefined, 0],
])('reads %o as %d pieces', (typed, pieces) => {
  expect(piecesOf(typed)).toBe(pieces);
});
