/*
 * Covers the check digit and the looser rule abroad: 500000000 sums to 45, which leaves 1 modulo
 * 11, so it must end in 0.
 */
import { validateFiscalNumber } from './tax-number.rules';

describe('a tax number', () => {
  it.each([
    ['123456789', 'PT', true],
    ['123456780', 'PT', false],
    ['500000000', 'PT', true],
    ['999999990', 'pt', true],
    ['012345678', 'PT', false],
    ['12345678', 'PT', false],
    ['12345678A', 'PT', false],
    ['B-1', 'ES', true],
    ['', 'ES', false],
  ])('%s of %s is valid: %s', (number, country, isValid) => {
    expect(validateFiscalNumber(number, country)).toBe(isValid);
  });
});
