import type { Call, Routes } from '../call.ts';
import { type Company, type Row } from '../company.ts';
import { datesOf } from '../date-ranges.ts';
import { consultRow } from './document-views.ts';
import {
  CASH_IN,
  CASH_OUT,
  GUIDES,
  INVOICES,
  isIssued,
  isOfType,
  Nature,
  RESERVATION,
  Status,
} from './documents.ts';
import { rowOf } from '../forms.ts';
import { listPage, type ListRules } from '../lists.ts';
import { notFound, refuse } from '../refusal.ts';
import { today } from '../session/till-sessions.ts';

const SALES: number[] = [...INVOICES, Nature.credit_note, Nature.table_consult];

/** Lists of documents by the name of their address. */
const LISTS: Record<string, (document: Row, company: Company) => boolean> = {
  sales: ({ nature, status }) => SALES.includes(nature) && status !== Status.in_preparation,
  orders: ({ nature }) => nature === Nature.purchase_order,
  estimates: ({ nature }) => nature === Nature.estimate,
  work_sheets: ({ nature }) => nature === Nature.work_sheet,
  guides: ({ nature }) => GUIDES.includes(nature),
  receipts: ({ nature }) => nature === Nature.receipt,
  creditnotes: ({ nature }) => nature === Nature.credit_note,
  movements: ({ nature }) => nature === CASH_IN || nature === CASH_OUT,
  reservations: (document, company) => isOfType(company, document, RESERVATION),
  'emit-receipts': (document) => document.due > 0 && isIssued(document),
  'emit-creditnotes': (document) => INVOICES.includes(document.nature) && isIssued(document),
  'restore-docs': ({ status }) => status === Status.in_preparation,
};

/** `paid`, `in_debt`, and for convertible documents `pending`, `satisfied`. */
function hasStatus(row: Record<string, any>, status: string): boolean {
  if (status === 'pending' || status === 'satisfied') return row.is_converted === (status === 'satisfied');
  return status === 'all' || String(row.status) === status;
}

const within =
  ({ world, company }: Call, key: string) =>
  (row: Record<string, any>, range: string): boolean => {
    const [from, to] = datesOf(range, today(world, company));
    const date = String(row[key]).slice(0, 10);
    return date >= from && date <= to;
  };

const rules = (call: Call): ListRules<Record<string, any>> => ({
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
  orderKeys: { total_amount_currency: 'total_amount_raw' },
});

/** Laundry jobs are listed line by line. */
const laundryLines = (company: Company): Record<string, any>[] =>
  company.tables.documents.filter(isIssued).flatMap((document) =>
    (document.details as Row[])
      .filter((line) => line.is_laundry)
      .map((line) => ({
        ...consultRow(company, document),
        status: line.service_status,
        detail_id: line.id,
        detail_service_status: line.service_status,
        detail_description: line.short_description,
        detail_hanger_description: line.hanger_description,
        header_hanger_description: document.hanger_description,
        detail_base_qty: line.base_qty,
      })),
  );

/** What the card terminals printed, as the tills sent it along with their payments. */
const cardTickets = (company: Company): Record<string, any>[] =>
  company.tables.documents.flatMap((document) =>
    (document.payments as Row[])
      .filter((payment) => payment.tpa_ticket)
      .map((payment) => {
        const { extra_data: _data, rawTicket: _raw, printTicket: _print, ...ticket } = payment.tpa_ticket;
        return {
          ...ticket,
          // No document has a hundred payments.
          id: document.id * 100 + payment.id,
          doc_key: document.key,
          party_name: document.party_name,
          transaction_value: Number(ticket.transaction_value ?? payment.amount),
        };
      }),
  );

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
  'GET tpa_tickets/:id': ({ company, params }) => {
    const ticket = cardTickets(company).find(({ id }) => id === Number(params.id));
    if (!ticket) throw notFound();
    return ticket;
  },
  'POST sale/:id/set-service-status': ({ company, params, body }) => {
    const sale = rowOf(company, 'documents', params.id);
    const chosen = ((body.details ?? []) as Row[]).map((detail) =>
      (sale.details as Row[]).find((line) => line.id === Number(detail.id) && line.is_laundry),
    );
    if (!chosen.length || chosen.includes(undefined)) throw refuse('Este trabalho não existe.');
    for (const line of chosen) line!.service_status = Number(body.target_detail_status);
    return {};
  },
};
