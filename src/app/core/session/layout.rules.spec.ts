import { type HeldDevice, type SaleScreen, saleScreen, type ScreenSettings } from './layout.rules';

type Till = ScreenSettings & HeldDevice;

const desktop: Till = {
  terminalPosUseLayoutKds: false,
  terminalPosUseLayoutOrdersOffline: false,
  terminalPosUseLayoutTabs: false,
  isWeb: true,
  isTablet: false,
  isPortrait: false,
  terminalPosForcePortraitView: false,
  terminalPosForceLandscapeView: false,
  terminalPosLayoutModeIsCheckout: false,
  terminalPosMenuLayout: 'right',
  terminalPosUseLiteVersion: false,
};
const phone = { isWeb: false, terminalPosUseLayoutTabs: true, isPortrait: true };
const tablet = { isWeb: false, isTablet: true, terminalPosUseLayoutTabs: true };

it.each<[string, Partial<Till>, SaleScreen]>([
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
  ['a phone held sideways', { ...phone, isPortrait: false }, 'tabs'],
  ['a phone forced to landscape', { ...phone, terminalPosForceLandscapeView: true }, 'sale'],
  ['a tablet held upright', { ...tablet, isPortrait: true }, 'tabs'],
  ['a tablet held sideways', tablet, 'sale'],
  ['a tablet held sideways, forced upright', { ...tablet, terminalPosForcePortraitView: true }, 'tabs'],
  ['a browser with the tabs setting', { terminalPosUseLayoutTabs: true, isPortrait: true }, 'sale'],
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
  const till = { ...desktop, ...facts };
  expect(saleScreen(till, till)).toBe(expected);
});
