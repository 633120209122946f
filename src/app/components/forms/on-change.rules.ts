import { fieldName, isSecret, isValueless } from './field-values.rules';
import type { FormChangeEndpoint, FormField, FormMetadata, FormValues } from './form.model';

interface ChangeQuestion {
  field: FormField;
  /** All current values of the form. */
  values: FormValues;
  fields: readonly FormField[];
  isCreate: boolean;
  hook?: FormChangeEndpoint;
  /** Without a hook: tell the changed field only, not the whole form. */
  onlyChanged?: boolean;
}

/** What the cloud service is told when a field changes. Passwords wait for the operator's confirmation. */
export function onChangeQuery({
  field,
  values,
  fields,
  isCreate,
  hook,
  onlyChanged,
}: ChangeQuestion): FormValues {
  const name = fieldName(field);
  const query: FormValues = hook
    ? { [name]: values[name] || '' }
    : onlyChanged
      ? { [name]: values[name] }
      : { ...values };
  for (const dependency of hook?.dependencies ?? []) {
    if (typeof dependency !== 'string') query[dependency.field] = dependency.value;
    else if (dependency === '$$is_create' || dependency === '$$create') query['is_create'] = isCreate;
    else
      query[dependency] =
        (`${dependency}_id` in values ? values[`${dependency}_id`] : values[dependency]) || '';
  }
  for (const field of fields) if (isSecret(field) || isValueless(field)) delete query[fieldName(field)];
  return query;
}

/** The fields that a reply wants to be asked about next, each once in a chain. */
export function nextTriggers(form: FormMetadata, chain: readonly string[]): string[] {
  const triggers: unknown = form['__triggers__'];
  return Array.isArray(triggers)
    ? [...new Set(triggers.map(String))].filter((id) => !chain.includes(id))
    : [];
}
