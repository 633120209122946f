import { DateTime } from 'luxon';
import {
  AtReportStatus,
  DocumentNature as Nature,
  DocumentStatus as Status,
} from '../../../src/app/core/enums/documents.ts';
import type { Call } from '../call.ts';
import { find, insert, type Company, type TillSession } from '../company.ts';
import { round } from '../money.ts';
import type { DocumentType, StoredDocument } from '../tables.ts';
import { moveStock } from './stock.ts';
import type { Seat } from '../world.ts';

export { Nature, Status };

export const INVOICES: Nature[] = [Nature.invoice, Nature.simplified_invoice, Nature.invoice_receipt];
export const GUIDES: Nature[] = [Nature.shipping_guide, Nature.transport_guide];

export const isMovement = ({ nature }: StoredDocument): boolean =>
  nature === Nature.till_in || nature === Nature.till_out;

/** Code of the document type that keeps goods for a customer. */
export const RESERVATION = 'RV';
/** Codes of the document types with lists of their own: invoices written for a supplier, goods handed over, loaded vans. */
export const SELF_BILLING = 'AF';
export const DELIVERY_NOTE = 'NT';
export const GLOBAL_GUIDE = 'GG';
/** Code of the document type for what the staff consumes. */
export const CONSUMPTION = 'CI';

/** Where, when and by whom a document is made. */
export interface Occasion extends Seat {
  session: TillSession;
  at: Date;
}

export const occasionOf = (call: Call): Occasion => ({
  ...call,
  session: call.world.openSession(call)!,
  at: call.world.now(),
});

export const typeOf = (company: Company, nature: Nature): DocumentType =>
  company.tables.document_types.find((row) => row.nature === nature)!;

export const isOfType = (company: Company, document: StoredDocument, code: string): boolean =>
  find(company, 'document_types', document.type)?.code === code;

export const dueDateOf = (company: Company, document: StoredDocument): string =>
  DateTime.fromISO(document.date)
    .plus({ days: find(company, 'payment_terms', document.payment_term)?.days_to_pay ?? 0 })
    .toISODate()!;

export const isIssued = (document: StoredDocument): boolean => document.status === Status.finalized;

/** The tax authority must hear of these before the goods leave. */
export const toCommunicate = (company: Company): StoredDocument[] =>
  company.tables.documents.filter(
    (document) => isIssued(document) && document.at_report_status === AtReportStatus.pending,
  );

export function communicate(company: Company): number {
  const pending = toCommunicate(company);
  for (const document of pending) document.at_report_status = AtReportStatus.communicated;
  return pending.length;
}

/** The code by which the tax authority knows the document; none before it is final. */
export const atCudOf = ({ signed, type, number }: StoredDocument): string =>
  signed?.at_cud ?? (number ? `SIM${type}TESTE-${number}` : '');

/** Stores a document; one that is final gets the next number of its type. */
export function register(
  occasion: Occasion,
  type: DocumentType,
  isFinal: boolean,
  values: Partial<StoredDocument>,
): StoredDocument {
  const { company, session, user, till, location, at } = occasion;
  const local = DateTime.fromJSDate(at, { zone: company.timeZone });
  const series = `${type.code} ${company.tables.series[0]!.code}/`;
  const numbers = company.tables.documents
    .filter(({ key }) => key.startsWith(series))
    .map((row) => row.number);
  const number = isFinal ? Math.max(0, ...numbers) + 1 : 0;
  return insert(company, 'documents', {
    guid: '',
    type: type.id,
    nature: type.nature,
    name: type.description,
    number,
    key: number ? series + number : '',
    status: isFinal ? Status.finalized : Status.in_preparation,
    date: local.toISODate() ?? '',
    time: local.toFormat('HH:mm:ss'),
    // After midnight, the business day is still the one before.
    day: session.date,
    session: session.id,
    till: till.id,
    location: location.id,
    user: user.id,
    at_report_status: GUIDES.includes(type.nature) ? AtReportStatus.pending : AtReportStatus.free,
    origin: null,
    settles: 0,
    moves_stock: false,
    party: null,
    party_name: '',
    party_fiscal_number: '',
    salesman: null,
    warehouse: occasion.terminal.settings.warehouse ?? 0,
    price_line: 1,
    payment_term: null,
    is_valued: true,
    is_tax_included: true,
    is_paid_on_close: false,
    global_discount1: 0,
    details: [],
    payments: [],
    taxes: [],
    total: 0,
    net: 0,
    due: 0,
    tip: 0,
    prints: 0,
    reason: '',
    description: '',
    table: null,
    take_away: '',
    required_delivery_date: '',
    our_reference: '',
    hanger_description: '',
    obs: '',
    ...values,
  });
}

/** Annuls a document, and with it what it did to the stock and to the invoice it belongs to. */
export function undo(company: Company, document: StoredDocument, reason: string): void {
  if (document.moves_stock)
    moveStock(company, document.warehouse, document.details, document.nature !== Nature.credit_note);
  if (document.settles) {
    const invoice = find(company, 'documents', document.origin)!;
    invoice.due = round(invoice.due + document.settles);
  }
  Object.assign(document, { status: Status.annulled, reason, due: 0 });
}

/** A till movement is a document too, without lines. */
export const moveCash = (
  occasion: Occasion,
  isOut: boolean,
  description: string,
  amount: number,
): StoredDocument =>
  register(occasion, typeOf(occasion.company, isOut ? Nature.till_out : Nature.till_in), true, {
    description,
    total: amount,
  });
