import { SaleScreen, saleScreen, SaleScreenFacts } from './layout.rules';

const desktop: SaleScreenFacts = {
  usesKds: false,
  usesOrdersOffline: false,
  usesTabs: false,
  isWeb: true,
  isTablet: false,
  isPortrait: false,
  forcesPortrait: false,
  forcesLandscape: false,
  isCheckout: false,
  menuLayout: 'right',
  isLiteVersion: false,
};
const phone = { isWeb: false, usesTabs: true, isPortrait: true };
const tablet = { isWeb: false, isTablet: true, usesTabs: true };

it.each<[string, Partial<SaleScreenFacts>, SaleScreen]>([
  ['a desktop', {}, 'sale'],
  ['a kitchen display before everything else', { ...phone, usesKds: true, usesOrdersOffline: true }, 'kds'],
  ['a waiter in a multi-station location', { ...phone, usesOrdersOffline: true }, 'orders-offline'],
  ['a phone', phone, 'tabs'],
  ['a phone held sideways', { ...phone, isPortrait: false }, 'tabs'],
  ['a phone forced to landscape', { ...phone, forcesLandscape: true }, 'sale'],
  ['a tablet held upright', { ...tablet, isPortrait: true }, 'tabs'],
  ['a tablet held sideways', tablet, 'sale'],
  ['a tablet held sideways, forced upright', { ...tablet, forcesPortrait: true }, 'tabs'],
  ['a browser with the tabs setting', { usesTabs: true, isPortrait: true }, 'sale'],
  ['a checkout, whatever its menu', { isCheckout: true, menuLayout: 'bottom' }, 'checkout'],
  ['a bottom menu', { menuLayout: 'bottom' }, 'simple'],
  ['a bottom menu in the lite version', { menuLayout: 'bottom', isLiteVersion: true }, 'sale'],
])('%s sells on its screen', (_title, facts, expected) => {
  expect(saleScreen({ ...desktop, ...facts })).toBe(expected);
});
