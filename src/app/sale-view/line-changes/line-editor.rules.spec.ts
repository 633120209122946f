/*
 * Checks which fields the numpad offers for a line and how typed values are read and laid over it.
 * The first group calls `lineEditor` with one shared set of rights and compares either the offered
 * fields or the reason for refusing. The second feeds single values to `readLineValues` through
 * small number readers, and the last case runs `withLineValues` twice in a row to see that extras
 * follow the units.
 */
import { aLine } from '../../../testing/a-sale';
import { readMoney, roundValue, separators } from '../../core/formats/numbers.rules';
import { type EditorFacts, lineEditor, readLineValues, withLineValues } from './line-editor.rules';

/**
 * The base that cases spread and then override: a priced sale, both rights given, no waiter.
 * `useLongDescription` is off, so `long_description` appears in no expected list.
 */
const facts: EditorFacts = {
  isValued: true,
  isTaxIncluded: true,
  isWithKitchen: false,
  canChangeUnitPrice: true,
  canChangeLineDiscounts: true,
  useLongDescription: false,
  isWaiter: false,
};

describe('the editor of a line', () => {
  // Gives the offered fields in the order of the numpad, or the reason as a plain string, so one
  // `toEqual` serves both outcomes. The field that opens first, `editor.option`, is not compared.
  const offered = (...[line, field, only, change]: [...Parameters<typeof lineEditor>]) => {
    const editor = lineEditor(line, field, only, change);
    return editor.is === 'open' ? editor.options.map((option) => option.field) : editor.why;
  };

  it.each([
    ['everything', {}, {}, ['base_qty', 'line_unit_value', 'line_discount1']],
    ['no units of what the kitchen has', { order: true }, {}, ['line_unit_value', 'line_discount1']],
    ['no units of what has a number', { use_serial_number: true }, {}, ['line_unit_value', 'line_discount1']],
    ['only units where nothing is priced', {}, { isValued: false }, ['base_qty']],
    [
      'nothing of a serial number without price',
      { use_serial_number: true },
      { isValued: false },
      'nothing-to-edit',
    ],
  ])('offers %s', (_title, line, change, expected) => {
    // `lineEditor` looks at `isWithKitchen` and not at `line.order`, so the fact has to be derived
    // from the line here, or the ordered case would still offer `base_qty`.
    const isWithKitchen = Boolean(aLine(line).order);
    expect(offered(aLine(line), undefined, false, { ...facts, isWithKitchen, ...change })).toEqual(expected);
  });

  it('lets nobody change how many were sent, only what they cost', () => {
    const sent = aLine({ order: true });
    const ofSent = { ...facts, isWithKitchen: true };
    // With `only` set, the quantity is refused before any list is built. Without it, the next call
    // gets past that check and merely loses `base_qty` from the list.
    expect(offered(sent, 'base_qty', true, ofSent)).toBe('sent');
    expect(offered(sent, 'base_qty', false, ofSent)).toEqual(['line_unit_value', 'line_discount1']);
  });

  it.each([
    ['the price', {}, ['line_unit_value']],
    ['the discount, without the right to prices', { canChangeUnitPrice: false }, ['line_discount1']],
    ['nothing, without either right', { canChangeUnitPrice: false, canChangeLineDiscounts: false }, 'sent'],
    ['nothing where nothing is priced', { isValued: false }, 'sent'],
  ])('offers a waiter, of a dish that was sent, %s', (_what, change, expected) => {
    // Being a waiter lifts the refusal only while a price or discount may be changed. The asked
    // `base_qty` is then swapped for `line_unit_value`, or for `line_discount1` without the right
    // to prices, and `only` filters down to that single field.
    const waiter = { ...facts, isWithKitchen: true, isWaiter: true, ...change };
    expect(offered(aLine({ order: true }), 'base_qty', true, waiter)).toEqual(expected);
  });

  // Asking for `line_unit_value` by name is enough to offer it on a valued sale, whatever the
  // right says.
  it('asks for a missing price without the right to change prices', () => {
    expect(offered(aLine(), 'line_unit_value', true, { ...facts, canChangeUnitPrice: false })).toEqual([
      'line_unit_value',
    ]);
  });
});

describe('what was typed', () => {
  const formats = {
    getFloat: Number,
    // Read without cents, "1.250" is 1250 here, while `Number` makes 1.25 of the same text. The
    // last case of this group relies on that difference.
    getPrice: (typed: unknown) => readMoney(typed, separators(',', '.'), 0),
    // Three decimals turn 0.0004 into 0, which fails the test for more than 0. The rounding serves
    // that test alone: the value handed back is the unrounded one.
    round2Quantity: (value: number) => roundValue(value, 3),
  };
  // Offers just the field under test, so the result holds one value or is a refusal.
  const read = (field: string, value: unknown) => readLineValues({ [field]: value }, [{ field }], formats);

  // "." and "x" hold no digit and become NaN before a reader is called. The others are numbers out
  // of range: a quantity must be above 0, a price at least 0, a discount from 0 to 100.
  it.each([
    ['base_qty', '0'],
    ['base_qty', '.'],
    ['base_qty', '-5'],
    ['base_qty', '0.0004'],
    ['line_unit_value', '.'],
    ['line_unit_value', '-0.01'],
    ['line_discount1', '100.5'],
    ['line_discount1', 'x'],
  ])('is refused: %s %s', (field, value) => {
    expect(read(field, value)).toHaveProperty('action');
  });

  it('is taken as a number', () => {
    expect(read('base_qty', '1.5')).toEqual({ base_qty: 1.5 });
    // A number that was never typed passes too, and 100 is still within the range.
    expect(read('line_discount1', 100)).toEqual({ line_discount1: 100 });
  });

  it('groups thousands in a price without cents, never in a quantity', () => {
    expect(read('line_unit_value', '1.250')).toEqual({ line_unit_value: 1250 });
    expect(read('base_qty', '1.250')).toEqual({ base_qty: 1.25 });
  });
});

it('charges the extras of all units that were typed', () => {
  const cheese = { id: 1, description: 'Queijo', extraProductId: 9, extraProductPrice: 0.5 };
  const burger = aLine({ order_messages: [{ ...cheese, quantity: 1 }] });
  const changed = withLineValues(burger, { base_qty: 3, line_unit_value: 8 });
  expect(changed).toMatchObject({ base_qty: 3, line_unit_value: 8, order_messages: [{ quantity: 3 }] });
  // Without a typed quantity the line's own 3 units are used again, so the extras stay at 3 and
  // are not multiplied a second time.
  expect(withLineValues(changed, { line_unit_value: 7 }).order_messages).toMatchObject([{ quantity: 3 }]);
});
