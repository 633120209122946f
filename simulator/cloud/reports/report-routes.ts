/*
 * Answers the requests for reports. Posting a report form checks the dates and addresses, then
 * starts a task that works out the lines, makes a PDF, mails it if asked and publishes it; the
 * caller follows the task through report-status until it holds the address of the PDF or the
 * reason of its failure. Internal consumption takes no task: it is answered directly as data, from
 * the same facts as the printed reports, and can be deleted here.
 */
import type { ReportTask } from '../../../src/app/core/records/report.model.ts';
import type { InternalConsumptions } from '../../../src/app/core/records/salesman.model.ts';
import { emailAddresses, isEmailAddress } from '../../../src/app/core/utils/texts.rules.ts';
import type { Call, Routes } from '../call.ts';
import { isIssued, undo } from '../documents/documents.ts';
import { pdfFor } from '../documents/tickets.ts';
import { rowOf } from '../forms.ts';
import { refuse } from '../refusal.ts';
import { pollTask, startTask } from '../tasks.ts';
import { EVER, questionOf, valuesOf } from './questions.ts';
import { reportChange, reportForm, REPORT_NAMES } from './report-forms.ts';
import { factsFor, isConsumption, type Question } from './report-lines.ts';
import { REPORTS } from './reports.ts';
import { groupBy, sumOf } from './sales-facts.ts';

/** Everybody whom the text under a name lists. */
const listed = ({ body }: Call, name: string): string[] => emailAddresses(body[`${name}[]`]);

/** Why no such report can be made. */
function faultsOf(call: Call, { document_date__gte: from, document_date__lte: to }: Record<string, string>) {
  // Checked only when both dates are given. They are compared as text, and a period of a single
  // day is allowed.
  if (from && to && from > to) return { document_date__lte: ['A Data Final é anterior à Data Inicial.'] };
  const addresses = listed(call, 'email_address');
  // Addresses matter only when mail is asked for. The length needs its own test, because every is
  // true of an empty list.
  if (call.body.send_email && !(addresses.length && addresses.every(isEmailAddress)))
    return { email_address: ['Indique um endereço de e-mail válido.'] };
  return null;
}

/** Some reports are of today, whatever the dates. */
const periodOf = ({ from, to }: Question): string =>
  [from && `De ${from}`, to !== EVER && `até ${to}`].filter(Boolean).join(' ');

/**
 * Makes the handler for one report. Faults in the form are answered at once as a failed task,
 * without starting one.
 */
const request =
  (name: string) =>
  (call: Call): ReportTask => {
    const values = valuesOf(call);
    const errors = faultsOf(call, values);
    if (errors) return { status: 'failed', errors };
    const task = startTask(call.world, () => {
      const { title, lines } = REPORTS[name]!;
      const question = questionOf(call, values);
      const found = lines(question);
      // A report answers with an empty list when it finds nothing. Throwing here stops the task
      // before a PDF is made, mailed or published.
      if (!found.length) throw new Error('Não foram encontrados registos.');
      const { company_name, fiscal_number } = call.company.identity;
      const content = pdfFor(title, [
        `${company_name} - Contribuinte ${fiscal_number}`,
        [periodOf(question), `Emitido em ${question.today}`],
        '',
        ...found,
      ]);
      // Each address gets a message of its own, so those in email_bcc are not named to the others.
      if (call.body.send_email)
        for (const to of [...listed(call, 'email_address'), ...listed(call, 'email_bcc')])
          call.world.mail({
            to,
            subject: values.email_subject || title,
            text: values.email_message ?? '',
            attachment: { name: `${name}.pdf`, content },
          });
      return { report_url: call.origin + call.world.publish(`${name}.pdf`, content) };
    });
    return task;
  };

function consumption(call: Call): InternalConsumptions {
  // Without a salesman the filter stays empty and takes everybody. It is put over the values of
  // the call, so it wins over a salesman given there.
  const salesman = call.query.get('salesman_id') ?? '';
  const facts = factsFor(questionOf(call, { ...valuesOf(call), salesman }), isConsumption);
  // The date given for a salesman is the day of the last fact in the group, so it depends on the
  // order in which factsFor returns them.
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

/**
 * Posting is open to each name in REPORTS, while the form routes come from REPORT_NAMES, so a new
 * report needs its name in both to have a form and a result.
 */
export const reportRoutes: Routes = {
  ...Object.fromEntries(Object.keys(REPORTS).map((name) => [`POST ${name}-report`, request(name)])),
  ...Object.fromEntries(
    REPORT_NAMES.flatMap((name) => [
      [`GET ${name}-report`, (call: Call) => reportForm(name, call)],
      [`GET ${name}-report/:change`, (call: Call) => reportChange(call.params.change!, call)],
    ]),
  ),
  'GET report-status/:id': ({ world, params }): ReportTask => {
    // The result is spread only once the task is completed, and the reason only if it failed;
    // until then the answer is the status alone.
    const task = pollTask(world, params.id);
    return {
      status: task.status,
      ...(task.status === 'completed' && task.result),
      ...(task.status === 'failed' && { errors: task.reason }),
    };
  },
  'GET salesman/internal_consumption': consumption,
  'POST salesman/internal_consumption/:id/delete': ({ company, params }) => {
    const document = rowOf(company, 'documents', params.id);
    // Keeps this route to consumptions: the id of any other document, or of one not issued, is
    // refused before undo is reached.
    if (!isIssued(document) || !isConsumption(document, company)) throw refuse('Este consumo não existe.');
    undo(company, document, 'Consumo Apagado');
  },
};
