/*
 * Checks that capitals and accents don't count, and that an empty or absent text equals nothing.
 */
import { equalsNormalized } from './texts.rules';

it.each([
  ['Esplanada', 'esplanada', true],
  ['Mesa Pátio', 'mesa patio', true],
  ['', '', false],
  [undefined, 'undefined', false],
])('compares %j and %j as people type them', (a, b, equal) => {
  expect(equalsNormalized(a, b)).toBe(equal);
});
