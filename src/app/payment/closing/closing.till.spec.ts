/*
 * Runs whole tills against a simulated cloud, station and devices, closes sales through
 * `FinalizeService` or `PaymentService`, and then looks at the documents, requests and papers that
 * came of it. Much of it turns on a lost answer: the till has sent a sale and can't tell whether a
 * document exists, so a later attempt has to find out before it sends again or charges a card. An
 * alert holds the closing up until it is answered, which is why tests keep the promise, wait for
 * the alert, answer it and only then await the result. Changes to the simulated company mostly
 * come before a till is opened; where one comes later, the till has to notice it by itself.
 */
import type { Provider } from '@angular/core';
import { tillsBesideSimulator, type Till } from '../../../../simulator/tills/till.ts';
import { aKdsOrder, aLine, aPayment } from '../../../testing/a-sale';
import { pick, randomFrom } from '../../../testing/random-sale';
import { Cancelled } from '../../core/cancelled';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ErrorNetworkType } from '../../core/enums';
import type { AlertAnswer } from '../../core/overlays/alert-queue';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { UserRecordStore } from '../../core/session/user-record.store';
import { OfflineModeService } from '../../offline/offline-mode.service';
import { documentOf } from '../../offline/documents/sale-record.rules';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import { SaleService } from '../../sale/sale.service';
import { RememberedSales } from '../../sale/store/remembered-sales';
import { ClosedOrdersService } from '../../sale/store/closed-orders.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { delay } from '../../core/utils/browser';
import { findByField } from '../../core/utils/values.rules';
import { newPayment } from '../payments.rules';
import { BeforePaymentService } from '../before-payment.service';
import { PaymentService } from '../payment.service';
import { DocumentNature } from '../../core/enums/documents';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { Closing } from './closing';
import { UNANSWERED } from './failure-texts.rules';
import { FinalizeService } from './finalize.service';

/**
 * One simulator serves all the tests here, and `tills.control` acts on the world that the tills
 * share, not on a single till. Tests that expect an exact number of documents rely on starting
 * with none of their own.
 */
const tills = tillsBesideSimulator();
/**
 * Takes the place of real dialogs. `closed` never settles, so whatever waits for a dialog to end
 * stays waiting; a test that needs a choice has to mock the service that asks for it.
 */
const dialogs = {
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  isLocked: () => false,
};

/**
 * The counter and the esplanade sell for the same company, the one whose documents `sold` reads.
 * The reception and the terrace belong to another, so tests there go by the outcome or by the
 * offline records instead.
 */
const places = {
  counter: tills.counter,
  reception: tills.reception,
  terrace: tills.terrace,
  /** The café's other till. */
  esplanade: (providers?: Provider[]) => tills.open({ company: 'MARE', till: 'CX2', providers }),
};

/**
 * `call` keeps `tills` as `this` for the methods that were taken off it above.
 */
async function openTill(place: keyof typeof places = 'counter'): Promise<Till> {
  const till = await places[place].call(tills, [{ provide: Dialogs, useValue: dialogs }]);
  // Both readings say that there is a connection, whatever the machine running the tests has. A
  // test about an outage spies once more on the same till and so replaces the value for that till
  // alone.
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  return till;
}

/**
 * Gives a stored, unpaid sale of one line at 0.90. `place` chooses a table of the first zone, so
 * sales that are open side by side where tables are billed need different places; without zones
 * the table stays undefined.
 */
async function coffee(till: Till, place = 0, code = 'CAFE'): Promise<PosSale> {
  // Where tables are billed, a sale is one of a table.
  const table = till.get(Settings).restZones[0]?.tables?.[place];
  const sale = await till.get(SaleService).newPosSale({ table, save: true });
  const details = [aLine({ code, line_unit_value: 0.9 })];
  // What comes back carries the total of the new line, which `inCash` then pays. The sale from
  // before this change would not do.
  return till.get(SaleService).changePosSale(sale!, (newest) => ({ ...newest, details }));
}

/**
 * Pays exactly the total on a copy. The sale that the test holds stays without payments, so
 * payments found on it later must have come from elsewhere.
 */
const inCash = (sale: PosSale): PosSale => ({
  ...sale,
  payments: [aPayment({ amount_received_currency: sale.total_amount })],
});
/**
 * Each call has a `Closing` of its own, so its guard never stops a second attempt in these tests.
 * What keeps a sale from getting two documents must come from what was stored when it was sent.
 */
const close = (till: Till, sale: PosSale) =>
  till.get(FinalizeService).finalizeSale(new Closing(), inCash(sale), { print: false, options: {} });

it('sends nothing without the internet: nobody could tell whether there is a document', async () => {
  const till = await openTill();
  const sale = await coffee(till);
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(false);
  const closed = close(till, sale);
  await vi.waitFor(() => expect(till.alert).toBe('Sem Ligação à Internet!'));
  till.answer(false);
  // The array is filled from left to right: the requests are read only after the closing has
  // ended.
  expect([await closed, tills.control.requests('sale/new')]).toEqual([null, []]);
});

it('counts a sale as closed once it has its document, though the storage has just filled up', async () => {
  const till = await openTill();
  const sale = await coffee(till);
  // Half a second between request and answer leaves time to let the storage fail after the sale
  // has gone out, but before its document is known.
  tills.control.delay('sale/new', 500, 1);
  const closed = close(till, sale);
  await vi.waitFor(() => expect(tills.control.requests('sale/new')).toHaveLength(1));
  // Set on the prototype, it reaches whichever instance the till uses, and would outlast this test
  // if it weren't restored at the end.
  const full = vi.spyOn(RememberedSales.prototype, 'add');
  full.mockRejectedValue(new DOMException('', 'QuotaExceededError'));
  expect((await closed)?.sale.id).toBeGreaterThan(0);
  expect(till.alert).toBeUndefined();
  full.mockRestore();
});

/**
 * Reads the cloud afresh at each call, so a list taken before a closing doesn't grow with it.
 */
const sold = () => tills.control.world.company('MARE')!.tables.documents.filter(({ guid }) => guid);

/** What the operator says when he is asked whether the sale has its document. Gives what he has read. */
async function whenAsked(till: Till, answer: AlertAnswer): Promise<string> {
  await vi.waitFor(() => expect(till.alert).toBe('O Documento Pode Já Existir!'));
  // Has to be read before the answer, after which this alert is no longer the current one.
  const { text } = till.get(LoadersService).alerts.current()!;
  till.answer(answer);
  return text;
}

/** A coffee that was sent, and whose answer was lost. */
async function sentCoffee(till: Till, when: 'before' | 'after' = 'after'): Promise<PosSale> {
  const sale = await coffee(till);
  // With `before` the request never reaches the cloud and there is no document; with `after` the
  // document is made and only the reply is lost. The till sees the same in both cases, hence null
  // either way.
  tills.control.dropNextAnswer('sale/new', when);
  expect(await close(till, sale)).toBeNull();
  // He reads it: a notice less.
  await delay(1000);
  till.answer();
  return sale;
}

/** A second one was added since. */
async function lostAnswer(till: Till): Promise<PosSale> {
  const sale = await sentCoffee(till);
  // The document stands at 0.90, while the open sale now comes to 0.90 + 1.20 = 2.10.
  const details = [...sale.details, aLine({ code: 'GALAO', line_unit_value: 1.2 })];
  return till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, details }));
}

// The operator is asked only where a document could be that of the lost sale, or where the list
// can't be consulted. Each needless question is a chance to answer wrongly, so several tests check
// that none comes.
describe('a sale whose answer was lost', () => {
  it('is sent again without a question when it had never arrived, whatever this till has sold since', async () => {
    const till = await openTill();
    const sale = await sentCoffee(till, 'before');
    // Same product, same price, sold later at the same till: the till can tell that this document
    // belongs to another sale of its own.
    await close(till, await coffee(till));
    expect((await close(till, sale))?.sale.id).toBeGreaterThan(0);
    expect([till.alert, sold().length]).toEqual([undefined, 2]);
  });

  it('is sent again without a question when others have only sold something else for the same price', async () => {
    const [till, colleague] = [await openTill(), await openTill('esplanade')];
    const sale = await sentCoffee(till, 'before');
    // Only the total of 0.90 agrees here; the product is another, which is enough to rule the
    // document out.
    await close(colleague, await coffee(colleague, 0, 'GALAO'));
    expect((await close(till, sale))?.sale.id).toBeGreaterThan(0);
    expect([till.alert, sold().length]).toEqual([undefined, 2]);
  });

  it('is sent again without a question about what others sold before this till’s last sale', async () => {
    const [till, colleague] = [await openTill(), await openTill('esplanade')];
    await close(colleague, await coffee(colleague));
    // A minute sets the colleague's document clearly before this till's own next sale. The lost
    // one was sent after that, so the older document can't be its own, though product and price
    // are the same.
    await delay(60_000);
    await close(till, await coffee(till));
    expect((await close(till, await sentCoffee(till, 'before')))?.sale.id).toBeGreaterThan(0);
    expect(till.alert).toBeUndefined();
  });

  it('is closed by a colleague without a question about the guests who paid for just the same before', async () => {
    const [till, colleague] = [await openTill('reception'), await openTill('terrace')];
    for (const _guest of [1, 2]) {
      await close(till, await coffee(till));
      await delay(2000);
    }
    const { guid } = await sentCoffee(till, 'before');
    // The colleague gets the sale from the shared store, together with what is known there of its
    // having been sent.
    const shared = await colleague.get(SaleStorageService).getPosSale(guid);
    expect(await colleague.get(PaymentService).paySale(shared!)).toMatchObject({ is: 'finalized' });
    expect(colleague.alert).toBeUndefined();
  });

  it('is closed as it was paid, when it had never arrived and is still the same', async () => {
    const till = await openTill();
    // `sentCoffee` gives the sale without payments, so the 0.90 in the outcome can only come from
    // what was kept when it was sent.
    const outcome = await till.get(PaymentService).paySale(await sentCoffee(till, 'before'));
    expect(outcome).toMatchObject({
      is: 'finalized',
      sale: { payments: [{ amount_received_currency: 0.9 }] },
    });
    expect(sold()).toHaveLength(1);
  });

  it('is closed with the document that it has: the operator reads which, and gets its paper', async () => {
    const till = await openTill();
    const sale = await sentCoffee(till);
    const [document] = sold();
    const print = { print: true, options: till.get(SalePrintsService).getPrintData() };
    const closed = till.get(FinalizeService).finalizeSale(new Closing(), inCash(sale), print);
    expect(await whenAsked(till, 'issued')).toContain(document!.key);
    expect((await closed)?.sale).toMatchObject({ id: document!.id, total_amount: 0.9 });
    // Closing doesn't wait for paper, so the print may arrive after the result. This document was
    // found, not newly made, and what to print has to be asked for first.
    await vi.waitFor(() => expect(tills.control.station().papers().join()).toContain(document!.key));
    expect(sold()).toHaveLength(1);
  });

  it('finds its document also on the list’s second page', async () => {
    const till = await openTill();
    const sale = await sentCoffee(till);
    const [document] = sold();
    // A hundred documents with a later time and another total push the right one off the first
    // page. Their ids start at 9000 so that none is taken for it.
    const later = { ...document!, guid: '', total: 5, time: '23:59:59' };
    const others = Array.from({ length: 100 }, (_, index) => ({ ...later, id: 9000 + index }));
    tills.control.world.company('MARE')!.tables.documents.push(...others);
    const closed = close(till, sale);
    expect(await whenAsked(till, 'issued')).toContain(document!.key);
    expect((await closed)?.sale.id).toBe(document!.id);
  });

  it('is sent as it stands now, when the one that looks like it was sold at another till', async () => {
    const [till, colleague] = [await openTill(), await openTill('esplanade')];
    const sale = await sentCoffee(till, 'before');
    await close(colleague, await coffee(colleague));
    // Brings the sale to 0.90 + 1.50 = 2.40, which tells it from the colleague's coffee in the
    // check below.
    const details = [...sale.details, aLine({ code: 'GALAO', line_unit_value: 1.5 })];
    const changed = await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, details }));
    const closed = close(till, changed);
    await whenAsked(till, 'none');
    await closed;
    // The 0.90 is the colleague's. The sale goes out with both lines, not as it was at the first
    // attempt.
    expect(sold().map(({ total }) => total)).toEqual([0.9, 2.4]);
  });

  it('is asked about where the list may not be seen', async () => {
    tills.control.change({ record: { permissions: {} } });
    const till = await openTill();
    const closed = close(till, await sentCoffee(till));
    // `false` is neither `issued` nor `none`: nothing is decided, so nothing is sent and the
    // closing ends with null.
    expect(await whenAsked(till, false)).toContain('Não é possível verificar aqui');
    expect([await closed, tills.control.requests('sales')]).toEqual([null, []]);
  });

  it('is kept as it is without a connection: there is nothing to decide yet', async () => {
    const till = await openTill();
    const sale = await sentCoffee(till);
    // Cut only now, as the first attempt needed the connection to make its document.
    tills.control.cut();
    vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(false);
    const closed = close(till, sale);
    await vi.waitFor(() => expect(till.alert).toBe('Sem Ligação à Internet!'));
    till.answer();
    // The note that it was sent has to outlive the failed attempt. Without it, the next one would
    // send the sale again without looking for its document.
    expect([await closed, await till.get(SentSalesService).has(sale)]).toEqual([null, true]);
  });
});

it('makes one document of each random sale over a bad connection, at two tills that sell the same', async () => {
  // A fixed seed gives the same sequence of draws in each run.
  const random = randomFrom(1);
  // Goes by the sale's guid, which is what a look at the right paper would tell a careful
  // operator.
  const hasDocument = ({ guid }: PosSale) => sold().some((document) => document.guid === guid);
  const sell = async (till: Till) => {
    for (let sales = 0; sales < 15; sales++) {
      const sale = await coffee(till);
      // Whoever is asked has looked at the papers.
      const answers = setInterval(() => {
        // Every other alert gets the plain answer, and so does a moment without one.
        if (till.alert !== 'O Documento Pode Já Existir!') return till.answer();
        till.answer(hasDocument(sale) ? 'issued' : 'none');
      }, 3000);
      for (let closed = null; !closed;) {
        // About half of the attempts lose an answer, before or after the document is made. The
        // loss is set for the request, not for a till, so with both selling at once it may strike
        // the other one.
        if (random() < 0.5) tills.control.dropNextAnswer('sale/new', pick(random, ['before', 'after']));
        closed = await close(till, sale);
      }
      // Left running, it would go on answering for this sale while the next one is being asked
      // about.
      clearInterval(answers);
    }
  };
  await Promise.all([openTill(), openTill('esplanade')].map((till) => till.then(sell)));
  // Two tills with 15 sales each make 30. Distinct guids show that no sale went without a
  // document; the plain count below shows that none got two, as a duplicate would give 30 guids
  // but 31 documents.
  expect(new Set(sold().map(({ guid }) => guid)).size).toBe(30);
  expect(sold()).toHaveLength(30);
});

it('forgets a reply that names no document: what is corrected since is sent as it is', async () => {
  const till = await openTill();
  const sale = await coffee(till);
  // A success by its status and by its flag, yet with nothing to identify a document. It counts as
  // a failure that left none behind.
  tills.control.refuse('sale/new', 200, { is_status_finalized: true }, 1);
  expect(await close(till, sale)).toBeNull();
  expect(till.alert).toBe('Erro ao Finalizar Venda');
  till.answer();
  const details = [...sale.details, aLine({ code: 'GALAO', line_unit_value: 1.4 })];
  const corrected = await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, details }));
  await close(till, corrected);
  // 0.90 + 1.40 = 2.30: the corrected sale, not the one sent first.
  expect(sold().map(({ total }) => total)).toEqual([2.3]);
  // There is nothing to look for.
  expect(tills.control.requests('sales')).toEqual([]);
});

it.each([
  { is_status_finalized: true, document_id: 5, instance: { document_key: 'FR 2025/5' } },
  { is_finalized: true, id: 5 },
])(
  'looks for the document before it is made again, when the reply names its fields otherwise: %o',
  async (reply) => {
    const till = await openTill();
    vi.spyOn(till.get(NetworkService), 'isNetworkConnected', 'get').mockReturnValue(true);
    const sale = await coffee(till);
    tills.control.refuse('sale/new', 200, reply, 1);
    // Such a reply hints at a document without giving it in the expected form, so the till treats
    // it like a lost answer and not like a refusal.
    expect([await close(till, sale), till.alert]).toEqual([null, UNANSWERED.title]);
    till.answer();
    // The simulator made no document for that reply; the search finds none, and the sale is sent
    // after all.
    expect(await close(till, sale)).not.toBeNull();
    expect(tills.control.requests('sales')).not.toEqual([]);
  },
);

// Without a total in the reply the till's own 0.90 stands; with one, the cloud's 0.91 wins over
// it.
it.each([
  [{}, 0.9],
  [{ total_amount_currency: 0.91, _total_amount_currency: '0,91 €' }, 0.91],
])('needs no total in the reply, and believes the one that it has: %o', async (total, total_amount) => {
  const till = await openTill();
  tills.control.refuse('sale/new', 200, { id: 5, is_status_finalized: true, ...total }, 1);
  expect((await close(till, await coffee(till)))?.sale).toMatchObject({ id: 5, total_amount });
});

it('charges no card for what has its document, made as it was sent; what was added since stays open', async () => {
  tills.control.equip('card-terminal');
  const till = await openTill();
  const sale = await lostAnswer(till);
  // Both lines have been sent to the kitchen, the coffee as 0000 and the added one as 0001, so
  // that the orders can be followed to whichever sale they end up in.
  const details = sale.details.map((line, index) =>
    withIdentity({ ...line, order: true, order_number: `000${index}` }),
  );
  const orders_kds = details.map(aKdsOrder);
  await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, details, orders_kds }));
  // The copy handed over is older than the stored sale, which has the kitchen orders by now.
  const outcome = till.get(PaymentService).paySale(sale);
  await whenAsked(till, 'issued');
  expect(await outcome).toMatchObject({
    is: 'finalized',
    sale: { payments: [{ amount_received_currency: 0.9 }] },
  });
  // The payment of 0.90 is the one that was sent; charging 2.10, or the card at all, would take
  // money twice.
  expect(tills.control.agentCalls('ingenico/')).toEqual([]);
  const open = () => till.get(SaleStorageService).getPosSales();
  // Shown with both sales, a dish would be cooked twice; with the other one, it could not be taken back.
  const rest = { details: [{ code: 'GALAO' }], orders_kds: [{ number: '0001' }] };
  // What is left is stored after the document is known, so it may take a moment to show.
  await vi.waitFor(async () => expect(await open()).toMatchObject([rest]));
  const closed = () => till.get(ClosedOrdersService).all();
  await vi.waitFor(async () => expect(await closed()).toMatchObject([{ orders_kds: [{ number: '0000' }] }]));
});

it('makes no second document offline of a sale that another station left behind, and that was sent since', async () => {
  tills.control.sellOffline();
  const till = await openTill('terrace');
  const sale = await coffee(till);
  const mode = till.get(OfflineModeService);
  // Plants the note that another station would have left, with the number of an offline attempt on
  // it.
  await till.get(SentSalesService).remember({ ...inCash(sale), offline_guid: 'left-behind' });
  await mode.turnOff();
  tills.control.dropNextAnswer('sale/new');
  expect(await close(till, sale)).toBeNull();
  till.answer();
  // Offline documents are possible again, but the online attempt in between may have succeeded:
  // the question has to come before a record is written.
  await mode.turnOn();
  const closed = close(till, sale);
  await whenAsked(till, 'issued');
  expect((await closed)?.sale.id).toBeGreaterThan(0);
  expect(tills.control.station().offlineSales.records).toEqual([]);
});

it('keeps a sale that may have its document, though its lines were deleted one by one', async () => {
  const till = await openTill();
  const sale = await lostAnswer(till);
  const emptied = await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, details: [] }));
  // An empty sale could normally be dropped. This one may have a document of 0.90, and dropping it
  // would lose the only trace of that.
  expect(await till.get(SaleService).clearEmptyActiveSale(emptied)).toBe(false);
  const outcome = till.get(PaymentService).paySale(emptied);
  await whenAsked(till, 'issued');
  expect(await outcome).toMatchObject({ is: 'finalized', sale: { total_amount: 0.9 } });
});

it('has a table paid only after the part of it that has its document', async () => {
  const till = await openTill('reception');
  const table = await coffee(till);
  const empty = till.get(SaleRestService).newSalePartial(table);
  // The part holds the same lines as the table but is a sale of its own, with its own guid.
  const part = await till.get(SaleService).setPosSale({ ...empty, details: table.details });
  tills.control.dropNextAnswer('sale/new');
  expect(await close(till, part)).toBeNull();
  await delay(1000);
  till.answer();
  const outcome = till.get(PaymentService).paySale(table);
  // He would take what follows for the whole table.
  await vi.waitFor(() => expect(till.alert).toBe('Falta Terminar um Pagamento Parcial!'));
  till.answer();
  await whenAsked(till, 'issued');
  // The outcome names the part: the table itself is still to be paid.
  expect(await outcome).toMatchObject({ is: 'finalized', sale: { guid: part.guid } });
});

it('charges no card at another till for a sale that has its document', async () => {
  tills.control.equip('card-terminal', true, 'FAROIS');
  const [till, colleague] = [await openTill('reception'), await openTill('terrace')];
  const sale = await sentCoffee(till);
  // The second till never sent this sale. It learns from the store alone that there may be a
  // document, and has to ask before it turns to the card terminal.
  const shared = await colleague.get(SaleStorageService).getPosSale(sale.guid);
  const outcome = colleague.get(PaymentService).paySale(shared!);
  await whenAsked(colleague, 'issued');
  expect(await outcome).toMatchObject({
    is: 'finalized',
    sale: { payments: [{ amount_received_currency: 0.9 }] },
  });
  expect(tills.control.agentCalls('ingenico/')).toEqual([]);
});

it.each([
  ['asks for', true, 1],
  ['does without', false, 0],
])('%s a salesman where the company wants one in each document: %s', async (_what, isWanted, questions) => {
  tills.control.change({ config: { ask_salesman_in_pos: isWanted } });
  const till = await openTill();
  // Stands for the operator choosing salesman 2; the number of calls tells whether he was asked.
  const choose = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue(2);
  const sale = await till.get(BeforePaymentService).prepare({ ...(await coffee(till)), salesman: null });
  expect(choose).toHaveBeenCalledTimes(questions);
  expect(sale.salesman).toBe(isWanted ? 2 : null);
});

it.each([
  ['who sold it first', false],
  ['who has it paid, where the company wants that', true],
])('is the sale of %s', async (_whose, isUpdated) => {
  const config = { pos_use_salesman_authentication: true, pos_update_salesman_on_finalize: isUpdated };
  tills.control.change({ config });
  const till = await openTill();
  const [first, second] = till.get(Settings).salesmen.map(({ value }) => value);
  // The second salesman is at the till while the sale still names the first, so the result shows
  // which of them counts.
  till.get(ActiveSalesmanService).setActiveSalesman(second!);
  const sale = { ...(await coffee(till)), salesman: first };
  const { salesman } = await till.get(BeforePaymentService).prepare(sale);
  expect(salesman).toBe(isUpdated ? second : first);
});

it.each([
  [
    'an order of nobody in particular',
    { document_nature: DocumentNature.purchase_order },
    {},
    'Não pode finalizar documento com Consumidor Final!',
  ],
  ['whoever may not close accounts', {}, { permissions: {} }, 'Não Pode Fechar Contas!'],
])('lets %s not get as far as the payment', async (_who, change, record, refusal) => {
  tills.control.change({ record });
  const till = await openTill();
  const prepared = till.get(BeforePaymentService).prepare({ ...(await coffee(till)), ...change });
  // The expectation is attached before the alert is answered, so that the rejection already has
  // someone waiting for it.
  const refused = expect(prepared).rejects.toBeInstanceOf(Cancelled);
  await vi.waitFor(() => expect(till.alert).toBe(refusal));
  till.answer(false);
  await refused;
});

it('says why the cloud service broke down over a sale, which may have its document all the same', async () => {
  const till = await openTill();
  const sale = await coffee(till);
  tills.control.refuse('sale/new', 503, { errors: 'Em manutenção.' }, 1);
  expect(await close(till, sale)).toBeNull();
  // The operator needs both: the service's own reason, and the warning that a document may exist
  // in spite of it.
  expect(till.get(LoadersService).alerts.current()?.text).toMatch(/Em manutenção.*pode já ter sido emitido/);
  expect(await till.get(SentSalesService).has(sale)).toBe(true);
});

it.each([400, 500])(
  'makes an invoice-receipt of a total too high for its document (%i), with the payment that no store knows',
  async (status) => {
    // Even with status 500 this error code is a clear refusal, so it isn't treated as a lost
    // answer. The refusal holds for one request, and the second, sent after the operator agrees,
    // goes through.
    const till = await openTill();
    const limit = { errors: { error_code: 'total_amount_exceeded', non_field_errors: ['Limite'] } };
    tills.control.refuse('sale/new', status, limit, 1);
    const closed = close(till, await coffee(till));
    await vi.waitFor(() => expect(till.alert).toMatch(/^Valor Máximo/));
    till.answer();
    expect(await closed).toMatchObject({ sale: { payments: [{ amount_received_currency: 0.9 }] } });
  },
);

it('prints the receipt of what the cash machine was paid at the printer beside it', async () => {
  tills.control.equip('cash-machine');
  const printer = { terminal__alice_printer: 'Máquina', terminal__alice_printer_address: 'COM7' };
  tills.control.change({ record: { ...printer, terminal__use_alice_printer: true } });
  const till = await openTill();
  const sale = await coffee(till);
  const method = findByField(till.get(Settings).paymentMethods, 'fintech_code', 'alice')!;
  const paid = { ...sale, payments: [newPayment(method, sale.total_amount)] };
  const options = till.get(SalePrintsService).getPrintData();
  await till.get(FinalizeService).finalizeSale(new Closing(), paid, { print: true, options });
  const { printers } = tills.control.station().devices;
  await vi.waitFor(() => expect(printers.get('Máquina')?.papers).toHaveLength(1));
});

it('sends nothing that could not be written down first: another till would charge for it again', async () => {
  const till = await openTill();
  const sale = await coffee(till);
  // The note is written before the sale is sent. If that fails, nothing may go out, as no other
  // till could know of the attempt.
  vi.spyOn(till.get(SentSalesService), 'remember').mockRejectedValue(new Cancelled());
  expect(await close(till, sale)).toBeNull();
  expect(tills.control.requests('sale/new')).toEqual([]);
});

it('makes no document offline that would give the money of a card back as cash', async () => {
  tills.control.equip('card-terminal', true, 'FAROIS');
  tills.control.sellOffline();
  const till = await openTill('reception');
  const card = findByField(till.get(Settings).paymentMethods, 'fintech_code', 'tpa_ingenico')!;
  // A card payment of 1.00 for a sale of 0.90: the 0.10 too much would have to be given back in
  // cash.
  const paid = { ...(await coffee(till)), payments: [newPayment(card, 1)] };
  const closed = till.get(FinalizeService).finalizeSale(new Closing(), paid, { print: false, options: {} });
  await vi.waitFor(() => expect(till.alert).toBe('O Pagamento é Maior do que o Total!'));
  till.answer();
  expect(await closed).toBeNull();
  expect(tills.control.station().offlineSales.records).toEqual([]);
});

it('has only the sale wait whose clock stands before the last document; with a line, it is closed online', async () => {
  tills.control.sellOffline();
  const till = await openTill('reception');
  const isOnline = vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(false);
  const { offlineSales } = tills.control.station();
  await close(till, await coffee(till));
  // The first document now lies ahead of the station's clock, and a later one may not carry an
  // earlier time.
  tills.control.setAgentClock(-1);

  const sale = await coffee(till, 1);
  const refused = close(till, sale);
  await vi.waitFor(() => expect(till.alert).toBe('Erro ao Finalizar Venda'));
  expect(till.get(LoadersService).alerts.current()?.text).toContain('Hora do documento inválida');
  till.answer();
  expect(await refused).toBeNull();
  tills.control.setAgentClock(0);
  await close(till, sale);
  // The first sale and the one that was refused: with the clock right again, the same sale gets
  // its document.
  expect(offlineSales.records).toHaveLength(2);

  tills.control.setAgentClock(-1);
  // The clock is wrong once more, but now there is a line: the sale gets its id from the cloud and
  // the offline records stay at two.
  isOnline.mockResolvedValue(true);
  const closed = await close(till, await coffee(till, 2));
  expect(closed?.sale.id).toBeGreaterThan(0);
  expect([offlineSales.records.length, till.alert]).toEqual([2, undefined]);
  expect(await till.get(OfflineModeService).canUseOfflineSale()).toBe(true);
});

it('goes on paying where another computer has begun the new day, with what holds since then', async () => {
  const till = await openTill();
  const sale = await coffee(till);
  till.get(UserRecordStore).merge({ app_session__session_date: '2025-03-14' });
  // Changed after the till was opened, so `posUseTips` can only be true below if the settings have
  // been read anew while paying.
  tills.control.change({ config: { pos_use_tips: true } });
  // Skips the questions before the payment and hands the sale on as already paid in cash.
  vi.spyOn(till.get(BeforePaymentService), 'prepare').mockImplementation(async (prepared) =>
    inCash(prepared),
  );
  const outcome = await till.get(PaymentService).finalizeQuickly(sale);
  expect([outcome.is, till.get(Settings).posUseTips]).toEqual(['finalized', true]);
});

describe('a day that another station has closed a moment ago', () => {
  const openOffline = async () => {
    tills.control.sellOffline();
    const till = await openTill('terrace');
    return { till, sale: await coffee(till) };
  };
  // Closes the sessions in the cloud only; the till isn't told and still believes its day to be
  // open.
  const closeDay = () =>
    tills.control.world.company('FAROIS')!.sessions.forEach((session) => (session.isOpen = false));
  const documents = () => tills.control.station().offlineSales.records;

  it('gets no more documents that are made offline, while there is a connection to ask over, be it slow', async () => {
    const { till, sale } = await openOffline();
    const told = vi.spyOn(till.get(LoadersService), 'showErrorNetworkModal').mockResolvedValue();
    closeDay();
    // Slow, but still answered in time: the till has to wait for it instead of going by its clock.
    tills.control.delay('info', 500);
    expect(await close(till, sale)).toBeNull();
    expect([documents(), told.mock.lastCall]).toEqual([[], [ErrorNetworkType.denied, true]]);
  });

  it('goes by the clock where nobody answers', async () => {
    const { till, sale } = await openOffline();
    closeDay();
    // The day is closed here too, but without an answer the till can't know it, and selling goes
    // on offline.
    tills.control.silence('info');
    expect((await close(till, sale))?.sale.doc_key).toBeTruthy();
  });

  it('keeps nobody waiting for a poor line but the first who pays', async () => {
    const { till, sale } = await openOffline();
    tills.control.delay('info', 7000);
    const secondsFor = async (sold: PosSale) => {
      const begunAt = Date.now();
      await close(till, sold);
      return Math.floor((Date.now() - begunAt) / 1000);
    };
    const first = await secondsFor(sale);
    await delay(60_000);
    // The answer would take 7 seconds. The first sale stops waiting after 5, and the next, a
    // minute later, after 1: the poor line is remembered between sales.
    expect([first, await secondsFor(await coffee(till, 1))]).toEqual([5, 1]);
  });

  it('books in the till’s new session, where that was begun since', async () => {
    const { till, sale } = await openOffline();
    const { sessions } = tills.control.world.company('FAROIS')!;
    const former = sessions.find(({ id }) => id === till.get(Settings).appSessionId)!;
    closeDay();
    // A copy of the till's own session under a new id, so that everything but the number matches.
    // The document must carry 999, not the id that the till had when it was opened.
    sessions.push({ ...former, id: 999, isOpen: true });
    await close(till, sale);
    expect(documents().map((record) => documentOf(record).session_id)).toEqual([999]);
  });
});
