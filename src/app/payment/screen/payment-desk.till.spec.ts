/*
 * Drives the payment desk on a till whose server, master station and devices are simulated. A test
 * sets up tills.control, opens a till, stores a sale and puts a desk on it; then it touches the
 * desk and looks at three things: the sale the desk holds, the alert on the till, and the requests
 * that reached the simulator. Calls that wait for an answer or a slow station are started without
 * await, so that the test can act in between. The count of sale/new requests tells how many
 * documents were asked for.
 */
import { createEnvironmentInjector, EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { aLine } from '../../../testing/a-sale';
import { NumpadService } from '../../components/numpad/numpad.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { SalePayment } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { UserRecordStore } from '../../core/session/user-record.store';
import { delay } from '../../core/utils/browser';
import { findByField } from '../../core/utils/values.rules';
import { SaleService } from '../../sale/sale.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { PaymentService } from '../payment.service';
import { newPayment } from '../payments.rules';
import { PaymentDesk } from './payment-desk';
import { SaleSectionActions } from './sale-section-actions';

const tills = tillsBesideSimulator();
const dialogs = {
  // The closed promise never settles, so a dialog stays open for good and code that waits for it
  // goes no further. Alerts are answered through till.answer instead.
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  isLocked: () => false,
};

async function openTill(where: 'counter' | 'reception' = 'counter'): Promise<Till> {
  const till = await tills[where]([{ provide: Dialogs, useValue: dialogs }]);
  // The connection counts as unbroken, so no test depends on a real check of the network.
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  return till;
}

/**
 * Stores the sale in two steps, first the empty one at a table and then its line and payments, so
 * the desk gets a sale that is really stored. Two sales in one test need different tables, hence
 * the last parameter.
 */
async function saleOf(till: Till, line_unit_value: number, payments: SalePayment[] = [], at = '3') {
  const table = till.get(Settings).getRestTable(at);
  const sale = await till.get(SaleService).newPosSale({ table, save: true });
  const details = [aLine({ code: 'CAFE', line_unit_value })];
  return till.get(SaleService).changePosSale(sale!, (newest) => ({ ...newest, details, payments }));
}

/** The payment screen's desk, with the sale on it. */
async function deskWith(till: Till, price: number, ...payments: SalePayment[]): Promise<PaymentDesk> {
  const sale = await saleOf(till, price, payments);
  // A class made with new can call inject only inside an injection context, which this provides
  // from the till's own injector.
  const desk = runInInjectionContext(till.get(EnvironmentInjector), () => new PaymentDesk());
  void desk.open(sale);
  // Opening goes on in the background; a touch before the desk is idle would test something else
  // than the case means to.
  await vi.waitFor(() => expect(desk.isBusy()).toBe(false));
  return desk;
}

/**
 * A missing method would give a failure at its first use, because the result is taken as present.
 */
const methodOf = (till: Till, by: string) =>
  findByField(till.get(Settings).paymentMethods, 'fintech_code', by)!;

it('takes 12.500 for twelve thousand where money has no cents', async () => {
  // Set before the till opens, so that it starts with a currency without decimals.
  tills.control.change({ config: { currency__num_decimals: 0, currency__num_decimals_stk: 0 } });
  const till = await openTill();
  const desk = await deskWith(till, 12_000);
  const cash = till.get(Settings).posPaymentMethodCashId!;
  await desk.addPayment(cash);
  // The dot has to be read as a thousands separator: 12500 against 12000 gives 500 of change. Read
  // as a decimal point it would be 12.5, and nearly all would still be due. The numpad is replaced
  // after the payment was added, so the typed text belongs to the edit.
  vi.spyOn(till.get(NumpadService), 'open').mockResolvedValue({ amount_received_currency: '12.500' });
  await desk.editPayment(cash);
  expect(desk.sale()).toMatchObject({
    payments: [{ amount_received_currency: 12_500 }],
    amount_cash_change: 500,
  });
});

it.each([
  ['on the payment screen', async (till: Till, card: number) => (await deskWith(till, 0)).addPayment(card)],
  [
    'by "Pagar Dinheiro"',
    async (till: Till, card: number) => {
      // The quick way pays with the cash method, so the card's id is put in its place. Otherwise
      // this row would never come near a device and would prove nothing.
      vi.spyOn(till.get(Settings), 'posPaymentMethodCashId', 'get').mockReturnValue(card);
      await till.get(PaymentService).finalizeQuickly(await saleOf(till, 0));
    },
  ],
])('asks no device for the money of a sale that costs nothing, %s', async (_where, pay) => {
  tills.control.equip('card-terminal');
  const till = await openTill();
  await pay(till, methodOf(till, 'tpa_ingenico').id);
  // The sale still gets its one document; what must not happen is a purchase of 0 on the terminal.
  expect(tills.control.requests('sale/new')).toHaveLength(1);
  expect(tills.control.agentCalls('ingenico/purchase')).toEqual([]);
});

it('begins no payment by itself with a cash machine that only other terminals have', async () => {
  tills.control.equip('cash-machine');
  const till = await openTill();
  const record = till.get(UserRecordStore);
  // The method that is to begin by itself belongs to the cash machine, while this terminal's
  // record says that it uses none. Both are needed: without the first nothing would begin anyway.
  record.merge({
    config_system__pos_auto_payment_method_id: methodOf(till, 'alice').id,
    terminal__use_cash_drawer: false,
    terminal__cash_drawer_address: '',
  });
  const desk = await deskWith(till, 0.9);
  // Neither an alert nor a payment: the automatic start is left out silently.
  expect([till.alert, desk.sale()?.payments]).toEqual([undefined, []]);
});

it('closes no sale of which a device has taken too much, by itself or by hand: that is given back first', async () => {
  tills.control.equip('card-terminal');
  const till = await openTill();
  const desk = await deskWith(till, 0.9, newPayment(methodOf(till, 'tpa_ingenico'), 5));
  // 5 taken for 0.9 leaves 4.1 of change. Nothing is due, yet opening the desk has not closed the
  // sale.
  expect([desk.sale()?.amount_cash_change, till.alert]).toEqual([4.1, undefined]);
  // Not awaited here, because it ends only after the alert is answered; awaiting it at once would
  // block the test.
  const closed = desk.finalize(false);
  await vi.waitFor(() => expect(till.alert).toBe('O Pagamento é Maior do que o Total!'));
  till.answer();
  await closed;
  expect(tills.control.requests('sale/new')).toEqual([]);
});

it('charges no card for a sale that was closed in cash, though its answer was lost', async () => {
  tills.control.equip('card-terminal');
  const till = await openTill();
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  const desk = await deskWith(till, 0.9);
  await desk.addPayment(till.get(Settings).posPaymentMethodCashId!);
  // The request arrives and its answer is lost, so the document may exist while the till can't
  // know. It has to be set before finalize sends anything.
  tills.control.dropNextAnswer('sale/new');
  await desk.finalize(false);
  // He reads it: a notice less.
  await delay(1000);
  till.answer();
  // The card is touched while that doubt is open. The desk has to ask about the document first,
  // and the answer issued ends the attempt before the terminal is called.
  const paid = desk.addPayment(methodOf(till, 'tpa_ingenico').id);
  await vi.waitFor(() => expect(till.alert).toBe('O Documento Pode Já Existir!'));
  till.answer('issued');
  await paid;
  // He would hand the receipt to somebody who has not paid.
  await vi.waitFor(() => expect(till.alert).toBe('Atenção!'));
  expect(till.get(LoadersService).alerts.current()?.text).toContain('em vez de <b>Multibanco');
  // Still the single request from the cash payment: the document was not sent again, and the card
  // was not charged.
  expect(tills.control.requests('sale/new')).toHaveLength(1);
  expect(tills.control.agentCalls('ingenico/purchase')).toEqual([]);
});

it.each([
  ['asks no more for the document of a sale whose money was given back', true],
  ['looks for the document of a sale whose money did not go back: it would get a second one', false],
])('%s', async (_what, isGivenBack) => {
  tills.control.equip('cash-machine');
  const till = await openTill();
  const method = methodOf(till, 'alice');
  // The machine has taken 5 of 12.5, so the sale is partly paid when the money is asked back.
  const desk = await deskWith(till, 12.5, newPayment(method, 5));
  const sentSales = till.get(SentSalesService);
  // Marks the sale as one whose document was sent. The last line of the test checks whether this
  // mark outlives the return of the money.
  await sentSales.remember(desk.sale()!);
  if (!isGivenBack) tills.control.setCashMachine('jammed');
  const paidBack = desk.payBack(method.id);
  await vi.waitFor(() => expect(till.alert).toBe('Tem a certeza que pretende devolver?'));
  till.answer();
  // With a jammed machine two more alerts follow, and both are answered with false. The second
  // asks whether the money was returned by hand, so the payment has to stay on the sale.
  for (const title of isGivenBack ? [] : ['Erro ao Devolver Pagamento', 'Devolveu o Dinheiro à Mão?']) {
    await vi.waitFor(() => expect(till.alert).toBe(title));
    till.answer(false);
  }
  await paidBack;
  expect(desk.sale()?.payments).toHaveLength(isGivenBack ? 0 : 1);
  // The mark goes only with the money. While the payment stays, the sale can still be closed, and
  // the mark is what makes the till look for an existing document first.
  expect(await sentSales.has(desk.sale()!)).toBe(!isGivenBack);
});

describe('while the master station stores a payment', () => {
  async function paysQuickly() {
    const till = await openTill('reception');
    const desk = await deskWith(till, 0.9);
    // Slowed only after the desk is ready, so that the delay falls on storing the payment and not
    // on the preparation.
    tills.control.delay('agent/', 300);
    const touches = [desk.addPayment(till.get(Settings).posPaymentMethodCashId!)];
    // The desk shows the sale as paid before the station has answered, and isBusy tells that the
    // storing still runs. The two calls of finalize fall into this gap.
    await vi.waitFor(() => expect(desk.sale()?.total_due_amount).toBe(0));
    expect(desk.isBusy()).toBe(true);
    touches.push(desk.finalize(false), desk.finalize(false));
    // The joined promise is wrapped in an object on purpose: returned by itself from an async
    // function it would be awaited, and the caller would get it only after everything was over.
    return { till, desk, touches: Promise.all(touches) };
  }

  it('closes the account that is touched meanwhile, and only once', async () => {
    const { till, touches } = await paysQuickly();
    await touches;
    // Two touches, one document, and that one already carries the cash payment that was being
    // stored when they came.
    expect([till.alert, tills.control.requests('sale/new')]).toMatchObject([
      undefined,
      [{ body: { payments: [{ payment_method: 1 }] } }],
    ]);
  });

  // Three things that may happen between the touch and the stored payment. After each of them the
  // waiting finalize must lapse, as the operator no longer sees what he agreed to.
  it.each<[string, (till: Till, desk: PaymentDesk) => unknown]>([
    ['has read something since', (till) => void till.get(LoadersService).showAlert('Sem Papel!', '')],
    ['has left', (_till, desk) => desk.leave()],
    ['reads that nothing was stored', () => tills.control.refuse('agent/pos_sale', 500, {})],
  ])('makes no document for whoever %s', async (_what, happens) => {
    const { till, desk, touches } = await paysQuickly();
    happens(till, desk);
    await delay(100);
    till.answer();
    await touches;
    expect(tills.control.requests('sale/new')).toEqual([]);
  });
});

it('goes on to the part of a bill that is touched while the first one is still being read', async () => {
  const till = await openTill('reception');
  // Stored before the delay is set, so that only reading the first sale is slow.
  const next = await saleOf(till, 1.5, [], '4');
  tills.control.delay('agent/', 300);
  const desk = runInInjectionContext(till.get(EnvironmentInjector), () => new PaymentDesk());
  void desk.open(await saleOf(till, 0.9));
  // Called while open still runs. The desk must end on 1.5, and the first sale of 0.9 may not
  // replace it when it arrives late.
  await desk.changeTo(next);
  expect(desk.sale()).toMatchObject({ total_amount: 1.5 });
});

describe('a tax number on the payment screen, beside a slow master station', () => {
  async function opensScreen(till: Till) {
    const typing = vi.spyOn(till.get(NumpadService), 'open');
    typing.mockResolvedValue({ party_fiscal_number: '123456789' });
    const sale = await saleOf(till, 0.9);
    const parent = till.get(EnvironmentInjector);
    // Both classes come from one child injector, so the action works on the same desk that the
    // test watches.
    const screen = createEnvironmentInjector([PaymentDesk, SaleSectionActions], parent);
    const desk = screen.get(PaymentDesk);
    tills.control.delay('agent/', 300);
    // The desk may still be busy when this helper returns. The first two tests wait for it to be
    // idle; the last one uses just this moment.
    void desk.open(sale);
    const typeNumber = () => screen.get(SaleSectionActions).run('change-fiscal-number');
    return { desk, typing, typeNumber };
  }

  it('is stored, and the payment that is touched meanwhile counts', async () => {
    const till = await openTill('reception');
    const { desk, typeNumber } = await opensScreen(till);
    await vi.waitFor(() => expect(desk.isBusy()).toBe(false));
    const numbered = typeNumber();
    // 100 ms is less than the delay of 300, so the number is still being stored when the payment
    // is touched. Both changes have to be on the sale at the end: neither may overwrite the other.
    await delay(100);
    await desk.addPayment(till.get(Settings).posPaymentMethodCashId!);
    await numbered;
    expect(desk.sale()).toMatchObject({ party_fiscal_number: '123456789', total_due_amount: 0 });
  });

  it('lets nothing be paid by a touch that waits for it, where it could not be stored', async () => {
    const till = await openTill('reception');
    const { desk, typeNumber } = await opensScreen(till);
    await vi.waitFor(() => expect(desk.isBusy()).toBe(false));
    // The save of the number fails while the payment waits behind it. The payment must then lapse
    // too, leaving one alert and an empty list.
    tills.control.refuse('agent/pos_sale', 500, {}, 1);
    const numbered = typeNumber();
    await delay(100);
    await desk.addPayment(till.get(Settings).posPaymentMethodCashId!);
    await numbered;
    expect([till.alert, desk.sale()?.payments]).toEqual(['Erro ao Gravar Mesa!', []]);
  });

  it('is not asked beside a payment that begins by itself: its document would be without it', async () => {
    tills.control.equip('card-terminal', true, 'FAROIS');
    const till = await openTill('reception');
    const { id } = methodOf(till, 'tpa_ingenico');
    till.get(UserRecordStore).merge({ config_system__pos_auto_payment_method_id: id });
    const { typing, typeNumber } = await opensScreen(till);
    // Run without waiting for the desk, while the automatic card payment is on its way; the numpad
    // must not even open.
    await typeNumber();
    expect(typing).not.toHaveBeenCalled();
  });
});
