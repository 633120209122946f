import { drawNumber, type FieldNumbers, readTypedNumber } from '../field-numbers.rules';
import type { FormField } from '../form.model';

/** What stands in a text field: grouped digits at rest, plain ones while the operator types. */
export function fieldText(
  value: unknown,
  field: FormField,
  numbers: FieldNumbers,
  isTyping: boolean,
): string {
  if (value === null || value === undefined) return '';
  if (typeof value === 'number' && field.format) return drawNumber(value, field.format, numbers, !isTyping);
  const text = String(value);
  return field.type === 'number' && isPlainNumber(text)
    ? text.replace('.', numbers.separators.decimal)
    : text;
}

/** The value that a typed text stands for. Digits of a `number` stay as typed: a code may begin with zeros. */
export function typedValue(text: string, field: FormField, numbers: FieldNumbers): unknown {
  if (field.type !== 'number' && !field.format) return text;
  if (text.trim() === '') return '';
  const plain = text.trim().replace(numbers.separators.decimal, '.');
  if (!field.format && isPlainNumber(plain)) return plain;
  const number = readTypedNumber(text, numbers, field.format);
  if (Number.isNaN(number)) return text;
  return field.format ? number : String(number);
}

const isPlainNumber = (text: string): boolean => /^[-+]?\d*\.?\d*$/.test(text);
