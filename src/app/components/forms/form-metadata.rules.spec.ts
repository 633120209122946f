/*
 * Tables of cases check how a description from the cloud service turns into field properties,
 * whether a reply can be filled in at all, and which initial values are taken over. The rules are
 * called directly with literal objects, so no form or component takes part. The first block deals
 * with fields that a screen has just built, the second with the reply to a change, where `changes`
 * and `value` come back apart.
 */
import { canBeFilledIn, describeField, fillInitialValues, redescribeField } from './form-metadata.rules';
import type { FieldMetadata, FormField } from './form.model';

const countries = [
  { value: '', text: 'Nenhum' },
  { value: 'PT', text: 'Portugal' },
];

describe("the service's description of a new form", () => {
  it.each<[string, FormField, FieldMetadata | undefined, FormField]>([
    [
      'hides a field that it does not know',
      { id: 'a' },
      undefined,
      { id: 'a', hidden: true, visible: false },
    ],
    ['names a field without a label', { id: 'a' }, { label: 'Nome' }, { id: 'a', label: 'Nome' }],
    ["keeps the screen's label", { id: 'a', label: 'X' }, { label: 'Nome' }, { id: 'a', label: 'X' }],
    [
      'gives choices, but no label, to a radio',
      { id: 'a', type: 'radio' },
      { label: 'Nome', choices: countries },
      { id: 'a', type: 'radio', options: countries },
    ],
    [
      "keeps the screen's choices when it has none",
      { id: 'a', type: 'select', options: countries },
      { choices: null },
      { id: 'a', type: 'select', options: countries },
    ],
    [
      'decides what is required',
      { id: 'a', required: true },
      { disabled: true },
      { id: 'a', required: false, disabled: true },
    ],
  ])('%s', (_case, field, entry, described) => {
    // Spread over the field as `applyFormMetadata` assigns it: a property that the rule leaves out
    // keeps the screen's value, and a superfluous one such as `disabled: false` fails the case.
    expect({ ...field, ...describeField(field, entry) }).toEqual(described);
  });

  it.each([
    ['nothing', null, false, false],
    ['no fields', { form: {}, instance: { a: 1 } }, false, false],
    ['fields for a new record or a setting', { form: { a: {} } }, false, true],
    ['no values of a record, which would be saved empty', { form: { a: {} } }, true, false],
  ])('of %s can be filled in: %4$s', (_case, reply, needsValues, expected) => {
    // An empty `form` fails whatever `instance` holds; a missing `instance` matters only when
    // values are needed.
    expect(canBeFilledIn(reply, needsValues)).toBe(expected);
  });

  it('fills only values that are missing', () => {
    const metadata = { a: { initial: 1 }, b: { initial: 1 }, c: { initial: 1 }, d: { initial: 0 } };
    // `a` keeps its 0 because only null and undefined count as missing. `d` gets no key at all,
    // since an initial value of 0 is skipped.
    expect(fillInitialValues(metadata, { a: 0, b: null })).toEqual({ a: 0, b: 1, c: 1 });
  });
});

describe("the service's description after a change", () => {
  const select: FormField = { id: 'a', type: 'select', options: countries };

  it.each<[unknown, boolean]>([
    [undefined, false],
    [true, false],
    [null, false],
    [false, true],
    [0, true],
    ['', true],
    ['0', true],
  ])('visible %j hides the field: %j', (visible, hidden) => {
    // The comparison is strict, so null and a missing `visible` show the field.
    expect(redescribeField({ id: 'a' }, { visible }).changes.hidden).toBe(hidden);
  });

  it.each<[string, FormField, FieldMetadata, unknown]>([
    ['the option that equals it, whatever the first one is', select, { value: 'PT' }, 'PT'],
    ['what is displayed, before the plain value', { id: 'a' }, { display: '1,50', value: 1.5 }, '1,50'],
    [
      'a number for a text of the service',
      { ...select, options: [{ value: 0.5, text: '' }] },
      { value: '0.5' },
      0.5,
    ],
    [
      'each of several',
      { ...select, multiple: true, options: [{ value: 3, text: '' }] },
      { value: ['3', '9'] },
      [3, '9'],
    ],
  ])('brings as value %s', (_case, field, entry, value) => {
    // The type of the matching option wins: '0.5' comes back as the number 0.5. In a list each
    // item is matched by itself, so '3' becomes 3 while '9', which no option has, stays text.
    expect(redescribeField(field, entry).value).toEqual(value);
  });

  it('leaves alone what it does not speak of', () => {
    const effect = redescribeField({ id: 'a', type: 'text', required: true }, { label: 'Nome' });
    // `required` must stay out of `changes`, or merging them would overwrite the screen's own.
    // `FormState` writes a value wherever the effect has that key.
    expect(effect).toEqual({ changes: { hidden: false } });
  });
});
