import type { Call, Routes } from '../call.ts';
import { find, priceOf, type Company, type Row } from '../company.ts';
import {
  GUIDES,
  INVOICES,
  isIssued,
  Nature,
  occasionOf,
  register,
  Status,
  typeOf,
  type Occasion,
} from './documents.ts';
import { rowOf } from '../forms.ts';
import { moneyText, numberText, round } from '../money.ts';
import { refuse } from '../refusal.ts';
import { emit, paymentBy, priced } from './sales.ts';
import { moveStock } from './stock.ts';
import { totalsOf } from './totals.ts';

const CONVERTIBLE: number[] = [Nature.purchase_order, Nature.estimate, Nature.internal_document, ...GUIDES];

/** Documents made from this one that still count. */
export const madeFrom = (company: Company, document: Row): Row[] =>
  company.tables.documents.filter(
    (other) => other.origin === document.id && other.status !== Status.annulled,
  );

/** The document's lines with what neither credit notes nor conversions have taken yet. */
export function linesLeft(company: Company, document: Row): Row[] {
  const taken = madeFrom(company, document).flatMap((other) => other.details as Row[]);
  return (document.details as Row[])
    .map((line) => ({
      ...line,
      base_qty: round(
        taken.reduce(
          (left, other) => (other.origin_line === line.id ? left - other.base_qty : left),
          line.base_qty,
        ),
        3,
      ),
    }))
    .filter((line) => line.base_qty > 0);
}

/** Reservations and the like carry no prices: those of the shelf hold then. */
const listPrice = (company: Company, document: Row, line: Row): number =>
  document.is_valued
    ? line.line_unit_value
    : priceOf(find(company, 'products', line.product)!, document.price_line);

/** What one unit costs after all discounts. */
const unitPrice = (company: Company, document: Row, line: Row): number =>
  round(
    listPrice(company, document, line) *
      (1 - line.line_discount1 / 100) *
      (1 - document.global_discount1 / 100),
    4,
  );

const availableLines = (company: Company, document: Row): unknown[] =>
  linesLeft(company, document).map((line) => ({
    id: line.id,
    code: line.code,
    short_description: line.short_description,
    base_qty: line.base_qty,
    _base_qty: numberText(company, line.base_qty, company.config.num_decimals_quantity),
    unit_price: unitPrice(company, document, line),
    _unit_price: moneyText(company, unitPrice(company, document, line)),
  }));

/** Under two names: the documents that still wait to be finished, and the others. */
function related(
  company: Company,
  document: Row,
  name: string,
  belongs: (other: Row) => boolean = () => true,
): Record<string, unknown> {
  const rows = company.tables.documents
    .filter((other) => other.origin === document.id && belongs(other))
    .map((other) => ({
      id: other.id,
      document_name: other.name,
      document_key: other.key,
      document_status: other.status,
      document_date: other.date,
      document_time: other.time,
      _total_amount_currency: moneyText(company, other.total),
      is_paid: !other.due,
      total_due_amount_currency: other.due,
    }));
  const isPending = (row: (typeof rows)[number]): boolean => row.document_status === Status.in_preparation;
  return {
    [`${name}_in_preparation`]: rows.filter(isPending),
    [`${name}_finalized_or_annuled`]: rows.filter((row) => !isPending(row)),
  };
}

interface Chosen {
  line: Row;
  quantity: number;
  price: number | undefined;
}

/** Lines of the source, each with the quantity that the operator asks for. */
function chosenLines(company: Company, document: Row, body: Record<string, any>): Chosen[] {
  const left = linesLeft(company, document);
  const chosen = ((body.details ?? []) as Record<string, any>[]).map((detail) => {
    const line = left.find((candidate) => candidate.id === Number(detail.id));
    if (!line) throw refuse('Uma das linhas já não está disponível.');
    const quantity = Number(detail.base_qty);
    if (!(quantity > 0) || quantity > line.base_qty)
      throw refuse(
        `${line.short_description}: a quantidade deve estar entre 0 e ${numberText(company, line.base_qty, 3)}.`,
      );
    return { line, quantity, price: detail.line_unit_value as number | undefined };
  });
  if (!chosen.length) throw refuse('Escolha pelo menos uma linha.');
  return chosen;
}

function issued({ company, params }: Call, natures: readonly number[]): Row {
  const document = rowOf(company, 'documents', params.id);
  if (!natures.includes(document.nature) || !isIssued(document))
    throw refuse(`${document.name} ${document.key}: esta operação não é possível neste documento.`);
  return document;
}

/** Who the new document is for, and where its goods and prices come from. */
const sameAs = ({ party, party_name, party_fiscal_number, salesman, warehouse, price_line }: Row) => ({
  party,
  party_name,
  party_fiscal_number,
  salesman,
  warehouse,
  price_line,
});

/** Takes a value off what is owed for an invoice, and notes it for the day that this is annulled. */
function settle(document: Row, amount: number): { settles: number } {
  const settles = Math.min(document.due, amount);
  document.due = round(document.due - settles);
  return { settles };
}

function emitCreditNote(call: Call): unknown {
  const { company, body } = call;
  const sale = issued(call, INVOICES);
  const details = chosenLines(company, sale, body).map(({ line, quantity, price }, index) => {
    const paid = unitPrice(company, sale, line);
    const refunded = Number(price ?? paid);
    // The till sends prices with the decimals that it shows.
    if (!(refunded >= 0) || refunded > paid + 0.005)
      throw refuse(
        `${line.short_description}: não se pode devolver mais do que ${moneyText(company, paid)}.`,
      );
    return {
      ...line,
      id: index + 1,
      origin_line: line.id,
      base_qty: quantity,
      line_unit_value: refunded,
      line_discount1: 0,
    };
  });
  if (!body.emission_reason) throw refuse('Indique o motivo da emissão.');
  const sums = totalsOf(details.map(priced), 0, sale.is_tax_included);
  const isFinal = body.finalize !== false;
  const payments = sale.is_paid_on_close ? [paymentBy(company, body.payment_method, sums.total)] : [];
  if (isFinal) moveStock(company, sale.warehouse, details, true);
  const note = register(occasionOf(call), typeOf(company, Nature.credit_note), isFinal, {
    ...sameAs(sale),
    origin: sale.id,
    details,
    payments,
    total: sums.total,
    net: sums.net,
    taxes: sums.taxes,
    global_discount1: 0,
    is_valued: true,
    is_tax_included: sale.is_tax_included,
    is_paid_on_close: sale.is_paid_on_close,
    moves_stock: isFinal,
    obs: body.emission_reason,
    ...(isFinal && settle(sale, sums.total)),
  });
  return { id: note.id };
}

/** A receipt takes money for an invoice that was not paid when it was made. */
export function receive(
  occasion: Occasion,
  invoice: Row,
  amount: number,
  method: unknown,
  isFinal = true,
): Row {
  const { company } = occasion;
  if (!(amount > 0) || amount > invoice.due)
    throw refuse(`O valor deve estar entre 0 e ${moneyText(company, invoice.due)}.`);
  const payment = paymentBy(company, method, amount);
  return register(occasion, typeOf(company, Nature.receipt), isFinal, {
    ...sameAs(invoice),
    origin: invoice.id,
    payments: [payment],
    total: amount,
    is_valued: true,
    is_paid_on_close: true,
    ...(isFinal && settle(invoice, amount)),
  });
}

function emitSale(call: Call): unknown {
  const { company, body } = call;
  const source = issued(call, CONVERTIBLE);
  const nature = Number(body.target_document_nature);
  if (!INVOICES.includes(nature)) throw refuse('Escolha o tipo de venda.');
  const chosen = chosenLines(company, source, body);
  const sale = emit(
    occasionOf(call),
    {
      ...sameAs(source),
      party_id: source.party,
      ...(body.party_id && { party_id: body.party_id, party_name: '', party_fiscal_number: '' }),
      document_nature: nature,
      is_tax_included: source.is_tax_included,
      global_discount1: source.global_discount1,
      finalize: body.finalize,
      details: chosen.map(({ line, quantity }) => ({
        ...line,
        base_qty: quantity,
        line_unit_value: listPrice(company, source, line),
      })),
      payments: body.payment_method ? [{ payment_method: body.payment_method }] : [],
    },
    { document: source, lines: chosen.map(({ line }) => line.id) },
  );
  return { id: sale.id };
}

export const emissionRoutes: Routes = {
  'GET sale/:id/emit-credit-note': (call) => {
    const sale = issued(call, INVOICES);
    return {
      is_tax_included: sale.is_tax_included,
      ask_payment_onclose: sale.is_paid_on_close,
      emission_reason: 'Devolução de Artigos',
      available_dt_details: availableLines(call.company, sale),
      ...related(call.company, sale, 'credit_notes', ({ nature }) => nature === Nature.credit_note),
    };
  },
  'POST sale/:id/emit-credit-note': emitCreditNote,
  'GET sale/:id/emit-receipt': (call) => {
    const invoice = issued(call, [Nature.invoice]);
    const { company } = call;
    return {
      id: invoice.id,
      document_name: invoice.name,
      document_key: invoice.key,
      total_document_amount_currency: invoice.total,
      _total_document_amount_currency: moneyText(company, invoice.total),
      total_due_amount: invoice.due,
      _total_due_amount: moneyText(company, invoice.due),
      is_paid: !invoice.due,
      ...related(company, invoice, 'receipt_details', ({ nature }) => nature === Nature.receipt),
    };
  },
  'POST sale/:id/emit-receipt': (call) => {
    const { total_received_amount: amount, payment_method, finalize } = call.body;
    const invoice = issued(call, [Nature.invoice]);
    return { id: receive(occasionOf(call), invoice, Number(amount), payment_method, finalize !== false).id };
  },
  'GET guide/:id/emit-sale': (call) => {
    const source = issued(call, CONVERTIBLE);
    return {
      available_dt_details: availableLines(call.company, source),
      convertible_targets: INVOICES.map((nature) => ({
        value: String(nature),
        text: typeOf(call.company, nature).description,
      })),
      ...related(call.company, source, 'related_sales'),
    };
  },
  'POST guide/:id/emit-sale': emitSale,
};
