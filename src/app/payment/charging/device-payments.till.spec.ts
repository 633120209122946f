/*
 * Runs tills against a simulated station with its card terminal, cash machine and cloud service,
 * and checks that money taken for a sale is booked once, on the right sale, whatever gets lost on
 * the way. A test equips the device, opens one or more tills, has `ready` put a sale of one line
 * on a table and lets `charge` start the payment. Through `tills.control` it then plays the
 * customer and disturbs requests. What counts at the end is compared in three places: the payments
 * of the sale, the book of the device and the requests to 'sale/new'. Disturbances have to be
 * arranged before the request they are meant for.
 */
import { DocumentNature } from '../../core/enums/documents';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { SaleAction } from '../../core/enums/sale';
import { TpaAction, TpaPosState } from '../../core/enums/devices';
import { delay } from '../../core/utils/browser';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { NetworkService } from '../../core/platform/network.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { findByField } from '../../core/utils/values.rules';
import { IngenicoService } from '../../devices/card-terminal/ingenico.service';
import { LastTransactionService } from '../../devices/card-terminal/last-transaction.service';
import { refundData } from '../../devices/card-terminal/refund.rules';
import { TerminalDialog } from '../../devices/card-terminal/terminal-dialog.service';
import { ChargesService } from './charges.service';
import { Closing } from '../closing/closing';
import { EarlierDocumentService } from '../closing/earlier-document.service';
import { FinalizeService } from '../closing/finalize.service';
import { PaymentService } from '../payment.service';
import { newPayment } from '../payments.rules';
import { Cancelled } from '../../core/cancelled';
import { SaleCancellationService } from '../../sale/actions/sale-cancellation.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { newSalePartial } from '../../sale/tables/partial-sales.rules';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { SaleService } from '../../sale/sale.service';
import { FinishWorksService } from '../../sale/store/finish-works.service';
import { LastSaleService } from '../../sale/store/last-sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { aLine, anOpenCharge, aPayment } from '../../../testing/a-sale';
import { tillsBesideSimulator, type Till } from '../../../../simulator/tills/till.ts';

/**
 * Shared by all tests here. Tills opened in one test meet at the same simulated devices, so one
 * till can disturb the payment of another.
 */
const tills = tillsBesideSimulator();
/** What the dialogs of the devices show is looked at in the browser. */
const dialogs = {
  // `closed` never resolves, so a dialog stays open as far as the till knows, and no test gets
  // further because a dialog seemed to be closed by hand.
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  isLocked: () => false,
};
/**
 * Handed over whenever a till is opened. Alerts are not affected by it: they are read from
 * `till.alert` and confirmed with `till.answer()`.
 */
const unseen = [{ provide: Dialogs, useValue: dialogs }];
/**
 * In euros, while the books of the devices count in cents: 12.5 here is a balance of 1250 there.
 */
const PRICE = 12.5;

/**
 * Gives back the sale as it stands after the second write, with one line of 12.50 and no payment
 * yet. The number is that of the table, so a test that needs a second sale asks for another one,
 * such as 5.
 */
async function ready(till: Till, number = 3): Promise<PosSale> {
  // The terminal and the till's own idea of it are two states, and both must say open. A test that
  // wants another status has to set it after this call.
  tills.control.station().cardTerminal.setPeriod(TpaPosState.OPEN);
  till.get(IngenicoService).setStatus({ posState: TpaPosState.OPEN });
  const sales = till.get(SaleService);
  const table = till.get(Settings).getRestTable(String(number));
  const sale = (await sales.newPosSale({ table, skipSeats: true, save: true }))!;
  // The line is added by a change of the saved sale, not before saving. The callback is given the
  // newest version and spreads it, so whatever the store has set stays.
  return (await sales.changePosSale(sale, (newest) => ({
    ...newest,
    document_nature: DocumentNature.simplified_invoice,
    details: [aLine({ code: 'CAFE', line_unit_value: PRICE })],
  })))!;
}

/**
 * Asks the device for the whole price of the sale. The promise ends only with the payment, so
 * tests that have something to do in between keep it and await it later; those that expect no end
 * drop it with `void`.
 */
const charge = (till: Till, sale: PosSale, by: 'card-terminal' | 'cash-machine') => {
  const code = by === 'card-terminal' ? 'tpa_ingenico' : 'alice';
  const method = findByField(till.get(Settings).paymentMethods, 'fintech_code', code)!;
  return till.get(ChargesService).take(sale, newPayment(method, PRICE), by);
};
/**
 * Reads the sale again through the storage of the given till. The sale in the hand of a test may
 * be older than that, which several tests make use of.
 */
const stored = async (till: Till, sale: PosSale) => (await till.get(SaleStorageService).getPosSale(sale))!;
/**
 * Gives the amounts alone, so a comparison also catches a double booking: none is [], one is
 * [12.5], two would be [12.5, 12.5].
 */
const paid = ({ payments }: PosSale) => payments.map((payment) => payment.amount_received_currency);
/**
 * Waits up to ten seconds for exactly this title. It has to come before `till.answer()`, or there
 * would be no alert yet to answer.
 */
const alert = (till: Till, title: string) => vi.waitFor(() => expect(till.alert).toBe(title), 10_000);

describe('money taken by card', () => {
  // A function, so that the station is looked up when the running test asks for it and not while
  // the tests are being declared.
  const card = () => tills.control.station().cardTerminal.book;
  /** From its first payment on, the till knows what the terminal did last. */
  const afterOthers = (till: Till) =>
    till.get(LastTransactionService).remember({ transaction_number: '11/99' });
  /** The terminal is asked, and nothing ever reaches the page again. */
  async function unansweredCharge(till: Till): Promise<PosSale> {
    // The sale is made ready before the silence. The charge is not awaited, as its answer does not
    // come; the recorded call is the sign that the request has left the till. Callers then go on
    // from the open charge that the stored sale carries.
    const sale = await ready(till);
    tills.control.silence('agent/ingenico/purchase');
    void charge(till, sale, 'card-terminal');
    await vi.waitFor(() => expect(tills.control.agentCalls('ingenico/purchase')).toHaveLength(1));
    return sale;
  }

  it('is taken from each customer, and never from one whose card is refused after another has paid as much', async () => {
    tills.control.equip('card-terminal');
    // `refuse` puts a given answer in place of the real one, here even with status 200. Without a
    // count as last argument it holds for more than one request, so all three customers meet the
    // same status.
    tills.control.refuse('agent/pos_status', 200, { status: 0 });
    const till = await tills.counter(unseen);
    const payments = [];
    // The same till charges the same amount three times in a row. The third payment is refused
    // right after an equal one that went through, so the amount alone can not tell the till whose
    // money it was.
    for (const [table, end] of [
      [3, 'paid'],
      [5, 'paid'],
      [6, 'refused'],
    ] as const) {
      // The card is presented before the charge begins, so it is already there when the request
      // arrives.
      tills.control.presentCard(end);
      payments.push(paid((await charge(till, await ready(till, table), 'card-terminal')).sale));
    }
    expect(payments).toEqual([[PRICE], [PRICE], []]);
  });

  it('is on the sale, once, when the answer to the purchase was lost', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    const sale = await ready(till);
    await afterOthers(till);
    tills.control.presentCard();
    // The request itself arrives and the terminal takes the money; only its answer is lost. The
    // till has to find out by asking the terminal afterwards.
    tills.control.dropNextAnswer('agent/ingenico/purchase');
    expect(paid((await charge(till, sale, 'card-terminal')).sale)).toEqual([PRICE]);
    // One payment of 12.50 makes 1250; had the till simply asked again, the book could show 2500.
    // The ticket checked next proves that the till has recovered the receipt as well as the
    // amount.
    expect(card().balance()).toBe(1250);
    expect((await stored(till, sale)).tpa_ticket?.transaction_value).toBe('12.50');
  });

  it('is asked for once, when the browser has sent the request twice', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    const sale = await ready(till);
    tills.control.repeatNext('agent/ingenico/purchase');
    // With no card presented yet, the charge has to end by itself and without a payment.
    expect(paid((await charge(till, sale, 'card-terminal')).sale)).toEqual([]);
    // Nobody pays a terminal that the till has stopped listening to.
    tills.control.presentCard();
    // A purchase still waiting at the terminal would take the card that was just presented and
    // leave 1250 here.
    expect(card().balance()).toBe(0);
  });

  it('counts when the browser asked again after the customer had paid, and the second payment was cancelled', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    const sale = await ready(till);
    await afterOthers(till);
    // The operator says that the customer has paid. The count at the end makes sure that he is
    // asked exactly once.
    const choose = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('yes');
    tills.control.repeatNext('agent/ingenico/purchase');
    // It pays the first request at once; the second one waits for another card.
    tills.control.presentCard();
    const charged = charge(till, sale, 'card-terminal');
    await vi.waitFor(() => expect(card().balance()).toBe(1250));
    // The cancel is tried again until the check holds, since the second request may come to wait
    // at the terminal a little after the first was paid.
    await vi.waitFor(() => expect(tills.control.station().cardTerminal.cancel()).toBeUndefined());
    expect(paid((await charged).sale)).toEqual([PRICE]);
    expect(choose).toHaveBeenCalledTimes(1);
  });

  it('pays one sale only, where two tills share the terminal and the request of one is lost', async () => {
    tills.control.equip('card-terminal', true, 'FAROIS');
    const [till, other] = [await tills.reception(unseen), await tills.terrace(unseen)];
    const [sale, others] = [await ready(till), await ready(other, 5)];
    // With 'before' the request is lost on its way, not the answer, so the terminal learns nothing
    // of this sale. The call is still counted among those of the agent, which is why two are
    // expected below.
    tills.control.dropNextAnswer('agent/ingenico/purchase', 'before');
    const choose = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('no');
    // This charge must start first: the loss hits the next purchase request, whichever till sends
    // it.
    const lost = charge(till, sale, 'card-terminal');
    const charged = charge(other, others, 'card-terminal');
    await vi.waitFor(() => expect(tills.control.agentCalls('ingenico/purchase')).toHaveLength(2));
    await delay(1000);
    tills.control.presentCard();
    // Both sales are over the same amount and there is one card. The payment must go to the till
    // whose request arrived, and the other till, whose operator says no, must not claim it.
    expect(paid((await charged).sale)).toEqual([PRICE]);
    expect(paid((await lost).sale)).toEqual([]);
    expect(choose).toHaveBeenCalledTimes(1);
  });

  it('is paid by nobody else while the customer of another till is at the terminal', async () => {
    tills.control.equip('card-terminal', true, 'FAROIS');
    const [till, other] = [await tills.reception(unseen), await tills.terrace(unseen)];
    const asked = vi.spyOn(other.get(SelectorsService), 'openSelectOptionModal');
    const [sale, others] = [await ready(till), await ready(other, 5)];
    const charged = charge(till, sale, 'card-terminal');
    await vi.waitFor(() => expect(tills.control.agentCalls('ingenico/purchase')).toHaveLength(1));
    // The second till ends its charge without money moved and without a question to its operator:
    // the terminal is busy with somebody else, so there is nothing to be in doubt about.
    expect(await charge(other, others, 'card-terminal')).toMatchObject({ isMoved: false });
    expect(asked).not.toHaveBeenCalled();
    tills.control.presentCard();
    expect(paid((await charged).sale)).toEqual([PRICE]);
    expect(card().balance()).toBe(1250);
  });

  it('is not taken a second time for the same sale: the new payment would hide the first', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    tills.control.presentCard();
    const { sale } = await charge(till, await ready(till), 'card-terminal');
    // This `sale` already carries the payment. The charge has to be turned down before anything is
    // sent, which the single purchase call below confirms.
    expect(await charge(till, sale, 'card-terminal')).toMatchObject({ isMoved: false });
    expect(tills.control.agentCalls('ingenico/purchase')).toHaveLength(1);
  });

  it('counts with what was due, also when the customer has added a tip at the terminal', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    // The terminal reports 14.00 for a purchase of 12.50. The 1.50 on top is the tip and must not
    // be booked, or the sale would be paid with more than was due.
    const data = { A031: 1, A032: 9, A061: '00001400' };
    tills.control.refuse('agent/ingenico/purchase', 200, { result: '0', ticket: 'EUR 14,00', data }, 1);
    const { sale } = await charge(till, await ready(till), 'card-terminal');
    expect(paid(sale)).toEqual([PRICE]);
  });

  it('is told of when it was taken after the operator had said that there was none', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    const sale = await ready(till);
    // The real dialog method still runs; the spy is there to get hold of the arguments it was
    // called with.
    const shown = vi.spyOn(till.get(TerminalDialog), 'pendingStatusModal');
    const choose = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('no');
    const charged = charge(till, sale, 'card-terminal');
    await vi.waitFor(() => expect(tills.control.agentCalls('ingenico/purchase')).toHaveLength(1));
    // The terminal never hears that it shall stop.
    tills.control.refuse('agent/ingenico/cancel_purchase', 500);
    await vi.waitFor(() => {
      // Presses the button of the dialog by calling the callback that was passed as second
      // argument. While no dialog was shown, `lastCall!` throws and `waitFor` tries again; it also
      // presses again until the operator is asked.
      shown.mock.lastCall![1]?.();
      expect(choose).toHaveBeenCalled();
    }, 10_000);
    expect(paid((await charged).sale)).toEqual([]);
    // The sale is already settled as unpaid when the customer pays after all. The till can no
    // longer book this quietly, so it must raise the alert below.
    tills.control.presentCard();
    await alert(till, 'O TPA Terminou a Operação!');
  });

  it('waits for the customer to sign, not for the printer', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    // A printer that never finishes. If the till awaited the ticket first, the request for the
    // signature would not appear and the test would run out of time.
    vi.spyOn(till.get(IngenicoService), 'printTicket').mockReturnValue(new Promise(() => undefined));
    tills.control.presentCard('to-sign');
    void charge(till, await ready(till), 'card-terminal');
    await alert(till, 'Assinatura do Cliente!');
  });

  it.each([
    ['a computer', true],
    ['a tablet', false],
  ])(
    'is taken at %s whose terminal was not started yet, once the operator has it started',
    async (_at, isWeb) => {
      tills.control.equip('card-terminal');
      const till = await tills.counter(unseen);
      Object.assign(till.get(PlatformService), { isWeb });
      const sale = await ready(till);
      // Must follow `ready`, which sets the status to open. With null the till has no status of
      // the terminal at all.
      till.get(IngenicoService).status.set(null);
      tills.control.presentCard();
      const charged = charge(till, sale, 'card-terminal');
      await alert(till, 'Ligação a TPA por Iniciar!');
      // One confirmation is enough: the same charge goes on and takes the card that has been
      // waiting, without being started again.
      till.answer();
      expect(paid((await charged).sale)).toEqual([PRICE]);
    },
  );

  it('is found after the page was loaded again in the middle', async () => {
    tills.control.equip('card-terminal');
    const before = await tills.counter(unseen);
    await afterOthers(before);
    const sale = await unansweredCharge(before);
    // The customer is in the middle of it: his card is in, but nothing is paid yet.
    tills.control.insertCard();

    // A second till at the same counter plays the page after loading. It shares no memory with the
    // first and knows of the payment only from the stored sale.
    const after = await tills.counter(unseen);
    const open = await stored(after, sale);
    // The amount was stored with the sale before the terminal had answered. Without that, the new
    // page would have nothing to look for.
    expect(open.open_charge?.payment.amount_received_currency).toBe(PRICE);
    const settled = after.get(ChargesService).settle(open);
    // For a second the new page looks at a terminal that is still busy. It must keep waiting and
    // not settle the charge as unpaid before the card is presented.
    await new Promise((resolve) => setTimeout(resolve, 1000));
    tills.control.presentCard();
    expect(paid((await settled).sale)).toEqual([PRICE]);
    expect(card().balance()).toBe(1250);
  });

  it('is not taken for none while the customer still types his PIN, whatever the terminal did last', async () => {
    tills.control.equip('card-terminal');
    const sale = await unansweredCharge(await tills.counter(unseen));
    tills.control.insertCard();
    // Whatever the till asks about the last transaction, it hears this result. As the customer is
    // still at the terminal, the result can not be about his payment, so the till has to ask the
    // operator, and once only.
    tills.control.refuse('agent/ingenico/last_transaction_result', 200, { result: 15 });
    const after = await tills.counter(unseen);
    const choose = vi.spyOn(after.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('yes');
    await after.get(ChargesService).settle(await stored(after, sale));
    expect(choose).toHaveBeenCalledTimes(1);
  });

  it('is in no doubt when the agent was away, and nobody asked for it', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    const sale = await ready(till);
    const choose = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('no');
    // The prefix covers all requests to the agent. It falls silent after the sale was made ready,
    // so the charge fails before any purchase was asked for, and the operator need not be
    // bothered.
    tills.control.silence('agent/');
    expect(await charge(till, sale, 'card-terminal')).toMatchObject({ isMoved: false });
    expect(choose).not.toHaveBeenCalled();
  });

  it('keeps the sale from being cancelled until it was given back', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    tills.control.presentCard();
    // Kept in the state before the payment. The cancellation below is given this old version and
    // still has to notice the money.
    const seenBefore = await ready(till);
    const { sale } = await charge(till, seenBefore, 'card-terminal');
    const cancelled = till.get(SaleCancellationService).confirmCancelTable(seenBefore, { noConfirm: true });
    // The expectation is attached at once, before the alert is awaited. Otherwise the promise
    // could reject while nobody listens, which counts as an unhandled rejection.
    const refused = expect(cancelled).rejects.toThrow();
    await alert(till, 'A Venda Já Tem um Pagamento!');
    till.answer();
    await refused;
    // The storage refuses as well, not just the dialog in front of it. After the money was given
    // back, the same call with the same `sale` succeeds, so it goes by what is stored and not by
    // what it is handed.
    expect(await till.get(SaleStorageService).removePosSale(sale)).toBe(false);

    const back = await till.get(ChargesService).payBack(sale, sale.payments[0]!, 'card-terminal');
    // The ticket has to go together with the payment, or the sale would still show a receipt for
    // money that was returned.
    expect([paid(back.sale), back.sale.tpa_ticket]).toEqual([[], null]);
    expect(card().balance()).toBe(0);
    expect(await till.get(SaleStorageService).removePosSale(sale)).toBe(true);
  });

  it('is heard to have gone back, however long the customer looks for his card', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    const asked = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('no');
    tills.control.presentCard();
    const { sale } = await charge(till, await ready(till), 'card-terminal');
    // That is 300 000 ms, or five minutes, before the refund is answered. The till must not give
    // up earlier and ask the operator, whose mocked "no" would leave the payment on the sale.
    tills.control.delay('agent/ingenico/refund', 5 * 60_000);
    const back = await till.get(ChargesService).payBack(sale, sale.payments[0]!, 'card-terminal');
    expect(paid(back.sale)).toEqual([]);
    expect(asked).not.toHaveBeenCalled();
  });

  it('is not left out of a document that lists no payments', async () => {
    tills.control.equip('card-terminal');
    const till = await tills.counter(unseen);
    tills.control.presentCard();
    const { sale } = await charge(till, await ready(till), 'card-terminal');
    // An invoice with a payment term is closed without listing payments, so the money taken by
    // card would appear nowhere.
    const asInvoice = { ...sale, document_nature: DocumentNature.invoice, payment_term: 1 };
    const closed = till
      .get(FinalizeService)
      .finalizeSale(new Closing(), asInvoice, { print: false, options: {} });
    await alert(till, 'O Documento Não Leva o Pagamento!');
    till.answer();
    // Null means that no document came of it; the empty list of requests shows that the cloud
    // service was not even asked.
    expect(await closed).toBeNull();
    expect(tills.control.requests('sale/new')).toEqual([]);
  });

  it('reaches the sale although another till has changed it meanwhile', async () => {
    tills.control.equip('card-terminal', true, 'FAROIS');
    const [till, other] = [await tills.reception(unseen), await tills.terrace(unseen)];
    const sale = await ready(till);
    const charged = charge(till, sale, 'card-terminal');
    await vi.waitFor(() => expect(tills.control.agentCalls('ingenico/purchase')).toHaveLength(1));
    // Read while the charge is open, then changed and stored by the other till. The first till now
    // holds an outdated version when its payment arrives.
    const seen = await stored(other, sale);
    await other.get(SaleService).changePosSale(seen, (newest) => ({ ...newest, obs: 'Para levar' }));
    tills.control.presentCard();
    // Both changes must survive: the note of the other till and the payment, which brings what is
    // due from 12.50 to 0. Writing back the sale as it was when the charge began would lose the
    // note.
    expect((await charged).sale).toMatchObject({ obs: 'Para levar', total_due_amount: 0 });
  });

  it('reaches the sale although the master station can not store it at first', async () => {
    tills.control.equip('card-terminal', true, 'FAROIS');
    const till = await tills.reception(unseen);
    const sale = await ready(till);
    const charged = charge(till, sale, 'card-terminal');
    await vi.waitFor(() => expect(tills.control.agentCalls('ingenico/purchase')).toHaveLength(1));
    // Begins after the purchase was sent, so it hits the storing of the payment and not that of
    // the open charge. Three attempts fail with 500, and a later one has to bring the payment in.
    tills.control.refuse('agent/pos_sale/', 500, {}, 3);
    tills.control.presentCard();
    expect(paid((await charged).sale)).toEqual([PRICE]);
    expect(paid(await stored(till, sale))).toEqual([PRICE]);
  });

  it('stays on the sale, and is not taken twice, when the till is open in a second window', async () => {
    tills.control.equip('card-terminal');
    const [window, other] = [await tills.counter(unseen), await tills.counter(unseen)];
    const sale = await ready(window);
    // The second window keeps the sale as it was without the payment.
    const seenBefore = await stored(other, sale);
    tills.control.presentCard();
    await charge(window, sale, 'card-terminal');
    // A change that starts from the outdated version is rejected with `Cancelled` instead of being
    // written, since it would put back a sale without the payment.
    await expect(
      other.get(SaleService).changePosSale(seenBefore, (old) => ({ ...old, obs: 'Já' })),
    ).rejects.toBeInstanceOf(Cancelled);
    expect(paid(await stored(window, sale))).toEqual([PRICE]);
    // Charging from the outdated version must fail too. The balance stays at 1250 and does not
    // become 2500.
    const again = charge(other, seenBefore, 'card-terminal');
    await expect(again).rejects.toThrow();
    expect(card().balance()).toBe(1250);
  });

  it.each([
    ['the first was left an hour ago', -1],
    ['the clock of the first runs ahead', 1],
  ])('is not waited for at another till when %s', async (_when, hours) => {
    tills.control.equip('card-terminal', true, 'FAROIS');
    const [till, other] = [await tills.reception(unseen), await tills.terrace(unseen)];
    const sale = await unansweredCharge(till);
    // As terminals do when no card comes.
    tills.control.station().cardTerminal.cancel();
    const open = await stored(other, sale);
    // One hour is 3 600 000 ms: -1 puts the start an hour back, 1 puts it an hour ahead. Neither
    // may count as a charge that has just begun, or the other till would wait for a customer who
    // is gone.
    const since = new Date(Date.now() + hours * 3_600_000).toISOString();
    const settled = other
      .get(ChargesService)
      .settle({ ...open, open_charge: { ...open.open_charge!, since } });
    // The charge is closed without money, and `open_charge` is cleared so that the sale can be
    // paid again.
    expect(await settled).toMatchObject({ isMoved: false, sale: { open_charge: null } });
  });

  it('is left to the till whose customer still stands at the terminal', async () => {
    tills.control.equip('card-terminal', true, 'FAROIS');
    const [till, other] = [await tills.reception(unseen), await tills.terrace(unseen)];
    const sale = await ready(till);
    const charged = charge(till, sale, 'card-terminal');
    await vi.waitFor(() => expect(tills.control.agentCalls('ingenico/purchase')).toHaveLength(1));
    // Here the start is left as it was stored, a moment ago, so the customer may still be standing
    // there. The other till has to keep its hands off, and the first one books the payment
    // afterwards.
    const settled = other.get(ChargesService).settle(await stored(other, sale));
    const refused = expect(settled).rejects.toBeInstanceOf(Cancelled);
    await alert(other, 'Pagamento em Curso!');
    other.answer();
    await refused;
    tills.control.presentCard();
    expect(paid((await charged).sale)).toEqual([PRICE]);
  });

  it('is none when the last that the terminal did was to give as much back to the customer before', async () => {
    tills.control.equip('card-terminal');
    // By the terminal's clock, that was after the next payment.
    tills.control.setAgentClock(5);
    const till = await tills.counter(unseen);
    // Charges a table, waits for the alert with this title, confirms it and gives the amounts that
    // were booked in the end.
    const charged = async (number: number, title: string) => {
      const ended = charge(till, await ready(till, number), 'card-terminal');
      await alert(till, title);
      till.answer();
      return paid((await ended).sale);
    };
    // The balance of 0 below shows that no money was kept from this customer, so the payment must
    // not be on his sale.
    tills.control.presentCard('half-done');
    expect(await charged(3, 'Modo: Talão de Recuperação')).toEqual([]);
    expect(card().balance()).toBe(0);
    // The next customer is charged the same 12.50, but nothing is taken and the answer is lost.
    // When the till looks for his payment, what it finds at the terminal belongs to the customer
    // before.
    tills.control.presentCard('lost-uncharged');
    expect(await charged(5, 'Verifique a Ligação do TPA: OK?')).toEqual([]);
  });

  it('is none either when that was given back by hand', async () => {
    tills.control.equip('card-terminal');
    tills.control.setAgentClock(5);
    const till = await tills.counter(unseen);
    tills.control.presentCard();
    const { sale } = await charge(till, await ready(till), 'card-terminal');
    // The refund names the payment by the terminal, date and time on its ticket.
    const { tpa_id, transaction_date, transaction_time } = sale.tpa_ticket!;
    const payment = { refund_tpa: tpa_id, refund_date: transaction_date, refund_time: transaction_time };
    // Goes straight to the terminal and past `payBack`, so the first sale still lists its payment
    // although the book is at 0. The till can not learn of the refund from that sale.
    await till
      .get(IngenicoService)
      .ingenicoAction(TpaAction.REFUND, { ...refundData({ ...payment, refund_amount: PRICE }) });
    expect(card().balance()).toBe(0);

    tills.control.presentCard('lost-uncharged');
    const ended = charge(till, await ready(till, 5), 'card-terminal');
    await alert(till, 'Verifique a Ligação do TPA: OK?');
    till.answer();
    expect(paid((await ended).sale)).toEqual([]);
  });

  it('is not taken for that of an earlier sale, whose own payment never reached the terminal', async () => {
    tills.control.equip('card-terminal');
    const [before, till] = [await tills.counter(unseen), await tills.counter(unseen)];
    const lost = await unansweredCharge(before);
    // Ends what was waiting at the terminal, so the sale at table 3 has an open charge but no
    // payment behind it.
    tills.control.station().cardTerminal.cancel();
    // Lifts the silence; without this the purchase for the next table would get no answer either.
    tills.control.restore();
    tills.control.presentCard();
    // Another table pays the same amount later than the lost charge began. Time and amount would
    // both fit, yet this money already belongs to table 5.
    await charge(till, await ready(till, 5), 'card-terminal');
    vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('no');
    const settled = await till.get(ChargesService).settle(await stored(till, lost));
    expect(paid(settled.sale)).toEqual([]);
  });

  it('is not taken for a sale that another window has closed', async () => {
    const [window, other] = [await tills.counter(unseen), await tills.counter(unseen)];
    const sale = await ready(window);
    const seenBefore = await stored(other, sale);
    // Takes the sale out of the store as closed, while the other window still holds the version it
    // read before.
    await window.get(SaleStorageService).removePosSale(sale, SaleAction.set_id);
    vi.spyOn(other.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
    const inCash = { ...seenBefore, payments: [aPayment({ amount_received_currency: PRICE })] };
    const closed = other
      .get(FinalizeService)
      .finalizeSale(new Closing(), inCash, { print: false, options: {} });
    await vi.waitFor(() => expect(other.alert).toContain('já foi Fechada'), 10_000);
    expect(await closed).toBeNull();
    expect(tills.control.requests('sale/new')).toEqual([]);
  });

  it.each([
    ['in the same moment', 0],
    ['while the cloud service still thinks about the first', 300],
  ])('is taken by one till only, when two close a sale %s', async (_when, pause) => {
    // With a pause of 300 the cloud service takes 600 ms to answer, so the second till begins
    // halfway through. With 0 there is no delay and both begin together.
    tills.control.delay('sale/new', 2 * pause);
    const both = [await tills.reception(unseen), await tills.terrace(unseen)];
    const sale = await ready(both[0]!);
    const seenBefore = await stored(both[1]!, sale);
    const inCash = { ...seenBefore, payments: [aPayment({ amount_received_currency: PRICE })] };
    for (const till of both) {
      vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
      // Not awaited: the till that loses stops at an alert which nobody answers here.
      void till.get(FinalizeService).finalizeSale(new Closing(), inCash, { print: false, options: {} });
      await delay(pause);
    }
    // Which till loses and which of the two messages it shows depends on the timing, so either is
    // accepted. What has to hold in both cases is the single request to the cloud service.
    await vi.waitUntil(() => both.find((till) => /Desactualizada|Fechada/.test(till.alert ?? '')), 10_000);
    await vi.waitFor(() => expect(tills.control.requests('sale/new')).toHaveLength(1));
  });

  it('is not taken in cash as well by a till that has not seen it', async () => {
    tills.control.equip('card-terminal', true, 'FAROIS');
    const [till, other] = [await tills.reception(unseen), await tills.terrace(unseen)];
    const sale = await ready(till);
    // Read before the card was charged, so the other till believes that nothing was paid.
    const seenBefore = await stored(other, sale);
    tills.control.presentCard();
    await charge(till, sale, 'card-terminal');
    vi.spyOn(other.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
    const inCash = aPayment({ amount_received_currency: PRICE });
    // The outdated sale goes out with a cash payment of its own. It has to be stopped before the
    // cloud service sees it, or the guest would have paid 12.50 twice.
    const closed = other
      .get(FinalizeService)
      .finalizeSale(new Closing(), { ...seenBefore, payments: [inCash] }, { print: false, options: {} });
    await vi.waitFor(() => expect(other.alert).toContain('Desactualizada'), 10_000);
    other.answer();
    expect(await closed).toBeNull();
    expect(tills.control.requests('sale/new')).toEqual([]);
  });
});

it.each([
  ['yes', [PRICE]],
  ['no', []],
])('takes the word of the operator, "%s", where no device can tell what was paid', async (word, expected) => {
  const till = await tills.counter(unseen);
  const sale = await ready(till);
  // No device was equipped in this test. The open charge is recent and belongs to this very till,
  // so it is not left to another one, and the word of the operator decides.
  const open_charge = anOpenCharge({
    payment: aPayment({ amount_received_currency: PRICE }),
    since: new Date().toISOString(),
    terminal_id: till.get(Settings).terminalId,
  });
  const open = await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, open_charge }));
  vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue(word);
  await till.get(ChargesService).settle(open!);
  const settled = await stored(till, sale);
  // The open charge is cleared with either answer. If it stayed after a "no", the sale would
  // remain tied to a payment that is not coming.
  expect([paid(settled), settled.open_charge]).toEqual([expected, null]);
});

it.each([{ is_take_away: true }, { is_pre_payment: true }])(
  'has the kitchen cook what is paid before anybody has ordered it: %j',
  async (kind) => {
    const till = await tills.terrace(unseen);
    vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
    const open = await ready(till);
    const sale = await till.get(SaleService).changePosSale(open, (newest) => ({ ...newest, ...kind }));
    // As "Pagar Dinheiro" does: the store knows nothing of the payment.
    const paidSale = { ...sale, payments: [aPayment({ amount_received_currency: PRICE })] };
    await till.get(FinalizeService).finalizeSale(new Closing(), paidSale, { print: false, options: {} });
    // Exactly one paper must come out: the coffee is neither forgotten nor ordered twice.
    expect(tills.control.station().papers()).toEqual([expect.stringContaining('1 Café')]);
    // The single payment in the body is the one that was given to `finalizeSale`, although it was
    // never stored with the sale.
    expect(tills.control.requests('sale/new')).toMatchObject([
      { body: { payments: [{ payment_method: 1 }] } },
    ]);
  },
);

it('sends a sale once, however often "Pagar Dinheiro" is pressed before the first check has ended', async () => {
  const till = await tills.counter(unseen);
  const sale = await ready(till);
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  const press = () => till.get(PaymentService).finalizeQuickly(sale);
  // The first press is still running when the next two come, and those have to be rejected, not
  // queued.
  void press();
  await expect(press()).rejects.toThrow();
  await expect(press()).rejects.toThrow();
  await vi.waitFor(() => expect(tills.control.requests('sale/new')).toHaveLength(1));
  // Whatever happens next, also to this page, it is never charged again.
  const restarted = await tills.counter(unseen);
  // The mark that the sale is finalized is looked for from a newly opened till, so it must have
  // been stored and not merely kept in the memory of the first page.
  await vi.waitUntil(() => restarted.get(SaleStorageService).isFinalizedPosSale(sale.guid));
});

it('takes no cash for a sale that was paid by card', async () => {
  tills.control.equip('card-terminal');
  const till = await tills.counter(unseen);
  const sale = await ready(till);
  tills.control.presentCard();
  const { sale: charged } = await charge(till, sale, 'card-terminal');
  // The quick way to cash has to end as cancelled once the alert is confirmed, since the sale
  // already carries its card payment.
  const paying = till.get(PaymentService).finalizeQuickly(charged);
  await alert(till, 'A Venda Já Tem um Pagamento!');
  till.answer();
  expect(await paying).toEqual({ is: 'cancelled' });

  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  // The second way round: the list of payments is replaced, so the card payment is missing from
  // what shall be closed. The till must notice that this differs from the stored sale.
  const inCash = { ...charged, payments: [aPayment({ amount_received_currency: PRICE })] };
  const closed = till.get(FinalizeService).finalizeSale(new Closing(), inCash, { print: false, options: {} });
  await vi.waitFor(() => expect(till.alert).toContain('Desactualizada'), 10_000);
  till.answer();
  expect(await closed).toBeNull();
});

it('asks for the rest when the guests have ordered more since a payment by card whose sale was never received', async () => {
  tills.control.equip('card-terminal');
  // Wraps the same fake in a mock, to be able to see which dialog is opened. The other tests have
  // no use for that.
  const open = vi.fn(dialogs.open);
  const till = await tills.counter([{ provide: Dialogs, useValue: { ...dialogs, open } }]);
  tills.control.presentCard();
  const { sale } = await charge(till, await ready(till), 'card-terminal');
  // The till now remembers this sale as sent, with 12.50 due and paid, although no document was
  // received.
  await till.get(EarlierDocumentService).rememberSent(sale);
  // The galão brings the total to 14.00 against 12.50 paid, which leaves 1.50. The till must not
  // simply send the earlier document again, as that would miss the new line.
  const more = await till.get(SaleService).changePosSale(sale, (newest) => ({
    ...newest,
    details: [...newest.details, aLine({ code: 'GALAO', line_unit_value: 1.5 })],
  }));
  // Forgets the dialogs opened during the charge, so the one found below can only come from
  // `paySale`.
  open.mockClear();
  void till.get(PaymentService).paySale(more);
  await vi.waitFor(
    () =>
      expect(open).toHaveBeenCalledWith(
        expect.anything(),
        expect.objectContaining({ label: 'Fecho de Conta' }),
      ),
    20_000,
  );
});

it('sends a sale no more that has its document, although it still stands in the store', async () => {
  const till = await tills.counter(unseen);
  const sale = await ready(till);
  // Records the sale as finalized without removing it from the store, which is the state after a
  // crash between the two steps. The record has to win over the sale that is still there.
  await till.get(SaleStorageService).rememberFinalizedPosSale(sale.guid);
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  void till.get(PaymentService).finalizeQuickly(sale);
  await alert(till, 'A Venda #3 já está Facturada!');
  expect(tills.control.requests('sale/new')).toEqual([]);
});

it('lets nobody split or close a table over money that a device has taken for it', async () => {
  tills.control.equip('card-terminal', true, 'FAROIS');
  const till = await tills.reception(unseen);
  const table = await ready(till);
  const settings = till.get(SaleSettingsService).current();
  const empty = newSalePartial(table, { guid: 'part', partialNumber: '(1/2)' }, settings);
  // The part takes over all lines of the table and is stored as a sale of its own. The card pays
  // the part, so the table itself shows no payment and the till must look at its parts.
  const part = (await till.get(SaleService).setPosSale({ ...empty, details: table.details }))!;
  tills.control.presentCard();
  await charge(till, part, 'card-terminal');

  const split = expect(till.get(SaleRestService).splitSale(table)).rejects.toThrow();
  await alert(till, 'A Mesa Já Tem um Pagamento!');
  till.answer();
  await split;
  void till.get(PaymentService).paySale(table);
  await alert(till, 'Já Foi Recebido um Pagamento Parcial!');
  // The till must still count as busy with this customer after the alert, and the payment must
  // still be on the part.
  expect(till.get(NavService).isCustomerBusy()).toBe(true);
  expect(paid(await stored(till, part))).toEqual([PRICE]);
});

it('leaves no part behind of a table that was paid as a whole: the next guests would be asked for it', async () => {
  const till = await tills.reception(unseen);
  const table = await ready(till);
  // Puts a part beside the table in the store, as when a split was begun; the payment that follows
  // is for the table.
  await till.get(SaleService).setPosSale(till.get(SaleRestService).newSalePartial(table));
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  const inCash = { ...table, payments: [aPayment({ amount_received_currency: PRICE })] };
  void till.get(FinalizeService).finalizeSale(new Closing(), inCash, { print: false, options: {} });
  // The store of the station has to become completely empty, part included. Nothing is awaited but
  // that, since the end of `finalizeSale` does not matter here.
  await vi.waitFor(() => expect(tills.control.station().sales.all()).toEqual({}));
});

it('takes a paid part off its table, also when the till is started anew right after the document', async () => {
  const till = await tills.reception(unseen);
  const table = await ready(till);
  const settings = till.get(SaleSettingsService).current();
  const empty = newSalePartial(table, { guid: 'part', partialNumber: '(1/2)' }, settings);
  const part = await till.get(SaleService).setPosSale({ ...empty, details: table.details });
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  // Nothing that takes its time comes to an end any more.
  vi.spyOn(till.get(LastSaleService), 'setPosLastSale').mockReturnValue(new Promise(() => undefined));
  // The part holds all lines of the table, so paying it leaves nothing to pay there.
  const inCash = aPayment({ amount_received_currency: PRICE });
  void till
    .get(FinalizeService)
    .finalizeSale(new Closing(), { ...part, payments: [inCash] }, { print: false, options: {} });
  // The table has to disappear although remembering the last sale never ends. Were it taken off
  // only after that step, a restart in between would leave a paid table standing.
  await vi.waitFor(async () => expect(await till.get(SaleStorageService).getPosSale(table)).toBeNull());
  expect(tills.control.requests('sale/new')).toHaveLength(1);
});

describe('money taken by the cash machine', () => {
  // The machine is equipped before the till is opened. A balance of the machine is in cents too.
  const openTill = async () => {
    tills.control.equip('cash-machine');
    const till = await tills.counter(unseen);
    return { till, sale: await ready(till) };
  };
  // Waits until the machine shows an operation. Money inserted before that would belong to no
  // payment.
  const begun = () => vi.waitFor(() => expect(tills.control.cashMachine.shown()['operation']).toBeDefined());

  it('counts with its change, and is given back to the cent', async () => {
    const { till, sale } = await openTill();
    const charged = charge(till, sale, 'cash-machine');
    await begun();
    // A note of 20.00 for 12.50 gives 7.50 back, so the machine keeps 1250. The sale has to carry
    // the 12.50, not the 20.00.
    tills.control.insertCash(2000);
    const { sale: full } = await charged;
    expect([paid(full), tills.control.cashMachine.book.balance()]).toEqual([[PRICE], 1250]);
    const back = await till.get(ChargesService).payBack(full, full.payments[0]!, 'cash-machine');
    expect([paid(back.sale), tills.control.cashMachine.book.balance()]).toEqual([[], 0]);
  });

  describe('is not that of the customer before', () => {
    // What the machine reports of operation 1, the payment of the first customer. It is used below
    // as an answer at a time when the till asks about the second.
    const before = { code: 1, data: { operation: { operation_id: 1, state: 4 } } };
    const afterOneWhoPaid = async () => {
      const { till, sale } = await openTill();
      const first = charge(till, sale, 'cash-machine');
      await begun();
      tills.control.insertCash(2000);
      await first;
      // The second sale is at another table but over the same amount, so the amount can not give
      // away the mix-up.
      return { till, sale: await ready(till, 5) };
    };

    it('of whom the machine speaks again when it is asked to begin', async () => {
      const { till, sale } = await afterOneWhoPaid();
      // Given once, in reply to the request to begin. If the till took it for the result of its
      // own operation, the sale would be paid without any money inserted.
      tills.control.refuse('cash-machine/operation/sale', 200, before, 1);
      expect(paid((await charge(till, sale, 'cash-machine')).sale)).toEqual([]);
    });

    it('whom it still reports while the next one is to pay, and walks away', async () => {
      const { till, sale } = await afterOneWhoPaid();
      const charged = charge(till, sale, 'cash-machine');
      const machine = tills.control.cashMachine;
      await vi.waitFor(() => expect(machine.shown()['operation']).toMatchObject({ operation_id: 2 }));
      // Operation 2 is already running when the next two answers speak of operation 1 again. The
      // number of the operation is the one thing that tells the till that they are not about its
      // customer.
      tills.control.refuse('cash-machine/operation', 200, before, 2);
      machine.cancel(2, new Date());
      expect(paid((await charged).sale)).toEqual([]);
    });
  });

  it('is none when the machine says "cancelled" before it has paid it back', async () => {
    const { till, sale } = await openTill();
    const charged = charge(till, sale, 'cash-machine');
    await begun();
    // Only 5.00 of 12.50 is in when the operation is cancelled. The till must book neither the
    // part nor the whole, and the balance of 0 shows that the 5.00 went back.
    tills.control.insertCash(500);
    tills.control.cashMachine.cancel(1, new Date());
    expect(paid((await charged).sale)).toEqual([]);
    expect(tills.control.cashMachine.book.balance()).toBe(0);
  });

  it.each([
    ['the till', false],
    ['a till that was started anew', true],
  ])(
    'is waited for no more when nobody wants it: %s has it cancelled once the connection is back',
    async (_who, isAnew) => {
      const { till, sale } = await openTill();
      vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('no');
      const charged = charge(till, sale, 'cash-machine');
      await begun();
      tills.control.insertCash(500);
      // The connection breaks with 5.00 already in the machine. The operator says that nothing was
      // paid, but the machine knows nothing of this and goes on waiting.
      tills.control.silence('cash-machine/');
      expect(paid((await charged).sale)).toEqual([]);
      // The wish to cancel has to outlive the page: the first till is closed, and the new one
      // takes up the unfinished work from what was stored.
      if (isAnew) {
        till.close();
        (await tills.counter(unseen)).get(FinishWorksService).begin();
      }
      tills.control.restore();
      await vi.waitFor(() =>
        expect(tills.control.cashMachine.shown()['operation']).toMatchObject({ state: 5 }),
      );
      // The 5.00 was returned to the customer and not kept for a sale that nobody pays.
      expect(tills.control.cashMachine.book.balance()).toBe(0);
    },
  );

  it('is told of when it came after the operator had said that there was none', async () => {
    const { till, sale } = await openTill();
    vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('no');
    const charged = charge(till, sale, 'cash-machine');
    await begun();
    tills.control.silence('cash-machine/');
    expect(paid((await charged).sale)).toEqual([]);
    // The money goes in while the till can not hear it and after the sale was settled as unpaid.
    // Once the connection is back, the till has to tell of it.
    tills.control.insertCash(2000);
    tills.control.restore();
    await alert(till, 'A Máquina Terminou a Operação!');
  });

  it.each([
    ['leaves the sale', 'has done so by hand', true, []],
    ['stays on the sale', 'has not', false, [PRICE]],
  ])('%s when the machine can not give it back, and the operator %s', async (_what, _who, isGiven, left) => {
    const { till, sale } = await openTill();
    const charged = charge(till, sale, 'cash-machine');
    await begun();
    // 10.00, 2.00 and 0.50 make exactly 12.50, so the machine owes no change. It jams only after
    // the payment is complete.
    tills.control.insertCash(1000, 200, 50);
    const { sale: full } = await charged;
    tills.control.setCashMachine('jammed');
    const back = till.get(ChargesService).payBack(full, full.payments[0]!, 'cash-machine');
    await alert(till, 'Erro ao Devolver Pagamento');
    till.answer();
    await alert(till, 'Devolveu o Dinheiro à Mão?');
    // Two alerts follow each other: the first reports the failure, the second asks whether the
    // money was handed over. This answer alone decides whether the payment leaves the sale.
    till.answer(isGiven);
    expect([paid((await back).sale), (await back).sale.open_charge]).toEqual([left, null]);
  });

  it('is found after the page was loaded again while the customer inserted it', async () => {
    const { till, sale } = await openTill();
    const first = charge(till, sale, 'cash-machine');
    await begun();
    // The stored charge must carry the operation before the page is loaded again, because the new
    // page knows the machine's work only from there.
    await vi.waitFor(async () => expect((await stored(till, sale)).open_charge?.operation).toBeDefined());
    const after = await tills.counter(unseen);
    const settled = after.get(ChargesService).settle(await stored(after, sale));
    tills.control.insertCash(1000, 500);
    // The first page still runs, so two tills bring in the same payment. The sale must end up with
    // it once; 15.00 in and 2.50 back leave 1250 in the machine.
    await Promise.all([first, settled]);
    expect(paid(await stored(after, sale))).toEqual([PRICE]);
    expect(tills.control.cashMachine.book.balance()).toBe(1250);
  });

  it('is asked for, not taken again, when the browser has sent the request twice and the customer was quick', async () => {
    const { till, sale } = await openTill();
    // As the till can not tell by itself what became of the first request, the operator confirms
    // the payment.
    vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('yes');
    tills.control.repeatNext('cash-machine/operation/sale');
    // So long the till does not hear that the machine is at work.
    tills.control.delay('cash-machine/status', 1000);
    const charged = charge(till, sale, 'cash-machine');
    await begun();
    tills.control.insertCash(1000, 200, 50);
    expect(paid((await charged).sale)).toEqual([PRICE]);
    // The customer paid once. A second operation begun for the same sale and paid as well would
    // make it 2500.
    expect(tills.control.cashMachine.book.balance()).toBe(1250);
  });
});
