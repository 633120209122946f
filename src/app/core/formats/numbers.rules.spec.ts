/*
 * Covers reading, rounding and writing of numbers under three sets of separators: comma with
 * points, point with commas, and comma with blanks. The same text can stand for different numbers,
 * depending on the reader: typed input goes through `readNumber` or `readMoney`, amounts from the
 * cloud service through `readAmount`. All the functions are pure, so each row stands alone.
 */
import { formatNumber, readAmount, readMoney, readNumber, roundValue, separators } from './numbers.rules';

const portuguese = separators(',', '.');
const english = separators('.', ',');
const spaced = separators(',', ' ');

describe('numbers', () => {
  // -0.004 becomes -0 in `Math.round`, and the `+ 0` in `roundValue` turns it into 0. `toBe` tells
  // the two apart, so this row fails without that addition.
  it.each([
    [0.125, 2, 0.13],
    [-0.125, 2, -0.12],
    [2.675, 2, 2.68],
    [-2.345, 2, -2.35],
    [1.005, 2, 1],
    [1.255, 2, 1.25],
    [-0.004, 2, 0],
    [2.5, 0, 3],
    [-2.5, 0, -2],
  ])('rounds %d to %d decimals, halves up: %d', (value, decimals, rounded) => {
    expect(roundValue(value, decimals)).toBe(rounded);
  });

  // One group, as in "1.234", is taken for a decimal even where the point groups thousands; only
  // two or more groups, as in "1.234.567", lose their points. With both signs present the decimal
  // one decides: "1.234,56" drops its point although `spaced` groups with blanks.
  it.each([
    ['1.234,56', portuguese, 1234.56],
    ['1,5', portuguese, 1.5],
    ['1.234', portuguese, 1.234],
    ['1.234.567', portuguese, 1234567],
    ['1.234.567,8', portuguese, 1234567.8],
    [' 12 ', portuguese, 12],
    ['', portuguese, 0],
    [null, portuguese, 0],
    ['12.5abc', portuguese, 12.5],
    ['abc', portuguese, NaN],
    ['0E-10', portuguese, 0],
    ['1,234.56', english, 1234.56],
    ['1,5', english, 15],
    ['1 234,56', spaced, 1234.56],
    ['1.234,56', spaced, 1234.56],
    ['12,50', separators('', ''), 12.5],
  ])('reads %j', (typed, signs, number) => {
    expect(readNumber(typed, signs)).toBe(number);
  });

  // Only a string is checked for grouping, so the number 12.5 comes back untouched even with 0
  // decimals.
  it.each([
    ['12.500', 0, 12500],
    ['1.250.000', 0, 1250000],
    ['12.500', 2, 12.5],
    ['12500', 0, 12500],
    [12.5, 0, 12.5],
  ])('reads %j as money with %i decimals', (typed, decimals, amount) => {
    expect(readMoney(typed, portuguese, decimals)).toBe(amount);
  });

  // "-12.500 $" gives -12500 because the thousands sign is removed first, while `readNumber` would
  // make -12.5 of the same digits.
  it.each([
    ['1.234,50 €', portuguese, 1234.5],
    ['-12.500 $', portuguese, -12500],
    ['$ 1,234.50', english, 1234.5],
    ['1 234 567 Kč', spaced, 1234567],
    ['12,50', separators('', ''), 12.5],
  ])('reads the amount %j of the cloud service', (written, signs, amount) => {
    expect(readAmount(written, signs)).toBe(amount);
  });

  // The string "1234.50" keeps its last zero because texts bypass the number formatter; only real
  // numbers are cut to ten decimals. Equal separators leave 1234,5 ungrouped.
  it.each([
    [1234567.5, portuguese, '1.234.567,5'],
    [-1234, portuguese, '-1.234'],
    ['1234.50', english, '1,234.50'],
    [1234567.89, spaced, '1 234 567,89'],
    [0.1 + 0.2, portuguese, '0,3'],
    [0.0000001, portuguese, '0,0000001'],
    [12.5, separators('', ''), '12,5'],
    [1234.5, separators(',', ','), '1234,5'],
    [NaN, portuguese, '--'],
  ])('writes %j', (value, signs, text) => {
    expect(formatNumber(value, signs)).toBe(text);
  });
});
