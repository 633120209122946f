/*
 * Checks the path from device facts to flags, and from flags to the identifier text. Each row of
 * the table lays its own facts over a plain desktop browser and names the flags that must be true;
 * whichever of the seven checked flags it leaves out must be false.
 */
import { DeviceFacts, deviceIdentifier, factsOf, platformFlags } from './platform.rules';

const desktop: DeviceFacts = {
  userAgent: 'Mozilla/5.0 (X11; Linux x86_64)',
  ios: false,
  android: false,
  iphone: false,
  tablet: false,
  phablet: false,
  nativeShell: false,
  desktopShell: false,
};
const androidApp = { android: true, nativeShell: true };
const ipadApp = { ios: true, tablet: true, nativeShell: true };

// A phone browser is web, so `isMobile` stays false and the identifier falls through to TABLET.
// Where tablet and phablet are both set, phablet wins: `isTablet` turns false and `isMobile` true.
it.each<[string, Partial<DeviceFacts>, string[], string]>([
  ['a desktop browser', {}, ['isWeb', 'isDesktop'], 'ADDR:WEB:DESKTOP'],
  [
    'the desktop application',
    { desktopShell: true },
    ['isWeb', 'isDesktop', 'isDesktopApp'],
    'ADDR:ELECTRON:DESKTOP',
  ],
  ['a phone browser', { android: true, phablet: true }, ['isWeb', 'isMobileWeb'], 'ADDR:WEB:TABLET'],
  ['the app on a phone', androidApp, ['isMobile'], 'ADDR:ANDROID:MOBILE'],
  ['the app on an iPad', ipadApp, ['isTablet'], 'ADDR:IOS:TABLET'],
  [
    'a tablet that also calls itself phablet',
    { ...androidApp, tablet: true, phablet: true },
    ['isMobile', 'isPhablet'],
    'ADDR:ANDROID:MOBILE',
  ],
])('%s', (_title, facts, expected, identifier) => {
  const flags = platformFlags({ ...desktop, ...facts });
  const names = [
    'isWeb',
    'isDesktop',
    'isDesktopApp',
    'isMobileWeb',
    'isMobile',
    'isTablet',
    'isPhablet',
  ] as const;
  expect(names.filter((name) => flags[name]).sort()).toEqual([...expected].sort());
  expect(deviceIdentifier(flags)).toBe(identifier);
});

it.each([
  ['phone', 'isMobile'],
  ['tablet', 'isTablet'],
] as const)('a desktop browser can play a %s', (formFactor, flag) => {
  // `factsOf` sets both `android` and `nativeShell`, which together rule out `isWeb`.
  const flags = platformFlags(factsOf(formFactor, desktop));
  expect(flags[flag]).toBe(true);
  expect(flags.isWeb).toBe(false);
});
