type NumpadFieldType =
  'quantity' | 'currency' | 'percentage' | 'numpad' | 'number' | 'text' | 'string' | 'textarea';

export interface NumpadOption {
  /** Key of the value in the data, and the field's name when switching. */
  field: string;
  type?: NumpadFieldType;
  /** Caption of the field; the name of its tab too, unless `label` says otherwise. */
  text?: string;
  label?: string;
  /** Shown instead of the preset value until the first key. */
  display?: string;
  /** Decimals with which the preset of a currency field is drawn. */
  decimals?: number;
}

type NumpadValue = string | number;
export type NumpadData = Record<string, unknown>;

/** The company's way to read and write numbers. */
export interface NumpadFormats {
  currencySymbol: string;
  decimalSign: string;
  read(text: string): number;
  quantity(value: NumpadValue): string;
  currency(value: NumpadValue, decimals?: number): string;
  percentage(value: NumpadValue): string;
}

export interface NumpadField {
  readonly field: string;
  readonly type: NumpadFieldType;
  readonly text: string;
  readonly label: string;
  readonly value: NumpadValue;
  /** Nobody has typed yet: the first key replaces the preset. */
  readonly pristine: boolean;
  readonly display: string;
}

const freeTextTypes: readonly NumpadFieldType[] = ['text', 'string', 'textarea'];
const numericTypes: readonly NumpadFieldType[] = ['quantity', 'currency', 'percentage'];

export function openField(option: NumpadOption, data: NumpadData, formats: NumpadFormats): NumpadField {
  const { field, type = 'quantity', text = '', label = text } = option;
  const value = startingValue(data[field], type, formats);
  return {
    field,
    type,
    text,
    label,
    value,
    pristine: true,
    display: option.display ?? displayPreset(value, type, formats, option.decimals),
  };
}

export function isFreeText({ type }: NumpadField): boolean {
  return freeTextTypes.includes(type);
}

export function isNumeric(type: NumpadFieldType): boolean {
  return numericTypes.includes(type);
}

function startingValue(preset: unknown, type: NumpadFieldType, formats: NumpadFormats): NumpadValue {
  if (typeof preset === 'number') return Number.isNaN(preset) ? '' : preset;
  if (typeof preset !== 'string' || preset === '') return '';
  if (!isNumeric(type)) return preset;
  const number = formats.read(preset);
  return Number.isNaN(number) ? '' : number;
}

function displayPreset(
  value: NumpadValue,
  type: NumpadFieldType,
  formats: NumpadFormats,
  decimals?: number,
): string {
  switch (type) {
    case 'quantity':
      return formats.quantity(value);
    case 'currency':
      return formats.currency(value, decimals);
    case 'percentage':
      return `${formats.percentage(value)} %`;
    default:
      return String(value);
  }
}

function displayTyped(value: string, type: NumpadFieldType, formats: NumpadFormats): string {
  if (type === 'percentage') return `${value} %`;
  return type === 'currency' && formats.currencySymbol ? `${value}\u00a0${formats.currencySymbol}` : value;
}

/** Replaces what the field holds, as the on-screen keyboard and the text area do. */
export function writeText(field: NumpadField, text: string, formats: NumpadFormats): NumpadField {
  return { ...field, value: text, pristine: false, display: displayTyped(text, field.type, formats) };
}

export function typeCharacter(field: NumpadField, character: string, formats: NumpadFormats): NumpadField {
  // A finger that touches the point twice: "12..50" would be read as 12.
  const isAgain = /[.,]$/.test(String(field.value)) && /^[.,]$/.test(character);
  if (isAgain && !field.pristine && isNumeric(field.type)) return field;
  return writeText(field, field.pristine ? character : `${field.value}${character}`, formats);
}

/** A key of the keypad, whose "C" empties the field. */
export function pressKey(field: NumpadField, key: string, formats: NumpadFormats): NumpadField {
  return key === 'C' ? writeText(field, '', formats) : typeCharacter(field, key, formats);
}

/** The field `step` tabs further, around the ends of the row. */
export function fieldBeside(fields: readonly NumpadField[], current: string, step: 1 | -1): string {
  const index = fields.findIndex((field) => field.field === current);
  return fields.at((index + step) % fields.length)?.field ?? current;
}

export type Shortcut =
  | { do: 'type'; character: string }
  | { do: 'clear' }
  | { do: 'move'; step: 1 | -1 }
  | { do: 'switch'; field: string }
  | { do: 'confirm' }
  | { do: 'cancel' };

const shortcuts: Readonly<Record<string, Shortcut>> = {
  ArrowLeft: { do: 'move', step: -1 },
  ArrowRight: { do: 'move', step: 1 },
  Enter: { do: 'confirm' },
  Escape: { do: 'cancel' },
  Backspace: { do: 'clear' },
  c: { do: 'clear' },
  C: { do: 'clear' },
  F8: { do: 'switch', field: 'line_unit_value' },
  '/': { do: 'switch', field: 'line_discount1' },
  '*': { do: 'switch', field: 'base_qty' },
};

/**
 * What a key of the keyboard, or of a scanner that types like one, does in the numpad. In a free text the
 * shortcuts that are characters are text ("AC-12"), unless they lead to a field that is there.
 */
export function shortcutOf(
  key: string,
  fields: readonly NumpadField[],
  isFreeText: boolean,
): Shortcut | null {
  const shortcut = shortcuts[key];
  const isCharacter = [...key].length === 1;
  const leadsTo = shortcut?.do === 'switch' && fields.some(({ field }) => field === shortcut.field);
  if (shortcut && (leadsTo || !isCharacter || !isFreeText)) return shortcut;
  return isCharacter ? { do: 'type', character: key.toUpperCase() } : null;
}
