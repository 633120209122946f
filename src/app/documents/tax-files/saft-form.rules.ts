/*
 * Describes the SAF-T(PT) forms as data: tabs, change endpoints and sections for making, mailing
 * and cancelling a file. Each section builder takes the instance and fills its fields by id
 * through `fieldsOf`. `emailRefusal` then judges the values that come back, before they are
 * posted.
 */
import type { FormChangeEndpoint, FormSection, FormTab, FormValues } from '../../components/forms/form.model';
import { emailAddresses, isEmailAddress } from '../../core/utils/texts.rules';

/**
 * Each `value` is what a section names in its `tab`; a section of the new-file form belongs to one
 * of these two.
 */
export const SAFT_TABS: FormTab[] = [
  { value: 'tab-main', text: 'Dados do SAF-T' },
  { value: 'tab-options', text: 'Opções' },
];

/** After each of these changes the cloud service says what can still be chosen in the other fields. */
export const SAFT_CHANGES: Record<string, FormChangeEndpoint> = {
  saft_file_type: { url: 'saft-onsaftfiletype-changed' },
  file_year: { url: 'saft-onfileyear-changed', dependencies: ['saft_file_type', 'file_month'] },
  file_month: { url: 'saft-onfilemonth-changed', dependencies: ['saft_file_type', 'file_year'] },
  send_saft_by_email: { url: 'saft-onsendsaftbyemail-changed' },
};

/** Here the cloud service alone decides which fields are shown. */
const fieldsOf =
  (instance: FormValues) =>
  (type: string, id: string, more = {}) => ({ id, type, value: instance[id], ...more });

/**
 * What is passed as `more` is spread last and wins over the instance: `halt_on_error` starts as
 * true even when the instance holds false.
 */
export function saftSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Dados do SAF-T',
      tab: 'tab-main',
      fields: ['saft_file_type', 'file_year', 'file_month'].map((id) =>
        field('select', id, { required: true }),
      ),
    },
    {
      title: 'Enviar por E-Mail',
      tab: 'tab-main',
      fields: [
        field('checkbox', 'send_saft_by_email'),
        field('text', 'email_address'),
        field('text', 'accountant_email_address'),
        field('checkbox', 'send_vat_map_by_email', { default: false }),
        field('checkbox', 'confirm_email_address'),
      ],
    },
    {
      title: 'Opções',
      tab: 'tab-options',
      fields: [
        field('checkbox', 'check_document_total', { value: true }),
        field('checkbox', 'halt_on_error', { value: true }),
      ],
    },
  ];
}

/**
 * These ids must stay the ones that `emailRefusal` reads, or the check would find nothing filled
 * in.
 */
export function emailSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Envio por E-mail',
      fields: [
        field('text', 'email_address'),
        field('text', 'accountant_email_address'),
        field('checkbox', 'confirm_email_address'),
      ],
    },
  ];
}

export const cancelSections = (instance: FormValues): FormSection[] => [
  { title: 'Informação de Cancelamento', fields: [fieldsOf(instance)('text', 'cancel_reason')] },
];

/** Why the file can't be sent to the addresses of the form; empty when it can. */
export function emailRefusal(values: FormValues): string {
  // The confirmation is tested first, so an unconfirmed form gets this text even when its address
  // is malformed too.
  if (!values['confirm_email_address'])
    return 'Caso pretenda enviar o SAF-T(PT) por e-mail, por favor confirme o campo "Confirmo E-mails para envio*".';
  // Both fields feed one list, so either may stay empty while the other holds an address, and one
  // field may hold several.
  const addresses = [values['email_address'], values['accountant_email_address']].flatMap(emailAddresses);
  // The length is tested because `every` is true for an empty list. One bad address among good
  // ones refuses them all.
  return addresses.length && addresses.every(isEmailAddress)
    ? ''
    : 'Por favor indique um endereço de e-mail válido.';
}
