/*
 * Makes new documents out of issued ones: credit notes and receipts for invoices, and sales from
 * orders, estimates and guides. A GET route tells what can still be taken from the source, and the
 * POST route beside it checks the request again before it stores anything. The new document points
 * back through origin, and its lines through origin_line, so what is left of a source is worked
 * out from the documents made from it. Only the money owed is kept as a running figure, in the due
 * of the invoice, which settle lowers and undo raises again.
 */
import type { Call, Routes } from '../call.ts';
import type {
  AvailableLine,
  CreditNoteEmission,
  CreditNoteValues,
  ReceiptEmission,
  ReceiptValues,
  RelatedSale,
  SaleEmission,
  SaleValues,
} from '../../../src/app/core/records/emission.model.ts';
import { isSameId } from '../../../src/app/core/utils/values.rules.ts';
import { find, priceOf, type Company } from '../company.ts';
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
import type { StoredDocument, StoredLine } from '../tables.ts';
import { emit, paymentBy, priced } from './sales.ts';
import { moveStock } from './stock.ts';
import { totalsOf } from './totals.ts';

/**
 * Both the GET and the POST route for guide/:id accept these natures, so the path also serves
 * orders, estimates and internal documents.
 */
const CONVERTIBLE: Nature[] = [Nature.purchase_order, Nature.estimate, Nature.internal_document, ...GUIDES];

/** Documents made from this one that still count. */
export const madeFrom = (company: Company, document: StoredDocument): StoredDocument[] =>
  company.tables.documents.filter(
    (other) => other.origin === document.id && other.status !== Status.annulled,
  );

/** The document's lines with what neither credit notes nor conversions have taken yet. */
export function linesLeft(company: Company, document: StoredDocument): StoredLine[] {
  // Drafts count too, since madeFrom leaves out annulled documents alone: a quantity in an
  // unfinished credit note cannot be chosen twice. Annulling a document gives its quantities back
  // without another write.
  const taken = madeFrom(company, document).flatMap((other) => other.details);
  // Works on copies, so the stored lines keep their full quantity. A line of 5 with 2 and 1 taken
  // comes out with 2, and one with nothing left drops out. Without the rounding, 0.8 less 0.7 less
  // 0.1 would leave a tiny positive rest and keep an exhausted line on offer.
  return document.details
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
const listPrice = (company: Company, document: StoredDocument, line: StoredLine): number =>
  document.is_valued
    ? line.line_unit_value
    : priceOf(find(company, 'products', line.product)!, document.price_line);

/** What one unit costs after all discounts. */
const unitPrice = (company: Company, document: StoredDocument, line: StoredLine): number =>
  round(
    listPrice(company, document, line) *
      (1 - line.line_discount1 / 100) *
      (1 - document.global_discount1 / 100),
    4,
  );

/**
 * The plain fields are numbers, those with an underscore their text for display. A unit listed at
 * 10, with 10% off the line and 5% off the document, is offered at 8.55.
 */
const availableLines = (company: Company, document: StoredDocument): AvailableLine[] =>
  linesLeft(company, document).map((line) => ({
    id: line.id,
    code: line.code,
    short_description: line.short_description,
    base_qty: line.base_qty,
    _base_qty: numberText(company, line.base_qty, company.config.num_decimals_quantity),
    unit_price: unitPrice(company, document, line),
    _unit_price: moneyText(company, unitPrice(company, document, line)),
  }));

/** Documents made from this one: first those that still wait to be finished, then the others. */
function related(
  company: Company,
  document: StoredDocument,
  belongs: (other: StoredDocument) => boolean = () => true,
): [pending: RelatedSale[], done: RelatedSale[]] {
  // Unlike madeFrom, this keeps annulled documents, because the screens list them as well.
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
  const isPending = (row: RelatedSale): boolean => row.document_status === Status.in_preparation;
  // Finalized and annulled documents share the second list; both lists keep the order of the
  // table.
  return [rows.filter(isPending), rows.filter((row) => !isPending(row))];
}

interface Chosen {
  /**
   * A copy from linesLeft: its base_qty is what was left, not what the source sold.
   */
  line: StoredLine;
  /**
   * Above 0 and at most the base_qty of the line.
   */
  quantity: number;
  /**
   * As the request gave it, unchecked here. Credit notes compare it with the price paid; sales
   * ignore it.
   */
  price: number | undefined;
}

/** Lines of the source, each with the quantity that the operator asks for. */
function chosenLines(
  company: Company,
  document: StoredDocument,
  details: Partial<CreditNoteValues['details'][number]>[] = [],
): Chosen[] {
  const left = linesLeft(company, document);
  const chosen = details.map((detail) => {
    // Searching what is left, not the stored lines, also refuses a line that was used up after the
    // screen was loaded.
    const line = left.find((candidate) => candidate.id === Number(detail.id));
    if (!line) throw refuse('Uma das linhas já não está disponível.');
    const quantity = Number(detail.base_qty);
    // Written as a negation so that NaN, from a missing or unreadable quantity, is refused along
    // with zero and negative numbers.
    if (!(quantity > 0) || quantity > line.base_qty)
      throw refuse(
        `${line.short_description}: a quantidade deve estar entre 0 e ${numberText(company, line.base_qty, 3)}.`,
      );
    return { line, quantity, price: detail.line_unit_value };
  });
  if (!chosen.length) throw refuse('Escolha pelo menos uma linha.');
  return chosen;
}

/**
 * Gives back the document of the route only if it is finalized and of an accepted nature. Drafts
 * and annulled documents are refused, so callers need not check the status again.
 */
function issued({ company, params }: Call, natures: readonly Nature[]): StoredDocument {
  const document = rowOf(company, 'documents', params.id);
  if (!natures.includes(document.nature) || !isIssued(document))
    throw refuse(`${document.name} ${document.key}: esta operação não é possível neste documento.`);
  return document;
}

/** Who the new document is for, and where its goods and prices come from. */
const sameAs = ({
  party,
  party_name,
  party_fiscal_number,
  salesman,
  warehouse,
  price_line,
}: StoredDocument) => ({
  party,
  party_name,
  party_fiscal_number,
  salesman,
  warehouse,
  price_line,
});

/** Takes a value off what is owed for an invoice, and notes it for the day that this is annulled. */
function settle(document: StoredDocument, amount: number): { settles: number } {
  // Capped at what is owed, so due cannot fall below zero: a credit note of 30 on an invoice with
  // 20 due settles 20, and on a paid one 0. The caller must store the result in the new document,
  // as undo adds exactly that amount back.
  const settles = Math.min(document.due, amount);
  document.due = round(document.due - settles);
  return { settles };
}

/**
 * The checks of lines, prices and reason all come before the stock moves and the debt changes, so
 * a request refused by them leaves both as they were.
 */
function emitCreditNote(call: Call): { id: number } {
  const { company } = call;
  const body = call.body as Partial<CreditNoteValues>;
  const sale = issued(call, INVOICES);
  const details = chosenLines(company, sale, body.details).map(({ line, quantity, price }, index) => {
    const paid = unitPrice(company, sale, line);
    // A missing price means a full refund, while 0 stays 0. A unit paid at 3.336 and sent back as
    // 3.34 passes the check below; 3.35 does not.
    const refunded = Number(price ?? paid);
    // The till sends prices with the decimals that it shows.
    if (!(refunded >= 0) || refunded > paid + 0.005)
      throw refuse(
        `${line.short_description}: não se pode devolver mais do que ${moneyText(company, paid)}.`,
      );
    // The refunded price already has the discounts in it, hence line_discount1 is 0. Ids start
    // again at 1, and origin_line keeps the old id, by which linesLeft finds what was taken.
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
  const sums = totalsOf(details.map(priced), 0, sale.is_tax_included, {
    decimals: company.config.currency__num_decimals,
  });
  // Anything but an explicit false finalizes, a missing value included.
  const isFinal = body.finalize !== false;
  // Money goes back only for a sale that was paid when it was closed; otherwise the note just
  // lowers the debt.
  const payments = sale.is_paid_on_close ? [paymentBy(company, body.payment_method, sums.total)] : [];
  // The true brings the goods back in. A draft leaves the shelves alone, and moves_stock below
  // records which it was, so that undo reverses only what happened.
  if (isFinal) moveStock(company, sale.warehouse, details, true);
  // The global discount is 0 because unitPrice has already taken it off each line; copying that of
  // the sale would state it twice.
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
  invoice: StoredDocument,
  amount: number,
  method: unknown,
  isFinal = true,
): StoredDocument {
  const { company } = occasion;
  // NaN is refused here too. As the amount cannot exceed the debt, settle later takes all of it. A
  // draft receipt leaves the debt as it is.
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

function emitSale(call: Call): { id: number } {
  const { company } = call;
  const body = call.body as Partial<SaleValues>;
  const source = issued(call, CONVERTIBLE);
  // The GET route offers the natures as text, so the match yields the value from INVOICES and not
  // what was sent.
  const nature = INVOICES.find((candidate) => isSameId(candidate, body.target_document_nature));
  if (!nature) throw refuse('Escolha o tipo de venda.');
  const chosen = chosenLines(company, source, body.details);
  // Passes list prices, since the discounts of line and document travel along and would otherwise
  // count twice. Another customer in the request replaces that of the source, whose name and
  // fiscal number are blanked so that they do not stay with the new one. The ids in the last
  // argument follow the order of the details.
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
  'GET sale/:id/emit-credit-note': (call): CreditNoteEmission => {
    const sale = issued(call, INVOICES);
    // The filter is needed because receipts for the same invoice have it as their origin too.
    const [pending, done] = related(call.company, sale, ({ nature }) => nature === Nature.credit_note);
    return {
      is_tax_included: sale.is_tax_included,
      ask_payment_onclose: sale.is_paid_on_close,
      emission_reason: 'Devolução de Artigos',
      available_dt_details: availableLines(call.company, sale),
      credit_notes_in_preparation: pending,
      credit_notes_finalized_or_annuled: done,
    };
  },
  'POST sale/:id/emit-credit-note': emitCreditNote,
  'GET sale/:id/emit-receipt': (call): ReceiptEmission => {
    const invoice = issued(call, [Nature.invoice]);
    const { company } = call;
    const [pending, done] = related(company, invoice, ({ nature }) => nature === Nature.receipt);
    return {
      id: invoice.id,
      document_name: invoice.name,
      document_key: invoice.key,
      total_document_amount_currency: invoice.total,
      _total_document_amount_currency: moneyText(company, invoice.total),
      total_due_amount: invoice.due,
      _total_due_amount: moneyText(company, invoice.due),
      is_paid: !invoice.due,
      receipt_details_in_preparation: pending,
      receipt_details_finalized_or_annuled: done,
    };
  },
  'POST sale/:id/emit-receipt': (call) => {
    const { total_received_amount: amount, payment_method, finalize }: Partial<ReceiptValues> = call.body;
    const invoice = issued(call, [Nature.invoice]);
    // A missing amount becomes NaN, which receive refuses.
    return { id: receive(occasionOf(call), invoice, Number(amount), payment_method, finalize !== false).id };
  },
  'GET guide/:id/emit-sale': (call): SaleEmission => {
    const source = issued(call, CONVERTIBLE);
    // No filter on the nature here: whatever was made from the source is listed.
    const [pending, done] = related(call.company, source);
    return {
      available_dt_details: availableLines(call.company, source),
      convertible_targets: INVOICES.map((nature) => ({
        value: String(nature),
        text: typeOf(call.company, nature).description,
      })),
      related_sales_in_preparation: pending,
      related_sales_finalized_or_annuled: done,
    };
  },
  'POST guide/:id/emit-sale': emitSale,
};
