/*
 * Checks which keys the bar offers, and in what order, as the window, the settings and the grid's
 * columns change. Every case starts from one till in a browser and overrides a few of its values.
 * The resulting ids are joined into one string, so a key that moves or disappears fails the test.
 */
import { bottomBar, type BottomBarFacts, type BottomBarSettings } from './bottom-bar.rules';

type Till = BottomBarSettings & BottomBarFacts;

const browser: Till = {
  isSimple: false,
  isWeb: true,
  forcesDesktop: false,
  isPosBillingSystemTables: false,
  canOpenDrawer: true,
  terminalPosLayoutModeIsTouch: true,
  terminalPosLayoutModeIsRestaurant: false,
  posUseSearchBar: true,
  terminalPosUseLiteVersion: false,
  terminalPosUseLayoutOrders: false,
  lastSaleAmount: '7,35 €',
  columns: 6,
  arrows: { canGoBack: false, canGoOn: true },
};
const restaurant = {
  terminalPosLayoutModeIsTouch: false,
  terminalPosLayoutModeIsRestaurant: true,
  posUseSearchBar: false,
};

it.each<[string, Partial<Till>, string]>([
  ['a wide window', {}, 'open-cash-drawer search-item consult-sales - back next'],
  ['four columns: the sales give way', { columns: 4 }, 'open-cash-drawer search-item back next'],
  ['two columns keep what is needed to sell', { columns: 2 }, 'open-cash-drawer search-item back next'],
  ['a waiter', { ...restaurant, isWeb: false, columns: 5 }, 'open-other-actions - - back next'],
  ['a list that scrolls', { isWeb: false, arrows: null, columns: 3 }, 'search-item - -'],
  ['the column of the simple layout', { isSimple: true }, 'tables open-cash-drawer back next'],
])('%s', (_title, change, ids) => {
  // The till holds settings and facts together, so the same object serves as both arguments.
  const till = { ...browser, ...change };
  const keys = bottomBar(till, till);
  // A dash stands for an empty place, which has no id. Six columns less two arrows leave four
  // places; three keys fill them up to one dash.
  expect(keys.map(({ id }) => id ?? '-').join(' ')).toBe(ids);
});

it('tells the last sale in the lite version', () => {
  const lite = { ...browser, terminalPosUseLiteVersion: true };
  const sales = (lastSaleAmount: string) =>
    bottomBar(lite, { ...browser, lastSaleAmount }).find(({ id }) => id === 'consult-sales');
  expect(sales('7,35 €')?.caption).toBe('[Última: 7,35 €]');
  expect(sales('')?.caption).toBe('[Última: --]');
});
