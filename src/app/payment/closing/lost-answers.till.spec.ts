/*
 * Plays through sales that were sent to the cloud service without an answer coming back, and what
 * the next attempt at closing them does. Typically a test sells a coffee, loses the answer, closes
 * again and answers the question whether the document exists. The simulator holds the documents,
 * papers and turnstile tickets that are then checked, so a sale that was issued twice would show
 * up there. Some tests only record the sale as sent, which stands for a request that never
 * arrived. Closing stops at each question, so its promise is kept aside, the alert answered, and
 * only then the promise awaited.
 */
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { aLine, aPayment } from '../../../testing/a-sale';
import { DocumentNature } from '../../core/enums/documents';
import type { AlertAnswer } from '../../core/overlays/alert-queue';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { SaleTableConsultsService } from '../../restaurant/table-consults/sale-table-consults.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { SaleService } from '../../sale/sale.service';
import { LastSaleService } from '../../sale/store/last-sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { newPayment } from '../payments.rules';
import { PaymentService } from '../payment.service';
import { Closing } from './closing';
import { EarlierDocumentService } from './earlier-document.service';
import { FinalizeService } from './finalize.service';

const tills = tillsBesideSimulator();
/**
 * The closed promise never settles, so nobody moves on from the finished dialog. Tests therefore
 * await the result of finalizeSale and not its seen, which would stay pending.
 */
const dialogs = {
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  isLocked: () => false,
};
const NO_PAPER = { print: false, options: {} };

/**
 * The network is reported as connected from the start. Tests about a missing connection replace
 * these spies after opening the till.
 */
async function openTill(place: 'counter' | 'reception' = 'counter'): Promise<Till> {
  const till = await tills[place]([{ provide: Dialogs, useValue: dialogs }]);
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  return till;
}

/**
 * Saves a sale with one line, 0.90 unless the line says otherwise. The details are spread last, so
 * details given in change would be lost: a different line belongs in the line argument.
 */
async function sell(till: Till, line: Partial<SaleDetail> = {}, change: Partial<PosSale> = {}) {
  const table = till.get(Settings).restZones[0]?.tables?.[0];
  const sale = await till.get(SaleService).newPosSale({ table, save: true });
  const details = [aLine({ code: 'CAFE', line_unit_value: 0.9, ...line })];
  return till.get(SaleService).changePosSale(sale!, (newest) => ({ ...newest, ...change, details }));
}

/**
 * A fresh Closing for each call keeps attempts apart. The payments of the sale are replaced by a
 * single one, of the exact total unless given says more.
 */
const close = (till: Till, sale: PosSale, { given = sale.total_amount, printing = NO_PAPER } = {}) =>
  till
    .get(FinalizeService)
    .finalizeSale(
      new Closing(),
      { ...sale, payments: [aPayment({ amount_received_currency: given })] },
      printing,
    );

/** Sent, and its answer lost. */
async function lose(
  till: Till,
  sale: PosSale,
  { when = 'after', ...how }: Parameters<typeof close>[2] & { when?: 'after' | 'late' } = {},
): Promise<PosSale> {
  // With 'after' the document has been made when its answer is dropped; with 'late' the cloud
  // service is still at work on it.
  tills.control.dropNextAnswer('sale/new', when);
  // Without an answer finalizeSale gives null, though a document may exist by now. That doubt is
  // what the next attempt has to settle.
  expect(await close(till, sale, how)).toBeNull();
  // He reads it: a notice less.
  await delay(1000);
  // The failure notice has to go, or it would still be the current alert when the next attempt
  // asks its question.
  till.answer();
  return sale;
}

/**
 * Documents without a guid are left out, so that tests can count and index those of their own
 * sales.
 */
const documents = () => tills.control.world.company('MARE')!.tables.documents.filter(({ guid }) => guid);
const papers = () => tills.control.station().papers().join();

/** Waits until he reads an alert of this title, and answers it. Gives its text. */
async function read(till: Till, title: string, answer: AlertAnswer = true): Promise<string> {
  // Alerts come up while closing is still running, so this polls for the title. Another title in
  // front lets the wait time out and fails the test.
  await vi.waitFor(() => expect(till.alert).toBe(title));
  const { text } = till.get(LoadersService).alerts.current()!;
  till.answer(answer);
  return text;
}
/**
 * The answer 'issued' takes the document, 'none' says that it isn't this one, and false gives up,
 * which ends the closing with null.
 */
const QUESTION = 'O Documento Pode Já Existir!';

describe('entrance tickets of a sale whose answer was lost', () => {
  const sellTicket = async () => {
    tills.control.change({ config: { use_tickets: true } });
    const { products } = tills.control.world.company('MARE')!.tables;
    // The product has to be a ticket before the sale is sent, since the tickets are read from the
    // document that this first attempt makes.
    products.find(({ code }) => code === 'CAFE')!.is_ticket = true;
    const till = await openTill();
    return { till, sale: await lose(till, await sell(till)) };
  };

  it('open the turnstiles and are printed once its document is found', async () => {
    const { till, sale } = await sellTicket();
    // Not awaited here: closing stands still until the question is answered below, so awaiting it
    // first would hang.
    const closed = close(till, sale);
    await read(till, QUESTION, 'issued');
    expect((await closed)?.sale.id).toBe(documents()[0]!.id);
    const [{ code }] = documents()[0]!.tickets as [{ code: string }];
    // Printing goes on after finalizeSale has given its sale, hence the wait.
    await vi.waitFor(() => expect(papers()).toContain(code));
    expect(tills.control.station().turnstiles.tickets).toEqual([{ code }]);
  });

  it('are those of its own document, where another till has sold the same', async () => {
    const { till, sale } = await sellTicket();
    const own = documents()[0]!;
    // A copy with the same contents and price, but with its own id, key and tickets: only the
    // operator can tell the two apart by the key.
    const others = { ...own, id: 9000, key: 'FR 2026A/9000', guid: '', tickets: [{ code: 'OTHERS' }] };
    tills.control.world.company('MARE')!.tables.documents.push(others);
    const closed = close(till, sale);
    // Says 'none' to the question until it names the right key, so the test doesn't depend on
    // which document is offered first.
    const answer = async (): Promise<boolean> => {
      await vi.waitFor(() => expect(till.alert).toBe(QUESTION));
      const isOwn = till.get(LoadersService).alerts.current()!.text.includes(own.key);
      till.answer(isOwn ? 'issued' : 'none');
      return isOwn || answer();
    };
    await answer();
    expect((await closed)?.sale.id).toBe(own.id);
    await vi.waitFor(() => expect(tills.control.station().turnstiles.tickets).toEqual(own.tickets));
  });

  it('are for the operator to print where only he has seen its document', async () => {
    const { till, sale } = await sellTicket();
    // The till can't look for the document itself, so an 'issued' rests on the operator's word
    // alone: there is no id to print by.
    tills.control.refuse('sales', 500);
    const closed = close(till, sale);
    await read(till, QUESTION, 'issued');
    expect(await read(till, 'Documento por Imprimir!')).toContain('Imprimir Tickets');
    // Without a reply from the cloud service the sale keeps its own total, 0.90.
    expect((await closed)?.sale.total_amount).toBe(0.9);
  });
});

it('finds the document of an article that was scanned: it names the product by its own code', async () => {
  const { products } = tills.control.world.company('MARE')!.tables;
  // The line is sold under its bar code while the document names CAFE. Comparing the bare codes
  // would miss the document and could issue a second one.
  products.find(({ code }) => code === 'CAFE')!.bar_code = '56000001';
  const till = await openTill();
  const closed = close(till, await lose(till, await sell(till, { code: '56000001' })));
  await read(till, QUESTION, 'issued');
  await closed;
  expect(documents()).toHaveLength(1);
});

it.each([
  ['a sale', {}],
  ['a reservation, which only the operator can find', { is_reservation: true }],
])('waits for a document that the cloud service is still at work on: %s', async (_what, change) => {
  const till = await openTill();
  const closed = close(till, await lose(till, await sell(till, {}, change), { when: 'late' }));
  await vi.waitFor(() => expect(till.alert).toBe(QUESTION));
  // One document is there by the time the question comes up, so the till has waited for the late
  // one before asking.
  expect(documents()).toHaveLength(1);
  till.answer('issued');
  await closed;
  expect(documents()).toHaveLength(1);
});

it('looks only once for a document that was asked for long ago', async () => {
  const till = await openTill();
  const sale = await sell(till);
  // Only noted as sent: no request has gone out, so there is no document to find.
  await till.get(EarlierDocumentService).rememberSent(sale);
  await delay(10_000);
  expect((await close(till, sale))?.sale.id).toBeTruthy();
  // After ten seconds a document still on its way is no longer expected, so one look is enough
  // before the sale is made anew.
  expect(tills.control.requests('sales')).toHaveLength(1);
});

describe('what the till can’t look for', () => {
  // For these kinds the question names the list in which the operator can look, and each row gives
  // the words that must appear in it.
  it.each<[string, Partial<PosSale>, string]>([
    ['an order', { document_nature: DocumentNature.purchase_order }, 'Funções -> Encomendas'],
    ['a guide', { document_nature: DocumentNature.transport_guide }, 'Funções -> Guias'],
    ['a work sheet', { document_nature: DocumentNature.work_sheet }, 'Folhas de Obra'],
    ['a reservation', { is_reservation: true }, 'Funções -> Reservas'],
  ])('is looked for by the operator in the list where it stands: %s', async (_what, change, list) => {
    const till = await openTill();
    const sale = await sell(till, {}, change);
    await till.get(SentSalesService).remember(sale);
    const closed = close(till, sale);
    expect(await read(till, QUESTION, false)).toContain(list);
    // Giving up on the question makes no document and ends the closing with null.
    expect(await closed).toBeNull();
  });

  it('is nothing to decide on without a connection: he can’t see the list either', async () => {
    const till = await openTill();
    const sale = await sell(till, {}, { document_nature: DocumentNature.purchase_order });
    await till.get(SentSalesService).remember(sale);
    vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(false);
    const closed = close(till, sale);
    await read(till, 'Sem Ligação à Internet!');
    // The record of having been sent must survive, or the next attempt would issue a document
    // without asking whether there is one already.
    expect([await closed, await till.get(SentSalesService).has(sale)]).toEqual([null, true]);
  });
});

it('says that the list can’t be seen now where the till sells on without a connection', async () => {
  tills.control.sellOffline();
  const till = await openTill('reception');
  const sale = await sell(till);
  await till.get(EarlierDocumentService).rememberSent(sale);
  // Cut only after the sale was noted as sent, so that the till knows of an earlier attempt but
  // can't look for its document.
  tills.control.cut();
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(false);
  const closed = close(till, sale);
  expect(await read(till, QUESTION, false)).toContain('não o pode ver agora');
  expect(await closed).toBeNull();
});

it('is paid in cash by "Pagar Dinheiro", though it was sent as paid by card: that has never arrived', async () => {
  const till = await openTill();
  const sale = await sell(till);
  const { posPaymentMethodCashId: cash, paymentMethods } = till.get(Settings);
  // Whichever method is not the cash one serves as the card.
  const card = paymentMethods.find(({ id }) => id !== cash)!;
  const sent = { ...sale, payments: [newPayment(card, sale.total_amount)] };
  await till.get(EarlierDocumentService).rememberSent(sent);
  expect(await till.get(PaymentService).finalizeQuickly(sale)).toMatchObject({ is: 'finalized' });
  // Matching a list of one also proves that no second document was made for the card payment.
  expect(documents()).toMatchObject([{ payments: [{ payment_method: cash }] }]);
});

it('takes the money of now from a customer who gave a large note the first time: nothing had arrived', async () => {
  const till = await openTill();
  const sale = await sell(till);
  // A note of 20 for a sale of 0.90 would give 19.10 of change. Since that attempt never arrived,
  // the quick payment counts exactly 0.90 and no change.
  const payments = [aPayment({ amount_received_currency: 20 })];
  await till.get(EarlierDocumentService).rememberSent({ ...sale, payments });
  expect(await till.get(PaymentService).finalizeQuickly(sale)).toMatchObject({
    sale: { total_amount_received: 0.9, amount_cash_change: 0 },
  });
});

it('is not taken for the bill that its table was shown, where only the operator has seen its document', async () => {
  const till = await openTill('reception');
  const open = await sell(till, {}, { salesman: 1 });
  // The table gets to see its bill first, and the sale that comes back from this is the one sent
  // and lost.
  const shown = till.get(SaleTableConsultsService).confirmEmitTableConsult(open, { skipConfirm: true });
  const sale = await lose(till, await shown);
  tills.control.refuse('sales', 500);
  const closed = close(till, sale);
  await read(till, QUESTION, 'issued');
  await (await closed)!.sale;
  // What follows the document runs on after finalizeSale has resolved. Without this pause the
  // check below could pass merely by being early.
  await delay(1000);
  // With no id from the cloud service and the key of the bill dropped, nothing may be kept as the
  // last sale: printing it again would bring out the bill.
  expect(await till.get(LastSaleService).getPosLastSale()).toBeNull();
});

it('shows the change of the money that is handed over now, not of the first note', async () => {
  const till = await openTill();
  // The first attempt was given 20, the second gets the default, the exact 0.90. The document
  // still knows the 20, yet the change shown must be 0.
  const sale = await lose(till, await sell(till), { given: 20 });
  const closed = close(till, sale);
  await read(till, QUESTION, 'issued');
  expect((await closed)?.sale).toMatchObject({ total_amount_received: 0.9, amount_cash_change: 0 });
  // A different amount of cash handed over is no reason for a warning, unlike the differences in
  // the next test.
  expect(till.alert).toBeUndefined();
});

// Each row changes the sale after its document was made, and gives a piece of the warning that
// must name the difference.
it.each<[string, Partial<PosSale>, string]>([
  ['for another tax number', { party_fiscal_number: '509442013' }, '509442013'],
  [
    'with another product of the same price',
    { details: [aLine({ code: 'GALAO', line_unit_value: 0.9 })] },
    'com outros artigos',
  ],
  [
    'by card',
    { payments: [aPayment({ payment_method: 2, _payment_method: 'Cartão', amount_received_currency: 0.9 })] },
    'em vez de <b>Cartão</b>',
  ],
])('says what its document lacks where it was wanted %s since', async (_how, change, said) => {
  const till = await openTill();
  const sale = await lose(till, await sell(till));
  const changed = await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, ...change }));
  // Calls the service directly, because close would put its own payment in place of the card.
  const closed = till.get(FinalizeService).finalizeSale(new Closing(), changed, NO_PAPER);
  await read(till, QUESTION, 'issued');
  expect(await read(till, 'Atenção!')).toContain(said);
  await closed;
});

describe('the paper of a sale whose answer was lost', () => {
  const sellWithPaper = async () => {
    const till = await openTill();
    // Real print data is needed here, as this first attempt has to record that paper was wanted.
    const printing = { print: true, options: till.get(SalePrintsService).getPrintData() };
    return { till, sale: await lose(till, await sell(till), { printing }) };
  };

  it('comes with its document, whichever key finds that', async () => {
    const { till, sale } = await sellWithPaper();
    // No print options are passed this time: the wish for paper was remembered when the sale was
    // first sent.
    const outcome = till.get(PaymentService).paySale(sale);
    await read(till, QUESTION, 'issued');
    await outcome;
    await vi.waitFor(() => expect(papers()).toContain(documents()[0]!.key));
  });

  it('is missed aloud when the cloud service can’t print it', async () => {
    const { till, sale } = await sellWithPaper();
    // Refused only now, since the id in this path exists once the first attempt has made the
    // document.
    tills.control.refuse(`sale/${documents()[0]!.id}/print`, 503);
    const outcome = till.get(PaymentService).paySale(sale);
    await read(till, QUESTION, 'issued');
    await outcome;
    await read(till, 'Erro ao Imprimir');
  });
});

it('is closed by nobody who may not close accounts', async () => {
  const till = await openTill();
  const sale = await lose(till, await sell(till));
  // Taken away before the second till opens, so the colleague starts without the right.
  tills.control.change({ withoutRights: ['pos_allow_close_accounts'] });
  const colleague = await openTill();
  // The colleague picks up the sale from the storage, as it is still open although its document
  // exists. Finding that document would close the account too, so the right is needed all the
  // same.
  const open = await colleague.get(SaleStorageService).getPosSale(sale);
  const outcome = colleague.get(PaymentService).paySale(open!);
  await read(colleague, 'Não Pode Fechar Contas!');
  expect(await outcome).toEqual({ is: 'cancelled' });
});
