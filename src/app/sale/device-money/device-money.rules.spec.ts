/*
 * Checks which payments count as money held by a device, and how much was paid beyond the total
 * that can't go back as change. The cases share one list of methods: 2 is a card terminal and 3 a
 * cheque, while 1 is not listed, which the rules treat as money that allows change.
 */
import { aPayment, aSale } from '../../../testing/a-sale';
import { PaymentMechanism } from '../../core/enums';
import type { OpenCharge } from '../../core/records/sale.model';
import { deviceMoney, type DeviceMethods, excessWithoutChange } from './device-money.rules';

/**
 * The terminal and the payment network share a mechanism, so only `fintech_code` tells that method
 * 2 belongs to the terminal.
 */
const methods: DeviceMethods = {
  paymentMethods: [
    {
      id: 2,
      code: 2,
      description: 'Terminal',
      payment_mechanism: PaymentMechanism.multibanco,
      fintech_code: 'tpa',
    },
    { id: 3, code: 3, description: 'Cheque', payment_mechanism: PaymentMechanism.check },
  ],
  alicePaymentMethodFintechCode: 'alice',
  sibsPaymentMethodFintechCode: 'sibs',
  tpaPaymentMethodFintechCode: 'tpa',
};
const inCash = aPayment({ payment_method: 1 });
const byCard = aPayment({ payment_method: 2 });
/**
 * Uses the same method as `byCard`. `deviceMoney` compares methods, so this charge adds nothing
 * when a payment by method 2 is already listed.
 */
const open_charge: OpenCharge = {
  id: 'charge-1',
  device: 'card-terminal',
  isPayBack: false,
  payment: byCard,
  since: '2025-03-14T10:00:00.000Z',
  terminal_id: 1,
  terminal_name: 'Balcão',
};

it.each([
  ['nothing, where the cashier has taken it all', { payments: [inCash] }, []],
  ['what it has taken', { payments: [inCash, byCard] }, [byCard]],
  ['what it may be taking now', { payments: [inCash], open_charge }, [byCard]],
  ['what it may be giving back, once', { payments: [byCard], open_charge }, [byCard]],
])('of a sale, a device holds %s', (_what, sale, money) => {
  expect(deviceMoney(aSale(sale), methods)).toEqual(money);
});

// Unless a case brings its own payments, 10 was paid by card. With a total of 7.9 that leaves 2.1,
// exact only because the rule rounds; with the cheque it is 10 + 3 - 12 = 1. In the last case the
// tip isn't subtracted, since the method lacks `can_use_cash_change`: 10 - 9 = 1.
it.each([
  ['nothing, where a device has taken just that', { total_amount: 10 }, 0],
  [
    'nothing of what the cashier gives back',
    { total_amount: 12, payments: [aPayment({ payment_method: 1, amount_received_currency: 5 }), byCard] },
    0,
  ],
  ['what a discount came after', { total_amount: 7.9 }, 2.1],
  [
    'also beside it, by a cheque',
    {
      total_amount: 12,
      payments: [
        { ...byCard, amount_received_currency: 10 },
        aPayment({ payment_method: 3, amount_received_currency: 3 }),
      ],
    },
    1,
  ],
  ['also what was meant as a tip, by a card that takes none', { total_amount: 9, amount_tip: 1 }, 1],
])('more was paid without change than the sale costs: %s', (_what, sale, excess) => {
  const payments = [{ ...byCard, amount_received_currency: 10 }];
  expect(excessWithoutChange(aSale({ payments, ...sale }), methods)).toBe(excess);
});

it('leaves a tip with the cash machine', () => {
  const [terminal] = methods.paymentMethods;
  // Only `can_use_cash_change` differs from the case above. The payment still counts, being a
  // device's, but now the tip is taken off: 10 - 9 - 1 = 0.
  const generous = { ...methods, paymentMethods: [{ ...terminal!, can_use_cash_change: true }] };
  const payments = [{ ...byCard, amount_received_currency: 10 }];
  expect(excessWithoutChange(aSale({ payments, total_amount: 9, amount_tip: 1 }), generous)).toBe(0);
});
