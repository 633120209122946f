/*
 * Checks that parts are compared as numbers: as text, "4.10.0" would come before "4.4.0".
 */
import { isNewerVersion } from './version.rules';

it.each([
  ['4.10.0', '4.4.0', true],
  ['4.4.0', '4.4.0', false],
  ['4.4', '4.4.0', false],
  ['4.4.0.1', '4.4.0', true],
  ['3.9.9', '4.4.0', false],
  ['', '4.4.0', false],
])('version %s is newer than %s: %s', (announced, own, expected) => {
  expect(isNewerVersion(announced, own)).toBe(expected);
});
