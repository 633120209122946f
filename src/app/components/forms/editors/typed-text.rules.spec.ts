/*
 * Table-driven cases that pin how `typedValue` reads a typed text and how `fieldText` draws a
 * number, both fed with the same comma-decimal settings. An accepted text becomes a number where
 * the field has a format, and a string where just its type is `number`. A refused text comes back
 * as it was typed.
 */
import { separators } from '../../../core/formats/numbers.rules';
import type { FieldNumbers } from '../field-numbers.rules';
import type { FormField } from '../form.model';
import { fieldText, typedValue } from './typed-text.rules';

const numbers: FieldNumbers = {
  separators: separators(',', '.'),
  decimals: { discount: 2, percentage: 2, currency: 2, price: 4, quantity: 0 },
  leastPriceDecimals: 2,
};
const amount: FormField = { type: 'text', format: 'currency' };
const number: FormField = { type: 'number' };

describe('a typed text', () => {
  // "1.234,5" in a `number` field first becomes "1.234.5", which is not plain, so
  // `readTypedNumber` gives 1234.5 and that is turned into text. The twenty nines are plain digits
  // and return before the limit of safe integers is checked.
  it.each<[string, FormField, unknown]>([
    ['1234,50', amount, 1234.5],
    ['1.234,50 €', amount, 1234.5],
    ['-5', amount, -5],
    ['', amount, ''],
    ['  ', amount, ''],
    ['1.234.567', amount, 1234567],
    ['1,234.50', amount, '1,234.50'],
    ['1,5,6', amount, '1,5,6'],
    ['12x', amount, '12x'],
    ['1e400', amount, '1e400'],
    ['12,5', number, '12.5'],
    ['007', number, '007'],
    ['1.234,5', number, '1234.5'],
    ['99999999999999999999', number, '99999999999999999999'],
    ['abc', number, 'abc'],
    ['1.234,50', { type: 'text' }, '1.234,50'],
  ])('%j in %j means %j', (text, field, value) => {
    expect(typedValue(text, field, numbers)).toBe(value);
  });

  it.each([
    ['1.250', 1250],
    ['1,250', 1250],
    ['12.500.000', 12500000],
    ['1250', 1250],
  ])('%j is %d where money has no cents', (text, value) => {
    // With no decimals for money, a lone comma or point before three digits has to count as a
    // thousands sign: "1,250" is 1250, not 1.25.
    const withoutCents = { ...numbers, decimals: { ...numbers.decimals, currency: 0, price: 0 } };
    expect(typedValue(text, amount, withoutCents)).toBe(value);
    expect(typedValue(text, { ...amount, format: 'price' }, withoutCents)).toBe(value);
  });

  it('is taken up for editing without groups, so that deleting the cents leaves the thousands', () => {
    const shown = fieldText(1234.5, amount, numbers, true);
    expect(shown).toBe('1234,50');
    expect(typedValue(shown.replace(',50', ''), amount, numbers)).toBe(1234);
    expect(fieldText(1234.5, amount, numbers, false)).toBe('1.234,50');
    expect(fieldText(1000, { ...amount, format: 'quantity' }, numbers, false)).toBe('1.000');
  });

  // 0.125 has three decimals after rounding to four, so three are shown; 1.5 has one and is padded
  // to the least of two.
  it.each([
    [0, '0,00'],
    [1.5, '1,50'],
    [0.125, '0,125'],
    [0.1234567, '0,1235'],
  ])('shows the price %s as %s: no decimal that counts is dropped', (price, text) => {
    expect(fieldText(price, { ...amount, format: 'price' }, numbers, false)).toBe(text);
  });
});
