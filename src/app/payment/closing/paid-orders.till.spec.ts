/*
 * Pays take-aways and tables that pay first, and compares what was sold with what the kitchen
 * printed. payFirst stores a table with its dishes, partOf splits off a part of it, and pay adds
 * cash and finalizes. Results are read from the simulator: documents gives what was sent to the
 * cloud service, cooked the dishes on the station's papers. Papers and the changes to a table can
 * follow a document later, so they are awaited before they are compared or the next payment
 * begins.
 */
import type { Provider } from '@angular/core';
import { tillsBesideSimulator, type Till } from '../../../../simulator/tills/till.ts';
import { aLine, aPayment } from '../../../testing/a-sale';
import { pick, randomFrom } from '../../../testing/random-sale';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import { documentOf } from '../../offline/documents/sale-record.rules';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { SaleService } from '../../sale/sale.service';
import { ClosedOrdersService } from '../../sale/store/closed-orders.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { withTotals } from '../../sale/totals.rules';
import { PaymentService } from '../payment.service';
import { Closing } from './closing';
import { FinalizeService } from './finalize.service';

/* Take-aways, and tables that pay first, order their dishes when they are paid. */

const tills = tillsBesideSimulator();
const dialogs = {
  // The promise closed stays pending, so a dialog is never taken as closed by the guest or the
  // waiter.
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  isLocked: () => false,
};

async function openTill(providers: Provider[] = []): Promise<Till> {
  const till = await tills.terrace([{ provide: Dialogs, useValue: dialogs }, ...providers]);
  // The till is told that it has a connection in the offline case too; there only the simulator's
  // setting makes the difference.
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  return till;
}

/**
 * Dishes share the code CAFE unless changed. What tells them apart on paper is short_description,
 * which cooked looks for.
 */
const soup = (change: Partial<SaleDetail> = {}) =>
  aLine({ code: 'CAFE', short_description: 'Sopa', order_printer_type: 'cozinha', ...change });

/**
 * The table is saved empty first and gets its dishes in a second step, unordered unless a line
 * says otherwise.
 */
async function payFirst(
  till: Till,
  details: SaleDetail[],
  kind: Partial<PosSale> = { is_pre_payment: true },
) {
  const table = till.get(Settings).getRestTable('3');
  const empty = (await till.get(SaleService).newPosSale({ table, save: true }))!;
  return till.get(SaleService).changePosSale(empty, (newest) => ({ ...newest, ...kind, details }));
}

/** As "Pagar Dinheiro" does: the store knows nothing of the payment. */
function pay(till: Till, sale: PosSale) {
  const payments = [aPayment({ amount_received_currency: sale.total_amount })];
  // The totals are worked out again with the payment in them, on a copy that is handed straight to
  // the closing.
  const paid = withTotals({ ...sale, payments }, till.get(SaleSettingsService).current());
  return till.get(FinalizeService).finalizeSale(new Closing(), paid, { print: false, options: {} });
}

/**
 * Covers the cloud service only; documents made by the station are found among its offlineSales.
 */
const documents = () =>
  tills.control.requests('sale/new').map(({ body }) => body as { total_amount: number; details: unknown[] });
/**
 * Picks paper lines that hold just a quantity and one word, such as "2 Sopa" or, for a cancelled
 * dish, "-1 Sopa". A name with a space in it would be missed, and the result is null when nothing
 * matches.
 */
const cooked = () =>
  tills.control
    .station()
    .papers()
    .join('\n')
    .match(/^-?\d+ \S+$/gm);

it.each<[string, Partial<PosSale>, string]>([
  ['a take-away', { is_take_away: true }, 'online'],
  ['a table that pays first', { is_pre_payment: true }, 'online'],
  ['a take-away', { is_take_away: true }, 'offline'],
])(
  'makes the document of %s of just what the customer has read, though the kitchen reads it in another order: %j, %s',
  async (_whose, kind, where) => {
    // Set before the till opens, so that it starts as one that sells offline.
    if (where === 'offline') tills.control.sellOffline();
    const till = await openTill();
    // In the order of the kitchen they come to a cent less.
    const details = [2.77, 2.32, 3.81].map((line_unit_value, index) =>
      soup({ line_unit_value, line_discount1: 5, order_group_id: 9 - index, short_description: `P${index}` }),
    );
    const sale = await payFirst(till, details, kind);
    const closed = await pay(till, sale);
    // The closed sale keeps the customer's order of lines, although each of them now carries its
    // order number.
    expect(closed?.sale).toMatchObject({
      total_amount: 8.46,
      total_amount_received: 8.46,
      details: details.map(({ short_description }) => ({
        short_description,
        order: true,
        order_number: '0001',
      })),
    });
    const made = tills.control.station().offlineSales.records.map((record) => documentOf(record));
    // One of the two lists is empty in each case, so together they must hold exactly one document.
    expect([...documents(), ...made]).toMatchObject([{ total_amount: 8.46 }]);
    await vi.waitFor(() => expect(cooked()).toEqual(['1 P2', '1 P1', '1 P0']));
  },
);

it('leaves what is touched after the payment to be paid: the kitchen hears of the rest only', async () => {
  const till = await openTill();
  const sale = await payFirst(till, [soup()]);
  const touch = () =>
    till.get(SaleDetailsService).addPosSaleDetail(sale, soup({ code: 'PNATA', short_description: 'Bolo' }));
  // The number is asked for once all checks have ended.
  tills.control.delay('agent/pos_last_order_number', 300, 1);
  const closed = pay(till, sale);
  // The dish has to be added while the order number is on its way: earlier, the payment would
  // simply find a changed sale in its checks.
  await vi.waitFor(() => expect(tills.control.agentCalls('pos_last_order_number')).toHaveLength(1));
  await touch();
  // The list is filled from left to right, so the alert and the documents are read after the
  // closing has ended.
  expect([await closed, till.alert, documents()]).toEqual([null, 'A Venda Foi Alterada!', []]);
  till.answer();
  // The soup was ordered before the change was noticed, so it is cooked although no document was
  // made.
  await vi.waitFor(() => expect(cooked()).toEqual(['1 Sopa']));

  // The sale in hand is out of date. The newest one holds both dishes and knows that the soup is
  // ordered, so only the cake goes to the kitchen.
  await pay(till, await till.get(SaleStorageService).newestPosSale(sale));
  expect(documents()).toMatchObject([{ total_amount: 1.6 }]);
  await vi.waitFor(() => expect(cooked()).toEqual(['1 Sopa', '1 Bolo']));
});

describe('a part of a table that pays first', () => {
  async function partOf(till: Till, table: PosSale, units: number): Promise<PosSale> {
    const empty = till.get(SaleRestService).newSalePartial(table);
    // Takes the first line of the table only, with the given units. To split off another line, a
    // caller passes a table that starts with it.
    const details = [{ ...table.details[0]!, base_qty: units }];
    return till.get(SaleService).setPosSale({ ...empty, details });
  }
  const stored = (till: Till) => till.get(SaleStorageService).getPosSales();

  it('has its dishes on the display, and only its own, until they are ready', async () => {
    tills.control.change({ company: 'FAROIS', config: { pos_use_orders_kds: true } });
    // Changed before the till opens, as is the company's setting: the display has to be in use
    // both there and at each printer.
    for (const printer of tills.control.world.company('FAROIS')!.tables.zone_printers) printer.use_kds = true;
    const till = await openTill();
    const table = await payFirst(till, [soup({ base_qty: 3 })]);
    await pay(till, await partOf(till, table, 2));
    // Of three soups two are paid: they stay on the display of the table, while the one left is
    // not ordered yet.
    const shown = { orders_kds: [{ number: '0001', details: [{ quantity: 2 }] }] };
    await vi.waitFor(async () =>
      expect(await stored(till)).toMatchObject([{ ...shown, details: [{ base_qty: 1, order: false }] }]),
    );
    await pay(till, await partOf(till, (await stored(till))[0]!, 1));
    const closed = () => till.get(ClosedOrdersService).all();
    // The last soup closes the table. Its closed order keeps both entries, 2 and then 1, not one
    // entry of 3.
    await vi.waitFor(async () =>
      expect(await closed()).toMatchObject([
        { orders_kds: [{ details: [{ quantity: 2 }] }, { details: [{ quantity: 1 }] }] },
      ]),
    );
  });

  it('has its dishes cooked once, though its document was refused first', async () => {
    const till = await openTill();
    const table = await payFirst(till, [soup({ base_qty: 2 })]);
    const part = await partOf(till, table, 1);
    tills.control.refuse('sale/new', 400, { errors: 'Série inválida.' }, 1);
    expect(await pay(till, part)).toBeNull();
    till.answer();
    // Read again from the store, as the refused attempt had ordered the dish and the part in hand
    // does not show it.
    const again = (await till.get(SaleStorageService).getPosSale(part))!;
    expect(await pay(till, again)).not.toBeNull();
    await vi.waitFor(async () =>
      expect(await stored(till)).toMatchObject([{ details: [{ base_qty: 1, order: false }] }]),
    );
    await pay(till, (await stored(till))[0]!);
    // One paper line for each soup: the second attempt at the first part must not add a third.
    await vi.waitFor(() => expect(cooked()).toEqual(['1 Sopa', '1 Sopa']));
  });

  it('leaves the kitchen without its dishes when it is not paid after all; they are cooked once somebody pays', async () => {
    const till = await openTill();
    const table = await payFirst(till, [soup({ base_qty: 2 })]);
    tills.control.refuse('sale/new', 400, { errors: 'Série inválida.' }, 1);
    await pay(till, await partOf(till, table, 1));
    till.answer();
    // The unpaid part flows back into the table, which has its 2 units again, none of them
    // ordered.
    const whole = await till.get(SaleRestService).deleteSalePartials(table);
    expect(whole?.details).toMatchObject([{ base_qty: 2, order: false }]);
    await pay(till, whole!);
    // The refused payment had one soup ordered, its return cancels that, and the full payment
    // orders both: 1 - 1 + 2 = 2.
    await vi.waitFor(() => expect(cooked()).toEqual(['1 Sopa', '-1 Sopa', '2 Sopa']));
  });

  it('orders nothing at its table while a colleague serves there', async () => {
    const [till, colleague] = [await openTill(), await tills.reception()];
    const table = await payFirst(till, [soup({ base_qty: 2 })]);
    const part = await partOf(till, table, 1);
    const shared = (await colleague.get(SaleStorageService).getPosSale(table.guid))!;
    // The colleague holds the lock of the whole table, although the till pays only a part of it.
    const held = await colleague.get(SaleLocksService).acquirePosSale(shared);
    // Not awaited here, because the closing waits until the alert about the lock is answered.
    const closed = pay(till, part);
    await vi.waitFor(() => expect(till.alert).toMatch(/está bloqueada/));
    till.answer();
    expect([await closed, documents()]).toEqual([null, []]);
    await colleague.get(SaleDetailsService).addPosSaleDetail(held, soup({ code: 'PNATA' }));
    // The colleague's dish has joined the table and the soup is still unordered, so the failed
    // payment left no trace there.
    expect(await stored(till)).toMatchObject([{ details: [{ order: false }, { code: 'PNATA' }] }]);
  });

  it('takes along what it has ordered, and not the same dish that the table had before', async () => {
    const till = await openTill();
    // Both soups look alike, so each gets an identity of its own; by that, the part can be told
    // from the soup ordered as 0900.
    const before = withIdentity(soup({ order: true, order_number: '0900' }));
    const table = await payFirst(till, [before, withIdentity(soup())]);
    // The table is passed with its second soup alone, since partOf splits off the first line it
    // finds.
    const part = await partOf(till, { ...table, details: [table.details[1]!] }, 1);
    await pay(till, part);
    // The soup that remains must be the one ordered earlier, not the one just paid.
    await vi.waitFor(async () =>
      expect(await stored(till)).toMatchObject([{ details: [{ order_number: '0900' }] }]),
    );
    await pay(till, (await stored(till))[0]!);
    expect(documents()).toHaveLength(2);
    // Leaves time for a paper that should not come. The soup of order 0900 is paid without being
    // printed again, so one line is all.
    await delay(1000);
    expect(cooked()).toEqual(['1 Sopa']);
  });
});

it('takes no money for more than may be ordered at once', async () => {
  tills.control.change({
    record: { terminal__pos_use_layout_orders: true, terminal__pos_layout_orders_allow_payments: true },
  });
  const till = await openTill();
  // Makes sure that the changed record has reached the till; without it the test would check
  // nothing about the limit.
  expect(till.get(Settings).terminalPosUseLayoutOrders).toBe(true);
  // Kept as a promise, as the payment does not end before its alert has been answered.
  const outcome = till.get(PaymentService).openPayment(await payFirst(till, [soup({ base_qty: 16 })]));
  await vi.waitFor(() => expect(till.alert).toBe('Quantidade Máxima a Pedir Ultrapassada!'));
  till.answer();
  expect(await outcome).toEqual({ is: 'cancelled' });
});

it.each([1, 2, 3, 4, 5, 6])('cooks just what is sold, however the guests pay (%i)', async (seed) => {
  // The same seed gives the same course of events. One more or one less draw anywhere shifts all
  // that follow.
  const random = randomFrom(seed);
  // Gives whole numbers from 1 to most: with 3, a draw of 0.5 gives 1 + 1 = 2.
  const upTo = (most: number) => 1 + Math.floor(random() * most);
  const dish = () => {
    const code = pick(random, ['CAFE', 'GALAO', 'PNATA']);
    // The code serves as the name too, because cooked only finds names of one word. Prices run
    // from 0.01 to 5.00.
    return soup({ code, short_description: code, base_qty: upTo(3), line_unit_value: upTo(500) / 100 });
  };
  const till = await openTill();
  till.power.run(() => setInterval(() => till.answer(), 200));
  const [storage, parts] = [till.get(SaleStorageService), till.get(SaleRestService)];
  // Units for each dish: sold ones are taken off, cooked ones added. Two sold and "2 CAFE" on
  // paper give -2 + 2 = 0.
  const balance: Record<string, number> = {};
  const count = (name: string, units: number) => (balance[name] = (balance[name] ?? 0) + units);

  await payFirst(till, [dish(), dish(), dish()]);
  // The table is read again before each round, as payments and added dishes change it. The loop
  // ends when no sale is stored.
  for (let [table] = await storage.getPosSales(); table; [table] = await storage.getPosSales()) {
    if (random() < 0.2) await till.get(SaleDetailsService).addPosSaleDetail(table, dish());
    else {
      const line = table.details[upTo(table.details.length) - 1]!;
      // Between one unit and all units of a randomly chosen line, so a payment can split a line or
      // use it up.
      const details = [{ ...line, base_qty: upTo(line.base_qty) }];
      const isWhole = random() < 0.2;
      // A whole table is paid as it stands in the store; a part must be stored first.
      const paid = isWhole
        ? await storage.newestPosSale(table)
        : await till.get(SaleService).setPosSale({ ...parts.newSalePartial(table), details });
      if (random() < 0.4) tills.control.refuse('sale/new', 400, { errors: 'Série inválida.' }, 1);
      // A refused sale comes back as null and is not counted as sold.
      const closed = await pay(till, paid);
      closed?.sale.details.forEach((sold) => count(sold.short_description, -sold.base_qty));
      // What follows a document is done by then.
      await delay(2000);
      // A part that was refused goes back to its table here, or its dishes would be missing from
      // the next round.
      await parts.deleteSalePartials(table);
    }
  }
  await delay(5000);
  // Cancelled dishes carry a minus and so lower the count. Nothing printed at all counts as an
  // empty list.
  for (const [units, name] of (cooked() ?? []).map((line) => line.split(' '))) count(name!, Number(units));
  // Each dish must end at 0: above it something was cooked but not sold, below it sold but not
  // cooked.
  expect(balance).toEqual(Object.fromEntries(Object.keys(balance).map((name) => [name, 0])));
});
