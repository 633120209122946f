/*
 * Checks which sale screen a terminal gets, above all which setting wins when several hold. Each
 * row changes a few settings of a plain desktop, for which no special screen applies.
 */
import { type SaleScreen, saleScreen, type ScreenSettings } from './layout.rules';

const desktop: ScreenSettings = {
  terminalPosUseLayoutKds: false,
  terminalPosUseLayoutOrdersOffline: false,
  terminalPosShowsTabs: false,
  terminalPosLayoutModeIsCheckout: false,
  terminalPosMenuLayout: 'right',
  terminalPosUseLiteVersion: false,
};
const phone = { terminalPosShowsTabs: true };

// The rows for the kitchen and the waiter also set the phone's tabs, and the checkout has a bottom
// menu: they fail if the order of the checks in `saleScreen` changes.
it.each<[string, Partial<ScreenSettings>, SaleScreen]>([
  ['a desktop', {}, 'sale'],
  [
    'a kitchen display before everything else',
    { ...phone, terminalPosUseLayoutKds: true, terminalPosUseLayoutOrdersOffline: true },
    'kds',
  ],
  [
    'a waiter in a multi-station location',
    { ...phone, terminalPosUseLayoutOrdersOffline: true },
    'orders-offline',
  ],
  ['a phone', phone, 'tabs'],
  [
    'a checkout, whatever its menu',
    { terminalPosLayoutModeIsCheckout: true, terminalPosMenuLayout: 'bottom' },
    'checkout',
  ],
  ['a bottom menu', { terminalPosMenuLayout: 'bottom' }, 'simple'],
  [
    'a bottom menu in the lite version',
    { terminalPosMenuLayout: 'bottom', terminalPosUseLiteVersion: true },
    'sale',
  ],
])('%s sells on its screen', (_title, facts, expected) => {
  expect(saleScreen({ ...desktop, ...facts })).toBe(expected);
});
