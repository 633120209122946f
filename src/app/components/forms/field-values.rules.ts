import { datePart, timePart } from '../../core/formats/date-texts.rules';
import { isSameId } from '../../core/utils/values.rules';
import { type FieldNumbers, readTypedNumber, roundFor } from './field-numbers.rules';
import type { FieldFormat, FormField, FormOption, FormValues } from './form.model';

const emptyByType = new Map<string | undefined, unknown>([
  ['number', 0],
  ['checkbox', false],
  ['select', null],
]);

export const fieldName = (field: FormField): string => field.id ?? field.field ?? '';

export const isNumber = (field: FormField): boolean => field.type === 'number' || !!field.format;

/** What is typed here is never shown on the on-screen keyboard nor sent before the form is confirmed. */
export const isSecret = (field: FormField): boolean =>
  field.type === 'password' || (field.type === 'text' && !!field.toggle);

/** A text to read or a key to press: nothing that the cloud service could be told. */
export const isValueless = ({ type }: FormField): boolean => type === 'label' || type === 'button';

export const isShown = (field: FormField): boolean => !!field.visible || !(field.hidden || isDisabled(field));

export const isDisabled = (field: FormField): boolean => !!(field.disabled || field.readonly);

/** 7 becomes "7" where the options say so, and the other way round; a value that no option has stays as it is. */
export function asOptionValue(value: unknown, options: readonly FormOption[] = []): unknown {
  if (Array.isArray(value)) return value.map((one) => asOptionValue(one, options));
  if (isMissing(value)) return value;
  const option = options.find((candidate) => isSameId(candidate.value, value));
  return option ? option.value : value;
}

/** The value a field falls back to when it is given none. */
const fieldDefault = (field: FormField): unknown =>
  'default' in field ? field.default : emptyByType.has(field.type) ? emptyByType.get(field.type) : '';

export function startingValue(field: FormField, data: FormValues, numbers: FieldNumbers): unknown {
  const given = field.id === undefined ? undefined : data[field.id];
  const value = given ?? field.value ?? fieldDefault(field);
  if (field.format) return toNumber(value, field.format, numbers);
  return asOptionValue(value, field.options);
}

/** "No" is an answer where the choices are yes and no. Elsewhere it stands for none, as 0 and "" do. */
const isNo = ({ options }: FormField, value: unknown): boolean =>
  value === false && !!options?.some((option) => option.value === false);

/** The value as it leaves the form. */
export function readValue(field: FormField | undefined, value: unknown, numbers: FieldNumbers): unknown {
  if (!field) return value;
  switch (field.type) {
    case 'select':
    case 'radio':
      return isNo(field, value) ? false : value || null;
    // The cloud service takes "" for a date that is written wrongly.
    case 'datetime':
      return value ? datePart(String(value), 16) : null;
    case 'date':
      return value ? datePart(String(value), 10) : null;
    case 'time':
      return value ? timePart(String(value), false) : null;
  }
  if (field.format) return toNumber(value, field.format, numbers);
  if (field.type === 'text') return value || '';
  if (field.type === 'number') return value || 0;
  return value;
}

/**
 * What a field sends when others may have changed the record meanwhile. In a list each decides on his own entries: one
 * adds a payment method, the other takes another one away.
 */
export function withTheirs(own: unknown, isDecided: boolean, before: unknown, theirs: unknown): unknown {
  if (!isDecided) return theirs;
  if (!Array.isArray(own) || !Array.isArray(theirs)) return own;
  const has = (list: unknown, one: unknown) =>
    Array.isArray(list) && list.some((other) => isSameId(other, one));
  return [
    ...theirs.filter((one) => has(own, one) || !has(before, one)),
    ...own.filter((one) => !has(theirs, one) && !has(before, one)),
  ];
}

/** What counts when a record, a reply or a picker gives a value: that, or the field's default. */
export function acceptedValue(field: FormField, value: unknown): unknown {
  if (value === 'null') return null;
  const saysSomething =
    field.type === 'checkbox' || field.type === 'number' || !!field.format || isNo(field, value);
  return isMissing(value) || (!value && !saysSomething) ? fieldDefault(field) : value;
}

/** The same as the form keeps it. */
export function writeValue(field: FormField, value: unknown, numbers: FieldNumbers): unknown {
  const accepted = acceptedValue(field, value);
  return field.format && accepted !== null ? toNumber(accepted, field.format, numbers) : accepted;
}

/** What is left of a choice once others are offered. One that was not among the earlier ones either stays as it came. */
export function remainingChoice(
  value: unknown,
  before: readonly FormOption[] = [],
  now: readonly FormOption[] = [],
): unknown {
  const has = (options: readonly FormOption[], one: unknown) =>
    options.some((option) => isSameId(option.value, one));
  const isGone = (one: unknown) => !isMissing(one) && !has(now, one) && (has(before, one) || !now.length);
  if (Array.isArray(value)) return value.some(isGone) ? value.filter((one) => !isGone(one)) : value;
  return isGone(value) ? null : value;
}

/** The given values by field: of a reference that comes as `family` and `family_id`, the id counts. */
export function valuesToWrite(given: FormValues, fields: ReadonlyMap<string, FormField>): FormValues {
  return Object.fromEntries(
    Object.keys(given)
      .filter((id) => fields.get(id)?.id === id)
      .map((id) => [id, given[`${id}_id`] !== undefined ? given[`${id}_id`] : given[id]]),
  );
}

/** A number in the format's decimals. A text that is no number stays, so that the operator can correct it. */
function toNumber(value: unknown, format: FieldFormat, numbers: FieldNumbers): unknown {
  if (isMissing(value) || value === false) return 0;
  const number = typeof value === 'number' ? value : readTypedNumber(String(value), numbers);
  if (!Number.isFinite(number)) return typeof value === 'string' ? value : 0;
  return roundFor(format, number, numbers);
}

const isMissing = (value: unknown): boolean => value === undefined || value === null || value === '';
