/*
 * Cases for the way of a value through a form: `startingValue` fills a field, `writeValue` and
 * `valuesToWrite` take in later values, `readValue` makes what is sent, and `remainingChoice`
 * trims a choice when the options change. Much turns on which of 0, false, "" and null counts as
 * an answer for a kind of field and which gives way to a default or to null.
 */
import { separators } from '../../core/formats/numbers.rules';
import type { FieldNumbers } from './field-numbers.rules';
import { readValue, remainingChoice, startingValue, valuesToWrite, writeValue } from './field-values.rules';
import type { FormField } from './form.model';

const portuguese: FieldNumbers = {
  separators: separators(',', '.'),
  decimals: { discount: 2, percentage: 2, currency: 2, price: 4, quantity: 0 },
  leastPriceDecimals: 2,
};
/**
 * The value keeps its type, so `choices('7')` and `choices(7)` differ, and a case can offer a text
 * where the field holds a number.
 */
const choices = (...values: (string | number)[]) => values.map((value) => ({ value, text: String(value) }));

const amount: FormField = { id: 'a', type: 'text', format: 'currency' };
const quantity: FormField = { id: 'a', type: 'text', format: 'quantity' };
const select: FormField = { id: 'a', type: 'select', options: choices(1, 2) };
/**
 * An option whose value is false makes "no" an answer. `select` has none, so there the same false
 * is read as no choice.
 */
const yesOrNo: FormField = {
  id: 'a',
  type: 'radio',
  options: [true, false].map((value) => ({ value, text: String(value) })),
};

describe('the value a field starts with', () => {
  // The order is form data, then `value`, then default, joined by `??`: null falls through, but
  // false and 0 stand. An amount is rounded to its two decimals, 1234.567 to 1234.57, while a
  // quantity with 0 decimals is left unrounded.
  it.each<[string, FormField, unknown]>([
    ['nothing in a number', { type: 'number' }, 0],
    ['nothing in a switch', { type: 'checkbox' }, false],
    ['nothing in a choice', { type: 'select' }, null],
    ['nothing in a text', { type: 'text' }, ''],
    ['its default, when the record has no value', { type: 'text', value: null, default: 'PT' }, 'PT'],
    ['false, although its default is true', { type: 'checkbox', value: false, default: true }, false],
    ['an amount rounded to the cent', { ...amount, value: 1234.567 }, 1234.57],
    ['a thousand that stays a thousand', { ...quantity, value: 1000 }, 1000],
    ['the spelling of its option', { type: 'select', options: choices('7', '8'), value: 7 }, '7'],
    [
      'a value that no option has, as it is',
      { type: 'select', options: choices('', 'ES'), value: 'PT' },
      'PT',
    ],
  ])('is %s', (_case, field, value) => {
    // `toBe` tells 7 from "7", which the case about the option's spelling depends on.
    expect(startingValue(field, {}, portuguese)).toBe(value);
  });

  it("is the form's own data before the record's", () => {
    expect(startingValue({ id: 'name', type: 'text', value: 'Ana' }, { name: 'Rui' }, portuguese)).toBe(
      'Rui',
    );
  });
});

describe('the value that leaves the form', () => {
  // Forty nines match the number pattern but exceed the largest safe integer, so they are read as
  // NaN and stay text, just as "12 abc" does. "007" has no format to convert it and is not empty,
  // so its zeros survive.
  it.each<[string, FormField, unknown, unknown]>([
    ['an emptied number', { type: 'number' }, '', 0],
    ['a code with zeros before it', { type: 'number' }, '007', '007'],
    ['no choice', select, 0, null],
    ['"no", where that is one of the choices', yesOrNo, false, false],
    ['"no", where no choice says so', select, false, null],
    ['an emptied text', { type: 'text' }, null, ''],
    ['an emptied amount', amount, '', 0],
    ['a negative amount', amount, -3.456, -3.46],
    ['an amount that is no number, for the service to refuse', amount, '12 abc', '12 abc'],
    ['an amount larger than any', amount, '9'.repeat(40), '9'.repeat(40)],
    ['a moment', { type: 'datetime' }, '2024-05-01T14:30:00Z', '2024-05-01 14:30'],
    ['a day', { type: 'date' }, '2024-05-01T14:30:00Z', '2024-05-01'],
    ['no day', { type: 'date' }, '', null],
    ['no hour', { type: 'time' }, '', null],
    ['an hour as it was picked', { type: 'time' }, '14:30:00', '14:30:00'],
    ['an hour of the service', { type: 'time' }, '2024-05-01T14:30:00Z', '14:30'],
  ])('of %s', (_case, field, held, read) => {
    expect(readValue(field, held, portuguese)).toBe(read);
  });
});

describe('a value written into the form', () => {
  // Zero is kept for a `number` or a formatted field, but for a choice without such an option it
  // means none and yields the default, 2. The text "null" becomes null before any default is
  // looked at.
  it.each<[string, FormField, unknown, unknown]>([
    ['unticks a switch that is ticked by default', { type: 'checkbox', default: true }, false, false],
    ['may be zero', { type: 'number', default: 5 }, 0, 0],
    ['may be an amount of zero', { ...amount, default: 5 }, 0, 0],
    ['gives way to the default when missing', { type: 'text', default: 'PT' }, null, 'PT'],
    ['gives way to the default of a choice when 0', { ...select, default: 2 }, 0, 2],
    ['may be the choice "no"', yesOrNo, false, false],
    ['is nothing when it says "null"', { type: 'text' }, 'null', null],
    ['keeps its thousands', quantity, 12000, 12000],
    ['may come as a text of the service', amount, '1234.50', 1234.5],
  ])('%s', (_case, field, given, kept) => {
    expect(writeValue(field, given, portuguese)).toBe(kept);
  });

  // `family_id` replaces the text of `family` and is then dropped itself, like `unknown`, because
  // neither key is a field of the form.
  it('is the id of a reference that comes as text and id', () => {
    const fields = new Map([['family', { id: 'family', type: 'select' }]]);
    const given = { family: 'Bebidas', family_id: 7, unknown: 1 };
    expect(valuesToWrite(given, fields)).toEqual({ family: 7 });
  });
});

describe('a choice, once others are offered,', () => {
  const months = choices(11, 12);

  // A choice is dropped if it was offered before and is no longer, or if nothing is offered now.
  // So 7, which is not among the months, survives `choices(1)` but not an empty list. Ids match
  // across types: 12 stays the number 12 although the new option is "12".
  it.each<[string, unknown, unknown, ReturnType<typeof choices>]>([
    ['stays when it is among them', 12, 12, choices('12')],
    ['is gone when it is not', 12, null, choices(1)],
    ['is gone when nothing is left, wherever it came from', 7, null, []],
    ['stays when it was not among the earlier ones either: a tax no longer in use', 7, 7, choices(1)],
    ['loses only what is gone, of several', [11, 12], [11], choices(1, 11)],
    ['stays none', null, null, choices(1)],
  ])('%s', (_case, chosen, remaining, now) => {
    expect(remainingChoice(chosen, months, now)).toEqual(remaining);
  });
});
