/*
 * Checks the rules that turn one sale record into the next, with no server or device behind them.
 * Two methods, cash and a card terminal, and one payment by each are shared by the tests; a case
 * builds its sale from them, applies a rule and compares the sale, number or boolean that comes
 * back. The middle part runs a charge through withOpenCharge and withMoved, where the same step
 * may come twice or late. The tables of cases state only what differs from a common sale, which is
 * spread in last.
 */
import { DocumentNature, PaymentMechanism } from '../core/enums';
import type { PaymentMethod } from '../core/records/payment.model';
import { aLine, aPayment, aSale } from '../../testing/a-sale';
import type { OpenCharge, PosSale } from '../core/records/sale.model';
import type { DeviceMethods } from '../sale/device-money/device-money.rules';
import { withMoved, withOpenCharge } from './charging/charge.rules';
import {
  canFinalize,
  paymentsStillFit,
  printsAfterDevice,
  restAfter,
  withoutPayments,
  withPayment,
} from './payments.rules';
import { methodItems } from './screen/payment-lists.rules';

const cash: PaymentMethod = {
  id: 1,
  code: 1,
  description: 'Dinheiro',
  payment_mechanism: PaymentMechanism.cash,
};
/**
 * Its fintech_code equals the tpa code in the devices below, and cash has no such code. The tests
 * need this difference: payments by method 2 count as taken by a device, those by method 1 as
 * typed by the cashier.
 */
const card: PaymentMethod = {
  id: 2,
  code: 2,
  description: 'Terminal',
  payment_mechanism: PaymentMechanism.multibanco,
  fintech_code: 'tpa',
};
const devices: DeviceMethods = {
  paymentMethods: [cash, card],
  alicePaymentMethodFintechCode: 'alice',
  sibsPaymentMethodFintechCode: 'sibs',
  tpaPaymentMethodFintechCode: 'tpa',
};
/**
 * The two amounts differ, so a list such as [2, 8] tells which payment is left. Together they make
 * the 10 that several sales below cost.
 */
const byCard = aPayment({ payment_method: 2, amount_received_currency: 8 });
const inCash = aPayment({ payment_method: 1, amount_received_currency: 2 });

describe('the payments of a sale', () => {
  it('never lose what a device has taken, whatever else is cleared', () => {
    // Without a method all that is no device's goes, so the 2 in cash leave. With method 2 nothing
    // goes: cash is another method, and the card payment stays because a device took it. With
    // method 1 the cash goes again.
    const sale = aSale({ payments: [inCash, byCard] });
    expect(withoutPayments(sale, devices).payments).toEqual([byCard]);
    expect(withoutPayments(sale, devices, 2).payments).toEqual([inCash, byCard]);
    expect(withoutPayments(sale, devices, 1).payments).toEqual([byCard]);
  });

  it('hold one payment for each method, in the order of addition', () => {
    // The new 5 stand first because the old payment is replaced where it was. Taking it out and
    // appending the new one would give the card first and fail here.
    const more = { ...inCash, amount_received_currency: 5 };
    expect(withPayment(aSale({ payments: [inCash, byCard] }), more).payments).toEqual([more, byCard]);
  });

  // 10 less the 5 now typed leaves 5, and less the 8 by card gives -3, which is 3 of change. Were
  // the earlier 2 counted as well, it would be -5.
  it('give change beyond the total', () => {
    // The 5 take the place of the 2 that were typed before.
    expect(restAfter(aSale({ total_amount: 10, payments: [byCard, inCash] }), 1, 5)).toBe(-3);
  });
});

/**
 * The one method here that a final customer may not use. It differs from cash by its id and that
 * flag.
 */
const cheque = { ...cash, id: 3, is_customer_mandatory: true };
/**
 * Party 1, which the sale below starts with, is thereby the final customer; party 5 in the last
 * row is somebody known.
 */
const known = { ...devices, paymentMethods: [cash, card, cheque], finalCustomerId: 1 };
const invoice = DocumentNature.invoice;
// Each row holds the expected answer, its wording and the change to the sale. The row with byCard
// is true although its document is paid later, because a device's payment settles the question
// before total, document or customer are looked at.
it.each<[boolean, string, Partial<PosSale>]>([
  [true, 'another tax number', { party_fiscal_number: '123456789' }],
  [false, 'another total', { total_amount: 9 }],
  [false, 'a document that is paid later', { document_nature: invoice }],
  [
    true,
    'a document that is paid later, with money in a device',
    { document_nature: invoice, payments: [byCard] },
  ],
  [false, 'a final customer, who pays by no cheque', { payments: [aPayment({ payment_method: 3 })] }],
  [true, 'a known one, who does', { party_id: 5, payments: [aPayment({ payment_method: 3 })] }],
])('keeps the payments: %s, after %s', (fit, _what, change) => {
  // The change is spread over this sale, so a row without payments of its own keeps the 2 in cash,
  // and both totals are 10 unless the row sets another.
  const before = aSale({ party_id: 1, total_amount: 10, payments: [inCash] });
  expect(paymentsStillFit(before, { ...before, ...change }, known)).toBe(fit);
});

describe('what a device has moved', () => {
  // By default a purchase of 8 by card that is still open; a case overrides the direction or the
  // id. The id matters where two charges follow each other on one sale.
  const charge = (change: Partial<OpenCharge>): OpenCharge => ({
    id: 'charge-1',
    device: 'card-terminal',
    isPayBack: false,
    payment: byCard,
    since: '2025-03-14T10:00:00.000Z',
    terminal_id: 1,
    terminal_name: 'Balcão',
    ...change,
  });
  const amounts = ({ payments }: PosSale) => payments.map((payment) => payment.amount_received_currency);

  // The columns after the wording are the change to the charge, the amount that the device really
  // moved, and the amounts left on the sale. An undefined amount stands for the whole 8. In the
  // last row 5 of the 8 went back, so 3 remain as a payment.
  it.each<[string, Partial<OpenCharge>, number | undefined, number[]]>([
    ['is a payment beside the others', {}, undefined, [2, 8]],
    ['counts as far as it went, when the machine jams', {}, 3, [2, 3]],
    ['leaves the sale when it was given back', { isPayBack: true }, undefined, [2]],
    ['stays for the part that could not be given back', { isPayBack: true }, 5, [2, 3]],
  ])('%s', (_, change, amount, left) => {
    const open = charge(change);
    // Money can go back only from a payment that the sale already has, whereas a purchase adds its
    // payment when it is done.
    const payments = open.isPayBack ? [inCash, byCard] : [inCash];
    // The 8 still due keep the 2 in cash beside the card. With nothing due the typed cash would
    // give way, as the next test shows.
    const sale = aSale({ total_due_amount: 8, payments, open_charge: open });
    const once = withMoved(sale, open, { amount }, devices);
    // The charge must be closed in the same step that books the money. The second run starts from
    // this result and has to leave the amounts alone: in the last row 3 stay 3 and are not lowered
    // by another 5.
    expect([amounts(once), once.open_charge]).toEqual([left, null]);
    // A save whose answer was lost is tried again.
    expect(amounts(withMoved(once, open, { amount }, devices))).toEqual(left);
  });

  it('takes the place of what the cashier had typed, where that was all there was to pay', () => {
    // Nothing is due, so the 2 in cash were the whole payment. Keeping them beside the 8 from the
    // device would count the sale as paid twice.
    const paid = aSale({ total_due_amount: 0, payments: [inCash] });
    expect(amounts(withMoved(paid, charge({}), {}, devices))).toEqual([8]);
  });

  it('does not come back with a late save, when it was given back meanwhile', () => {
    // The order is taken by charge-1, given back by charge-2, then charge-1 once more. The list
    // stays empty, so looking for the payment alone would not do: its absence would seem to say
    // that it was never booked.
    const taken = withMoved(aSale(), charge({}), {}, devices);
    const givenBack = withMoved(taken, charge({ id: 'charge-2', isPayBack: true }), {}, devices);
    expect(amounts(withMoved(givenBack, charge({}), {}, devices))).toEqual([]);
  });

  it('is asked for once: not beside an open charge, nor beside a payment by the same device', () => {
    const [first, second] = [charge({}), charge({ id: 'charge-2' })];
    expect(withOpenCharge(aSale(), first).open_charge).toMatchObject(first);
    // toBe asks for the very same object: the first charge has to survive untouched, since a
    // device may be working on it.
    expect(withOpenCharge(aSale({ open_charge: first }), second).open_charge).toBe(first);
    expect(withOpenCharge(aSale({ payments: [byCard] }), second).open_charge).toBeUndefined();
  });
});

it.each([
  ['card', PaymentMechanism.multibanco, false, true],
  ['the cash machine', PaymentMechanism.cash, false, false],
  ['the cash machine, where the company wants that', PaymentMechanism.cash, true, true],
])(
  'a customer who pays by %s: does he get a receipt unasked?',
  (_, payment_mechanism, alicePrintAuto, gets) => {
    // Only the mechanism changes. The method stays 2, so the payment still counts as a device's
    // and the rule looks at it.
    const sale = aSale({ payments: [{ ...byCard, payment_mechanism }] });
    // With requirePrintOnFinalize true every row would get a receipt, and the table would tell
    // nothing about the mechanism.
    const settings = { ...devices, alicePrintAuto, requirePrintOnFinalize: false };
    expect(printsAfterDevice(sale, settings)).toBe(gets);
  },
);

describe('the list of methods', () => {
  const list = { ...devices, posUseTips: false };

  it('shows what was charged at another till, and lets nobody take it away', () => {
    const sale = aSale({ total_amount: 8, payments: [byCard] });
    // This till offers cash alone, yet the card has to appear because the sale holds a payment by
    // it. It can't be deleted, as the money is in a device.
    const items = methodItems(sale, { ...list, posPaymentMethods: [cash] }, false);
    expect(items.map(({ id, active, disabled }) => ({ id, active, disabled }))).toEqual([
      { id: 1, active: false, disabled: true },
      { id: 2, active: true, disabled: true },
    ]);
    expect(items[1]?.delete).toBe(false);
  });

  it('takes the rest of a sale that grew after the charge', () => {
    // The card covers 8 of 10, so cash must stay open for the remaining 2.
    const sale = aSale({ total_amount: 10, total_due_amount: 2, payments: [byCard] });
    expect(methodItems(sale, { ...list, posPaymentMethods: [cash, card] }, false)[0]?.disabled).toBe(false);
  });
});

// One cent due is enough to refuse. The reservation and the invoice with a term pass with 5 due,
// because for them the amount due is not asked for.
it.each([
  ['paid', { total_due_amount: 0 }, true],
  ['still due', { total_due_amount: 0.01 }, false],
  ['without lines', { details: [] }, false],
  ['below nothing', { total_amount: -1 }, false],
  ['a reservation, which nobody pays for yet', { is_reservation: true, total_due_amount: 5 }, true],
  ['an invoice without a term', { document_nature: 301 }, false],
  ['an invoice with a term', { document_nature: 301, payment_term: 1, total_due_amount: 5 }, true],
])('a sale that is %s: may it be closed?', (_, change, may) => {
  // The change comes after the line, so that the row with empty details can take it away.
  expect(canFinalize(aSale({ details: [aLine()], ...change }))).toBe(may);
});
