import { PaymentMechanism } from '../../core/enums';
import { roundValue } from '../../core/formats/numbers.rules';
import type { PaymentMethod } from '../../core/records/payment.model';
import type { OpenCharge, PaymentDevice, PosSale, SalePayment } from '../../core/records/sale.model';
import { findByField, isSameId } from '../../core/utils/values.rules';

/** What tells the methods of devices apart, under the names that `Settings` gives it. */
export interface DeviceMethods {
  /** All the company's, not only those that this till offers: the money may have been taken at another one. */
  readonly paymentMethods: readonly PaymentMethod[];
  readonly alicePaymentMethodFintechCode: string;
  readonly sibsPaymentMethodFintechCode: string;
  readonly tpaPaymentMethodFintechCode: string;
}

type MethodKind = Pick<PaymentMethod, 'payment_mechanism' | 'fintech_code'>;

/** By which payment method each device is known: its mechanism, and where its code stands. */
const METHODS: Record<PaymentDevice, [PaymentMechanism, keyof Omit<DeviceMethods, 'paymentMethods'>]> = {
  'cash-machine': [PaymentMechanism.cash, 'alicePaymentMethodFintechCode'],
  'payment-network': [PaymentMechanism.multibanco, 'sibsPaymentMethodFintechCode'],
  'card-terminal': [PaymentMechanism.multibanco, 'tpaPaymentMethodFintechCode'],
};

export function deviceOf(method: MethodKind, codes: DeviceMethods): PaymentDevice | null {
  const devices = Object.keys(METHODS) as PaymentDevice[];
  const isOf = (device: PaymentDevice) => {
    const [mechanism, code] = METHODS[device];
    return method.payment_mechanism === mechanism && method.fintech_code === codes[code];
  };
  return devices.find(isOf) ?? null;
}

/** A device has taken this money: it leaves the sale only when the customer has it back. */
export function isDevicePayment(payment: SalePayment, methods: DeviceMethods): boolean {
  const method = findByField(methods.paymentMethods, 'id', payment.payment_method);
  return Boolean(payment.tpa_ticket) || (method !== null && deviceOf(method, methods) !== null);
}

export function devicePayments(sale: Pick<PosSale, 'payments'>, methods: DeviceMethods): SalePayment[] {
  return sale.payments.filter((payment) => isDevicePayment(payment, methods));
}

/** Payments of which nobody may give a part back as cash: those of devices, and of methods that know no change. */
export function paymentsWithoutChange(
  sale: Pick<PosSale, 'payments'>,
  methods: DeviceMethods,
): SalePayment[] {
  const hasChange = (payment: SalePayment) => {
    const method = findByField(methods.paymentMethods, 'id', payment.payment_method);
    return !method || Boolean(method.can_use_cash_change);
  };
  return sale.payments.filter((payment) => isDevicePayment(payment, methods) || !hasChange(payment));
}

/**
 * What these come to beyond the total, after a discount perhaps. It can stay as a tip only where documents may exceed
 * their total by that method.
 */
export function excessWithoutChange(
  sale: Pick<PosSale, 'payments' | 'total_amount' | 'amount_tip'>,
  methods: DeviceMethods,
): number {
  const payments = paymentsWithoutChange(sale, methods);
  const takesTips = payments.some(
    ({ payment_method }) => findByField(methods.paymentMethods, 'id', payment_method)?.can_use_cash_change,
  );
  const taken = payments.reduce((sum, { amount_received_currency = 0 }) => sum + amount_received_currency, 0);
  return Math.max(roundValue(taken - sale.total_amount - ((takesTips && sale.amount_tip) || 0), 6), 0);
}

/** What devices have taken for the sale, and what one may be taking or giving back at this moment. */
export function deviceMoney(sale: PosSale, methods: DeviceMethods): SalePayment[] {
  const taken = devicePayments(sale, methods);
  const open: OpenCharge | null | undefined = sale.open_charge;
  const isListed = taken.some((payment) => isSameId(payment.payment_method, open?.payment.payment_method));
  return open && !isListed ? [...taken, open.payment] : taken;
}
