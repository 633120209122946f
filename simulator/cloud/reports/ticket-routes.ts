/*
 * Answers a request for a printed report: finds it by its number, asks it for its rows and lays
 * them out as pages or printer commands.
 */
import { DateRange, ReportTicketType } from '../../../src/app/core/enums/reports.ts';
import type { PrintReply } from '../../../src/app/core/records/print-reply.model.ts';
import type { Call, Routes } from '../call.ts';
import { commandsFor, pagesFor } from '../documents/tickets.ts';
import { refuse } from '../refusal.ts';
import { questionOf, valuesOf } from './questions.ts';
import { TICKET_REPORTS } from './ticket-reports.ts';

function ticket(call: Call): PrintReply {
  const values = valuesOf(call);
  // A missing or unreadable number becomes NaN, finds no entry and is refused below like an
  // unknown one.
  const report = TICKET_REPORTS[Number(values.report) as ReportTicketType];
  if (!report) throw refuse('Este relatório não existe.');
  // The dates count only for a range that somebody has put together himself.
  const { initial_date = '', end_date = '', date_range = '', ...others } = values;
  // For a range of one's own, both dates are joined by two underscores into one value.
  const range = date_range === DateRange.range ? `${initial_date}__${end_date}` : date_range;
  const lines = report.lines(questionOf(call, { ...others, date_range: range }));
  if (!lines.length) return [];
  return call.query.get('is_html') === 'true'
    ? pagesFor(report.title, lines)
    : { print_commands: commandsFor(report.title, lines) };
}

export const reportTicketRoutes: Routes = { 'POST report-ticket': ticket };
