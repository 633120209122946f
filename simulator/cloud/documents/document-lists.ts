/*
 * Answers the document lists, the laundry jobs, the card terminal tickets, and the change of a
 * laundry line's service status. Each list gathers its rows from the stored documents on every
 * call and passes them to `listPage` with one shared set of search, filter and order rules.
 * Laundry rows and card tickets have no table of their own here: they are derived from document
 * lines and payments. A status change is therefore written on the stored line and shows up in the
 * next listing.
 */
import type { Call, Routes } from '../call.ts';
import type { ConsultDocsType, ServiceStatus } from '../../../src/app/core/enums/documents.ts';
import type { ConsultRow } from '../../../src/app/core/records/consult-row.model.ts';
import type { TpaTicket } from '../../../src/app/core/records/tpa-ticket.model.ts';
import type { Company } from '../company.ts';
import { datesOf } from '../date-ranges.ts';
import { consultRow } from './document-views.ts';
import { linesLeft } from './emissions.ts';
import {
  DELIVERY_NOTE,
  GLOBAL_GUIDE,
  GUIDES,
  INVOICES,
  isIssued,
  isMovement,
  isOfType,
  Nature,
  RESERVATION,
  SELF_BILLING,
  Status,
} from './documents.ts';
import { rowOf } from '../forms.ts';
import { listPage, type ListRules } from '../lists.ts';
import { notFound, refuse } from '../refusal.ts';
import type { Stored, StoredDocument } from '../tables.ts';
import { today } from '../session/till-sessions.ts';

const SALES: Nature[] = [...INVOICES, Nature.credit_note, Nature.table_consult];

/**
 * The company is passed along because some tests need more than the document: `isOfType` takes it
 * to judge a type, and `linesLeft` to tell whether an invoice still has lines to credit. An
 * invoice with none left drops out of `emit-creditnotes`.
 */
type Belongs = (document: StoredDocument, company: Company) => boolean;

/**
 * Binds the type code when the table is built; the company is known only once a call arrives.
 */
const ofType =
  (code: string): Belongs =>
  (document, company) =>
    isOfType(company, document, code);

/** Lists of documents by the name of their address. */
const LISTS: Partial<Record<ConsultDocsType, Belongs>> = {
  // Annulled documents stay in this list; those in preparation are found under `restore-docs`.
  sales: ({ nature, status }) => SALES.includes(nature) && status !== Status.in_preparation,
  orders: ({ nature }) => nature === Nature.purchase_order,
  estimates: ({ nature }) => nature === Nature.estimate,
  work_sheets: ({ nature }) => nature === Nature.work_sheet,
  auto_invoicing: ofType(SELF_BILLING),
  delivery_notes: ofType(DELIVERY_NOTE),
  'global-guides': ofType(GLOBAL_GUIDE),
  // Global guides have a list of their own, and the second test keeps them from showing up here
  // too.
  guides: (document, company) =>
    GUIDES.includes(document.nature) && !isOfType(company, document, GLOBAL_GUIDE),
  receipts: ({ nature }) => nature === Nature.receipt,
  creditnotes: ({ nature }) => nature === Nature.credit_note,
  movements: isMovement,
  reservations: ofType(RESERVATION),
  'emit-receipts': (document) => document.due > 0 && isIssued(document),
  'emit-creditnotes': (document, company) =>
    INVOICES.includes(document.nature) && isIssued(document) && linesLeft(company, document).length > 0,
  'restore-docs': ({ status }) => status === Status.in_preparation,
};

/** `paid`, `in_debt`, and for convertible documents `pending`, `satisfied`. */
function hasStatus(row: ConsultRow, status: string): boolean {
  // `pending` needs is_converted to be exactly false, so a row without that field, such as a card
  // ticket, matches neither word.
  if (status === 'pending' || status === 'satisfied') return row.is_converted === (status === 'satisfied');
  // Reservations and laundry rows carry codes such as '2' in place of `paid` or `in_debt`, and are
  // matched in the same way. The word `all` lets every row through.
  return status === 'all' || String(row.status) === status;
}

/**
 * Both date filters share this test and differ only in the field they read.
 */
const within =
  ({ world, company }: Call, key: 'session_date' | 'required_delivery_date') =>
  (row: ConsultRow, range: string): boolean => {
    const [from, to] = datesOf(range, today(world, company));
    // Ten characters keep the day and cut off any time after it. An empty delivery date is left
    // out of the row by `consultRow`, so it turns into the text 'undefined' here, which sorts
    // after the digits and falls outside the range.
    const date = String(row[key]).slice(0, 10);
    return date >= from && date <= to;
  };

/**
 * The same rules serve every list, although detail_description exists only on laundry rows, and
 * transaction_number and tpa_id only on card tickets. Ordering by the shown total uses the raw
 * number instead, because formatted text would put 10 before 9.
 */
const rules = (call: Call): ListRules<ConsultRow> => ({
  searched: [
    'doc_key',
    'document_name',
    'party_name',
    'party_code',
    'party_fiscal_number',
    'description',
    'detail_description',
    'transaction_number',
    'tpa_id',
  ],
  filters: {
    status: hasStatus,
    date_range: within(call, 'session_date'),
    required_delivery_date_range: within(call, 'required_delivery_date'),
  },
  orderKeys: { total_amount_currency: 'total_amount_raw', load_date: 'load_date_tz' },
});

/** Laundry jobs are listed line by line. */
const laundryLines = (company: Company): ConsultRow[] =>
  company.tables.documents.filter(isIssued).flatMap((document) =>
    document.details
      .filter((line) => line.is_laundry)
      .map((line) => ({
        ...consultRow(company, document),
        status: String(line.service_status),
        detail_id: line.id,
        detail_service_status: line.service_status,
        detail_description: line.short_description,
        detail_hanger_description: line.hanger_description,
        header_hanger_description: document.hanger_description,
        detail_base_qty: line.base_qty,
      })),
  );

/** A row of the list, and the ticket's text for its own screen. */
type CardTicket = ConsultRow & Pick<TpaTicket, 'tpa_id' | 'ticket'>;

/** What the card terminals printed, as the tills sent it along with their payments. */
const cardTickets = (company: Company): CardTicket[] =>
  company.tables.documents.flatMap((document) =>
    document.payments.flatMap((payment) => {
      // An empty array makes `flatMap` add nothing, so payments without a ticket leave no row.
      if (!payment.tpa_ticket) return [];
      const { tpa_id, ticket, transaction_number, transaction_date, transaction_time, transaction_value } =
        payment.tpa_ticket;
      // The id is made up from two others: payment 3 of document 12 becomes 1203. It has to come
      // out the same on every call, because the single-ticket address searches for it. A
      // transaction value of 0 is kept; only a missing one gives way to the payment's amount.
      return {
        tpa_id,
        ticket,
        transaction_number,
        transaction_date,
        transaction_time,
        // No document has a hundred payments.
        id: document.id * 100 + payment.id,
        doc_key: document.key,
        party_name: document.party_name,
        transaction_value: Number(transaction_value ?? payment.amount),
      };
    }),
  );

/**
 * The first routes are generated, one for each entry of `LISTS`, so a new list needs only a new
 * entry there. Documents are filtered before `consultRow` runs, which spares building rows that
 * would be thrown away.
 */
export const documentListRoutes: Routes = {
  ...Object.fromEntries(
    Object.entries(LISTS).map(([name, belongs]) => [
      `GET ${name}`,
      (call: Call) =>
        listPage(
          call.company.tables.documents
            .filter((document) => belongs(document, call.company))
            .map((document) => consultRow(call.company, document)),
          call.query,
          rules(call),
        ),
    ]),
  ),
  'GET laundries': (call) => listPage(laundryLines(call.company), call.query, rules(call)),
  'GET tpa_tickets': (call) => listPage(cardTickets(call.company), call.query, rules(call)),
  'GET tpa_tickets/:id': ({ company, params }): CardTicket => {
    // Tickets are rebuilt and searched by their made-up id. Text that is no number becomes NaN,
    // which equals no id, and ends as not found.
    const ticket = cardTickets(company).find(({ id }) => id === Number(params.id));
    if (!ticket) throw notFound();
    return ticket;
  },
  'POST sale/:id/set-service-status': ({ company, params, body }) => {
    const sale = rowOf(company, 'documents', params.id);
    // An id that is not on this sale, or belongs to a line that is no laundry, leaves undefined in
    // the result.
    const chosen = ((body.details ?? []) as Stored[]).map((detail) =>
      sale.details.find((line) => line.id === Number(detail.id) && line.is_laundry),
    );
    // One bad id refuses the whole request, and this happens before the loop below writes, so a
    // job is never left half changed.
    if (!chosen.length || chosen.includes(undefined)) throw refuse('Este trabalho não existe.');
    for (const line of chosen) line!.service_status = body.target_detail_status as ServiceStatus;
  },
};
