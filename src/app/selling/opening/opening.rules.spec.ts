import { saleNumberToOpen } from './opening.rules';

describe('the sale that the page opens by itself', () => {
  const counter = {
    useTables: false,
    isLiteVersion: false,
    isTabs: false,
    startsAtTables: false,
    loaded: false,
    defaultSale: 1,
    forceTableNumber: 1,
  };

  it.each([
    ["is the terminal's own", { defaultSale: 4 }, 4],
    ['is the first where the terminal has none', { defaultSale: 0 }, 1],
    [
      'is the chosen one of the lite version',
      { isLiteVersion: true, defaultSale: 4, forceTableNumber: 2 },
      2,
    ],
    ["is the terminal's own table", { useTables: true, defaultSale: 4 }, 4],
    ['is none where waiters choose a table', { useTables: true, defaultSale: 0 }, 0],
    ['is none where a restaurant begins', { useTables: true, startsAtTables: true }, 0],
    ['is found there after the first one', { useTables: true, startsAtTables: true, loaded: true }, 1],
    ['is none on a phone with tables', { useTables: true, isTabs: true, loaded: true }, 0],
  ])('%s', (_title, change, expected) => {
    expect(saleNumberToOpen({ ...counter, ...change })).toBe(expected);
  });
});
