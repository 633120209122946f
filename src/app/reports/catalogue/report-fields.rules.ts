import type { FormField, FormSection, FormValues } from '../../components/forms/form.model';
import { DateRange } from '../../core/enums';
import type { Report } from './reports.rules';

export type ReportField = Omit<FormField, 'id'>;
export type ReportFieldId = keyof typeof FIELDS;

const ofCloud: ReportField = { type: 'select' };
const oneOrAll: ReportField = { type: 'select', empty: 'Todos' };
const unticked: ReportField = { type: 'checkbox', value: false };
const text: ReportField = { type: 'text' };
const date: ReportField = { type: 'date', visible: true };
/** Chosen before the form opened. */
const chosen: ReportField = { ...oneOrAll, readonly: true, visible: true };

/** Without a value here, a field starts with that of the cloud service; without a label, it has the service's. */
const FIELDS = {
  location: { type: 'select', empty: 'Todas' },
  warehouse: { ...oneOrAll, label: 'Armazém' },
  party_group: { ...oneOrAll, label: 'Grupo de Entidade' },
  party_id: chosen,
  family: { ...oneOrAll, label: 'Família' },
  sub_family: { ...oneOrAll, label: 'Sub-Família' },
  salesman: { ...oneOrAll, label: '{vendedor}' },
  order_by: ofCloud,
  product: chosen,
  document_sub_status: oneOrAll,
  include_details: unticked,
  show_only_pending_products: unticked,
  code__gte: text,
  code__lte: text,
  payment_term: ofCloud,
  include_balance_column: unticked,
  include_credit_notes: unticked,
  group_customers: unticked,
  show_details: { type: 'checkbox', value: true, visible: true },
  include_subfamilies: { ...unticked, visible: true },
  price_line: ofCloud,
  show_subtotals: unticked,
  party_class: { type: 'select', label: 'Tipo de Entidade' },
  entity_group: { ...oneOrAll, label: 'Grupo de Entidades' },
  zone: { ...oneOrAll, label: 'Zona' },
  year: ofCloud,
  month: oneOrAll,
  document_date_range: ofCloud,
  document_date__gte: date,
  document_date__lte: date,
  movement_date__lte: { ...date, label: 'Saldos à data de' },
  due_date_helper: ofCloud,
  due_date__lte: date,
  movement_range: { type: 'select', visible: true },
  send_email: unticked,
  email_address: text,
  email_bcc: text,
  email_subject: text,
  email_message: { type: 'textarea', rows: 3 },
  email_language: { type: 'select', default: 'pt_PT' },
} satisfies Record<string, ReportField>;

const EMAIL_FIELDS = [
  'send_email',
  'email_address',
  'email_bcc',
  'email_subject',
  'email_message',
  'email_language',
] as const;

/** What a finished report is mailed with. */
export const MAIL: readonly FormSection[] = [
  {
    fields: [
      { id: 'email_address', type: 'text', label: 'Endereço de E-mail', required: true },
      { id: 'email_subject', type: 'text', label: 'Assunto' },
      { id: 'email_message', type: 'textarea', label: 'Mensagem', rows: 3 },
    ],
  },
];

function fieldOf(id: ReportFieldId, report: Report, instance: FormValues): FormField {
  const field = { id, value: instance[id], ...FIELDS[id], ...report.fields?.[id] };
  const customer = Number([instance['party_id']].flat()[0]) || null;
  if (id === 'party_id') field.value = customer;
  if (id === 'party_group') Object.assign(field, { hidden: !!customer });
  // A label that is there wins over the cloud service's, even when it says nothing.
  return Object.fromEntries(Object.entries(field).filter(([, value]) => value !== undefined)) as FormField;
}

export function reportSections(report: Report, instance: FormValues, salesmanWord: string): FormSection[] {
  const section = (title: string, ids: readonly ReportFieldId[] = []): FormSection => ({
    title,
    fields: ids
      .map((id) => fieldOf(id, report, instance))
      .map((field) => (field.label === '{vendedor}' ? { ...field, label: salesmanWord } : field)),
  });
  return [
    section('Preencha os Dados do Relatório', report.main),
    section('Intervalo de Datas', report.dates),
    section('Enviar por E-mail', report.email && EMAIL_FIELDS),
  ].filter(({ fields }) => fields.length);
}

/**
 * A date that was changed by hand no longer belongs to "Este Mês". As long as that stood there, nobody could choose it
 * again to get the month's own dates back.
 */
export function afterChange(changed: FormField, period: FormField | undefined): FormValues {
  const hasOwnDates = period?.options?.some(({ value }) => value === DateRange.range);
  return changed.type === 'date' && period?.id && hasOwnDates ? { [period.id]: DateRange.range } : {};
}

/** The values as the cloud service takes them: some as texts, under their name and "[]". */
export function sentValues({ lists = [] }: Pick<Report, 'lists'>, values: FormValues): FormValues {
  const sent = { ...values };
  const send = (name: string, text: string) => {
    delete sent[name];
    if (text) sent[`${name}[]`] = text;
  };
  for (const name of lists) send(name, String([values[name]].flat()[0] ?? ''));
  // A customer may have several addresses: they go out as if somebody had typed them.
  for (const name of ['email_address', 'email_bcc']) send(name, [values[name] ?? []].flat().join(', '));
  return sent;
}
