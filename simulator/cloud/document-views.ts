/*
 * Shapes a stored document into its two outward forms: a flat row for the lists and a nested reply
 * for the document's own screen. Both look up the names behind stored ids in the company's tables
 * and fall back to empty text when nothing is found. Amounts mostly go out twice, as formatted
 * text to show and as a plain number to calculate or sort with. Lines and payments join the reply
 * only when asked for, while the printable text is rendered on every call. Nothing here writes to
 * the document.
 */
import { find, type Company, type Row } from './company.ts';
import { moneyText, numberText } from './money.ts';
import { documentLines, documentTitle, printable, salesmanName } from './receipts.ts';
import { ANNULLED, FINALIZED } from './sales.ts';

/** A row of the document lists. */
export function consultRow(company: Company, document: Row): Record<string, any> {
  // Only the first payment describes the document, so one settled in two ways shows the first.
  // With no payments the mechanism becomes 0 and the description empty.
  const payment = (document.payments as Row[])[0];
  // This nature alone puts its total in the debit column; every other goes to credit. With a total
  // of 20, a 703 has debit_amount_raw 20 and an empty credit_amount, while a 702 has 0 and the
  // formatted 20.
  const isOut = document.nature === 703;
  // For these two natures the row ignores the stored payments: it shows mechanism 61 and the
  // document's own name, and ask_payment_onclose is true.
  const isMovement = isOut || document.nature === 702;
  // The customer record supplies only the code. Name and fiscal number come from the document
  // itself, so they stay as stored there whatever the record says now.
  const party = find(company, 'customers', document.party);
  // Both `status` and `is_paid` follow from `due`, and a missing `due` counts as paid. The status
  // filter of the lists compares against this `status`, so its words must match there. The series
  // code is taken from the company's first series, which therefore has to exist. Quantities are
  // summed over the lines: 2 and 1.5 give 3.5.
  return {
    id: document.id,
    doc_key: document.key,
    document_name: document.name,
    document_serie_code: company.tables.series[0]!.code,
    document_number: document.number,
    document_nature: document.nature,
    document_status: document.status,
    status: document.due > 0 ? 'in_debt' : 'paid',
    module_origin: 2,
    document_date: document.date,
    document_date_tz: document.date,
    document_time: document.time,
    document_time_tz: document.time,
    required_delivery_date: document.required_delivery_date ?? '',
    party_id: document.party ?? null,
    party_code: party?.code ?? '',
    party_name: document.party_name ?? '',
    party_fiscal_number: document.party_fiscal_number ?? '',
    is_valued: document.is_valued ?? true,
    total_amount_currency: moneyText(company, document.total),
    total_amount_raw: document.total,
    total_due_amount: moneyText(company, document.due ?? 0),
    total_due_amount_raw: document.due ?? 0,
    ask_payment_onclose: isMovement || (document.is_paid_on_close ?? false),
    payment_mechanism: isMovement ? 61 : (payment?.mechanism ?? 0),
    payment_method_description: isMovement ? document.name : (payment?.description ?? ''),
    payment_term_description: find(company, 'payment_terms', document.payment_term)?.description ?? '',
    is_paid: !document.due,
    is_converted: false,
    lines_total_quantity: (document.details as Row[]).reduce((sum, line) => sum + line.base_qty, 0),
    lines_converted_quantity: 0,
    line_details_count: document.details.length,
    description: document.description ?? '',
    debit_amount: isOut ? moneyText(company, document.total) : '',
    debit_amount_raw: isOut ? document.total : 0,
    credit_amount: isOut ? '' : moneyText(company, document.total),
    session_pk: document.session,
  };
}

/** The document as its own screen shows it. */
export function documentReply(
  company: Company,
  document: Row,
  withDetails: boolean,
  withPayments: boolean,
): Record<string, unknown> {
  // Compares with one nature at a time, so at most one of the flags built from it is true, and
  // none is for a nature without a flag.
  const isNature = (nature: number): boolean => document.nature === nature;
  // The order of the keys matters around the spread of `document.table`: its fields replace those
  // written above it and are replaced by those below, and a document without a table adds none.
  // The at_cud text is put together from type and number, so type FT with number 12 gives
  // `SIMFTTESTE-12`, and a document without a number gets an empty text. In the details the stored
  // line is spread first, and an unknown measure unit is shown as UNI.
  return {
    has_document: true,
    document: {
      id: document.id,
      document_key: document.key,
      document_name: document.name,
      document_nature: document.nature,
      is_nature_invoice: isNature(301),
      is_nature_invoice_receipt: isNature(303),
      is_nature_simplified_invoice: isNature(302),
      is_nature_purchase_order: isNature(351),
      is_nature_estimate: isNature(353),
      is_nature_transport_guide: isNature(322),
      is_nature_product_reservation: false,
      finalized: document.status === FINALIZED,
      annuled: document.status === ANNULLED,
      status_reason: document.reason ?? '',
      is_paid: !document.due,
      total_due_amount_currency: document.due ?? 0,
      _total_due_amount_currency_raw: moneyText(company, document.due ?? 0),
      total_amount_currency: document.total,
      _total_amount_currency: moneyText(company, document.total),
      is_converted: false,
      is_partial_converted: false,
      document__ask_payment_onclose: document.is_paid_on_close ?? false,
      can_send_by_email: true,
      is_laundry_document: false,
      has_accessory_tickets: false,
      at_cud: document.number ? `SIM${document.type}TESTE-${document.number}` : '',
      number_of_prints: document.prints ?? 0,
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
    },
    ...(withDetails && {
      details: (document.details as Row[]).map((line) => ({
        ...line,
        _base_qty: numberText(company, line.base_qty, company.config.num_decimals_quantity),
        measure_unit_id: line.measure_unit,
        measure_unit__code: find(company, 'measure_units', line.measure_unit)?.code ?? 'UNI',
      })),
    }),
    ...(withPayments && {
      payments: (document.payments as Row[]).map(({ payment_method, description, mechanism, amount }) => ({
        payment_method,
        _payment_method: description,
        payment_mechanism: mechanism,
        amount_received_currency: amount,
        _amount_received_currency: moneyText(company, amount),
      })),
    }),
    printable: printable(documentTitle(document), documentLines(company, document)),
  };
}
