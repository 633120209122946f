/*
 * Tests what becomes of a sale when a till leaves it: cancelled, paid, exchanged for another,
 * given up for the tables or cut off by a restart. The tills run beside a simulator with the
 * providers of a real page, but without its component, so the tests start the opening themselves.
 * They then call the services that the keys call, and read the outcome from OpenSale,
 * SalePageState, the storage and the alert. For failures and races a spy takes the place of a
 * single method.
 */
import type { Provider } from '@angular/core';
import { SelectorsService } from '../components/pickers/selectors.service';
import { PosBillingSystem, SaleAction } from '../core/enums';
import { KeyRouter } from '../core/keys/key-router.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PaymentService } from '../payment/payment.service';
import { LibraryService } from '../sale/library/library.service';
import { SaleService } from '../sale/sale.service';
import { SaleAlertsService } from '../sale/store/sale-alerts.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { AddProductService } from '../sale-view/adding/add-product.service';
import { OpenSale } from '../sale-view/open-sale/open-sale';
import { SalePageState } from './opening/sale-page-state';
import { ActiveSalesmanService } from '../salesman/active-salesman.service';
import { SalePageActionsService } from './actions/sale-page-actions.service';
import { salePage } from './layouts/sale-page';
import { SaleLeavingService } from './opening/sale-leaving.service';
import { SaleOpeningService } from './opening/sale-opening.service';
import { Settings } from '../core/session/settings';
import { delay } from '../core/utils/browser';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
/**
 * Makes a new list of providers at each call. The type of the layout is read off salePage, so the
 * two can not drift apart.
 */
const page = (layout: Parameters<typeof salePage>[0] = 'normal') => salePage(layout) as Provider[];
/** He learns the trade. */
const TIAGO = 4;

beforeEach(() => {
  for (const company of ['MARE', 'FAROIS'])
    tills.control.change({ company, config: { app_ask_session_till_open_value: false } });
});

const touch = (till: Till, code: string) =>
  till
    .get(AddProductService)
    .onTouchProductClick({ code, product: till.get(LibraryService).getProductLibrary(code) });
/**
 * The codes in the order of the lines, or undefined, not an empty list, while no sale is open.
 */
const sold = (till: Till) =>
  till
    .get(OpenSale)
    .sale()
    ?.details.map(({ code }) => code);

/**
 * Makes the first salesman of the settings active before the opening begins. At least one must be
 * there.
 */
async function start(till: Till): Promise<void> {
  till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
  await till.get(SaleOpeningService).start();
}
/**
 * Makes, saves and acquires the sale of table 3 but does not show it on the page; that takes
 * gotoSale.
 */
const openTable = (till: Till) =>
  till
    .get(SaleService)
    .newPosSale({ table: till.get(Settings).getRestTable('3'), save: true, acquire: true });

async function waiterAtTable(): Promise<Till> {
  const till = await tills.terrace(page());
  await start(till);
  await till.get(SaleOpeningService).gotoSale((await openTable(till))!);
  return till;
}

it('sells into the next sale what is touched while the cancelled one is being deleted', async () => {
  const till = await tills.counter(page());
  await till.get(SaleOpeningService).start();
  await touch(till, 'CAFE');
  const storage = till.get(SaleStorageService);
  const remove = storage.removePosSale.bind(storage);
  // Holds back the first removal by 100 ms and then does the real one through the method bound
  // above. This makes a gap in which the page has let go of the sale while the storage still has
  // it.
  vi.spyOn(storage, 'removePosSale').mockImplementationOnce(async (...sale) => {
    await delay(100);
    return remove(...sale);
  });
  // Not awaited here: the action ends only after its question has been answered, so the test would
  // hang.
  const cancelled = till.get(SalePageActionsService).onSaleActionClick('cancel-sale');
  await vi.waitFor(() => expect(till.alert).toBe('Confirma Cancelar Venda?'));
  till.answer();
  await vi.waitFor(() => expect(till.get(OpenSale).sale()).toBeNull());
  // The touch falls into the gap. Waiting for the cancelling as well makes sure that its end does
  // not take GALAO away again.
  await Promise.all([touch(till, 'GALAO'), cancelled]);
  expect(till.alert).toBeUndefined();
  expect(sold(till)).toEqual(['GALAO']);
});

it('keeps a sale that could not be cancelled', async () => {
  const till = await tills.counter(page());
  await till.get(SaleOpeningService).start();
  await touch(till, 'CAFE');
  // Answers false once and removes nothing. The action has to reject then, and CAFE must stay on
  // the page.
  vi.spyOn(till.get(SaleStorageService), 'removePosSale').mockResolvedValueOnce(false);
  const cancelled = till.get(SalePageActionsService).onSaleActionClick('cancel-sale');
  await vi.waitFor(() => expect(till.alert).toBeDefined());
  till.answer();
  await expect(cancelled).rejects.toThrow('');
  expect(sold(till)).toEqual(['CAFE']);
});

/** The customer has paid, and goes; the next one has brought `codes`. */
function haveItPaid(till: Till, ...codes: string[]): Promise<unknown> {
  // Plays the payment. The sale is really removed from the storage, so the page does not find it
  // there when it goes on, and the codes are handed over as a promise in seen.
  vi.spyOn(till.get(PaymentService), 'paySale').mockImplementation(async (sale) => {
    await till.get(SaleStorageService).removePosSale(sale, SaleAction.set_id);
    return { is: 'finalized', sale, seen: Promise.resolve(codes) };
  });
  return till.get(SalePageActionsService).onSaleActionClick('finalize-sale');
}

it('sells the next customer one of each, whatever quantity was chosen for the one before', async () => {
  const till = await tills.counter(page());
  await till.get(SaleOpeningService).start();
  await touch(till, 'CAFE');
  // Chosen after CAFE was touched, so no line has used up the 7 when the sale is paid. The next
  // touch must still give a base_qty of 1.
  till.get(OpenSale).detailQty.set(7);
  await haveItPaid(till);
  await touch(till, 'CAFE');
  expect(till.get(OpenSale).sale()?.details).toMatchObject([{ base_qty: 1 }]);
});

it('names what was scanned during the document, where the tables come next and no sale takes it', async () => {
  const till = await waiterAtTable();
  await touch(till, 'CAFE');
  // The products, which lie behind the tables.
  const scan = vi.fn();
  // Would take scans, but must not be given any: the two codes are to be named in a message
  // instead.
  till.get(KeyRouter).add({ host: document.body, scan });
  await haveItPaid(till, 'CROQ', 'GALAO');
  await vi.waitFor(() => expect(till.get(LoadersService).toast()?.message).toContain('CROQ, GALAO'));
  expect(scan).not.toHaveBeenCalled();
});

it.each([true, false])(
  'asks who serves the next customer, where the company wants that: %s',
  async (asks) => {
    const config = { pos_use_salesman_authentication: true, pos_unbind_salesman_after_sale: asks };
    tills.control.change({ config });
    const till = await tills.counter(page());
    await start(till);
    await touch(till, 'CAFE');
    // Put in place only now, so that a call during the opening would not count.
    const lock = vi.spyOn(till.get(ActiveSalesmanService), 'openScreenSaverPos').mockResolvedValue();
    await haveItPaid(till);
    // Number turns true into 1 and false into 0, so one line checks both cases.
    expect(lock).toHaveBeenCalledTimes(Number(asks));
  },
);

describe('a sale chosen from a list that has stood a while', () => {
  // Sells CAFE into sale 2, leaves it and picks it from the list again. What is passed as
  // meanwhile runs inside the replaced list, after the page has asked and before it gets the guid,
  // so sale 2 has changed by the time it is chosen.
  const choose = async (meanwhile: (till: Till, guid: string) => Promise<unknown>) => {
    const till = await tills.counter(page());
    await till.get(SaleOpeningService).start();
    const other = await till.get(SaleService).newPosSale({ number: 2, save: true });
    await till.get(SaleOpeningService).gotoSale(other!);
    await touch(till, 'CAFE');
    await till.get(SaleOpeningService).retryNewSale();
    vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockImplementation(async () => {
      await meanwhile(till, other!.guid);
      return other!.guid as never;
    });
    // Not awaited, as one of the cases ends in an alert that is left unanswered. The tests wait
    // for what they expect to see.
    void till.get(SalePageActionsService).onSaleActionClick('select-billing');
    return till;
  };

  it('opens with what others have sold into it', async () => {
    const till = await choose(async (till, guid) => {
      const sale = await till.get(SaleStorageService).getPosSale(guid);
      const details = sale!.details.map((line) => ({ ...line, base_qty: 5 }));
      return till.get(SaleService).changePosSale(sale!, (newest) => ({ ...newest, details }));
    });
    // Five pieces at 0.9 make 4.5. Had the page opened the sale as it was before, with one piece,
    // the total would be 0.9.
    await vi.waitFor(() => expect(till.get(OpenSale).sale()?.total_amount).toBe(4.5));
  });

  it('stays closed when somebody has closed it', async () => {
    const till = await choose((till, guid) =>
      till.get(SaleStorageService).removePosSale(guid, SaleAction.set_id),
    );
    await vi.waitFor(() => expect(till.alert).toBe('A Venda #2 já foi Fechada!'));
    // The refused choice leaves the till with the sale that it had before.
    expect(till.get(OpenSale).sale()?.number).toBe(1);
  });
});

it('goes to the tables once, however often they are asked for', async () => {
  const till = await waiterAtTable();
  const leaving = till.get(SaleLeavingService);
  const removed = vi.spyOn(till.get(SaleStorageService), 'removePosSale');
  // Both calls begin before either is done. Nothing was sold at the table, so leaving it removes
  // the sale, and the two must do that once between them.
  await Promise.all([leaving.gotoTables(), leaving.gotoTables()]);
  expect(removed).toHaveBeenCalledOnce();
  expect(till.alert).toBeUndefined();
  expect(till.get(SalePageState).showTables()).toBe(true);
});

it('lets a waiter leave a table that can not be stored, also with dishes that the kitchen has not heard of', async () => {
  const till = await waiterAtTable();
  await touch(till, 'CAFE');
  // Reports the failure directly, without making the storage fail. Answering this alert is what
  // leads to the tables, and no second question about the unsent CAFE may follow.
  till.get(SaleAlertsService).errorPosSaleSave();
  till.answer();
  await vi.waitFor(() => expect(till.get(SalePageState).showTables()).toBe(true));
  expect(till.alert).toBeUndefined();
});

it('keeps the table open that a till was opening when it was loaded again', async () => {
  const till = await tills.terrace(page());
  await start(till);
  await delay(3000);
  // The length is one past the last request noted so far, so the cut meets the next one, which
  // opening the table makes. The start must have come to rest before, or the cut would hit one of
  // its requests.
  till.power.cutAt(till.power.asked.length, 'after');
  // Not awaited, since the cut may keep it from ever ending; darkness tells when to go on.
  void till.power.run(() => openTable(till));
  await till.power.darkness;

  const again = await tills.restart(till);
  await start(again);
  const table = await again.get(SaleStorageService).getPosSaleByNumber(3);
  await again.get(SaleOpeningService).gotoSale(table!);
  // What was cut off is finished by then.
  await delay(3000);
  await touch(again, 'CAFE');
  expect(sold(again)).toEqual(['CAFE']);
});

it("puts a waiter's table back when a colleague without the right to it takes up his phone", async () => {
  const withoutRights = ['pos_allow_access_others_tables'];
  tills.control.change({ company: 'FAROIS', withoutRights });
  // Replaces the getter on one till only. The restarted till has settings of its own, so this is
  // called for it again.
  const onPhone = (till: Till) =>
    vi.spyOn(till.get(Settings), 'terminalPosUseLayoutOrdersOffline', 'get').mockReturnValue(true);
  const till = await tills.terrace(page('waiter'));
  onPhone(till);
  await start(till);
  await till.get(SaleOpeningService).gotoSale((await openTable(till))!);
  await touch(till, 'CAFE');

  const again = await tills.restart(till);
  onPhone(again);
  // Set by hand, because the helper start would make the first salesman of the settings active
  // instead.
  again.get(ActiveSalesmanService).setActiveSalesman(TIAGO);
  await again.get(SaleOpeningService).start();
  // No sale is open on the phone, yet the storage still has the table with its CAFE: it was given
  // back, not deleted.
  expect(sold(again)).toBeUndefined();
  const table = await again.get(SaleStorageService).getPosSaleByNumber(3);
  expect(table).toMatchObject({ details: [{ code: 'CAFE' }] });
});

it('leaves the empty sale alone that another counter has just begun', async () => {
  const company = 'FAROIS';
  tills.control.change({ company, config: { pos_billing_system: PosBillingSystem.sales } });
  const [till, colleague] = [await tills.reception(page()), await tills.terrace(page())];
  // The order counts: the first till begins its empty sale before the colleague starts and opens
  // the list. The touch afterwards shows that this sale can still take a line.
  for (const [one, choice] of [
    [till, 'new-sale'],
    [colleague, ''],
  ] as const) {
    await one.get(SaleOpeningService).start();
    vi.spyOn(one.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue(choice);
    await one.get(SalePageActionsService).onSaleActionClick('select-billing');
  }
  await touch(till, 'CAFE');
  expect(sold(till)).toEqual(['CAFE']);
});
