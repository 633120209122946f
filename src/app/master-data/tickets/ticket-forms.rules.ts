/*
 * Turns the values of an access-control record into the fields of its form. `configFields` picks
 * the input by the description that came with the record, while the other three functions list
 * fixed fields, made by the function that `fieldsOf` returns for the instance.
 */
import type { FormField, FormSection, FormValues } from '../../components/forms/form.model';
import type { FormMetadata } from '../../core/records/server-form.model';
import { fieldsOf } from '../form-field.rules';

/** A setting's value is a choice, a switch or a text, as the cloud service describes it. */
export function configFields({ value, key }: FormValues, form: FormMetadata): FormField[] {
  // Both are needed: a field that isn't described and one that is disabled are equally out of the
  // question.
  const isOffered = (id: string) => id in form && !form[id]?.disabled;
  // The order decides where several are offered: with `value`, `value_flag` and `value_choices`
  // all enabled, the choice wins. `value` is not checked, so an empty description gives a text.
  const [id, type] = isOffered('value_choices')
    ? ['value_choices', 'select']
    : isOffered('value_flag')
      ? ['value_flag', 'checkbox']
      : ['value', 'text'];
  // The value is read from `value` but placed under the chosen id: 'staff' with choices becomes id
  // 'value_choices', type 'select', value 'staff'.
  return [
    // Another key would take this one's value along: each is opened from its own row.
    { id: 'key', type: 'select', value: key, readonly: true, visible: true },
    { id, type, value },
  ];
}

export function userSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Informação Geral',
      fields: [
        field('password', 'pin'),
        field('text', 'name'),
        ...['is_staff', 'is_admin', 'is_disabled'].map((id) => field('checkbox', id)),
      ],
    },
  ];
}

export function doorSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Endereço',
      fields: [
        field('text', 'ip_address'),
        field('text', 'ip_port'),
        field('text', 'ip_server', { label: 'IP do Servidor' }),
        field('text', 'ip_gateway'),
        field('text', 'ip_netmask'),
        field('select', 'ticket_relay', { emptyValue: 1 }),
      ],
    },
    {
      title: 'Configurações Adicional',
      fields: [
        field('text', 'description'),
        field('select', 'ticket_type'),
        field('select', 'ticket_direction'),
        field('number', 'time_to_lock'),
      ],
    },
  ];
}

export function cardSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Informação Geral',
      fields: [
        field('text', 'ticket_number'),
        field('text', 'ticket_description'),
        field('select', 'ticket_type'),
        field('checkbox', 'ticket_control_antipassback'),
        field('number', 'ticket_pass_per_hour'),
      ],
    },
    {
      title: 'Datas',
      fields: [field('date', 'expires'), field('text', 'created'), field('text', 'updated')],
    },
  ];
}
