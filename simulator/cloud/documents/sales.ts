/*
 * Checks what a till sends and makes a document of it. emit finds the type and the customer, has
 * readLines match each line with the catalogue, adds the lines up again and compares the result
 * with the total sent; readPayments settles the change, and register receives the outcome.
 * Refusals are thrown, so the first problem ends the work. The order matters: the checks in emit
 * stand before moveStock, which is the first step to change stored data, so a payload they refuse
 * leaves the stock as it was.
 */
import { randomUUID } from 'node:crypto';
import { ServiceStatus } from '../../../src/app/core/enums/documents.ts';
import type { SalePayment } from '../../../src/app/core/records/sale.model.ts';
import type { SalePayload } from '../../../src/app/core/records/sale-payload.model.ts';
import { find, type Company } from '../company.ts';
import { GUIDES, INVOICES, Nature, register, typeOf, type Occasion } from './documents.ts';
import { moneyText, round } from '../money.ts';
import { refuse } from '../refusal.ts';
import type { StoredCustomer, StoredDocument, StoredLine, StoredPayment } from '../tables.ts';
import { moveStock } from './stock.ts';
import { isTaxNumber } from '../catalogue/tax-number.ts';
import { totalsOf, type PricedLine } from './totals.ts';

/** In euros: other countries have no such limit here. */
const SIMPLIFIED_LIMIT = 1000;
/**
 * With Infinity the comparison in emit never finds a total too high, so no separate case is needed
 * there.
 */
const limitOf = ({ config }: Company): number =>
  config.currency__symbol === '€' ? SIMPLIFIED_LIMIT : Infinity;
/** Paid when they are closed; the others run on a payment term, or cost nothing. */
const PAID_ON_CLOSE: Nature[] = [Nature.simplified_invoice, Nature.invoice_receipt];
/** Goods leave the house with these. */
const MOVES_STOCK: Nature[] = [...INVOICES, ...GUIDES, Nature.internal_document];

/** What a till sends. Anything may be missing, and the service's own documents leave out what is usual. */
export type Payload = Partial<Omit<SalePayload, 'payments' | 'global_discount1' | 'is_offline'>> & {
  global_discount1?: number | string;
  payments?: Partial<SalePayment>[];
};

/** The document whose lines are invoiced: an order, an estimate or a guide. */
export interface Source {
  document: StoredDocument;
  /** Its lines by their ids, in the order of the new document's. */
  lines: number[];
}

/**
 * Copies what a document needs from the product, so that later changes to the catalogue don't
 * alter it. The tax rate comes from the product's own tax and not from the payload. Source lines
 * are matched by position: the first line sent belongs to the first id in source.lines.
 */
function readLines(company: Company, payload: Payload, source?: Source): StoredLine[] {
  const details = payload.details ?? [];
  if (!details.length) throw refuse('O documento não tem linhas.');
  return details.map((detail, index) => {
    // A till may send the code or the bar code; the line keeps the product's code either way. An
    // empty bar code must not match, hence the check before the comparison.
    const product = company.tables.products.find(
      (row) => row.code === detail.code || (row.bar_code && row.bar_code === detail.code),
    );
    if (!product || product.is_disabled)
      throw refuse(`O produto ${detail.code} não existe ou foi desactivado.`);
    // Written as a negation so that a missing quantity or NaN is refused too; "<= 0" would let
    // both pass.
    if (!(detail.base_qty > 0)) throw refuse(`A quantidade de ${product.short_description} não é válida.`);
    if (product.has_lots && !product.lots.some((lot) => lot.value === detail.lot_number))
      throw refuse(`Indique o lote de ${product.short_description}.`);
    // Size and colour must both fit the same variant: a size from one and a colour from another
    // are refused. Products without variants skip this.
    if (product.variants?.every(({ size, color }) => size !== detail.size || color !== detail.color))
      throw refuse(`Indique o tamanho e a cor de ${product.short_description}.`);
    return {
      id: index + 1,
      origin_line: source?.lines[index] ?? null,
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
      is_laundry: detail.is_laundry ?? false,
      hanger_description: detail.hanger_description ?? '',
      service_status: ServiceStatus.received,
    };
  });
}

export const priced = (line: StoredLine): PricedLine => ({
  quantity: line.base_qty,
  unitValue: line.line_unit_value,
  discount: line.line_discount1,
  taxRate: line.tax_rate,
});

/** One payment as documents keep it. */
export function paymentBy(company: Company, methodId: unknown, amount: number): StoredPayment {
  // The id of 1 below fits a document with a single payment; readPayments replaces it with the
  // position in its list.
  const method = find(company, 'payment_methods', methodId);
  if (!method) throw refuse('Indique o método de pagamento.');
  return {
    id: 1,
    payment_method: method.id,
    mechanism: method.payment_mechanism,
    description: method.description,
    canGiveChange: method.can_use_cash_change ?? false,
    amount,
  };
}

/**
 * Makes the kept amounts add up to the total. For 17.50 paid with 10 by card and 10 in cash, 20 is
 * received, the change is 2.50 and the cash is kept as 7.50. Without payments, anything above zero
 * is refused as unpaid.
 */
function readPayments(company: Company, payload: Payload, total: number): StoredPayment[] {
  const read: StoredPayment[] = (payload.payments ?? []).map((payment, index) => ({
    // A single exact payment travels without its amount.
    ...paymentBy(company, payment.payment_method, Number(payment.amount_received_currency ?? total)),
    id: index + 1,
    tpa_ticket: payment.tpa_ticket ?? null,
  }));
  // Rounded before it is compared, or a sum such as 0.1 + 0.2 would differ from 0.3 and look like
  // change.
  const received = round(read.reduce((sum, payment) => sum + payment.amount, 0));
  if (received < total) throw refuse(`Faltam pagar ${moneyText(company, total - received)}.`);
  const change = round(received - total);
  // Only a method that gives change may exceed the total; a card payment has to be exact.
  if (change > 0 && !read.some((payment) => payment.canGiveChange))
    throw refuse('O valor recebido ultrapassa o total do documento.');
  // What stays in the till is what was due.
  const cash = read.find((payment) => payment.canGiveChange);
  // Changes the object inside read, so the list returned below already has the reduced amount.
  if (cash) cash.amount = round(cash.amount - change);
  return read;
}

function partyOf(company: Company, payload: Payload): StoredCustomer {
  // The first customer in the table stands in when no id is sent or the id isn't found, so that
  // table must not be empty.
  const party = find(company, 'customers', payload.party_id) ?? company.tables.customers[0]!;
  const number = payload.party_fiscal_number;
  // Only a number given for that first customer is checked here. One with a letter in it counts as
  // foreign and is tested as 'other', one without letters as Portuguese.
  if (
    number &&
    party === company.tables.customers[0] &&
    !isTaxNumber(number, /[A-Z]/i.test(number) ? 'other' : 'PT')
  )
    throw refuse(`O Contribuinte ${number} não é válido.`);
  return party;
}

/** One for each visitor. */
const ticketsOf = ({ tables: { products } }: Company, lines: readonly StoredLine[]): { code: string }[] =>
  lines
    .filter((line) => products.some(({ id, is_ticket }) => id === line.product && is_ticket))
    .flatMap(({ base_qty }) => Array.from({ length: base_qty }, () => ({ code: randomUUID() })));

/**
 * The fixed text replaces a missing name, so a take-away is never stored as an empty string, which
 * is what emit stores for other documents.
 */
const takeAway = ({ take_away_date, take_away_hour, take_away_name, take_away_contact }: Payload): string =>
  [take_away_date, take_away_hour, take_away_name || 'Take Away', take_away_contact]
    .filter(Boolean)
    .join(' ');

/** Turns what a till sends into a document: checked, summed up again, numbered unless it has its number, and stored. */
export function emit(
  occasion: Occasion,
  payload: Payload,
  source?: Source,
  numbered?: Pick<StoredDocument, 'key' | 'number' | 'signed'>,
): StoredDocument {
  const { company, terminal } = occasion;
  // The id of the type goes first; the nature is used only when the id finds nothing.
  const type = find(company, 'document_types', payload.document) ?? typeOf(company, payload.document_nature!);
  if (!type) throw refuse('O tipo de documento não existe.');
  const party = partyOf(company, payload);
  const details = readLines(company, payload, source);
  // Tax counts as included unless the payload says false outright; a missing value means yes.
  // is_valued and finalize below follow the same pattern.
  const isTaxIncluded = payload.is_tax_included !== false;
  const discount = Number(payload.global_discount1 ?? 0);
  const sums = totalsOf(details.map(priced), discount, isTaxIncluded, {
    decimals: company.config.currency__num_decimals,
    charged: payload.total_amount,
  });
  const isValued = payload.is_valued !== false;
  // The tolerance is less than half a cent: it lets floating-point remainders pass but refuses
  // 12.31 against 12.30. Documents without values, and payloads without a total, aren't compared.
  if (isValued && payload.total_amount !== undefined && Math.abs(payload.total_amount - sums.lines) > 0.004) {
    throw refuse(
      `O total enviado (${moneyText(company, payload.total_amount)}) não confere com o das linhas (${moneyText(company, sums.lines)}).`,
    );
  }
  if (type.nature === Nature.simplified_invoice && sums.total > limitOf(company)) {
    throw refuse(
      `Uma Factura Simplificada não pode ultrapassar ${moneyText(company, limitOf(company))}.`,
      'total_amount_exceeded',
    );
  }
  const isFinal = payload.finalize !== false;
  const isPaidOnClose = PAID_ON_CLOSE.includes(type.nature);
  // A draft has no payments yet, and types that aren't paid on closing keep none even if the
  // payload has some.
  const payments = isFinal && isPaidOnClose ? readPayments(company, payload, sums.total) : [];
  // The payload's warehouse goes first, then the terminal's. With ?? a warehouse of 0 in the
  // payload counts as given.
  const warehouse = payload.warehouse ?? terminal.settings.warehouse ?? 0;
  // What is invoiced from a guide or a reservation has left the shelf with that.
  const movesStock = isFinal && MOVES_STOCK.includes(type.nature) && !source?.document.moves_stock;
  // May still refuse for lack of stock, so it has to run before register stores the document.
  if (movesStock) moveStock(company, warehouse, details);

  const tickets = isFinal ? ticketsOf(company, details) : [];

  // Only a final document of the plain invoice nature starts with its total as due; the others
  // start at 0. Without tickets the spread adds no key at all, as spreading 0 yields nothing.
  // numbered comes last, so a number the document already has goes along to register.
  return register(occasion, type, isFinal, {
    guid: payload.guid ?? '',
    origin: source?.document.id ?? null,
    party: party.id,
    party_name: payload.party_name || party.customer_name,
    party_fiscal_number: payload.party_fiscal_number || party.fiscal_number,
    salesman: payload.salesman ?? null,
    warehouse,
    moves_stock: movesStock,
    price_line: payload.price_line ?? 1,
    payment_term: payload.payment_term ?? null,
    is_valued: isValued,
    is_tax_included: isTaxIncluded,
    global_discount1: discount,
    details,
    ...(tickets.length && { tickets }),
    payments,
    total: sums.total,
    net: sums.net,
    taxes: sums.taxes,
    due: isFinal && type.nature === Nature.invoice ? sums.total : 0,
    tip: (payload.payments ?? []).reduce((sum, { amount_tip }) => sum + Number(amount_tip ?? 0), 0),
    is_paid_on_close: isPaidOnClose,
    prints: payload.auto_print ? 1 : 0,
    table: {
      table_id: payload.table_id ?? 0,
      table_zone_id: payload.table_zone ?? 0,
      table_number: payload.table_number ?? 0,
      table_number_of_seats: payload.table_number_of_seats ?? 0,
    },
    take_away: payload.is_take_away ? takeAway(payload) : '',
    required_delivery_date: payload.required_delivery_date ?? '',
    our_reference: payload.our_reference ?? '',
    hanger_description: payload.hanger_description ?? '',
    obs: payload.obs ?? '',
    ...numbered,
  });
}
