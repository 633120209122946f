import { bottomBar, type BottomBarFacts } from './bottom-bar.rules';

const browser: BottomBarFacts = {
  isSimple: false,
  isWeb: true,
  forcesDesktop: false,
  billsTables: false,
  canOpenDrawer: true,
  isTouchMode: true,
  isRestaurantMode: false,
  usesSearchBar: true,
  isLite: false,
  takesOrdersOnly: false,
  lastSaleAmount: '7,35 €',
  columns: 6,
  arrows: { canGoBack: false, canGoOn: true },
};
const restaurant = { isTouchMode: false, isRestaurantMode: true, usesSearchBar: false };

it.each<[string, Partial<BottomBarFacts>, string]>([
  ['a wide window', {}, 'open-cash-drawer search-item consult-sales - back next'],
  ['four columns: the sales give way', { columns: 4 }, 'open-cash-drawer search-item back next'],
  ['two columns keep what is needed to sell', { columns: 2 }, 'open-cash-drawer search-item back next'],
  ['a waiter', { ...restaurant, isWeb: false, columns: 5 }, 'open-other-actions - - back next'],
  ['a list that scrolls', { isWeb: false, arrows: null, columns: 3 }, 'search-item - -'],
  ['the column of the simple layout', { isSimple: true }, 'tables open-cash-drawer back next'],
])('%s', (_title, change, ids) => {
  const keys = bottomBar({ ...browser, ...change });
  expect(keys.map(({ id }) => id ?? '-').join(' ')).toBe(ids);
});

it('tells the last sale in the lite version', () => {
  const sales = (lastSaleAmount: string) =>
    bottomBar({ ...browser, isLite: true, lastSaleAmount }).find(({ id }) => id === 'consult-sales');
  expect(sales('7,35 €')?.caption).toBe('[Última: 7,35 €]');
  expect(sales('')?.caption).toBe('[Última: --]');
});
