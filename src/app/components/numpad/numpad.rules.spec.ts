/*
 * Tests the numpad rules as pure functions, with trivial formats in place of the services. A field
 * is opened, then passed through key presses or text, each step returning the field that the next
 * one takes. Keyboard keys go first through the shortcut lookup, whose answer says whether to
 * type, clear, move or switch.
 */
import {
  fieldBeside,
  NumpadFormats,
  NumpadOption,
  openField,
  pressKey,
  shortcutOf,
  typeCharacter,
  writeText,
} from './numpad.rules';

/** What numbers look like is tested with the company's own formats. */
const formats: NumpadFormats = {
  currencySymbol: '€',
  decimalSign: ',',
  read: Number,
  quantity: String,
  currency: String,
  percentage: String,
};

/**
 * Without a type the field is a quantity, so the rules for numeric fields apply.
 */
const open = (option: Partial<NumpadOption>, preset?: unknown) =>
  openField({ field: 'value', ...option }, { value: preset }, formats);

describe('what the keypad makes of a preset value', () => {
  it.each([
    ['the first key replaces the preset', 2, '5', '5'],
    ['later keys append', 2, '50', '50'],
    ['C empties, the next key starts anew', 2, '5C7', '7'],
    ['a point may come first', '', '.5', '.5'],
    ['a second point is taken too', 1, '1.2.3', '1.2.3'],
    ['a point touched twice is one', 1, '12..50', '12.50'],
    ['leading zeros stay', 1, '007', '007'],
    ['C alone leaves nothing', 9, 'C', ''],
  ])('%s', (_rule, preset, keys, expected) => {
    // With '5C7' the 5 replaces the preset 2, C leaves an empty field that is no longer pristine,
    // and 7 is appended to nothing. With '12..50' the second point finds the value ending in one
    // and is dropped.
    const field = [...keys].reduce((typed, key) => pressKey(typed, key, formats), open({}, preset));
    expect(field.value).toBe(expected);
  });
});

it('shows the unit behind what is typed', () => {
  const typed = (type: NumpadOption['type']) => pressKey(open({ type }, 1), '5', formats).display;
  // Typed text is shown raw with its unit, not passed through the number formats; a no-break space
  // keeps the amount and its symbol on one line.
  expect([typed('currency'), typed('percentage'), typed('quantity')]).toEqual(['5\u00a0€', '5 %', '5']);
});

it('lets the text of the on-screen keyboard replace what was typed before', () => {
  const typed = pressKey(open({}, 1), '9', formats);
  expect(writeText(typed, '12,5', formats).value).toBe('12,5');
});

describe('the keys of a keyboard or scanner', () => {
  const fields = [open({ field: 'base_qty' }), open({ field: 'line_discount1' }), open({ field: 'note' })];

  // In a free text '/' still switches, because line_discount1 is among the fields. 'Shift' and
  // 'F5' are longer than one character and have no shortcut, so they give null and are left to
  // others.
  it.each([
    ['7', false, { do: 'type', character: '7' }],
    [',', false, { do: 'type', character: ',' }],
    ['a', false, { do: 'type', character: 'A' }],
    ['c', false, { do: 'clear' }],
    ['Backspace', true, { do: 'clear' }],
    ['/', true, { do: 'switch', field: 'line_discount1' }],
    ['Shift', false, null],
    ['F5', true, null],
  ])('%s, in a free text: %s', (key, isFreeText, expected) => {
    expect(shortcutOf(key, fields, isFreeText)).toEqual(expected);
  });

  // The single field here is called 'value', so '/' and '*' have no field to lead to and count as
  // text, as does 'c', which would otherwise clear.
  it('keeps the characters of a scanned text', () => {
    const note = [open({ type: 'text' })];
    const typed = [...'ac/12*'].reduce((field, character) => {
      const shortcut = shortcutOf(character, note, true);
      return shortcut?.do === 'type' ? typeCharacter(field, shortcut.character, formats) : field;
    }, note[0]!);
    expect(typed.value).toBe('AC/12*');
  });

  // The row wraps: left of base_qty is (0 - 1) % 3 = -1, which `at` takes as the last field; right
  // of note is (2 + 1) % 3 = 0.
  it.each([
    ['ArrowLeft', 'line_discount1', 'base_qty'],
    ['ArrowRight', 'line_discount1', 'note'],
    ['ArrowLeft', 'base_qty', 'note'],
    ['ArrowRight', 'note', 'base_qty'],
  ])('%s leads from %s to %s', (key, from, to) => {
    const shortcut = shortcutOf(key, fields, false);
    expect(shortcut?.do === 'move' && fieldBeside(fields, from, shortcut.step)).toBe(to);
  });
});
