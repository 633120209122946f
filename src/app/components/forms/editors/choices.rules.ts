import { isSameId } from '../../../core/utils/values.rules';
import type { FormField, FormOption } from '../form.model';

/** Drop-downs need a text that tells their choices apart; option values may be empty, numbers or booleans. */
export interface Choice extends FormOption {
  key: string;
  isNone: boolean;
}

/** More choices than this don't fit a drop-down list. */
const MOST_IN_A_DROP_DOWN = 10;

export const needsDialog = (field: FormField, isWeb: boolean): boolean =>
  isWeb && !field.multiple && (field.options?.length ?? 0) > MOST_IN_A_DROP_DOWN;

/** The choices of a `select`, with one for "none" where that is allowed. */
export function selectChoices(field: FormField): Choice[] {
  const choices = (field.options ?? []).map((option, index) => {
    const isNone = option.value === null || isSameId(option.value, field.emptyValue ?? '');
    const text = isNone && field.empty ? String(field.empty) : option.text;
    return { ...option, key: `choice-${index}`, isNone, text };
  });
  if (field.required || field.multiple || choices.some(({ isNone }) => isNone)) return choices;
  return [...choices, { key: 'choice-none', isNone: true, value: '', text: noneText(field) }];
}

/** Said where a touch would open an empty list; nothing while there is something to choose. */
export function missingChoices(field: FormField): string {
  const isChoice = field.type === 'select' || field.type === 'radio';
  const choices = field.type === 'select' ? selectChoices(field) : (field.options ?? []);
  if (!isChoice || field.disabled || choices.length) return '';
  const name = field.label || field.title;
  return name ? `Não existe nada para escolher em "${name}".` : 'Não existe nada para escolher.';
}

export const noneText = (field: FormField): string => (field.empty ? String(field.empty) : 'Nenhuma');

/** The choice with the given value; when no choice has it, the one that says "none". */
export function chosenChoice(choices: readonly Choice[], value: unknown): Choice | undefined {
  return choices.find((choice) => isSameId(choice.value, value)) ?? choices.find(({ isNone }) => isNone);
}
