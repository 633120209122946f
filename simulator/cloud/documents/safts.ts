/*
 * Serves the routes around SAF-T files: the form that asks for one, the task that makes it, and
 * the list, download, e-mail and cancellation of those that are stored. A POST to emit-saft reads
 * the form, starts a task and answers with its id, which check-saft then polls. The task builds
 * the file and stores it with its content as a row of saft_files; the later routes work on that
 * row and don't build it again. fieldsFor describes the form both for showing it and for reading
 * what comes back.
 */
import { DateTime } from 'luxon';
import { FileAnswer } from '../../answer.ts';
import type { Call, Routes } from '../call.ts';
import type { SaftFile, SaftTask } from '../../../src/app/core/records/saft-file.model.ts';
import { emailAddresses, isEmailAddress } from '../../../src/app/core/utils/texts.rules.ts';
import { insert } from '../company.ts';
import {
  instance,
  metadata,
  nothing,
  readForm,
  rowOf,
  type FieldChoice,
  type Fields,
  type ServerForm,
} from '../forms.ts';
import { listPage } from '../lists.ts';
import { refuse } from '../refusal.ts';
import type { RowOf } from '../tables.ts';
import { saftFile } from './saft-file.ts';
import { pollTask, startTask } from '../tasks.ts';
import { today } from '../session/till-sessions.ts';

const TYPES: FieldChoice[] = [{ value: 'F', text: 'Facturação' }];

/**
 * Luxon takes the missing day as the first, so any month from 1 to 12 is valid. Portuguese month
 * names are in lower case, hence the replacement: 3 gives "Março".
 */
const monthName = (month: number): string =>
  DateTime.fromObject({ month }, { locale: 'pt' })
    .toFormat('LLLL')
    .replace(/^./, (letter) => letter.toUpperCase());

/** Months that have begun. */
function months({ world, company }: Call, year: number): FieldChoice[] {
  // An earlier year has all twelve months, the current one only those up to today. In November
  // 2026, 2026 gives 11 choices and 2025 gives 12.
  const { year: thisYear, month } = DateTime.fromISO(today(world, company));
  return Array.from({ length: year < thisYear ? 12 : month }, (_, index) => ({
    value: index + 1,
    text: monthName(index + 1),
  }));
}

/**
 * Shown or hidden together as the flag for sending by e-mail changes.
 */
const EMAIL_FIELDS: (keyof SaftRequest)[] = [
  'email_address',
  'accountant_email_address',
  'send_vat_map_by_email',
  'confirm_email_address',
];

/** What the form asks. */
interface SaftRequest {
  saft_file_type: string;
  file_year: number;
  file_month: number;
  send_saft_by_email: boolean;
  email_address: string;
  accountant_email_address: string;
  send_vat_map_by_email: boolean;
  confirm_email_address: boolean;
  check_document_total: boolean;
  halt_on_error: boolean;
}

function fieldsFor(call: Call): Fields<SaftRequest> {
  const day = DateTime.fromISO(today(call.world, call.company));
  return {
    saft_file_type: { label: 'Tipo de Ficheiro', required: true, choices: () => TYPES },
    file_year: {
      label: 'Ano',
      is: 'number',
      required: true,
      choices: () => [day.year, day.year - 1].map((value) => ({ value, text: String(value) })),
    },
    file_month: {
      label: 'Mês',
      is: 'number',
      required: true,
      // Takes the year of last month, which is the year the form opens with. In January 2026 that
      // is 2025, so December is among the choices; with the current year there would be January
      // alone.
      choices: () => months(call, day.minus({ months: 1 }).year),
    },
    send_saft_by_email: { label: 'Enviar SAF-T por E-mail', is: 'flag' },
    email_address: { label: 'Endereço de E-mail' },
    accountant_email_address: { label: 'E-mail do Contabilista' },
    send_vat_map_by_email: { label: 'Enviar Mapa de IVA por E-mail', is: 'flag' },
    confirm_email_address: { label: 'Confirmo E-mails para envio*', is: 'flag' },
    check_document_total: { label: 'Verificar Total dos Documentos', is: 'flag' },
    halt_on_error: { label: 'Parar em Caso de Erro', is: 'flag' },
  };
}

/**
 * These are fields of the stored file itself, so the same description fills the form from the row
 * and reads the reason back into it.
 */
const CANCEL: Fields<SaftFile> = { cancel_reason: { label: 'Motivo de Cancelamento', required: true } };

function form(call: Call): ServerForm {
  const { company, world } = call;
  // Subtracting a month moves the year as well: in January 2026 the form suggests 2025 and month
  // 12.
  const lastMonth = DateTime.fromISO(today(world, company)).minus({ months: 1 });
  const fields = fieldsFor(call);
  return {
    form: metadata(company, fields),
    instance: instance(company, fields, {
      saft_file_type: 'F',
      file_year: lastMonth.year,
      file_month: lastMonth.month,
      send_saft_by_email: false,
      email_address: company.config.saft_email,
      accountant_email_address: company.config.accountant_email,
      send_vat_map_by_email: false,
      confirm_email_address: false,
    }),
  };
}

/**
 * The month is padded so that names sort by date: March 2026 gives "SAFT-2026-03.xml". Download
 * and e-mail share the name.
 */
const nameOf = ({ file_year, file_month }: SaftFile): string =>
  `SAFT-${file_year}-${String(file_month).padStart(2, '0')}.xml`;

function send({ world, company }: Call, file: RowOf<'saft_files'>, values: Partial<SaftRequest>): void {
  // Each of the two fields can yield several addresses or none; all of them go into a single mail.
  const addresses = [values.email_address, values.accountant_email_address].flatMap(emailAddresses);
  // The check on the length is needed because every() is true for an empty list.
  if (!addresses.length || !addresses.every(isEmailAddress))
    throw refuse('Indique um endereço de e-mail válido.');
  world.mail({
    to: addresses.join(', '),
    subject: `${company.identity.company_name} - SAF-T(PT) ${file.file_month}/${file.file_year}`,
    text: 'Segue em anexo o ficheiro SAF-T(PT).',
    attachment: { name: nameOf(file), content: file.content },
  });
}

/**
 * The form is read before the task starts, so an error in reading it belongs to this request and
 * not to the task. What goes wrong later can only be told through check-saft.
 */
function emit(call: Call): { task_id: string } {
  const { world, company, body } = call;
  // The form doesn't let go of the first three.
  const values = readForm(fieldsFor(call), body, true) as SaftRequest;
  return startTask(world, () => {
    const { file_year, file_month } = values;
    // The first day of the month serves for the period and for both dates: February 2026 gives
    // "2026-02", 2026-02-01 and 2026-02-28.
    const first = DateTime.fromObject({ year: file_year, month: file_month });
    const content = saftFile(company, first.toFormat('yyyy-MM'), today(world, company));
    // saftFile gives undefined for a month without documents, so no row is stored for it.
    if (!content) throw new Error(`Não existem documentos em ${monthName(file_month)} de ${file_year}.`);
    const file = insert(company, 'saft_files', {
      saft_file_type: values.saft_file_type,
      _saft_file_type: TYPES.find(({ value }) => value === values.saft_file_type)?.text ?? '',
      file_year,
      file_month,
      _file_month: monthName(file_month),
      file_initial_date: first.toISODate() ?? '',
      file_final_date: first.endOf('month').toISODate() ?? '',
      is_file_canceled: false,
      cancel_reason: '',
      content,
    });
    // Comes after the insert because send takes the name, the month and the content from the
    // stored row. The row stays if the addresses are refused.
    if (values.send_saft_by_email) send(call, file, values);
    return {};
  });
}

/**
 * Keeps the whole XML out of the list's answer; only the download and the e-mail need it.
 */
const withoutContent = ({ content: _content, ...file }: RowOf<'saft_files'>): SaftFile => file;

/**
 * The list copies the table before turning it round, as reverse() works in place and would reorder
 * the stored rows.
 */
export const saftRoutes: Routes = {
  'GET safts': ({ company, query }) =>
    listPage([...company.tables.saft_files].reverse().map(withoutContent), query, { searched: [] }),
  'GET emit-saft': form,
  'POST emit-saft': emit,
  'GET check-saft/:id': ({ world, params }): SaftTask => {
    const task = pollTask(world, params.id);
    return { saft_status: task.status, saft_error_message: task.status === 'failed' ? task.reason : '' };
  },
  'GET download-saft/:id': ({ company, params }) => {
    const file = rowOf(company, 'saft_files', params.id);
    return new FileAnswer(nameOf(file), 'application/xml', file.content);
  },
  'POST email-saft/:id': (call) =>
    send(
      call,
      rowOf(call.company, 'saft_files', call.params.id),
      readForm(fieldsFor(call), call.body, false),
    ),
  'GET cancel-saft/:id': ({ company, params }) => ({
    form: metadata(company, CANCEL),
    instance: instance(company, CANCEL, rowOf(company, 'saft_files', params.id)),
  }),
  'POST cancel-saft/:id': ({ company, params, body }) => {
    const file = rowOf(company, 'saft_files', params.id);
    // A second cancellation would overwrite the first reason.
    if (file.is_file_canceled) throw refuse('Este ficheiro já está cancelado.');
    // Changes the stored row in place. Its content stays, and the download doesn't look at the
    // flag.
    Object.assign(file, readForm(CANCEL, body, true), { is_file_canceled: true });
  },
  'GET saft-onsaftfiletype-changed': () => nothing,
  'GET saft-onfilemonth-changed': () => ({ form: {}, instance: {} }),
  'GET saft-onfileyear-changed': (call) => ({
    form: { file_month: { choices: months(call, Number(call.query.get('file_year'))) } },
    instance: {},
  }),
  'GET saft-onsendsaftbyemail-changed': ({ query }) => {
    // Values in a query are text, and the text "false" would count as true without this
    // comparison.
    const visible = query.get('send_saft_by_email') === 'true';
    return { form: Object.fromEntries(EMAIL_FIELDS.map((name) => [name, { visible }])), instance: {} };
  },
};
