/*
 * Drives the page on which a till sells, from the first touch of a product to payment or leaving,
 * against a simulated back end. A test first sets options or stock through the shared control,
 * then creates a till with the page's providers and works its services as the keys of the page
 * would. The outcome is read from the open sale, the stored sale, the alert or toast on show, or
 * what the simulated station has received. Much of it is about overlapping work: requests are
 * slowed down and actions started together, and the sale must still come out as if they had been
 * done in a sensible order. Where an action raises an alert, its promise is kept, the alert is
 * awaited and answered, and only then is the result checked.
 */
import { DateTime } from 'luxon';
import type { Provider } from '@angular/core';
import { Cancelled, dropCancelled } from '../core/cancelled';
import { NumpadService } from '../components/numpad/numpad.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { AddProductService } from '../sale-view/adding/add-product.service';
import { LineChangesService } from '../sale-view/line-changes/line-changes.service';
import { delay } from '../core/utils/browser';
import { NavService } from '../core/navigation/nav.service';
import { type DialogHandle, Dialogs } from '../core/overlays/dialogs.service';
import { PlatformService } from '../core/platform/platform.service';
import { KeyRouter } from '../core/keys/key-router.service';
import { DocumentNature } from '../core/enums/documents';
import { ProductType } from '../core/enums/products';
import type { LibraryProduct } from '../core/records/product.model';
import type { PosSale } from '../core/records/sale.model';
import { CustomersService } from '../master-data/customers/customers.service';
import { SalePickersService } from '../sale/pickers/sale-pickers.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { salePage } from './layouts/sale-page';
import { SaleChangesService } from './opening/sale-changes.service';
import { SaleLeavingService } from './opening/sale-leaving.service';
import { SaleOpeningService } from './opening/sale-opening.service';
import { SalePageActionsService } from './actions/sale-page-actions.service';
import { OpenSale } from '../sale-view/open-sale/open-sale';
import { SalePageState } from './opening/sale-page-state';
import { SalePeripheralsService } from '../sale-view/open-sale/sale-peripherals.service';
import { AuthService } from '../core/session/auth.service';
import { Settings } from '../core/session/settings';
import { UserRecordStore } from '../core/session/user-record.store';
import { FinalizeService } from '../payment/closing/finalize.service';
import { PaymentService } from '../payment/payment.service';
import { OrderMessagesService } from '../sale/kitchen/order-messages.service';
import { SaleOrdersService } from '../sale/kitchen/sale-orders.service';
import { MasterConnectionService } from '../sale/store/master-connection.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { SaleService } from '../sale/sale.service';
import { ActiveSalesmanService } from '../salesman/active-salesman.service';
import { LibraryService } from '../sale/library/library.service';
import { aLine } from '../../testing/a-sale';
import { SaleAction } from '../core/enums/sale';
import { PERMISSIONS } from '../../../simulator/data/rights.ts';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
/**
 * Without an argument this gives the providers of the normal layout. An explicit undefined does
 * the same, since a default parameter covers it, and the waiter helper below relies on that.
 */
const page = (layout: Parameters<typeof salePage>[0] = 'normal') => salePage(layout) as Provider[];

// Being outside the describes, this runs ahead of their own beforeEach and before a test creates
// its till, so both companies have the question switched off by the time a till starts.
beforeEach(() => {
  for (const company of ['MARE', 'FAROIS'])
    tills.control.change({ company, config: { app_ask_session_till_open_value: false } });
});

/**
 * Waits until the page has opened a sale, which is why tests can read the open sale straight
 * afterwards with a non-null assertion. A test that must prepare stored sales before the page
 * starts has to create its till without this helper.
 */
async function counter(): Promise<Till> {
  const till = await tills.counter(page());
  await till.get(SaleOpeningService).start();
  return till;
}

/**
 * Hands over the product from the till's own library, whereas scan below passes the code alone.
 * The tests that slow down or refuse product/info therefore use scan.
 */
const touch = (till: Till, code: string) =>
  till
    .get(AddProductService)
    .onTouchProductClick({ code, product: till.get(LibraryService).getProductLibrary(code) });
/** As the till does with a code that it doesn't know itself. */
const scan = (till: Till, code: string) => till.get(AddProductService).onTouchProductClick({ code });
/**
 * Lists the lines in the order of the sale, so a line of 2 with the code CROQ reads "2 CROQ".
 * Without an open sale the result is undefined and not an empty list, so comparing with [] also
 * proves that a sale is still open.
 */
const sold = (till: Till) =>
  till
    .get(OpenSale)
    .sale()
    ?.details.map(({ code, base_qty }) => `${base_qty} ${code}`);

/** Three croquettes are left, and no more may be sold than there are. */
function threeCroquettes(): void {
  // Changes the simulator's own table in place, so it has to happen before the sale asks for
  // stock. Each warehouse in the record gets 3, which makes the limit the same whichever one the
  // till sells from.
  const { products } = tills.control.world.company('MARE')!.tables;
  const croquette = products.find(({ code }) => code === 'CROQ')!;
  Object.assign(croquette, { do_stock_management: true, can_have_negative_stock: false });
  for (const warehouse in croquette.stock) croquette.stock[warehouse] = 3;
}

describe('what there is not enough of', () => {
  beforeEach(threeCroquettes);

  // Either touch alone would pass, as 2 is within the stock of 3. Together they make 4, so the
  // check has to count what the sale already holds, and the refused touch must leave the first 2
  // untouched.
  it('stays out, also when only the sum of two touches is too much', async () => {
    const till = await counter();
    till.get(OpenSale).detailQty.set(2);
    await scan(till, 'CROQ');
    till.get(OpenSale).detailQty.set(2);
    // The promise is kept rather than awaited, because an alert has to be answered in between.
    // Awaiting it here would leave nobody to answer. The same pattern returns in the tests below.
    const refused = scan(till, 'CROQ');
    await vi.waitFor(() => expect(till.alert).toBeDefined());
    till.answer();
    await expect(refused).rejects.toThrow('');
    expect(sold(till)).toEqual(['2 CROQ']);
  });

  // Steps a line of 3 up to 4, one more than there is. The touch of another product afterwards is
  // the point: it stores the sale again, and would bring the refused unit along if that had stayed
  // behind in some working copy.
  it('does not come in with the next change either', async () => {
    const till = await counter();
    till.get(OpenSale).detailQty.set(3);
    await scan(till, 'CROQ');
    const line = till.get(OpenSale).selectedLine();
    const refused = till.get(LineChangesService).stepDetail(line, 1);
    await vi.waitFor(() => expect(till.alert).toBeDefined());
    till.answer();
    await expect(refused).rejects.toThrow('');
    expect(sold(till)).toEqual(['3 CROQ']);
    await touch(till, 'CAFE');
    expect(sold(till)).toEqual(['3 CROQ', '1 CAFE']);
  });

  it('is asked for by the quantity key as well', async () => {
    const till = await counter();
    await scan(till, 'CROQ');
    // The numpad is replaced by its answer, a text as somebody would type it. The line has 1 and 4
    // is asked for, so the new quantity itself exceeds the stock of 3.
    vi.spyOn(till.get(NumpadService), 'open').mockResolvedValue({ base_qty: '4' });
    const refused = till.get(SalePageActionsService).onSaleActionClick('detail-edit-qty');
    await vi.waitFor(() => expect(till.alert).toBeDefined());
    till.answer();
    await expect(refused).rejects.toThrow('');
    expect(sold(till)).toEqual(['1 CROQ']);
  });
});

it('counts every scan, however long the cloud service thinks', async () => {
  const till = await counter();
  // With 200 ms for each answer, the three scans are under way at the same time. The two of CROQ
  // must still add up on one line: if both began from the empty sale and the later one overwrote
  // the earlier, a unit or a whole line would be lost.
  tills.control.delay('product/info', 200);
  await Promise.all([scan(till, 'CROQ'), scan(till, 'CAFE'), scan(till, 'CROQ')]);
  expect(sold(till)).toEqual(['2 CROQ', '1 CAFE']);
});

// A product that is being looked up was asked for at the sale's present price line. If the sale
// moved to another in the meantime, the line would carry prices of one and the sale the name of
// the other. The expected end is the old price line together with the scanned product.
it('sells nothing at the prices of another price line, however late they come', async () => {
  const till = await counter();
  const { price_line } = till.get(OpenSale).sale()!;
  // Picks any price line other than the one in use, so that a change, if it did go through, would
  // be visible in the final comparison.
  const other = till.get(Settings).priceLines.find(({ value }) => value !== price_line)!;
  vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue(other.value);
  tills.control.delay('product/info', 200);
  const actions = till.get(SalePageActionsService);
  await Promise.all([scan(till, 'CROQ'), actions.onSaleActionClick('change-price-line')]);
  expect(till.get(OpenSale).sale()).toMatchObject({ price_line, details: [{ code: 'CROQ' }] });
});

it('sells an order in the morning at its prices, and for the next day, though the sale was opened the day before', async () => {
  const till = await counter();
  const sale = till.get(OpenSale).sale()!;
  const opened = { document_nature: DocumentNature.purchase_order, required_delivery_date: '2025-03-15' };
  // Goes through the page's change service and not straight to the sale service, so the page has
  // the altered sale when the default price line changes next.
  await till
    .get(SaleChangesService)
    .change((sale) => till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, ...opened })));
  const { value } = till.get(Settings).priceLines.find(({ value }) => value !== sale.price_line)!;
  // The sale is still empty here, so a new default moves it to the new price line. That takes
  // effect some time after the merge returns, hence the wait before anything is touched.
  till.get(UserRecordStore).merge({ default_price_line_id: value });
  await vi.waitFor(() => expect(till.get(OpenSale).sale()?.price_line).toBe(value));
  await touch(till, 'CAFE');
  // The stored date lies in the past, so finding tomorrow's date here shows that the first product
  // renewed it. The price line must be the new default as well.
  const tomorrow = DateTime.now().plus({ days: 1 }).toISODate();
  expect(till.get(OpenSale).sale()).toMatchObject({ price_line: value, required_delivery_date: tomorrow });

  // What a customer has begun to buy keeps its prices.
  till.get(UserRecordStore).merge({ default_price_line_id: sale.price_line! });
  // The default has been put back, but the sale now holds a line. A second touch must leave the
  // sale on the price line of the first, which tells an occupied sale from the empty one above.
  await touch(till, 'CAFE');
  expect(till.get(OpenSale).sale()).toMatchObject({ price_line: value });
});

it('leaves an empty sale as it is when the session ends, and opens none for nobody', async () => {
  const till = await counter();
  // An Angular service is created when it is first asked for. Asking here makes sure that it
  // exists and can react when the session ends, otherwise the test could pass merely because
  // nothing was listening.
  till.get(SaleChangesService);
  // Compares keys and stored texts, so a sale that was added, removed or rewritten with other
  // contents would show. The order of the entries counts too.
  const sales = () => Object.entries(localStorage).filter(([key]) => key.includes('pos_sale'));
  const before = sales();
  await till.get(AuthService).endSession();
  // Something that must not happen can't be waited for, so the test gives a late reaction 300 ms
  // to appear before it compares.
  await delay(300);
  expect(sales()).toEqual(before);
});

// The till is created without being started, because the leftover sale has to be in the store
// before the page looks for one.
it('begins the day with a new sale, where a power cut has left one that was opened the day before', async () => {
  const till = await tills.counter(page());
  const left = await till.get(SaleService).newPosSale({ number: 1, save: true });
  // The leftover gets a price line other than the one a new sale received a moment ago. That makes
  // the two distinguishable, although both have the number 1.
  const former = till.get(Settings).priceLines.find(({ value }) => value !== left!.price_line)!.value;
  const created = DateTime.now().minus({ days: 1 }).toISO();
  await till.get(SaleService).changePosSale(left!, (sale) => ({ ...sale, created, price_line: former }));
  await till.get(SaleOpeningService).start();
  expect(till.get(OpenSale).sale()).toMatchObject({ number: 1, price_line: left!.price_line });
  // One stored sale means that the new one took the place of the leftover. Two would mean that
  // yesterday's sale was still lying beside it.
  expect(await till.get(SaleStorageService).getPosSales()).toHaveLength(1);
});

it('asks who the customer is when all is in the sale that was scanned before: he may bring other prices', async () => {
  const till = await counter();
  tills.control.delay('product/info', 200);
  const asked = vi.spyOn(till.get(CustomersService), 'showSelectCustomerModal');
  // The check runs at the very moment the customer is asked for, when the scan that was started
  // first must already have become a line. Cancelling then ends the action without choosing
  // anybody, and dropCancelled takes care of that rejection.
  asked.mockImplementation(async () => {
    expect(sold(till)).toEqual(['1 CROQ']);
    throw new Cancelled();
  });
  const actions = till.get(SalePageActionsService);
  await Promise.all([scan(till, 'CROQ'), actions.onSaleActionClick('change-customer').catch(dropCancelled)]);
  // The check on the lines sits inside the replacement, so it proves nothing unless that was
  // really called.
  expect(asked).toHaveBeenCalledOnce();
});

it('charges a sale with the discount that is still being stored', async () => {
  const till = await counter();
  await touch(till, 'CAFE');
  const pay = vi.spyOn(till.get(PaymentService), 'finalizeQuickly').mockResolvedValue({ is: 'cancelled' });
  const sale = till.get(OpenSale).sale()!;
  // Deliberately not awaited: the payment key is pressed while this change is still being stored.
  // The coffee costs 0.90, so 50 % off leaves 0.45, and a payment that took the sale as it stood
  // before would get 0.90.
  void till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, global_discount1: 50 }));
  await till.get(SalePageActionsService).onSaleActionClick('finalize-sale-with-cash');
  expect(pay.mock.lastCall?.[0].total_amount).toBe(0.45);
});

// The quantity of 7 was chosen by the salesman who is then cleared. It has to go with him, so the
// next touch counts for one.
it('sells a colleague who takes over one of each, whatever quantity was chosen before', async () => {
  const till = await counter();
  till.get(OpenSale).detailQty.set(7);
  await till.get(ActiveSalesmanService).clearActiveSalesman();
  await touch(till, 'CAFE');
  expect(sold(till)).toEqual(['1 CAFE']);
});

// The three presses start together on a line of 1 and must give 1 + 3 = 4. If each of them read
// the quantity before the others had stored theirs, the line would end at 2.
it('counts every press of a key for one unit more', async () => {
  const till = await counter();
  await touch(till, 'CAFE');
  const actions = till.get(SalePageActionsService);
  await Promise.all([1, 2, 3].map(() => actions.onSaleActionClick('detail-increment-qty')));
  expect(sold(till)).toEqual(['4 CAFE']);
});

// Clearing leaves the page for a moment without a sale to put the product in. The touch must wait
// for the next sale rather than be dropped.
it('sells what is touched while the next sale is still being opened', async () => {
  const till = await counter();
  till.get(OpenSale).clearSale();
  await touch(till, 'CAFE');
  expect(sold(till)).toEqual(['1 CAFE']);
});

// Leaving starts while the scan still waits 200 ms for its product. The result is read from the
// store and not from the page, because what counts is that the line was saved with the sale that
// was left.
it('keeps what was scanned just before the page is left', async () => {
  const till = await counter();
  const sale = till.get(OpenSale).sale()!;
  tills.control.delay('product/info', 200);
  const scanned = scan(till, 'CROQ');
  await till.get(SaleLeavingService).leaveSale();
  await scanned;
  expect(till.alert).toBeUndefined();
  const stored = await till.get(SaleStorageService).getPosSale(sale);
  expect(stored?.details).toMatchObject([{ code: 'CROQ' }]);
});

it('edits the quantity that a touch just before has made', async () => {
  const till = await counter();
  await touch(till, 'CAFE');
  const line = till.get(OpenSale).selectedLine();
  const numpad = vi.spyOn(till.get(NumpadService), 'open');
  // The replacement returns the data it was opened with and adds only the discount, so the final
  // quantity tells what the numpad was given. The line object passed in still says 1. A final 2
  // proves that the step was waited for and the line read anew, while a 1 would mean that the old
  // copy undid the touch.
  numpad.mockImplementation(async ({ data }) => ({ ...data, line_discount1: '10' }));
  const lines = till.get(LineChangesService);
  await Promise.all([lines.stepDetail(line, 1), lines.openEditDetail(line)]);
  expect(till.get(OpenSale).sale()?.details).toMatchObject([{ base_qty: 2, line_discount1: 10 }]);
});

it('never mixes the goods of the next customer with what somebody else has left', async () => {
  const till = await counter();
  await touch(till, 'CAFE');
  const [sale, sales] = [till.get(OpenSale).sale()!, till.get(SaleService)];
  // Plays what happens elsewhere while a paid sale is being closed: the sale is removed and
  // another is opened under the same number, already with a TEA in it. The codes it returns are
  // those for which the page still has to find a place.
  const seen = async () => {
    await till.get(SaleStorageService).removePosSale(sale, SaleAction.set_id);
    const next = await sales.newPosSale({ number: sale.number, save: true });
    await sales.changePosSale(next!, (newest) => ({ ...newest, details: [aLine({ code: 'TEA' })] }));
    return ['CROQ'];
  };
  const sell = vi.spyOn(till.get(KeyRouter), 'handOver');
  const finalize = vi.spyOn(till.get(PaymentService), 'paySale');
  // The payment reports its end at once, while the codes follow later as a promise. The function
  // is called at this moment, so the sale is replaced only after payment has begun.
  finalize.mockImplementation(async () => ({ is: 'finalized', sale, seen: seen() }));
  await till.get(SalePageActionsService).onSaleActionClick('finalize-sale');
  // The number now belongs to a sale with somebody else's goods, so the code is named in a message
  // and must not be handed on to be sold. Waiting for the message first makes the check below
  // meaningful, as the decision has been taken by then.
  await vi.waitFor(() => expect(till.get(LoadersService).toast()?.message).toContain('CROQ'));
  expect(sell).not.toHaveBeenCalled();
});

it('keeps what is scanned on a tablet while the document is made for the next customer', async () => {
  const till = await counter();
  Object.assign(till.get(PlatformService), { isWeb: false });
  vi.spyOn(till.get(Dialogs), 'open').mockReturnValue({ closed: Promise.resolve() } as never);
  const keys = till.get(KeyRouter);
  // Registers a receiver for scans on the whole document, so codes given to the router end up in
  // the sale in the way a scanner's would.
  keys.add({ host: document.body, scan: (code) => void scan(till, code) });
  await touch(till, 'CAFE');
  tills.control.delay('sale/new', 500);
  const paid = till.get(SalePageActionsService).onSaleActionClick('finalize-sale-with-cash');
  // Waits until the document is really being made, which the 500 ms delay stretches out. Scanning
  // earlier would put the codes into the sale that is being paid.
  await vi.waitFor(() => expect(till.get(LoadersService).indicator.busy()?.title).toMatch(/^A Finalizar/));
  ['CROQ', 'GALAO', 'CROQ'].forEach((code) => keys.handOver(code));
  await paid;
  await vi.waitFor(() => expect(sold(till)).toEqual(['2 CROQ', '1 GALAO']));
  // Matching an array also fixes its length, so exactly one document was requested and it held
  // just the CAFE. None of the codes scanned meanwhile slipped into it.
  expect(tills.control.requests('sale/new')).toMatchObject([{ body: { details: [{ code: 'CAFE' }] } }]);
});

it('opens the sale that was chosen last, however slowly the one before comes', async () => {
  const till = await counter();
  const [first, second] = await Promise.all(
    [5, 6].map((number) => till.get(SaleService).newPosSale({ number, save: true, skipSeats: true })),
  );
  // Holds up one connection check by 50 ms, after which the real one is used again. The sale
  // chosen first thus comes last, and if the page simply showed whatever arrived last, it would
  // end on number 5 rather than 6.
  vi.spyOn(till.get(MasterConnectionService), 'checkServerConnection').mockImplementationOnce(() =>
    delay(50).then(() => true),
  );
  const opening = till.get(SaleOpeningService);
  await Promise.all([opening.gotoSale(first!), opening.gotoSale(second!)]);
  expect(till.get(OpenSale).sale()?.number).toBe(6);
});

// The list goes beyond plain nonsense: Number('1e3') is 1000 and 0.0004 is greater than zero, so a
// check for a positive number would accept both. The touch ends normally once the alert is
// answered, unlike a refusal for lack of stock, which rejects.
it.each(['0', '.', '-5', 'x', '0.0004', '1e3'])('refuses a quantity of %s', async (base_qty) => {
  const till = await counter();
  const refused = till.get(AddProductService).onTouchProductClick({ code: 'CAFE', base_qty });
  await vi.waitFor(() => expect(till.alert).toBe('Quantidade Inválida!'));
  till.answer();
  await refused;
  expect(sold(till)).toEqual([]);
});

it.each([
  ['can not tell', { err: 'Prato instável' }],
  ['tells next to nothing', { weight: 0.0004 }],
])('asks for the weight when the scale %s, and for a price that is missing', async (_, reply) => {
  tills.control.change({ record: { terminal__use_weight_scale: true, terminal__weight_scale_id: 1 } });
  // Both replies come with status 200, so the status alone doesn't reveal that there is no usable
  // weight. The till has to look at the contents, and a weight of 0.0004 counts as none.
  tills.control.refuse('agent/weight_scale', 200, reply);
  const till = await counter();
  const bread = { ...till.get(LibraryService).getProductLibrary('PAOKG')!, unit_price_tax_inc_raw: 0 };
  const numpad = vi.spyOn(till.get(NumpadService), 'open');
  // The answers are given in the order of the calls: first the weight, then the price, which is
  // missing because the product was given a price of 0. That makes 0.5 x 4 = 2 for the sale.
  numpad.mockResolvedValueOnce({ base_qty: '0.5' }).mockResolvedValueOnce({ line_unit_value: '4' });
  await till.get(AddProductService).onTouchProductClick({ code: 'PAOKG', product: bread });
  expect(numpad.mock.calls.map(([{ option }]) => option)).toEqual(['base_qty', 'line_unit_value']);
  expect(till.get(OpenSale).sale()?.total_amount).toBe(2);
});

it.each(['pos_change_global_discount', 'allow_change_global_discount'])(
  'lets nobody without %s change the discount of the sale, whatever key leads there',
  async (right) => {
    // Empties one right and leaves the others as they are. Since each of the two is taken away by
    // itself, having just one of them is not enough to open the numpad.
    tills.control.change({ record: { permissions: { ...PERMISSIONS.all, [right]: {} } } });
    const till = await counter();
    await touch(till, 'CAFE');
    const numpad = vi.spyOn(till.get(NumpadService), 'open');
    await till.get(SalePageActionsService).onSaleActionClick('change-global-discount1');
    expect(numpad).not.toHaveBeenCalled();
  },
);

it('leaves a sale alone whose bill the customer has on his telephone', async () => {
  const till = await counter();
  const home = vi.spyOn(till.get(NavService), 'gotoHome').mockReturnValue();
  // The change goes through the sale service, as one made elsewhere would, and the page takes
  // notice of it when it reloads. It then goes home and lets go of the sale, so nothing more can
  // be added to it.
  await till.get(SaleService).changePosSale(till.get(OpenSale).sale()!, (newest) => ({
    ...newest,
    digital_table_consult_id: 7,
  }));
  await till.get(SaleChangesService).reload();
  expect(home).toHaveBeenCalledOnce();
  expect(till.get(OpenSale).sale()).toBeNull();
});

// The same text arrives by two ways: as the scanned code when the reply is empty, and as the
// message in an error reply. Both must be escaped by the time they reach the alert.
it.each<[string, number, object]>([
  ['a code that is no product', 200, {}],
  ['what the cloud service says', 400, { errors: { non_field_errors: ['<img src=x>'] } }],
])('shows %s as it is, never as markup', async (_what, status, reply) => {
  const till = await counter();
  tills.control.refuse('product/info', status, reply);
  await scan(till, '<img src=x>').catch(() => undefined);
  expect(till.get(LoadersService).alerts.current()?.text).toContain('&lt;img src=x&gt;');
});

it.each(['detail-edit-qty', 'detail-decrement-qty'] as const)(
  'lets %s change no line that this operator may not take back',
  async (key) => {
    const till = await counter();
    await touch(till, 'CAFE');
    // Refuses permission for the line and then tries both keys that could lower its quantity. The
    // numpad must not even open, so permission has to be checked before anything is asked for.
    vi.spyOn(till.get(SaleOrdersService), 'canDeleteDetail').mockReturnValue(false);
    const numpad = vi.spyOn(till.get(NumpadService), 'open');
    void till.get(SalePageActionsService).onSaleActionClick(key);
    await vi.waitFor(() => expect(till.alert).toBe('Não pode Editar esta Linha!'));
    till.answer();
    expect(numpad).not.toHaveBeenCalled();
    expect(sold(till)).toEqual(['1 CAFE']);
  },
);

it('sells at the prices of the price line that the sale has, touched or scanned', async () => {
  const till = await counter();
  const price_line = till.get(Settings).priceLines[1]!.value;
  const sale = till.get(OpenSale).sale()!;
  await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, price_line }));
  // The price line was changed behind the page's back, so the page has to read the sale again
  // before anything is sold. Without this the touch could start from a copy with the old price
  // line.
  await till.get(SaleChangesService).reload();
  await touch(till, 'CAFE');
  await scan(till, 'CROQ');
  // The second price line, index 1 in the settings, goes with the product's unit_price_2 field.
  // The touch takes its product from the library while the scan has it looked up, and both must
  // come to this same price.
  const priceOf = (code: string) =>
    till.get(LibraryService).getProductLibrary(code)!.unit_price_2_tax_inc_raw;
  expect(
    till
      .get(OpenSale)
      .sale()
      ?.details.map((line) => line.line_unit_value),
  ).toEqual([priceOf('CAFE'), priceOf('CROQ')]);
});

it.each<[string, Partial<LibraryProduct>]>([
  ['serial number', { use_serial_number: true }],
  ['size and colour', { use_sizes_colors: true }],
])('charges the price of the %s that was chosen', async (_what, change) => {
  const till = await counter();
  const pickers = till.get(SalePickersService);
  // Both pickers are replaced, and the product's changed flag decides which of them is used. The
  // price of 12.5 differs from the 0.90 of the plain product, so the total shows which of the two
  // was charged.
  vi.spyOn(pickers, 'pickerSerialNumbers').mockResolvedValue({ value: '77', text: '77', price: 12.5 });
  vi.spyOn(pickers, 'pickerSizesColors').mockResolvedValue({
    ...{ size_id: 4, size_description: 'M', color_id: 7, color_description: 'Azul' },
    price: 12.5,
  });
  const product = { ...till.get(LibraryService).getProductLibrary('CAFE')!, ...change };
  await till.get(AddProductService).onTouchProductClick({ code: 'CAFE', product });
  expect(till.get(OpenSale).sale()?.total_amount).toBe(12.5);
});

// A quantity of 2 is refused outright, not reduced to 1: after the alert is answered the sale is
// still empty.
it('sells one menu at a time: what is chosen for it is for one', async () => {
  const till = await counter();
  const product = {
    ...till.get(LibraryService).getProductLibrary('CAFE')!,
    product_type: ProductType.menu,
  };
  const refused = till.get(AddProductService).onTouchProductClick({ code: 'CAFE', product, base_qty: 2 });
  await vi.waitFor(() => expect(till.alert).toBe('Não pode alterar a quantidade do menu!'));
  till.answer();
  await refused;
  expect(sold(till)).toEqual([]);
});

it('writes down who opens the drawer by hand, also when a colleague is there before it opens', async () => {
  tills.control.change({
    config: { pos_save_salesman_actions: true },
    record: { terminal__receipt_printer_settings: JSON.stringify({ use_cash_drawer: true }) },
  });
  const till = await counter();
  const [ana, rui] = till.get(Settings).salesmen;
  const { activeSalesman } = till.get(UserRecordStore);
  activeSalesman.set(ana!);
  till.get(UserRecordStore).merge({ config_system__pos_use_salesman_authentication: true });
  // The drawer starts to open for the first salesman, and the second becomes active before that is
  // finished. The record must begin with the value of the first, so he has to be noted at the
  // start and not looked up when the drawer opens.
  const opened = till.get(SalePeripheralsService).openCashDrawer();
  activeSalesman.set(rui!);
  await opened;
  expect(tills.control.station().syncData.records).toMatchObject([
    { type: 'salesman_open_cash_drawer', value4: expect.stringMatching(`^${ana!.value};\\d+;\\d+;\\d+$`) },
  ]);
});

it('keeps two shirts on two hangers apart', async () => {
  tills.control.change({
    config: { use_laundry_options: true, ask_laundry_hanger_in_details: true },
  });
  const till = await counter();
  const shirt = { ...till.get(LibraryService).getProductLibrary('CAFE')!, is_laundry: true };
  const hangers = vi.spyOn(till.get(NumpadService), 'open');
  // The same product is touched twice with different hangers. Equal touches are otherwise added up
  // on one line, so the hanger has to be part of what makes two lines equal.
  for (const hanger of ['12', '13']) {
    // Nobody types quicker than that.
    hangers.mockImplementationOnce(() => delay(5).then(() => ({ hanger_description: hanger })));
    await till.get(AddProductService).onTouchProductClick({ code: 'CAFE', product: shirt });
  }
  expect(
    till
      .get(OpenSale)
      .sale()
      ?.details.map((line) => line.hanger_description),
  ).toEqual(['12', '13']);
});

describe('a table that several stations share', () => {
  // Chooses a salesman before the page starts. No table is opened here: tests create one with
  // newTable and enter it with gotoSale, which lets them alter the stored table in between.
  async function waiter(layout?: Parameters<typeof page>[0]): Promise<Till> {
    const till = await tills.terrace(page(layout));
    till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
    await till.get(SaleOpeningService).start();
    return till;
  }
  const newTable = (till: Till) =>
    till
      .get(SaleService)
      .newPosSale({ table: till.get(Settings).getRestTable('3'), save: true, acquire: true });

  /** Gives the sale that the payment screen was opened with. */
  function saleToPay(till: Till): () => PosSale | undefined {
    // The variable is filled when a dialog opens, so the caller gets a function and not the value.
    // Until then it gives undefined, which one test uses to prove that payment has not begun. The
    // dialog counts as closed at once, so the page can carry on.
    let sale: PosSale | undefined;
    vi.spyOn(till.get(Dialogs), 'open').mockImplementation((_screen, { inputs }) => {
      sale = (inputs as { sale?: PosSale }).sale;
      return { closed: Promise.resolve() } as DialogHandle;
    });
    return () => sale;
  }

  /** What comes between the next order and whatever goes on with it. */
  function afterOrder(
    till: Till,
    how: 'sendBeforeLeaving' | 'processSaleOrders',
    then: () => Promise<void> | void,
  ): void {
    const orders = till.get(SaleOrdersService);
    // Takes hold of the real method, bound to its service, before the spy replaces it. Looking it
    // up inside the replacement would find the spy and not the original.
    const send = orders[how].bind(orders);
    vi.spyOn(orders, how).mockImplementationOnce(async (sale: PosSale) => {
      const sent = await send(sale);
      // What the callback returns decides the timing. A promise holds the order back until the
      // touch is finished, while a callback that returns nothing lets the order go on with the
      // touch still under way. Only the next order is affected, later ones run the real method.
      await then();
      return sent;
    });
  }

  it('gets every one of two quick touches', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    const [first, second] = till.get(LibraryService).library();
    await Promise.all([touch(till, first!.code), touch(till, second!.code), touch(till, first!.code)]);
    expect(till.alert).toBeUndefined();
    expect(sold(till)).toEqual([`2 ${first!.code}`, `1 ${second!.code}`]);
  });

  // The toast must be absent after 300 ms and appear within the 1200 ms after that, so quick
  // answers don't make it flicker. The busy indicator stays off throughout, since it would keep
  // the waiter from touching the next product.
  it('says so when a touch waits for the master station, and leaves the products in reach', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    tills.control.delay('agent/pos_sale', 1300, 1);
    const touched = touch(till, 'CAFE');
    const { indicator, toast } = till.get(LoadersService);
    await delay(300);
    expect(toast()).toBeNull();
    await vi.waitFor(() => expect(toast()?.header).toContain('A Gravar Mesa'), 1200);
    expect(indicator.busy()).toBeNull();
    await Promise.all([touched, touch(till, 'GALAO')]);
    expect(toast()).toBeNull();
    expect(sold(till)).toEqual(['1 CAFE', '1 GALAO']);
  });

  it('gets one more of what was touched last, however slowly that is stored', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    await touch(till, 'CAFE');
    tills.control.delay('agent/pos_sale', 200, 1);
    const touched = touch(till, 'GALAO');
    // Gives the touch 20 ms to begin, while storing it takes 200 ms. The increment must go to the
    // GALAO that is still on its way and not to the CAFE, the last line already stored.
    await delay(20);
    await till.get(SalePageActionsService).onSaleActionClick('detail-increment-qty');
    await touched;
    expect(sold(till)).toEqual(['1 CAFE', '2 GALAO']);
  });

  // Each key leads to a payment method of its own, so each case watches its own. The sale it
  // receives must already be marked as ordered, which shows that the kitchen comes before payment.
  it.each([
    ['finalize-sale', 'paySale'],
    ['finalize-sale-with-cash', 'finalizeQuickly'],
  ] as const)('has its dishes cooked before they are paid: %s', async (key, how) => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    await touch(till, 'CAFE');
    const pay = vi.spyOn(till.get(PaymentService), how).mockResolvedValue({ is: 'cancelled' });
    await till.get(SalePageActionsService).onSaleActionClick(key);
    expect(pay.mock.lastCall?.[0].details).toMatchObject([{ code: 'CAFE', order: true }]);
  });

  it('has what was touched just after "Pagar" cooked before it is paid, and asks for it what there is to ask', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    await touch(till, 'CAFE');
    const paid = saleToPay(till);
    const cooking = vi.spyOn(till.get(OrderMessagesService), 'openDetailOrderMessageOptions');
    // The question about the dish stays open for five seconds, and the payment screen must not
    // have opened when it is answered. Payment therefore has to wait for a person, not just for
    // slow requests.
    cooking.mockImplementation(async (_line, { options }) => {
      await delay(5000);
      expect(paid()).toBeUndefined();
      return options![0]!;
    });
    tills.control.delay('agent/', 100);
    const pressed = till.get(SalePageActionsService).onSaleActionClick('finalize-sale');
    // Waits for this request to be the latest, so that both products are touched after the key has
    // begun its work. Touched earlier, they would simply belong to the order from the start.
    await vi.waitFor(() => expect(till.power.asked.at(-1)).toBe('GET /pos_sales/'));
    await Promise.all([touch(till, 'BITOQ'), touch(till, 'GALAO'), pressed]);
    expect(paid()?.details.map(({ code, order }) => [code, order])).toEqual([
      ['BITOQ', true],
      ['CAFE', true],
      ['GALAO', true],
    ]);
  });

  it('has cooked, too, what is scanned while "Pagar" sends an order', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    const paid = saleToPay(till);
    // The touch is started without being returned, so the order finishes while the GALAO is still
    // being added. The payment key has to notice the new line and send a further order before it
    // opens the screen.
    afterOrder(till, 'sendBeforeLeaving', () => void touch(till, 'GALAO'));
    await touch(till, 'CAFE');
    await till.get(SalePageActionsService).onSaleActionClick('finalize-sale');
    expect(paid()?.details.map(({ code, order }) => [code, order])).toEqual([
      ['CAFE', true],
      ['GALAO', true],
    ]);
  });

  it('has cooked what is scanned while "Pagar Dinheiro" sends an order', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    const close = vi.spyOn(till.get(FinalizeService), 'finalizeSale').mockResolvedValue(null);
    // Here the promise is returned, so the GALAO is already stored when the first order is
    // reported as sent. The sale is read from the second argument of finalizeSale, where it has to
    // contain both lines as ordered.
    afterOrder(till, 'processSaleOrders', () => touch(till, 'GALAO'));
    await touch(till, 'CAFE');
    await till.get(SalePageActionsService).onSaleActionClick('finalize-sale-with-cash');
    expect(close.mock.lastCall?.[1].details.map(({ code, order }) => [code, order])).toEqual([
      ['CAFE', true],
      ['GALAO', true],
    ]);
  });

  it.each([
    ['is_pre_payment', undefined],
    ['is_take_away', undefined],
    ['is_active', 'Tem Pedidos por Efectuar!'],
  ])('is paid by a waiter before its dishes are ordered if that is its way: %s', async (kind, asked) => {
    const till = await waiter('waiter');
    const table = (await newTable(till))!;
    await till
      .get(SaleOpeningService)
      .gotoSale(
        (await till.get(SaleService).changePosSale(table, (newest) => ({ ...newest, [kind]: true })))!,
      );
    await touch(till, 'CAFE');
    const pay = vi.spyOn(till.get(PaymentService), 'paySale').mockResolvedValue({ is: 'cancelled' });
    void till.get(SalePageActionsService).onSaleActionClick('finalize-sale');
    // One expression covers both outcomes: an alert gives its text, otherwise the number of lines
    // handed to payment is compared with 1. An unexpected alert fails the first two cases, since a
    // text is not 1. The key is not awaited because in the third case the alert stays unanswered.
    await vi.waitFor(() => expect(till.alert ?? pay.mock.lastCall?.[0].details.length).toBe(asked ?? 1));
  });

  it('keeps what a waiter touches just after "Limpar", however slowly the master station answers', async () => {
    const till = await waiter('waiter');
    const copy = await till
      .get(SaleService)
      .changePosSale((await newTable(till))!, (newest) => ({ ...newest, is_active: true }));
    await till.get(SaleOpeningService).gotoSale(copy);
    await touch(till, 'CAFE');
    tills.control.delay('agent/pos_sale', 200, 1);
    // The first CAFE is to go, while the one touched 50 ms later has to stay. An empty sale would
    // mean that clearing swallowed the new touches, and "2 CAFE" that it was undone by them.
    const cleared = till.get(SalePageActionsService).onSaleActionClick('cancel-order-details');
    await delay(50);
    await Promise.all([touch(till, 'CAFE'), touch(till, 'GALAO'), cleared]);
    expect(sold(till)).toEqual(['1 CAFE', '1 GALAO']);
  });

  it.each([
    ['is left', 'tables'],
    ['is paid', 'finalize-sale'],
  ] as const)(
    '%s just after "Pedir" once the kitchen has the order, and nobody is asked about it',
    async (_, key) => {
      const till = await waiter('waiter');
      const copy = await till
        .get(SaleService)
        .changePosSale((await newTable(till))!, (newest) => ({ ...newest, is_active: true }));
      await till.get(SaleOpeningService).gotoSale(copy);
      await touch(till, 'CAFE');
      tills.control.delay('agent/', 100);
      // The question is answered with a refusal in case it is asked, but the test demands that it
      // isn't. The second key comes 50 ms after the order, while the kitchen's answers take 100
      // ms, so it must wait for the order instead of judging the lines as still unsent.
      const ask = vi.spyOn(till.get(LoadersService).alerts, 'ask').mockResolvedValue(false);
      const pay = vi.spyOn(till.get(PaymentService), 'paySale').mockResolvedValue({ is: 'cancelled' });
      const actions = till.get(SalePageActionsService);
      const ordered = actions.onSaleActionClick('order-details');
      await delay(50);
      await Promise.all([ordered, actions.onSaleActionClick(key)]);
      expect(ask).not.toHaveBeenCalled();
      expect(till.get(OpenSale).sale()).toBeNull();
      expect(pay).toHaveBeenCalledTimes(key === 'tables' ? 0 : 1);
      // The page has no sale any more, so the store shows what became of the order: one line, one
      // unit, marked as ordered. It was neither lost nor sent twice into the sale.
      const stored = await till.get(SaleStorageService).getPosSale(copy);
      expect(stored?.details).toMatchObject([{ code: 'CAFE', base_qty: 1, order: true }]);
    },
  );

  it('is looked up once when a waiter orders: he may hold it no more', async () => {
    const till = await waiter('waiter');
    const copy = await till
      .get(SaleService)
      .changePosSale((await newTable(till))!, (newest) => ({ ...newest, is_active: true }));
    await till.get(SaleOpeningService).gotoSale(copy);
    await touch(till, 'CAFE');
    // Starts counting after the table is open and the product stored, so only what the order
    // itself reads is included. A second look could come when the waiter no longer holds the
    // table.
    const read = vi.spyOn(till.get(SaleStorageService), 'getPosSale');
    await till.get(SalePageActionsService).onSaleActionClick('order-details');
    expect(read).toHaveBeenCalledTimes(1);
    expect(till.get(OpenSale).sale()?.details).toMatchObject([{ code: 'CAFE', order: true }]);
  });

  it('has every unit taken back at the kitchen, however quickly they are', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    for (let units = 0; units < 3; units++) await touch(till, 'CAFE');
    const press = (key: 'order-details' | 'detail-decrement-qty') =>
      till.get(SalePageActionsService).onSaleActionClick(key);
    await press('order-details');
    tills.control.delay('agent/pos_sale', 200, 1);
    await Promise.all([press('detail-decrement-qty'), press('detail-decrement-qty')]);
    expect(sold(till)).toEqual(['1 CAFE']);
    // Each unit taken back must have its own "-1" on the kitchen's paper, so two quick presses
    // give two matches. Before anything is printed the match is null, which fails the length check
    // and makes the wait try again.
    const annulled = () =>
      tills.control
        .station()
        .papers()
        .join()
        .match(/-1 Café/g);
    await vi.waitFor(() => expect(annulled()).toHaveLength(2));
  });

  it('gets an extra for each of two drinks', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    const latte = till.get(LibraryService).getProductLibrary('GALAO')!;
    const [milk] = latte.messages!;
    const answer = vi.spyOn(till.get(OrderMessagesService), 'openDetailOrderMessageOptions');
    answer.mockResolvedValue(milk!.options![0]!);
    // Making the message mandatory brings up the question as soon as the product is touched. It is
    // answered once, yet the extra must count 2, the same as the drinks.
    const product = { ...latte, messages: [{ ...milk!, is_mandatory: true }] };
    await till.get(AddProductService).onTouchProductClick({ code: 'GALAO', product, base_qty: 2 });
    expect(till.get(OpenSale).sale()?.details).toMatchObject([{ order_messages: [{ quantity: 2 }] }]);
  });

  it('is not left with dishes that the kitchen knows nothing of', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    await touch(till, 'CAFE');
    const left = till.get(SaleLeavingService).gotoTables();
    await vi.waitFor(() => expect(till.alert).toBe('Tem Pedidos por Efectuar!'));
    till.answer();
    // Answering without a choice rejects the leaving and keeps the table open with its line. The
    // second attempt chooses to order, which lets the page go on to the tables.
    await expect(left).rejects.toThrow('');
    expect(sold(till)).toEqual(['1 CAFE']);

    const ordered = till.get(SaleLeavingService).gotoTables();
    await vi.waitFor(() => expect(till.alert).toBe('Tem Pedidos por Efectuar!'));
    till.answer('order');
    await ordered;
    expect(till.get(OpenSale).sale()).toBeNull();
  });

  it.each(['tables', 'finalize-sale'] as const)('is not paid and left at once: %s first', async (first) => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    await touch(till, 'CAFE');
    const pay = vi.spyOn(till.get(PaymentService), 'paySale').mockResolvedValue({ is: 'cancelled' });
    const leave = vi.spyOn(till.get(SaleLeavingService), 'gotoTables');
    // The first key is pressed, then both in turn, all at once. With "tables" first that is two
    // times tables and one payment, yet just one leaving and no payment are expected, so presses
    // made during a running action are dropped and not queued.
    const presses = [first, 'tables', 'finalize-sale'] as const;
    await Promise.all(presses.map((key) => till.get(SalePageActionsService).onSaleActionClick(key)));
    expect([pay, leave].map((one) => one.mock.calls.length)).toEqual(first === 'tables' ? [0, 1] : [1, 0]);
  });

  it('shows what was ordered although it can not be read anew', async () => {
    const till = await waiter();
    await till.get(SaleOpeningService).gotoSale((await newTable(till))!);
    await touch(till, 'CAFE');
    // Reading fails only after the table and its line are in place, so the order can go out but
    // can't be confirmed by a fresh copy. The page must then show the lines as it knows them to be
    // ordered, lest they look unsent.
    vi.spyOn(till.get(SaleStorageService), 'getPosSale').mockRejectedValue(new Error('No master station'));
    await till.get(SalePageActionsService).onSaleActionClick('order-details');
    expect(till.get(OpenSale).sale()?.details).toMatchObject([{ code: 'CAFE', order: true }]);
  });

  it('is left to the other who has changed it', async () => {
    const [till, colleague] = [await waiter(), await tills.reception()];
    const table = (await newTable(till))!;
    await till.get(SaleOpeningService).gotoSale(table);
    await colleague.get(SaleService).changePosSale(table, (newest) => ({ ...newest, obs: 'Aniversário' }));
    // This rejection comes without anybody answering the alert, so it can be awaited first. Once
    // the alert is answered, the page returns to the tables and raises no second one.
    await expect(touch(till, 'CAFE')).rejects.toBeInstanceOf(Cancelled);
    await vi.waitFor(() => expect(till.alert).toBe('A Mesa #3 está Desactualizada!'));
    till.answer();
    await vi.waitFor(() => expect(till.get(SalePageState).showTables()).toBe(true));
    expect(till.alert).toBeUndefined();
  });

  it('is not cleared away by others while somebody sits down at it', async () => {
    const [till, colleague] = [await waiter(), await tills.reception()];
    const table = await newTable(till);
    // The order matters: the colleague, who must be refused, tries while the empty table is still
    // there. The till that acquired it may clear it, and that would leave nothing for the other to
    // try on.
    expect(await colleague.get(SaleService).clearEmptyActiveSale(table)).toBe(false);
    expect(await till.get(SaleService).clearEmptyActiveSale(table)).toBe(true);
  });

  it('stays behind the tables while the master station is away', async () => {
    const till = await waiter();
    const table = (await newTable(till))!;
    expect(till.get(SalePageState).showTables()).toBe(true);
    // Simulates an unreachable master station after the table was created. The page must not show
    // the table from what it already has: the tables stay in front and the sale does not count as
    // open.
    vi.spyOn(till.get(MasterConnectionService), 'checkServerConnection').mockResolvedValue(false);
    await till.get(SaleOpeningService).gotoSale(table);
    expect(till.get(SalePageState).showTables()).toBe(true);
    expect(till.get(SalePageState).isOpen()).toBe(false);
  });
});

it('greets the next customer only when the one before has gone', async () => {
  tills.control.change({
    record: { terminal__use_customer_display: true, terminal__customer_display_id: 1 },
  });
  const till = await counter();
  const shown = () => tills.control.station().devices.poleDisplay?.[0].trim();
  await touch(till, 'CAFE');
  await vi.waitFor(() => expect(shown()).toBe('CAFE          1X0,90'));
  // Asks for the greeting while the sale is still there. The fixed 800 ms give a wrong greeting
  // time to appear, after which the product must still be on the display. Only leaving the sale
  // brings the greeting.
  till.get(SalePeripheralsService).displayWelcome();
  await delay(800);
  expect(shown()).toBe('CAFE          1X0,90');
  await till.get(SaleLeavingService).leaveSale();
  await vi.waitFor(() => expect(shown()).toBe('SEJA BEM-VINDO'));
});

it('takes touches again as soon as the payment screen is left, while it still fades out', async () => {
  const till = await counter();
  await touch(till, 'CAFE');
  // A dialog whose closing never finishes. Code that waited for it to close before accepting
  // touches would hang here for good, so the page has to go by the reported outcome.
  const fading = { closed: new Promise(() => undefined), close: async () => undefined };
  const open = vi.spyOn(till.get(Dialogs), 'open').mockReturnValue(fading as unknown as DialogHandle);
  void till.get(SalePageActionsService).onSaleActionClick('finalize-sale');
  await vi.waitFor(() => expect(open).toHaveBeenCalled());
  const { awaitsPayment } = till.get(SalePageState);
  expect(awaitsPayment()).toBe(true);
  // Takes the outcome handler that the page passed when it opened the screen, and calls it as the
  // screen itself would. The short delay then lets pending promises run before the state is read.
  const { on } = open.mock.lastCall![1] as unknown as { on: { outcome: (how: object) => void } };
  on.outcome({ is: 'cancelled' });
  await delay(1);
  expect(awaitsPayment()).toBe(false);
});
