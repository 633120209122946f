/*
 * Turns what a till sends into stored documents. `emit` finds type and party, reads the lines
 * against the product table, sums them up again, checks the payments, takes goods from stock and
 * inserts the result; `moveCash` stores cash movements in the same table. Everything that can be
 * refused is checked before the first change, so a refusal leaves stock and documents as they
 * were. Numbers are counted from the stored documents, which therefore have to stay in the table.
 */
import { DateTime } from 'luxon';
import { find, insert, type Company, type Row, type TillSession } from './company.ts';
import { moneyText, round } from './money.ts';
import { refuse } from './refusal.ts';
import { isTaxNumber } from './tax-number.ts';
import { totalsOf, type PricedLine } from './totals.ts';
import type { Seat } from './world.ts';

export const IN_PREPARATION = 1201;
export const FINALIZED = 1202;
export const ANNULLED = 1203;

const SIMPLIFIED_INVOICE = 302;
const SIMPLIFIED_LIMIT = 1000;
/**
 * Of these natures, those not paid on closing start with their whole total due.
 */
const INVOICES = [301, 302, 303];
/** Paid when they are closed; the others run on a payment term, or cost nothing. */
const PAID_ON_CLOSE = [302, 303];
/** Goods leave the house with these. */
const MOVES_STOCK = [301, 302, 303, 322, 321, 371];

/**
 * The seat with its open session and the moment of the request, from which the document's local
 * date and time are worked out.
 */
export interface Occasion extends Seat {
  session: TillSession;
  at: Date;
}

type Payload = Record<string, any>;

/**
 * Copies code, description and tax rate into each line, so that a later change to the product does
 * not alter the document. Lines are numbered from 1 in the order sent.
 */
function readLines(company: Company, payload: Payload): Row[] {
  const details: Payload[] = payload.details ?? [];
  if (!details.length) throw refuse('O documento não tem linhas.');
  return details.map((detail, index) => {
    // A till may send the code or the bar code; the first product that fits either way is taken. A
    // product without a bar code is found by its code alone.
    const product = company.tables.products.find(
      (row) => row.code === detail.code || (row.bar_code && row.bar_code === detail.code),
    );
    if (!product || product.is_disabled)
      throw refuse(`O produto ${detail.code} não existe ou foi desactivado.`);
    // Written as a negation so that a missing quantity or NaN is refused too; `<= 0` would let
    // both through.
    if (!(detail.base_qty > 0)) throw refuse(`A quantidade de ${product.short_description} não é válida.`);
    // A product with lots needs one that exists; for all others the lot number is stored as sent.
    if (product.has_lots && !product.lots.some((lot: Row) => lot.value === detail.lot_number))
      throw refuse(`Indique o lote de ${product.short_description}.`);
    return {
      id: index + 1,
      product: product.id,
      code: product.code,
      short_description: detail.short_description || product.short_description,
      long_description: detail.long_description ?? '',
      base_qty: detail.base_qty,
      line_unit_value: detail.line_unit_value ?? 0,
      line_discount1: detail.line_discount1 ?? 0,
      tax_rate: find(company, 'taxes', product.vat_tax)?.rate ?? 0,
      measure_unit: detail.measure_unit ?? product.measure_unit,
      has_lots: product.has_lots,
      lot_number: detail.lot_number ?? '',
      salesman: detail.salesman ?? null,
      menu_items: detail.menu_items ?? [],
    };
  });
}

/**
 * Gives a stored line the names that `totalsOf` works with.
 */
const priced = (line: Row): PricedLine => ({
  quantity: line.base_qty,
  unitValue: line.line_unit_value,
  discount: line.line_discount1,
  taxRate: line.tax_rate,
});

/**
 * Reads the payments and brings them down to what was due. For 12.50 paid with 20 in cash, 20 is
 * received, the change is 7.50 and the cash payment is stored as 12.50. Without payments only a
 * total of 0 passes.
 */
function readPayments(company: Company, payload: Payload, total: number): Row[] {
  const payments: Payload[] = payload.payments ?? [];
  const read = payments.map((payment, index) => {
    const method = find(company, 'payment_methods', payment.payment_method);
    if (!method) throw refuse('O método de pagamento não existe.');
    // A single exact payment travels without its amount.
    const amount = Number(payment.amount_received_currency ?? total);
    return {
      id: index + 1,
      payment_method: method.id,
      mechanism: method.payment_mechanism,
      description: method.description,
      canGiveChange: method.can_use_cash_change,
      amount,
      tip: Number(payment.amount_tip ?? 0),
    };
  });
  // Rounded before it is compared, since 0.1 + 0.2 is slightly more than 0.3 in floating point and
  // would look like change. Tips are kept apart and do not help to reach the total.
  const received = round(read.reduce((sum, payment) => sum + payment.amount, 0));
  if (received < total) throw refuse(`Faltam pagar ${moneyText(company, total - received)}.`);
  const change = round(received - total);
  // Too much is accepted only if one of the methods can give change; a card alone has to match
  // exactly.
  if (change > 0 && !read.some((payment) => payment.canGiveChange))
    throw refuse('O valor recebido ultrapassa o total do documento.');
  // What stays in the till is what was due.
  const cash = read.find((payment) => payment.canGiveChange);
  // Changes the row built above, not the payload, so what the till sent stays as it was.
  if (cash) cash.amount = round(cash.amount - change);
  return read;
}

/**
 * Goes through the lines twice: first it checks them all, then it takes the goods. In a single
 * pass, a refusal at the third line would leave the first two already taken.
 */
function takeFromStock(company: Company, warehouse: number, lines: readonly Row[]): void {
  if (!company.config.use_stock_management) return;
  // The products are certain to exist, as `readLines` has just found them; those without stock
  // management drop out here.
  const moves = lines
    .map((line) => ({ line, product: find(company, 'products', line.product)! }))
    .filter(({ product }) => product.do_stock_management);
  for (const { line, product } of moves) {
    if (!product.can_have_negative_stock && (product.stock[warehouse] ?? 0) < line.base_qty)
      throw refuse(`${product.short_description}: não há stock suficiente.`);
  }
  for (const { line, product } of moves) {
    // A warehouse without an entry starts from 0, so a product that may go negative ends at minus
    // the quantity. Three decimals keep weighed goods exact: 1.2 less 0.35 leaves 0.85.
    product.stock[warehouse] = round((product.stock[warehouse] ?? 0) - line.base_qty, 3);
    const lot = product.lots.find((candidate: Row) => candidate.value === line.lot_number);
    if (lot) lot.stock = round(lot.stock - line.base_qty, 3);
  }
}

/**
 * An unknown or missing customer becomes the first in the table, and only for that one is a tax
 * number checked. A number with a letter in it is checked as "other", one without as "PT".
 */
function partyOf(company: Company, payload: Payload): Row {
  const party = find(company, 'customers', payload.party_id) ?? company.tables.customers[0]!;
  const number = payload.party_fiscal_number;
  if (
    number &&
    party === company.tables.customers[0] &&
    !isTaxNumber(number, /[A-Z]/i.test(number) ? 'other' : 'PT')
  )
    throw refuse(`O Contribuinte ${number} não é válido.`);
  return party;
}

/**
 * Type code "FS", series "A" and number 12 give "FS A/12"; the series is the first in the table.
 */
export const keyOf = (company: Company, type: Row, number: number): string =>
  `${type.code} ${company.tables.series[0]!.code}/${number}`;

/** Turns what a till sends into a document: checked, summed up again, numbered and stored. */
export function emit(occasion: Occasion, payload: Payload): Row {
  const { company, terminal, session, user, till, location, at } = occasion;
  // A till that sends the same guid again gets the stored document back, without a second number
  // or a second take from stock. A payload without a guid never counts as repeated.
  const repeated = company.tables.documents.find(
    (document) => payload.guid && document.guid === payload.guid,
  );
  if (repeated) return repeated;

  // The type's own id wins; the nature only helps where the id finds nothing, and then picks the
  // first type of that nature.
  const type =
    find(company, 'document_types', payload.document) ??
    company.tables.document_types.find((row) => row.nature === payload.document_nature);
  if (!type) throw refuse('O tipo de documento não existe.');
  const party = partyOf(company, payload);
  const details = readLines(company, payload);
  // Only an explicit false switches this off, so a till that leaves the field out gets true.
  // `is_valued` and `finalize` are read in the same way.
  const isTaxIncluded = payload.is_tax_included !== false;
  const sums = totalsOf(details.map(priced), Number(payload.global_discount1 ?? 0), isTaxIncluded);
  const isValued = payload.is_valued !== false;
  // The tolerance is below half a cent: it forgives floating-point noise, but a difference of one
  // cent is refused. A till that sends no total is not compared.
  if (isValued && payload.total_amount !== undefined && Math.abs(payload.total_amount - sums.lines) > 0.004) {
    throw refuse(
      `O total enviado (${moneyText(company, payload.total_amount)}) não confere com o das linhas (${moneyText(company, sums.lines)}).`,
    );
  }
  // The limit itself is still allowed: 1000 passes, 1000.01 does not.
  if (type.nature === SIMPLIFIED_INVOICE && sums.total > SIMPLIFIED_LIMIT) {
    throw refuse(
      `Uma Factura Simplificada não pode ultrapassar ${moneyText(company, SIMPLIFIED_LIMIT)}.`,
      'total_amount_exceeded',
    );
  }
  const isFinal = payload.finalize !== false;
  const isPaidOnClose = PAID_ON_CLOSE.includes(type.nature);
  // Documents in preparation, and those on a term, are stored without payments, even if some were
  // sent.
  const payments = isFinal && isPaidOnClose ? readPayments(company, payload, sums.total) : [];
  // The last step that can refuse, and the first that changes anything; it has to stay behind the
  // other checks.
  if (isFinal && MOVES_STOCK.includes(type.nature))
    takeFromStock(company, payload.warehouse ?? terminal.settings.warehouse, details);

  const local = DateTime.fromJSDate(at, { zone: company.timeZone });
  // Documents in preparation have number 0 and are not counted: with four numbered ones and two in
  // preparation, the next gets 5.
  const number = isFinal
    ? company.tables.documents.filter((document) => document.type === type.id && document.number).length + 1
    : 0;
  return insert(company, 'documents', {
    guid: payload.guid ?? '',
    type: type.id,
    nature: type.nature,
    name: type.description,
    number,
    key: number ? keyOf(company, type, number) : '',
    status: isFinal ? FINALIZED : IN_PREPARATION,
    date: local.toISODate(),
    time: local.toFormat('HH:mm:ss'),
    session: session.id,
    till: till.id,
    location: location.id,
    user: user.id,
    party: party.id,
    party_name: payload.party_name || party.customer_name,
    party_fiscal_number: payload.party_fiscal_number || party.fiscal_number,
    salesman: payload.salesman ?? null,
    warehouse: payload.warehouse ?? terminal.settings.warehouse,
    price_line: payload.price_line ?? 1,
    payment_term: payload.payment_term ?? null,
    is_valued: isValued,
    is_tax_included: isTaxIncluded,
    global_discount1: Number(payload.global_discount1 ?? 0),
    details,
    payments,
    total: sums.total,
    net: sums.net,
    taxes: sums.taxes,
    due: isFinal && INVOICES.includes(type.nature) && !isPaidOnClose ? sums.total : 0,
    is_paid_on_close: isPaidOnClose,
    prints: payload.auto_print ? 1 : 0,
    table: {
      table_id: payload.table_id ?? 0,
      table_zone_id: payload.table_zone ?? 0,
      table_number: payload.table_number ?? 0,
      table_number_of_seats: payload.table_number_of_seats ?? 0,
    },
    required_delivery_date: payload.required_delivery_date ?? '',
    obs: payload.obs ?? '',
    reason: '',
  });
}

/** A till movement is a document too, without lines. */
export function moveCash(occasion: Occasion, isOut: boolean, description: string, amount: number): Row {
  // The amount is stored as given, and the direction shows only in the type.
  const { company, session, user, till, location, at } = occasion;
  const type = company.tables.document_types.find((row) => row.nature === (isOut ? 703 : 702))!;
  const local = DateTime.fromJSDate(at, { zone: company.timeZone });
  // Counts every document of the type, as movements are final and numbered from the start.
  const number = company.tables.documents.filter((document) => document.type === type.id).length + 1;
  return insert(company, 'documents', {
    type: type.id,
    nature: type.nature,
    name: type.description,
    number,
    key: keyOf(company, type, number),
    status: FINALIZED,
    date: local.toISODate(),
    time: local.toFormat('HH:mm:ss'),
    session: session.id,
    till: till.id,
    location: location.id,
    user: user.id,
    description,
    total: amount,
    details: [],
    payments: [],
  });
}
