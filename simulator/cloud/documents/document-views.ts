/*
 * Shapes a stored document into a list row and into the reply for its own screen. Both first ask
 * `conversion` how much of the document has been invoiced, and derive their converted flags from
 * that answer. Both then pass through `filled`, which leaves out empty fields, so a reader has to
 * take a missing key as an empty value. The names behind stored ids are looked up in the company's
 * tables, and nothing here changes the document.
 */
import { ModuleOrigin } from '../../../src/app/core/enums/documents.ts';
import { PaymentMechanism } from '../../../src/app/core/enums/products.ts';
import type { ConsultRow } from '../../../src/app/core/records/consult-row.model.ts';
import type { DocumentResponse } from '../../../src/app/core/records/document.model.ts';
import { find, type Company } from '../company.ts';
import { moneyText, numberText, round } from '../money.ts';
import {
  atCudOf,
  dueDateOf,
  INVOICES,
  isIssued,
  isMovement,
  isOfType,
  Nature,
  RESERVATION,
  Status,
} from './documents.ts';
import { linesLeft } from './emissions.ts';
import type { StoredDocument, StoredLine } from '../tables.ts';
import { documentLines, documentTitle, salesmanName } from './receipts.ts';
import { pagesFor } from './tickets.ts';

/** How much of an order, estimate or guide has been invoiced. */
function conversion(company: Company, document: StoredDocument): { total: number; converted: number } {
  // Rounding to three decimals lets totals be compared with `===` later: 0.1 and 0.2 add up to 0.3
  // and not to a hair more.
  const quantity = (lines: readonly StoredLine[]): number =>
    round(
      lines.reduce((sum, line) => sum + line.base_qty, 0),
      3,
    );
  const total = quantity(document.details);
  // What a credit note takes back from an invoice was not invoiced anew.
  if (INVOICES.includes(document.nature)) return { total, converted: 0 };
  // With 5 units on the document and 2 left, 3 are converted. The difference is rounded again
  // because subtracting can bring back a residue, as 0.3 - 0.1 does.
  return { total, converted: round(total - quantity(linesLeft(company, document)), 3) };
}

/** One of the user record's `sub_status_choices`: waiting, handed over, cancelled. */
const reservationState = ({ status }: StoredDocument, isConverted: boolean): string =>
  status === Status.annulled ? '3' : isConverted ? '2' : '1';

/** What is empty is left out. */
export const filled = <T extends object>(record: T): T =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => (value ?? '') !== '')) as T;

/** A row of the document lists. */
export function consultRow(company: Company, document: StoredDocument): ConsultRow {
  // Only the first payment describes the row. Without payments the mechanism is undefined, and
  // `filled` then drops the field.
  const payment = document.payments[0];
  // Decides the column of the total: a till_out goes to debit and leaves credit_amount empty, all
  // others the reverse. The empty one is then dropped from the row, but debit_amount_raw stays as
  // 0.
  const isOut = document.nature === Nature.till_out;
  // Till movements are shown as cash under their own name, whatever payments are stored with them.
  const isCash = isMovement(document);
  // Needed only for the code; name and fiscal number are those kept on the document.
  const party = find(company, 'customers', document.party);
  const { total, converted } = conversion(company, document);
  // `filled` removes null, undefined and empty text but keeps 0 and false, so a due amount of 0 or
  // an is_converted of false still reaches the reader. The series code is what stands between the
  // first space and the last slash of the key, A for `FT A/12`; a key of another form falls back
  // to the company's first series. A reservation has a code as its status, where annulled comes
  // before converted, and every other document is paid or in debt by its `due`. Only a plain
  // invoice gets a due date.
  return filled({
    id: document.id,
    doc_key: document.key,
    document_name: document.name,
    document_serie_code: / (.+)\//.exec(document.key)?.[1] ?? company.tables.series[0]!.code,
    document_number: document.number,
    document_nature: document.nature,
    document_status: document.status,
    status: isOfType(company, document, RESERVATION)
      ? reservationState(document, converted === total)
      : document.due > 0
        ? 'in_debt'
        : 'paid',
    module_origin: ModuleOrigin.pos,
    document_date: document.date,
    document_date_tz: document.date,
    document_time: document.time,
    document_time_tz: document.time,
    required_delivery_date: document.required_delivery_date,
    party_id: document.party,
    party_code: party?.code ?? '',
    party_name: document.party_name,
    party_fiscal_number: document.party_fiscal_number,
    is_valued: document.is_valued,
    total_amount_currency: moneyText(company, document.total),
    total_amount_raw: document.total,
    total_due_amount: moneyText(company, document.due),
    total_due_amount_raw: document.due,
    ask_payment_onclose: isCash || document.is_paid_on_close,
    payment_mechanism: isCash ? PaymentMechanism.cash : payment?.mechanism,
    payment_method_description: isCash ? document.name : (payment?.description ?? ''),
    payment_term_description: find(company, 'payment_terms', document.payment_term)?.description ?? '',
    is_paid: !document.due,
    is_converted: total > 0 && converted === total,
    lines_total_quantity: total,
    lines_converted_quantity: converted,
    due_date: document.nature === Nature.invoice ? dueDateOf(company, document) : '',
    load_date_tz: `${document.date}T${document.time}`,
    at_report_status: document.at_report_status,
    at_doc_message: '',
    our_reference: document.our_reference,
    line_details_count: document.details.length,
    description: document.description,
    debit_amount: isOut ? moneyText(company, document.total) : '',
    debit_amount_raw: isOut ? document.total : 0,
    credit_amount: isOut ? '' : moneyText(company, document.total),
    session_pk: document.session,
    session_date: document.day,
  });
}

/** The document as its own screen shows it. */
export function documentReply(
  company: Company,
  document: StoredDocument,
  withDetails: boolean,
  withPayments: boolean,
): DocumentResponse {
  // A document has one nature, so at most one of the plain nature flags is true. The reservation
  // flag goes by document type instead and is judged apart from them.
  const isNature = (nature: Nature): boolean => document.nature === nature;
  // Of 5 units, 5 converted make the document converted, 3 make it partly converted, and 0
  // neither. The test for a total above zero keeps a document without quantities from passing as
  // converted because 0 equals 0.
  const { total, converted } = conversion(company, document);
  // When no origin is found, the spread below adds neither of the two origin fields.
  const origin = find(company, 'documents', document.origin);
  // The fields of `document.table` are spread in the middle: they replace equal keys above them
  // and give way to those below, such as party_name. Detail lines are copied field by field, so a
  // new field on a stored line reaches the screen only once it is added here. Each line goes
  // through `filled` by itself and may lack keys that its neighbours have; payments do not and
  // keep all theirs. The details and payments keys are missing altogether unless asked for, while
  // the printable pages are built on every call.
  return {
    has_document: true,
    document: filled({
      id: document.id,
      document_key: document.key,
      document_name: document.name,
      document_nature: document.nature,
      is_nature_invoice: isNature(Nature.invoice),
      is_nature_invoice_receipt: isNature(Nature.invoice_receipt),
      is_nature_simplified_invoice: isNature(Nature.simplified_invoice),
      is_nature_purchase_order: isNature(Nature.purchase_order),
      is_nature_estimate: isNature(Nature.estimate),
      is_nature_transport_guide: isNature(Nature.transport_guide),
      is_nature_product_reservation: isOfType(company, document, RESERVATION),
      finalized: isIssued(document),
      annuled: document.status === Status.annulled,
      status_reason: document.reason,
      is_paid: !document.due,
      total_due_amount_currency: document.due,
      _total_due_amount_currency_raw: moneyText(company, document.due),
      total_amount_currency: document.total,
      is_converted: total > 0 && converted === total,
      is_partial_converted: converted > 0 && converted < total,
      ...(origin && {
        origin_document_header_id: origin.id,
        origin_document_header: documentTitle(origin),
      }),
      document__ask_payment_onclose: document.is_paid_on_close,
      can_send_by_email: true,
      is_laundry_document: document.details.some((line) => line.is_laundry),
      has_accessory_tickets: !!document.tickets,
      ...(document.tickets && { tickets: document.tickets }),
      at_cud: atCudOf(document),
      number_of_prints: document.prints,
      send_to_email_address_1: find(company, 'customers', document.party)?.email1 ?? '',
      send_to_email_address_2: '',
      ...document.table,
      party_id: document.party,
      party_name: document.party_name,
      party_fiscal_number: document.party_fiscal_number,
      price_line_id: document.price_line,
      price_line: find(company, 'price_lines', document.price_line)?.description ?? '',
      salesman_id: document.salesman,
      salesman: salesmanName(company, document.salesman),
      warehouse_id: document.warehouse,
      warehouse: find(company, 'warehouses', document.warehouse)?.description ?? '',
      global_discount1: document.global_discount1,
      is_tax_included: document.is_tax_included,
      is_transport_document: false,
    }),
    ...(withDetails && {
      details: document.details.map((line) =>
        filled({
          id: line.id,
          code: line.code,
          short_description: line.short_description,
          long_description: line.long_description,
          base_qty: line.base_qty,
          _base_qty: numberText(company, line.base_qty, company.config.num_decimals_quantity),
          line_unit_value: line.line_unit_value,
          line_discount1: line.line_discount1,
          has_lots: line.has_lots,
          lot_number: line.lot_number,
          measure_unit_id: line.measure_unit,
          measure_unit__code: find(company, 'measure_units', line.measure_unit)?.code ?? 'UNI',
        }),
      ),
    }),
    ...(withPayments && {
      payments: document.payments.map(({ payment_method, description, mechanism, amount }) => ({
        payment_method,
        _payment_method: description,
        payment_mechanism: mechanism,
        amount_received_currency: amount,
        _amount_received_currency: moneyText(company, amount),
      })),
    }),
    printable: pagesFor(documentTitle(document), documentLines(company, document)),
  };
}
