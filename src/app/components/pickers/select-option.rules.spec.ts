/*
 * Pins down the rules behind the pickers: which field identifies an option, when a choice is made
 * without a dialog, and how wide the keys and the dialog become. The cases are mostly tables, with
 * the expected result in the last columns.
 */
import type { SelectOption } from './select-option';
import {
  choiceWithoutAsking,
  gridDialogClass,
  gridIdentity,
  gridOptions,
  isCurrent,
  listIdentity,
} from './select-option.rules';

// The grid looks at `value` first, the list at `id`: with both given they answer 'a' and 7. A 0 or
// an empty text counts as absent, so the next field is taken.
it.each<[SelectOption, inGrid: string | number, inList: string | number | null]>([
  [{ value: 'a' }, 'a', 'a'],
  [{ id: 7 }, 7, 7],
  [{ pk: 9 }, 9, 9],
  [{ id: 7, value: 'a' }, 'a', 7],
  [{ value: 0, id: 7 }, 7, 7],
  [{ value: '', pk: 9 }, 9, 9],
  [{ text: 'Sem valor' }, -1, null],
])('%o is %o in the grid and %o in the list', (option, inGrid, inList) => {
  expect(gridIdentity(option)).toBe(inGrid);
  expect(listIdentity(option)).toBe(inList);
});

// Null is never the current choice, not even when the current one is null too.
it('finds the current choice whether it comes as a number or as text', () => {
  expect([isCurrent('12', 12), isCurrent(12, '12'), isCurrent('a', null), isCurrent(null, null)]).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

// A disabled option can't be chosen by itself, yet it still counts as one of several and so
// prevents an automatic choice.
it.each<[string, SelectOption[], object, string | number | null]>([
  ['the only option', [{ value: 'x' }], {}, 'x'],
  ['not one that cannot be chosen', [{ value: 'x', disabled: true }], {}, null],
  ['not one known only by its id', [{ id: 7 }], {}, null],
  ['not one of several', [{ value: 'x' }, { value: 'y', disabled: true }], {}, null],
  ['nothing when the dialog is forced', [{ value: 'x' }], { force: true }, null],
  ['what the caller names', [{ value: 'x' }, { value: 'y' }], { auto: 'y' }, 'y'],
  ['nothing of nothing', [], {}, null],
])('chooses by itself %s', (_rule, options, dialog, choice) => {
  expect(choiceWithoutAsking(options, dialog)).toBe(choice);
});

describe('the grid', () => {
  // Values start at 1, since 0 would be passed over as an identity.
  const options = (count: number, option: SelectOption = {}) =>
    Array.from({ length: count }, (_, at) => ({ value: at + 1, ...option }));
  const sizes = (given: SelectOption[], isUprightPhone: boolean) =>
    gridOptions(given, null, {}, isUprightPhone).map((option) => option.size);

  // No size is given, so each key starts from 4 twelfths. Two options, or an upright phone, raise
  // that to 6; five options elsewhere have a minimum of 3, so 4 stands.
  it.each([
    [2, false, 6],
    [5, true, 6],
    [5, false, 4],
  ])('of %d options on an upright phone (%o) gives each %d twelfths', (count, isUprightPhone, size) => {
    expect(new Set(sizes(options(count), isUprightPhone))).toEqual(new Set([size]));
  });

  it('leaves the records of the caller as they were', () => {
    // Frozen, so that a write to the list or its record throws instead of passing unseen.
    const given = Object.freeze([Object.freeze({ id: 7, value: 'a' })]);
    gridOptions(given, 'a', { color: 'danger' }, true);
    expect(given).toEqual([{ id: 7, value: 'a' }]);
  });

  it.each([
    [3, {}, 'modal-small-wide'],
    [3, { rows: 2 }, 'modal-wide'],
    [7, {}, 'modal-medium-wide'],
    [10, { cssClass: 'select-salesman' }, 'modal-large-wide modal-select-salesman select-salesman'],
  ])('of %d entries with %o opens as %s', (count, dialog, classes) => {
    expect(gridDialogClass(count, dialog, false)).toBe(classes);
  });
});
