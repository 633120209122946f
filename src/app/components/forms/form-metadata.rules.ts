import { asOptionValue } from './field-values.rules';
import type { FieldMetadata, FormField, FormMetadata, FormValues, ServerForm } from './form.model';

/** Without a description nobody knows what to type; without its values an existing record would be saved empty. */
export const canBeFilledIn = (reply: ServerForm | null, needsValues: boolean): boolean =>
  Object.keys(reply?.form ?? {}).length > 0 && (!needsValues || !!reply?.instance);

/** What the cloud service's description makes of a field that a screen has just built. */
export function describeField(field: FormField, entry: FieldMetadata | undefined): Partial<FormField> {
  if (!entry) return { hidden: true, visible: false };
  const hasChoices = field.type === 'select' || field.type === 'radio';
  return {
    ...(!('label' in field) && entry.label && field.type !== 'radio' && { label: entry.label }),
    ...((hasChoices || 'options' in field) && { options: entry.choices ?? field.options ?? [] }),
    ...(('disabled' in field || entry.disabled) && { disabled: !!entry.disabled }),
    ...(('required' in field || 'required' in entry) && { required: !!entry.required }),
  };
}

export function fillInitialValues(metadata: FormMetadata, values: FormValues): FormValues {
  for (const [id, entry] of Object.entries(metadata)) {
    if (entry?.initial) values[id] ??= entry.initial;
  }
  return values;
}

interface MetadataEffect {
  changes: Partial<FormField>;
  /** The field's new value; absent when the description names none. */
  value?: unknown;
}

/** What a later description (the reply to a change) makes of a field on the screen. */
export function redescribeField(field: FormField, entry: FieldMetadata): MetadataEffect {
  const options = Array.isArray(entry.choices)
    ? entry.choices
    : 'options' in field
      ? (field.options ?? [])
      : undefined;
  const changes: Partial<FormField> = {
    ...('required' in entry && { required: !!entry.required }),
    ...('read_only' in entry && { disabled: !!entry.read_only }),
    ...('disabled' in entry && { disabled: !!entry.disabled }),
    hidden: [false, 0, '', '0'].includes(entry.visible as never),
    ...(options && { options }),
  };
  if ('display' in entry) return { changes, value: asOptionValue(entry.display, options) };
  if ('value' in entry) return { changes, value: asOptionValue(entry.value, options) };
  return { changes };
}
