import type { Call, Routes } from '../call.ts';
import type { Company } from '../company.ts';
import { datesOf, RANGE_CHOICES } from '../date-ranges.ts';
import { DateRange } from '../../../src/app/core/enums/reports.ts';
import type { ReportTask } from '../../../src/app/core/records/report.model.ts';
import type { InternalConsumptions } from '../../../src/app/core/records/salesman.model.ts';
import {
  choicesOf,
  instance,
  metadata,
  nothing,
  rowOf,
  type FieldChoice,
  type Fields,
  type ServerForm,
} from '../forms.ts';
import { isIssued, undo } from '../documents/documents.ts';
import { refuse } from '../refusal.ts';
import { questionOf, valuesOf } from './questions.ts';
import { factsFor, isConsumption } from './report-lines.ts';
import { REPORTS } from './reports.ts';
import { groupBy, sumOf } from './sales-facts.ts';
import { pollTask, startTask } from '../tasks.ts';
import { pdfFor } from '../documents/tickets.ts';
import { today } from '../session/till-sessions.ts';

const locations = (company: Company): FieldChoice[] =>
  company.locations.map(({ id, name }) => ({ value: id, text: name }));
const ranges = (): FieldChoice[] => RANGE_CHOICES.map(([value, text]) => ({ value, text }));

/** Every report offers these, and its screen picks what it has room for. */
const fieldsFor = (year: number): Fields => ({
  location: { label: 'Localização', is: 'number', choices: locations },
  party_id: { label: 'Cliente', is: 'number', choices: ({ tables }) => choicesOf(tables.customers) },
  product: { label: 'Produto', is: 'number', choices: ({ tables }) => choicesOf(tables.products) },
  family: { label: 'Família', is: 'number', choices: ({ tables }) => choicesOf(tables.families) },
  sub_family: { label: 'Sub-Família', is: 'number', choices: ({ tables }) => choicesOf(tables.sub_families) },
  salesman: { label: 'Vendedor', is: 'number', choices: ({ tables }) => choicesOf(tables.salesmen) },
  code__gte: { label: 'Do Código' },
  code__lte: { label: 'Até ao Código' },
  year: {
    label: 'Ano',
    is: 'number',
    choices: () => [year, year - 1].map((value) => ({ value, text: String(value) })),
  },
  month: {
    label: 'Mês',
    is: 'number',
    choices: () => Array.from({ length: 12 }, (_, index) => ({ value: index + 1, text: String(index + 1) })),
  },
  document_date_range: { label: 'Intervalo de Datas', choices: ranges },
  movement_range: { label: 'Intervalo de Datas', choices: ranges },
  document_date__gte: { label: 'Desde' },
  document_date__lte: { label: 'Até' },
  movement_date__lte: { label: 'Saldos à data de' },
  send_email: { label: 'Enviar por E-mail', is: 'flag' },
  email_address: { label: 'Endereço de E-mail' },
  email_subject: { label: 'Assunto' },
  email_message: { label: 'Mensagem' },
});

function form({ world, company, query }: Call): ServerForm {
  const day = today(world, company);
  const fields = fieldsFor(Number(day.slice(0, 4)));
  return {
    form: metadata(company, fields),
    instance: {
      ...instance(company, fields, {
        year: Number(day.slice(0, 4)),
        document_date_range: DateRange.current_month,
        movement_range: DateRange.current_month,
        document_date__gte: `${day.slice(0, 7)}-01`,
        document_date__lte: day,
        movement_date__lte: day,
        send_email: false,
      }),
      ...Object.fromEntries(query),
    },
  };
}

/** A chosen range fills in its two dates. */
const onRange = ({ world, company, query }: Call): ServerForm => {
  const [from, to] = datesOf(
    query.get('document_date_range') ?? query.get('movement_range') ?? '',
    today(world, company),
  );
  return { form: {}, instance: { document_date__gte: from, document_date__lte: to } };
};

const onChange = (call: Call): ServerForm => {
  const { company, params, query } = call;
  if (params.change === 'ondocumentdaterange-changed' || params.change === 'onmovementrange-changed')
    return onRange(call);
  if (params.change !== 'onfamily-changed') return nothing;
  const family = Number(query.get('family'));
  const subFamilies = company.tables.sub_families.filter((row) => !family || row.family === family);
  return { form: { sub_family: { choices: choicesOf(subFamilies) } }, instance: {} };
};

const request =
  (name: string) =>
  (call: Call): unknown => {
    const values = valuesOf(call);
    return startTask(call.world, () => {
      const { title, lines } = REPORTS[name]!;
      const question = questionOf(call, values);
      const content = pdfFor(`${call.company.identity.company_name} - ${title}`, [
        `${question.from} a ${question.to}`,
        '',
        ...lines(question),
      ]);
      if (values.send_email === 'true') {
        if (!values.email_address) throw new Error('Indique o endereço de e-mail.');
        call.world.mail({
          to: values.email_address,
          subject: values.email_subject || title,
          text: values.email_message ?? '',
          attachment: { name: `${name}.pdf`, content },
        });
      }
      return { report_url: call.origin + call.world.publish(`${name}.pdf`, content) };
    });
  };

function consumption(call: Call): InternalConsumptions {
  const salesman = call.query.get('salesman_id') ?? '';
  const facts = factsFor(questionOf(call, { ...valuesOf(call), salesman }), isConsumption);
  return {
    salesmen: groupBy(facts, (fact) => fact.salesman).map(([salesman_name, own]) => ({
      salesman_name,
      total_amount: sumOf(own, (fact) => fact.total),
      document_date: own.at(-1)!.day,
    })),
    total_amount: sumOf(facts, (fact) => fact.total),
    details: facts.map(({ document, line, salesman: salesman_name, quantity, total }) => ({
      document_id: document.id,
      document_key: document.key,
      document_date: document.date,
      document_time: document.time,
      product_description: line.short_description,
      quantity,
      salesman_name,
      total_amount: total,
    })),
  };
}

export const reportRoutes: Routes = {
  ...Object.fromEntries(
    Object.keys(REPORTS).flatMap((name) => [
      [`GET ${name}-report`, form],
      [`POST ${name}-report`, request(name)],
      [`GET ${name}-report/:change`, onChange],
    ]),
  ),
  'GET report-status/:id': ({ world, params }): ReportTask => {
    const task = pollTask(world, params.id);
    return {
      task_id: params.id,
      status: task.status,
      ...(task.status === 'completed' && task.result),
      ...(task.status === 'failed' && { errors: task.reason }),
    };
  },
  'GET salesman/internal_consumption': consumption,
  'POST salesman/internal_consumption/:id/delete': ({ company, params }) => {
    const document = rowOf(company, 'documents', params.id);
    if (!isIssued(document) || !isConsumption(document, company)) throw refuse('Este consumo não existe.');
    undo(company, document, 'Consumo Apagado');
  },
};
