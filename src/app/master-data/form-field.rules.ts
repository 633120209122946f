import type { FormField, FormTab, FormValues } from '../components/forms/form.model';

/** Makes fields with the values that a record has; one that names another record also comes with that record's id. */
export const fieldsOf =
  (instance: FormValues) =>
  (type: FormField['type'], id: string, more: Partial<FormField> = {}): FormField => ({
    id,
    type,
    value: instance[`${id}_id`] || instance[id],
    visible: true,
    ...more,
  });

/** The tabs that are there for this terminal. */
export const tabs = (
  ...entries: readonly (readonly [value: string, text: string, isThere?: boolean])[]
): FormTab[] => entries.filter(([, , isThere = true]) => isThere).map(([value, text]) => ({ value, text }));

export const YES_OR_NO = [
  { value: 'true', text: 'Sim' },
  { value: 'false', text: 'Não' },
];
