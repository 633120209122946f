/*
 * Checks which input a setting gets from the fields that the cloud service describes, and that its
 * key can't be changed.
 */
import { configFields } from './ticket-forms.rules';

const on = { label: '' };
/**
 * Described but disabled: this has to count like a field that is missing altogether.
 */
const off = { label: '', disabled: true };

it.each([
  ['a choice', { value: on, value_flag: on, value_choices: on }, 'value_choices', 'select'],
  ['a switch', { value: on, value_flag: on, value_choices: off }, 'value_flag', 'checkbox'],
  ['a text', { value: on, value_flag: off, value_choices: off }, 'value', 'text'],
  ['a text where nothing else is known', { value: on }, 'value', 'text'],
])('a setting is %s, and stays the one that was opened', (_what, form, id, type) => {
  const [key, value] = configFields({ key: 'OPENS', value: 'staff' }, form);
  expect(value).toEqual({ id, type, value: 'staff' });
  expect(key).toMatchObject({ id: 'key', value: 'OPENS', readonly: true });
});
