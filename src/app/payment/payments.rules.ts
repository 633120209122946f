import { PaymentMechanism } from '../core/enums';
import type { PaymentMethod, PaymentTerm } from '../core/records/payment.model';
import type { PosSale, SalePayment } from '../core/records/sale.model';
import { findByField, isSameId } from '../core/utils/values.rules';
import { askPaymentOnClose } from '../sale/document/document-nature.rules';
import { type DeviceMethods, devicePayments, isDevicePayment } from '../sale/device-money/device-money.rules';
import { withoutDust } from '../sale/lines/line-units.rules';

export interface PaymentDocument {
  payment_doc_reference: string;
  /** "YYYY-MM-DD" */
  payment_doc_date: string;
}

/** Above it sums lose their cents; whoever types more has typed something else than money. */
export const LARGEST_AMOUNT = 1e12;

/** Whether the sale is settled with payments now, in place of a term of payment or nothing at all. */
export function isPaidAtClose(sale: PosSale): boolean {
  return sale.is_valued && askPaymentOnClose(sale);
}

export function findPayment(sale: PosSale, method: number): SalePayment | null {
  return findByField(sale.payments, 'payment_method', method);
}

/** Only the record: for a payment that is being taken, `askPaymentDetails` asks for what its method needs. */
export function newPayment(
  { id, payment_mechanism, description }: PaymentMethod,
  amount: number,
  document: PaymentDocument = { payment_doc_reference: '', payment_doc_date: '' },
): SalePayment {
  return {
    payment_mechanism,
    payment_method: id,
    _payment_method: description,
    amount_received_currency: amount,
    ...document,
  };
}

/** One payment a method: a second one takes the place of the first. */
export function withPayment(sale: PosSale, payment: SalePayment): PosSale {
  const { payments } = sale;
  const isThere = findPayment(sale, payment.payment_method) !== null;
  const isIts = (one: SalePayment) => isSameId(one.payment_method, payment.payment_method);
  return {
    ...sale,
    payments: isThere ? payments.map((one) => (isIts(one) ? payment : one)) : [...payments, payment],
  };
}

/** Takes back what nobody but the cashier has: payments of devices stay. */
export function withoutPayments(sale: PosSale, devices: DeviceMethods, method?: number): PosSale {
  const payments = sale.payments.filter(
    (payment) =>
      isDevicePayment(payment, devices) ||
      (method !== undefined && !isSameId(payment.payment_method, method)),
  );
  return payments.length === sale.payments.length ? sale : { ...sale, payments };
}

/** As it would be paid now: all that no device has taken, by one method. */
export function paidBy(sale: PosSale, methodId: number, settings: DeviceMethods): PosSale {
  const method = findByField(settings.paymentMethods, 'id', methodId);
  const rest = withoutPayments(sale, settings);
  if (!method || !isPaidAtClose(sale)) return rest;
  const taken = rest.payments.reduce((sum, payment) => sum + (payment.amount_received_currency ?? 0), 0);
  const due = withoutDust(sale.total_amount - taken);
  return due > 0 ? withPayment(rest, newPayment(method, due)) : rest;
}

/** Whether the customer would pay the changed sale just as he was going to pay it before. */
export function paymentsStillFit(
  before: PosSale,
  after: PosSale,
  settings: DeviceMethods & { finalCustomerId: number | null },
): boolean {
  // What a device has taken stays, and the rest beside it: together they were the payment.
  if (!after.payments.length || devicePayments(after, settings).length) return true;
  const isFinal = isForFinalCustomer(after, settings);
  const isAllowed = ({ payment_method }: SalePayment) =>
    !isFinal || !findByField(settings.paymentMethods, 'id', payment_method)?.is_customer_mandatory;
  return (
    before.total_amount === after.total_amount && isPaidAtClose(after) && after.payments.every(isAllowed)
  );
}

export function isForFinalCustomer(
  { party_id }: PosSale,
  settings: { finalCustomerId: number | null },
): boolean {
  return !party_id || isSameId(party_id, settings.finalCustomerId);
}

/** What one method would leave unpaid; below 0 it gives change. */
export function restAfter(sale: PosSale, method: number, amount: number): number {
  const others = sale.payments.filter((payment) => !isSameId(payment.payment_method, method));
  return others.reduce(
    (rest, payment) => rest - (payment.amount_received_currency ?? 0),
    sale.total_amount - amount,
  );
}

/** Nothing is missing for the document. */
export function canFinalize(sale: PosSale): boolean {
  if (!sale.details.length || sale.total_amount < 0) return false;
  if (sale.is_reservation || sale.is_internal_consumption || !sale.is_valued) return true;
  return isPaidAtClose(sale) ? sale.total_due_amount <= 0 : Number(sale.payment_term) > 0;
}

/** Who pays by card waits for the receipt; who pays the cash machine gets one only where the company wants that. */
export function printsAfterDevice(
  sale: PosSale,
  settings: DeviceMethods & { alicePrintAuto: boolean; requirePrintOnFinalize: boolean },
): boolean {
  const isCash = devicePayments(sale, settings).every(
    ({ payment_mechanism }) => payment_mechanism === PaymentMechanism.cash,
  );
  return !isCash || settings.alicePrintAuto || settings.requirePrintOnFinalize;
}

/** Days from today until the document is to be paid; null without a term that the company knows. */
export function daysToPay(sale: PosSale, terms: readonly PaymentTerm[]): number | null {
  const term = sale.payment_term ? findByField(terms, 'id', sale.payment_term) : null;
  return term ? (term.days_to_pay ?? 0) : null;
}
