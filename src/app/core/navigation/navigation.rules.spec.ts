/*
 * Checks where a start is sent on and how a tab's address is joined, with 'showcase' passed in as
 * a developers' page.
 */
import { startAddress, tabAddress } from './navigation.rules';

// '/position' is sent on because the first segment is compared whole, not as a prefix.
it.each([
  ['/', true, null],
  ['', true, null],
  ['/login', true, null],
  ['/login/', true, null],
  ['/pos/sale', true, '/'],
  ['/showcase', true, '/'],
  ['/pos/sale', false, null],
  ['/showcase', false, null],
  ['/position', false, '/'],
])('a start at "%s" (for shops: %s) goes to %s', (path, isProduction, expected) => {
  expect(startAddress(path, isProduction, ['showcase'])).toBe(expected);
});

it.each([
  ['tills', 'history', '/pos/tills/history'],
  ['/tills', '/history', '/pos/tills/history'],
  ['home', '', '/pos/home'],
])('tab "%s" with "%s" stands at %s', (tab, sub, expected) => {
  expect(tabAddress(tab, sub)).toBe(expected);
});
