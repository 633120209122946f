import type { FormField } from '../../components/forms/form.model';
import type { SettingsValues } from '../../core/session/settings-table.rules';

/** The form in which one setting is changed, or a few that belong together. */
export interface SettingEditor {
  title?: string;
  /** What the wait names while the form is read; the title when absent. */
  word?: string;
  /** Above the fields. */
  section?: string;
  /** Markup, below the fields. */
  help?: string;
  /** Each starts with the value that the session has under its id, unless it names another. */
  fields: readonly FormField[];
  /** The cloud service keeps the fields as one list: it gets all of them, whichever was changed. */
  isOneList?: true;
}

/** Editors by the id of the row that opens them. */
export type SettingEditors<Id extends string = string> = Readonly<Record<Id, SettingEditor>>;

/** What texts and starting values depend on. */
export type EditorContext = SettingsValues;

/** A field without a label takes the one that the cloud service gives. */
const ofType =
  (type: FormField['type']) =>
  (id: string, label?: string, more: Partial<FormField> = {}): FormField => ({
    id,
    type,
    ...(label !== undefined && { label }),
    ...more,
  });

export const tick = ofType('checkbox');
export const text = ofType('text');
export const number = ofType('number');
export const time = ofType('time');
export const date = ofType('date');
export const choice = ofType('select');
/** All choices in sight; they need no caption. */
export const choices = (id: string, more: Partial<FormField> = {}) => ofType('radio')(id, undefined, more);
/** Never shows what it holds. */
export const secret = ofType('password');

/** Shown to be read: it follows from another setting. */
export const readOnlyWhen = (isReadOnly: boolean): Partial<FormField> =>
  isReadOnly ? { readonly: true, visible: true } : {};

/** Fields that follow a switch are dead while it is off, until the cloud service says otherwise. */
export const deadWithout = (isOn: boolean): Partial<FormField> =>
  isOn ? {} : { disabled: true, visible: true };
