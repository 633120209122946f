import { fieldName, isDisabled, isShown } from './field-values.rules';
import type { FormSection, FormTab, FormValues } from './form.model';

/** Tells on each tab whether it has required fields, and whether one of them is still empty: closed tabs hide both. */
export function markedTabs(
  tabs: readonly FormTab[],
  sections: readonly FormSection[],
  values: FormValues,
): FormTab[] {
  return tabs.map((tab) => {
    const required = sections
      .filter((section) => section.tab === tab.value)
      .flatMap(({ fields }) => fields)
      .filter((field) => field.required && !isDisabled(field) && isShown(field));
    return {
      ...tab,
      required: required.length > 0,
      invalid: required.some((field) => !values[fieldName(field)]),
    };
  });
}
