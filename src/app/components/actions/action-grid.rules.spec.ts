/*
 * Checks how a flat list of keys is cut into rows and which entries count as keys. `drawn` reduces
 * the rows to ids and writes fillers as "empty" with their size.
 */
import { gridRows, isDrawn } from './action-grid.rules';

const keys = (count: number) => Array.from({ length: count }, (_, index) => ({ id: index + 1, size: 3 }));
const drawn = (count: number, rows: number, minRows: number) =>
  gridRows(keys(count), { rows, cols: 4, minRows }).map((row) =>
    row.map((key) => key.id ?? `empty ${key.size}`),
  );

describe('a grid of 4 columns', () => {
  // With 6 keys, 4 rows and `minRows` 2, row index 2 is empty but not above 2 and stays as `[]`,
  // while index 3 is dropped.
  it.each([
    [
      'completes a row that has begun and drops the rest',
      6,
      3,
      0,
      [
        [1, 2, 3, 4],
        [5, 6, 'empty 3', 'empty 3'],
      ],
    ],
    ['keeps the rows up to the least one', 6, 4, 2, [[1, 2, 3, 4], [5, 6, 'empty 3', 'empty 3'], []]],
    [
      'draws no more keys than it has cells',
      9,
      2,
      0,
      [
        [1, 2, 3, 4],
        [5, 6, 7, 8],
      ],
    ],
    ['keeps its first row without any key', 0, 3, 0, [[]]],
  ])('%s', (_title, count, rows, minRows, expected) => {
    expect(drawn(count, rows, minRows)).toEqual(expected);
  });
});

// Only the exact id "$empty" is left out; 0 is falsy and counts as no id.
it.each([
  [{ id: '$$empty' }, true],
  [{ id: '$empty' }, false],
  [{ id: 0 }, false],
  [{ text: 'Gaveta' }, false],
  [{ id: 'group', type: 'divider' }, false],
])('the place of %o holds a key: %s', (action, isKey) => {
  expect(isDrawn(action)).toBe(isKey);
});
