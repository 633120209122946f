/*
 * Checks the two choices made when the page opens: which sale number it takes by itself, and which
 * of the shared sales a till goes on with. The first is a table of small changes to one basic
 * till, the second a short story of three sales and two keys.
 */
import { aSale } from '../../../testing/a-sale';
import { saleNumberToOpen, saleToGoOnWith } from './opening.rules';

describe('the sale that the page opens by itself', () => {
  // Unchanged, this till opens number 1; each case below overrides only what matters to it.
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
    // One object serves as both the settings and the facts, since their names don't clash.
    const till = { ...counter, ...change };
    expect(saleNumberToOpen(till, till)).toBe(expected);
  });
});

it('the lite version begins another sale for its second key, though one stands in for the first', () => {
  const sales = [
    aSale({ number: 1, guid: 'other-1', is_locked: true, updated_terminal_id: 8 }),
    aSale({ number: 2, guid: 'other-2', is_locked: true, updated_terminal_id: 8 }),
    aSale({ number: 3, guid: 'mine', is_locked: true, updated_terminal_id: 7 }),
  ];
  const till = { terminalId: 7, terminalPosUseLiteVersion: true, terminalPosDefaultSale: 0 };
  // Number 1 is held by terminal 8, so the search falls back to what terminal 7 has locked: number
  // 3, which has no key.
  const mine = saleToGoOnWith(sales, 1, till, null);
  expect(mine?.guid).toBe('mine');
  // That sale is now passed as held and is left out, so nothing remains for key 2.
  expect(saleToGoOnWith(sales, 2, till, mine)).toBeNull();
  // A second customer's sale has its own key.
  expect(saleToGoOnWith([aSale({ ...mine, number: 2 })], 1, till, null)).toBeNull();
});
