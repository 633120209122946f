import type { OpenCharge, PosSale, SalePayment } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import type { DeviceMethods } from '../../sale/device-money/device-money.rules';
import { hasSaveMark, withSaveMark } from '../../sale/store/save-marks.rules';
import { findPayment, withoutPayments, withPayment } from '../payments.rules';

/** What a device has moved: all that was asked for, unless `amount` says otherwise. */
export type MovedMoney = Pick<SalePayment, 'tpa_ticket'> & { amount?: number };

const CUSTOMER_STAYS = 3 * 60_000;

/** Its customer may still stand at the device. By a clock that runs ahead, he would for hours. */
export const mayBeUnderWay = ({ since }: OpenCharge, now: number): boolean =>
  Math.abs(now - Date.parse(since)) < CUSTOMER_STAYS;

/** A sale has one open charge, and one payment of each device: the next one would hide it. */
export function withOpenCharge(sale: PosSale, charge: OpenCharge): PosSale {
  const isTaken = !charge.isPayBack && findPayment(sale, charge.payment.payment_method) !== null;
  return sale.open_charge || isTaken ? sale : { ...sale, open_charge: { ...charge, sale_guid: sale.guid } };
}

/** Nothing was moved. */
export function withoutOpenCharge(sale: PosSale, { id }: OpenCharge): PosSale {
  return sale.open_charge?.id === id ? { ...sale, open_charge: null } : sale;
}

/** Writes down what a device has moved; once, however often it is tried. */
export function withMoved(
  sale: PosSale,
  charge: OpenCharge,
  moved: MovedMoney,
  devices: DeviceMethods,
): PosSale {
  const closed = withoutOpenCharge(sale, charge);
  if (hasSaveMark(sale, charge.id)) return closed;
  const changed = charge.isPayBack
    ? withPaidBack(closed, charge.payment, moved)
    : withTaken(closed, charge.payment, moved, devices);
  return withSaveMark(changed, charge.id);
}

function withTaken(
  sale: PosSale,
  payment: SalePayment,
  { amount, tpa_ticket }: MovedMoney,
  devices: DeviceMethods,
): PosSale {
  // Of a sale that was paid already, the device's payment has taken over everything.
  const open = sale.total_due_amount <= 0 ? withoutPayments(sale, devices) : sale;
  const taken = { ...payment, amount_received_currency: amount ?? payment.amount_received_currency };
  return tpa_ticket
    ? { ...withPayment(open, { ...taken, tpa_ticket }), tpa_ticket }
    : withPayment(open, taken);
}

/** Its document may not exist after all, says the operator. Sent again as it was, the sale would list what went back. */
function withPaidBack({ sent: _, ...sale }: PosSale, payment: SalePayment, { amount }: MovedMoney): PosSale {
  const { payment_method: method, amount_received_currency: all = 0 } = payment;
  const rest = Math.round((all - (amount ?? all)) * 100) / 100;
  const others = sale.payments.filter((one) => !isSameId(one.payment_method, method));
  return rest > 0
    ? withPayment(sale, { ...payment, amount_received_currency: rest })
    : { ...sale, payments: others, ...(payment.tpa_ticket && { tpa_ticket: null }) };
}
