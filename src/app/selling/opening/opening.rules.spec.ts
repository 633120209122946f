import { saleNumberToOpen } from './opening.rules';

describe('the sale that the page opens by itself', () => {
  const counter = {
    useTables: false,
    terminalPosUseLiteVersion: false,
    terminalPosUseLayoutTabs: false,
    startsAtTables: false,
    loaded: false,
    terminalPosDefaultSale: 1,
    forceTableNumber: 1,
  };

  it.each([
    ["is the terminal's own", { terminalPosDefaultSale: 4 }, 4],
    ['is the first where the terminal has none', { terminalPosDefaultSale: 0 }, 1],
    [
      'is the chosen one of the lite version',
      { terminalPosUseLiteVersion: true, terminalPosDefaultSale: 4, forceTableNumber: 2 },
      2,
    ],
    ["is the terminal's own table", { useTables: true, terminalPosDefaultSale: 4 }, 4],
    ['is none where waiters choose a table', { useTables: true, terminalPosDefaultSale: 0 }, 0],
    ['is none where a restaurant begins', { useTables: true, startsAtTables: true }, 0],
    ['is found there after the first one', { useTables: true, startsAtTables: true, loaded: true }, 1],
    ['is none on a phone with tables', { useTables: true, terminalPosUseLayoutTabs: true, loaded: true }, 0],
  ])('%s', (_title, change, expected) => {
    const till = { ...counter, ...change };
    expect(saleNumberToOpen(till, till)).toBe(expected);
  });
});
