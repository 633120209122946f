/*
 * Puts a waiter's till and the kitchen's display beside one simulated master station and checks
 * what the cook sees after either of them has acted. The usual path: the waiter's services store a
 * sale and send its lines to the kitchen, the display reads the sales back as cards,
 * KdsActionsService ticks dishes or completes the order, and the orders are read again. A card has
 * to be read before it can be ticked, since the actions take the card and one of its lines. Later
 * groups drive KdsPosPage itself, for the time that cards keep their places, and tables that a
 * waiter holds locked, where a touch waits for the lock.
 */
import { createComponent, EnvironmentInjector } from '@angular/core';
import { KdsOrderStatus, SaleAction } from '../../core/enums';
import type { KdsOrderDetail } from '../../core/records/kds-order.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { DatesService } from '../../core/formats/dates.service';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleService } from '../../sale/sale.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { LineTransfersService } from '../../sale/tables/line-transfers.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { KdsActionsService } from './kds-actions.service';
import { KdsOrdersService } from './kds-orders.service';
import { ordersOf, withTouches } from './kds-orders.rules';
import { KdsPosPage } from './kds-pos.page';

const tills = tillsBesideSimulator();
const { completed, in_preparation } = KdsOrderStatus;

/**
 * The change is spread last, so a spec can override what makes it a soup: with the code BEER and
 * the printer type bar it goes to another section and keeps just the description.
 */
const soup = (change: Partial<SaleDetail> = {}) =>
  aLine({ code: 'SOUP', short_description: 'Sopa', order_printer_type: 'cozinha', ...change });

/** A waiter's till on the master station, and the kitchen's display beside it. */
async function restaurant(): Promise<{ waiter: Till; kitchen: Till }> {
  // The station is set up before either till starts, so that both find the kitchen display
  // switched on and the company's zone printers assigned to it.
  tills.control.change({ company: 'FAROIS', config: { pos_use_orders_kds: true } });
  for (const printer of tills.control.world.company('FAROIS')!.tables.zone_printers) printer.use_kds = true;
  return { waiter: await tills.reception(), kitchen: await tills.terrace() };
}

async function order(till: Till, ...details: SaleDetail[]): Promise<PosSale> {
  const table = till.get(Settings).getRestTable('3');
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  // The lines have to be stored in the sale before processSaleOrders makes kitchen orders of them.
  // Callers go on with the sale that comes back from there, as the empty one knows neither lines
  // nor orders.
  const sale = await till.get(SaleService).changePosSale(empty!, (newest) => ({ ...newest, details }));
  return till.get(SaleOrdersService).processSaleOrders(sale);
}

/**
 * Asks for the sales anew at each call and leaves out touches that still wait to be stored;
 * `touched` further down lays those over the same orders.
 */
const shown = async (kitchen: Till) => ordersOf(await kitchen.get(KdsOrdersService).sales(), '');
/**
 * Gives one string for each order: its own status, then quantity and status of its dishes. An
 * order with one of two dishes ticked reads 'in_preparation, 1 completed, 1 in_preparation'.
 */
const read = async (kitchen: Till) =>
  (await shown(kitchen)).map(({ order }) =>
    [order.status, ...order.details.map(({ quantity, status }) => `${quantity} ${status}`)].join(', '),
  );

/** Answers the question that comes up next, and gives its title. */
async function answerNext(till: Till, answer = true): Promise<string> {
  // The question comes up some time after the action was called, so it is waited for. Its title is
  // taken before the answer, which closes it. Callers must not await their action first: it ends
  // after the answer, and the spec would hang.
  await vi.waitFor(() => expect(till.alert).toBeDefined());
  const title = till.alert!;
  till.get(LoadersService).alerts.answer(answer);
  return title;
}

it('goes on showing what was paid before it was ready, until the kitchen has done it', async () => {
  const { waiter, kitchen } = await restaurant();
  const sale = await order(waiter, soup(), soup({ code: 'CAKE' }));
  expect(await waiter.get(SaleStorageService).removePosSale(sale, SaleAction.set_id)).toBe(true);
  expect(await read(kitchen)).toEqual(['in_preparation, 1 in_preparation, 1 in_preparation']);
  // The same sale seen from both sides: the till's storage no longer lists it once it is closed,
  // while the display has just read its order.
  expect(await waiter.get(SaleStorageService).getPosSales(), 'for the tills it is closed').toEqual([]);

  const actions = kitchen.get(KdsActionsService);
  const [card] = await shown(kitchen);
  // Both ticks start from the same card, in which neither dish is done. If one stored the order as
  // its card shows it, the other tick would be lost.
  await Promise.all(card!.order.details.map((line) => actions.toggleLine(card!, line)));
  // Ticking the last dish does not finish the order. It stays in preparation until the cook
  // completes it and confirms that.
  expect(await read(kitchen)).toEqual(['in_preparation, 1 completed, 1 completed']);
  const done = actions.complete({ ...card!, title: 'Mesa #3' });
  expect(await answerNext(kitchen)).toBe('Confirma Pedido como Concluído?');
  await done;
  expect(await read(kitchen)).toEqual([]);
  // With its last order done nothing holds the closed sale any longer, so the station must have
  // dropped it, not merely the display have hidden it.
  expect(tills.control.station().sales.all()).toEqual({});
});

it('goes on showing the other orders of a closed sale when the first is done', async () => {
  const { waiter, kitchen } = await restaurant();
  // The printer type splits the sale: the soup and the beer become two orders of one dish each,
  // and the first card is that of the soup.
  const sale = await order(waiter, soup(), soup({ code: 'BEER', order_printer_type: 'bar' }));
  await waiter.get(SaleStorageService).removePosSale(sale, SaleAction.set_id);
  const [card] = await shown(kitchen);
  const actions = kitchen.get(KdsActionsService);
  await actions.toggleLine(card!, card!.order.details[0]!);
  const done = actions.complete({ ...card!, title: 'Mesa #3' });
  await answerNext(kitchen);
  await done;
  // The finished order is still listed, because the sale stays as long as the beer is open. In the
  // spec before this one, completing the sole order made the sale go.
  expect(await read(kitchen)).toEqual(['completed, 1 completed', 'in_preparation, 1 in_preparation']);
});

it('forgets the orders of closed sales when the next workday begins', async () => {
  const { waiter, kitchen } = await restaurant();
  const sale = await order(waiter, soup());
  await waiter.get(SaleStorageService).removePosSale(sale, SaleAction.set_id);
  expect(await read(kitchen)).toHaveLength(1);
  await delay(24 * 60 * 60_000);
  expect(await read(kitchen)).toEqual([]);
  // The display hides the order at once by the date, but the sale is removed from the station a
  // little later, hence the waiting.
  await vi.waitFor(() => expect(tills.control.station().sales.all()).toEqual({}));
});

it('goes on showing a take-away that was paid on the day before, until the day after it is fetched', async () => {
  // At night the workday of the day before still goes on.
  vi.setSystemTime('2026-03-10T12:00:00Z');
  const { waiter, kitchen } = await restaurant();
  const dates = waiter.get(DatesService);
  // Fetched on the day after the order: ordered on 10 March, the take-away is due on the 11th. One
  // day later it is still shown, two days later, on the 12th, it is gone. Without this date it
  // would go after the first day, as in the spec above.
  const take_away_date = dates.getLocalDateStr(dates.getDateAddDays(1));
  const sale = await waiter
    .get(SaleService)
    .changePosSale(await order(waiter, soup()), (newest) => ({ ...newest, take_away_date }));
  await waiter.get(SaleStorageService).removePosSale(sale, SaleAction.set_id);
  await delay(24 * 60 * 60_000);
  expect(await read(kitchen)).toHaveLength(1);
  await delay(24 * 60 * 60_000);
  expect(await read(kitchen)).toEqual([]);
});

it('loses no touch of the kitchen when a waiter changes the table in the same moment', async () => {
  const { waiter, kitchen } = await restaurant();
  const sale = await order(waiter, soup());
  const [card] = await shown(kitchen);
  // Both write the same sale, each starting from what it read before. Whoever comes second has to
  // apply his change to the newest sale instead of storing his own copy.
  await Promise.all([
    kitchen.get(KdsActionsService).toggleLine(card!, card!.order.details[0]!),
    waiter
      .get(SaleService)
      .changePosSale(sale, (newest) => ({ ...newest, details: [...newest.details, aLine()] })),
  ]);
  // One dish, although the sale now has two lines: the waiter's new line was not sent to the
  // kitchen.
  expect(await read(kitchen)).toEqual(['in_preparation, 1 completed']);
  expect(kitchen.alert).toBeUndefined();
});

it('leaves a table open to all tills while nobody knows whether it is paid', async () => {
  const { waiter, kitchen } = await restaurant();
  const sale = await order(waiter, soup());
  await waiter.get(SentSalesService).remember(sale);
  const [card] = await shown(kitchen);
  await kitchen.get(KdsActionsService).toggleLine(card!, card!.order.details[0]!);
  expect(await read(kitchen)).toEqual(['in_preparation, 1 completed']);
  // Read again after the tick, for this is the sale that the next till will find. A lock left
  // behind by the tick would keep the others out of the table.
  const stored = (await waiter.get(SaleStorageService).getPosSale(sale))!;
  for (const till of [waiter, kitchen])
    expect(till.get(SaleLocksService).canAcquirePosSale(stored)).toBe(true);
});

it('asks once about an order, by its name, and not while a dish is open', async () => {
  const { waiter, kitchen } = await restaurant();
  await order(waiter, soup());
  const actions = kitchen.get(KdsActionsService);
  // Read anew at each use, because the tick in between changes the dish that the card carries.
  const card = async () => ({ ...(await shown(kitchen))[0]!, title: 'Mesa #3' });
  void actions.complete(await card());
  expect(await answerNext(kitchen)).toBe('Ainda tem items em preparação!');

  await actions.toggleLine(await card(), (await card()).order.details[0]!);
  // Two calls before any answer, as from a double touch. One answer must settle both promises; a
  // second question would leave one of them open and the alert standing.
  const twice = [actions.complete(await card()), actions.complete(await card())];
  await vi.waitFor(() => expect(kitchen.alert).toBeDefined());
  expect(kitchen.get(LoadersService).alerts.current()!.text).toContain('Pedido P/0001, Mesa #3');
  kitchen.answer();
  await Promise.all(twice);
  expect(kitchen.alert).toBeUndefined();
  expect(await read(kitchen)).toEqual(['completed, 1 completed']);
});

it('leaves it to the cook to do again what the master station refuses', async () => {
  const { waiter, kitchen } = await restaurant();
  await order(waiter, soup());
  const [card] = await shown(kitchen);
  tills.control.refuse('agent/pos_sale/', 400, {}, 1);
  await kitchen.get(KdsActionsService).toggleLine(card!, card!.order.details[0]!);
  expect(kitchen.alert).toBe('Erro ao Actualizar Pedido');
  kitchen.answer();
  // A restart and ten more seconds would be enough for a remembered touch to be sent again. That
  // the dish is still open shows that a refused touch is dropped, unlike one that waits for a
  // locked table.
  const display = await tills.restart(kitchen);
  // Services are created when first asked for; without this line nothing in the new display might
  // take up old touches, and the check would prove nothing.
  display.get(KdsOrdersService);
  await delay(10_000);
  expect(await read(display)).toEqual(['in_preparation, 1 in_preparation']);
});

it('knows the dish that was ticked just before, although the order was read before that was stored', async () => {
  const { waiter, kitchen } = await restaurant();
  await order(waiter, soup());
  const [card] = await shown(kitchen);
  const actions = kitchen.get(KdsActionsService);
  tills.control.delay('agent/pos_sale/', 1000);
  const ticked = actions.toggleLine(card!, card!.order.details[0]!);
  await delay(500);
  const { sales } = tills.control.station();
  // Taken halfway through the delay of 1000 ms, while the tick is still on its way. The clone
  // keeps the dish open even when the station changes its own records.
  const before = structuredClone(sales.all());
  // The next reading waits until the tick is stored and then still gives the older state. Going by
  // that alone, complete() would say that dishes are in preparation; it has to remember the tick
  // and ask for confirmation.
  vi.spyOn(sales, 'all').mockImplementationOnce(() => ticked.then(() => before) as never);
  const done = actions.complete({ ...card!, title: 'Mesa #3' });
  expect(await answerNext(kitchen)).toBe('Confirma Pedido como Concluído?');
  await done;
  expect(await read(kitchen)).toEqual(['completed, 1 completed']);
});

it('shows what was ticked as soon as the master station is back, though the display began without it', async () => {
  const { waiter, kitchen } = await restaurant();
  await order(waiter, soup());
  const [card] = await shown(kitchen);
  tills.control.setMood('off');
  const display = createComponent(KdsPosPage, { environmentInjector: kitchen.get(EnvironmentInjector) });
  // The first change detection runs ngOnInit and with it the first reading, which fails because
  // the station is off. The page's sales stay null, so there are no cards over which the held
  // touch could be laid.
  display.changeDetectorRef.detectChanges();
  const ticked = kitchen.get(KdsActionsService).toggleLine(card!, card!.order.details[0]!);
  await vi.waitFor(() => expect(kitchen.get(KdsOrdersService).touches()[0]?.isHeld).toBe(true));
  const dishes = () => display.instance['cards']().flatMap(({ order }) => order.details);
  expect(dishes()).toEqual([]);
  tills.control.setMood('awake');
  await ticked;
  // Far less than the 15 seconds between two regular readings. The page has no sales in which it
  // could replace the stored one, so the card has to come from the reading that `changed` sets
  // off.
  await delay(1000);
  expect(dishes()).toMatchObject([{ status: completed }]);
  display.destroy();
});

describe('under the finger of a cook', () => {
  /** The display, with an order of two dishes at each of so many tables. */
  async function displayOf(tables: number) {
    const { waiter, kitchen } = await restaurant();
    const orderAt = async (number: number) => {
      const table = waiter.get(Settings).getRestTable(String(number));
      const sale = await waiter.get(SaleService).newPosSale({ table, save: true });
      const details = [soup(), soup({ code: 'CAKE', short_description: 'Bolo' })];
      await waiter
        .get(SaleOrdersService)
        .processSaleOrders(
          await waiter.get(SaleService).changePosSale(sale!, (one) => ({ ...one, details })),
        );
    };
    // One after the other, so that the orders come in the sequence of the table numbers, on which
    // the expected places rely.
    for (let number = 1; number <= tables; number++) await orderAt(number);
    const display = createComponent(KdsPosPage, { environmentInjector: kitchen.get(EnvironmentInjector) });
    display.changeDetectorRef.detectChanges();
    onTestFinished(() => display.destroy());
    const page = display.instance;
    await vi.waitFor(() => expect(page['cards']()).toHaveLength(tables));
    const tick = (card: number, dish: number) => {
      // The page's method is called directly, so the touch on the document must be sent by hand.
      // Without it keepPlaces() would not run and the cards would be free to move.
      document.dispatchEvent(new Event('pointerdown'));
      const shown = page['cards']()[card]!;
      page['toggleLine'](shown, shown.lines[dish]!.row);
    };
    // Tells the table number at each place, or 'empty' where an order has gone but its place is
    // still kept.
    const places = () =>
      page['cards']().map(({ hasGone, sale }) => (hasGone ? 'empty' : Number(sale.table_number)));
    const columns = () => page['grid']().wide.columns;
    return { kitchen, page, orderAt, tick, places, columns };
  }

  it('leaves all cards where they are, and as large, until he has finished', async () => {
    const { kitchen, page, orderAt, tick, places, columns } = await displayOf(3);
    tick(0, 0);
    await orderAt(4);
    tick(0, 1);
    // The second tick has started the 1500 ms again. After 1400 the fourth order still waits
    // outside the three columns; 200 more make 1600, and the cards are laid out anew for four.
    await delay(1400);
    expect([places(), columns()]).toEqual([[1, 2, 3], 3]);
    // The third key counts the orders of the section and not the cards laid out, so it says 4
    // while three are to be seen.
    expect(page['footer']()[2]!.text, 'he reads that there is more').toBe('Em Curso [4]');
    await delay(200);
    expect([places(), columns()]).toEqual([[1, 2, 3, 4], 4]);

    const done = page['act'](page['cards']()[0]!);
    await vi.waitFor(() => expect(kitchen.alert).toBe('Confirma Pedido como Concluído?'));
    // The touch on the answer counts as well: it holds the places before the order leaves this
    // view. Its place therefore stays empty and the columns stay 4, until 1600 ms later the other
    // three move up.
    document.dispatchEvent(new Event('pointerdown'));
    kitchen.answer();
    await done;
    expect([places(), columns()]).toEqual([['empty', 2, 3, 4], 4]);
    await delay(1600);
    expect([places(), columns()]).toEqual([[2, 3, 4], 3]);
  });

  it('leaves them there, too, once he has chosen which to see', async () => {
    const { page, orderAt, places, columns } = await displayOf(3);
    await orderAt(4);
    document.dispatchEvent(new Event('pointerdown'));
    // Choosing a view lays out the orders known so far, which are three, holds them again and then
    // reads. The fourth arrives by that reading and has to wait its 1500 ms like any other.
    void page['press'](in_preparation);
    await delay(1400);
    expect([places(), columns()]).toEqual([[1, 2, 3], 3]);
    await delay(200);
    expect([places(), columns()]).toEqual([[1, 2, 3, 4], 4]);
  });

  it('shows him new orders where there is room, though he never stops and the master station is slow', async () => {
    const { orderAt, tick, places } = await displayOf(5);
    await orderAt(6);
    tills.control.delay('agent/', 300);
    // A touch each 400 ms never lets the 1500 ms run out, and the 20 of them take 8 seconds, less
    // than the regular 15. The sixth order must come through the readings that the ticks set off,
    // and fill a free place while the five others stay.
    for (let touch = 0; touch < 20; touch++) {
      tick(touch % 5, 0);
      await delay(400);
    }
    expect(places()).toEqual([1, 2, 3, 4, 5, 6]);
  });

  it('keeps what he ticks while the display reads the orders as they were before', async () => {
    const { kitchen, page, tick } = await displayOf(1);
    const orders = kitchen.get(KdsOrdersService);
    const before = await orders.sales();
    let answer!: (sales: PosSale[]) => void;
    // The first reading is answered by hand further down; the later ones never end, so that no
    // newer reading can cover up what the first one did.
    const reading = vi
      .spyOn(orders, 'sales')
      .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
      .mockReturnValue(new Promise(() => undefined));
    // The next regular reading may be 15 seconds away, which is longer than the usual waiting
    // allows.
    await vi.waitFor(() => expect(reading).toHaveBeenCalled(), 20_000);
    tick(0, 0);
    await vi.waitFor(() => expect(page['sales']()).not.toEqual(before));
    answer(before);
    // The second reading starts after the first was dealt with, so from here on the old answer has
    // had its effect. The ticked sale was replaced in the page meanwhile and therefore wins over
    // the one just read.
    await vi.waitFor(() => expect(reading).toHaveBeenCalledTimes(2));
    expect(page['cards']()[0]!.lines.map(({ row }) => row.status)).toEqual([completed, in_preparation]);
  });
});

describe('at a table that a waiter has open', () => {
  // Lays the touches over the stored orders as the page does. The mark 'waits' stands at orders
  // that show more than the station has stored.
  const touched = async (kitchen: Till) =>
    withTouches(await shown(kitchen), kitchen.get(KdsOrdersService).touches()).map(
      ({ order, sale, stored }) =>
        `${sale.table_number}: ${order.details.map(({ status }) => status).join()}${stored ? ', waits' : ''}`,
    );

  it("keeps a cook's touches until he has left it", async () => {
    const { waiter, kitchen } = await restaurant();
    const sale = await order(waiter, soup(), soup({ code: 'CAKE' }));
    const [card] = await shown(kitchen);
    const locked = await waiter.get(SaleLocksService).acquirePosSale(sale);
    const actions = kitchen.get(KdsActionsService);
    // Not awaited here: these promises end when the waiter has released the table, which happens
    // further down.
    const touches = card!.order.details.map((line) => actions.toggleLine(card!, line));
    await vi.waitFor(async () => expect(await touched(kitchen)).toEqual(['3: completed,completed, waits']));
    expect(await read(kitchen)).toEqual(['in_preparation, 1 in_preparation, 1 in_preparation']);

    await waiter.get(SaleLocksService).releasePosSale(locked);
    await Promise.all(touches);
    expect(await read(kitchen)).toEqual(['in_preparation, 1 completed, 1 completed']);
    expect([kitchen.alert, waiter.alert]).toEqual([undefined, undefined]);
  });

  it('remembers them although somebody pulls the plug of the display meanwhile', async () => {
    const { waiter, kitchen } = await restaurant();
    const left = '3: completed,in_preparation, waits';
    const sale = await order(waiter, soup(), soup({ code: 'CAKE' }));
    const [card] = await shown(kitchen);
    const locked = await waiter.get(SaleLocksService).acquirePosSale(sale);
    const actions = kitchen.get(KdsActionsService);
    const [soups, cake] = card!.order.details as [KdsOrderDetail, KdsOrderDetail];
    // The later a random name, the sooner it comes in the alphabet.
    let next = 255;
    const names = vi.spyOn(crypto, 'getRandomValues');
    // The first name is filled with 255, the next with 254, and so on. If the touches were taken
    // up again in the order of their names, they would run backwards and leave the cake completed.
    names.mockImplementation((bytes) => (bytes as Uint8Array<ArrayBuffer>).fill(next--) as never);
    void actions.toggleLine(card!, soups);
    // Ticked by mistake.
    for (const status of [in_preparation, completed]) {
      await delay(500);
      // The status passed on is the one that the cook sees before his touch: in preparation first,
      // which ticks the cake, then completed, which opens it again. What is left is a completed
      // soup and an open cake.
      void actions.toggleLine(card!, { ...cake, status });
    }
    await vi.waitFor(async () => expect(await touched(kitchen)).toEqual([left]));
    names.mockRestore();
    const display = await tills.restart(kitchen);
    display.get(KdsOrdersService);
    await vi.waitFor(async () => expect(await touched(display)).toEqual([left]));
    await waiter.get(SaleLocksService).releasePosSale(locked);
    const done = ['in_preparation, 1 completed, 1 in_preparation'];
    await vi.waitFor(async () => expect(await read(display)).toEqual(done));
    // Once stored, a touch must also be forgotten, or the next start would do it again.
    expect(Object.keys(localStorage).filter((key) => key.includes('unfinished'))).toEqual([]);
  });

  it('does not disturb him when both work at the same till', async () => {
    const { waiter, kitchen } = await restaurant();
    const sale = await order(waiter, soup());
    const [card] = await shown(kitchen);
    // The parts are exchanged: the kitchen's till holds the table, so that the touch at the
    // waiter's till has to wait there.
    const held = await kitchen.get(SaleLocksService).acquirePosSale(sale);
    const touch = waiter.get(KdsActionsService).toggleLine(card!, card!.order.details[0]!);
    await vi.waitFor(() => expect(waiter.get(KdsOrdersService).touches()[0]?.isHeld).toBe(true));
    const free = await kitchen.get(SaleLocksService).releasePosSale(held);
    // He has read the table just before the touch is stored, and enters it then.
    await touch;
    // Enters with the sale as it was at the release, before the touch was stored. The stored dish
    // must neither keep him out nor be overwritten: soup and new line make 2 details, and the soup
    // remains completed.
    const entered = await waiter.get(SaleLocksService).acquirePosSale(free);
    const serve = (newest: PosSale) => ({ ...newest, details: [...newest.details, aLine()] });
    expect((await waiter.get(SaleService).changePosSale(entered, serve)).details).toHaveLength(2);
    expect(await read(kitchen)).toEqual(['in_preparation, 1 completed']);
    expect(waiter.alert).toBeUndefined();
  });

  it('follows one dish of two to where he carries it', async () => {
    const { waiter, kitchen } = await restaurant();
    const sale = await order(waiter, soup(), soup({ code: 'CAKE' }));
    const [card] = await shown(kitchen);
    const locked = await waiter.get(SaleLocksService).acquirePosSale(sale);
    const touch = kitchen.get(KdsActionsService).toggleLine(card!, card!.order.details[0]!);
    await vi.waitFor(() => expect(kitchen.get(KdsOrdersService).touches()[0]?.isHeld).toBe(true));
    const table = waiter.get(Settings).getRestTable('4');
    const target = await waiter.get(SaleService).newPosSale({ table, save: true });
    // Nobody releases the table explicitly here; the waiting touch ends after the move. It has to
    // find its dish at table 4 and must not tick the cake that stayed behind at table 3.
    await waiter.get(LineTransfersService).move([locked.details[0]!], locked, target!);
    await touch;
    expect((await touched(kitchen)).sort()).toEqual(['3: in_preparation', '4: completed']);
  });

  it('follows the dish to where he carries it', async () => {
    const { waiter, kitchen } = await restaurant();
    const sale = await order(waiter, soup());
    const [card] = await shown(kitchen);
    const locked = await waiter.get(SaleLocksService).acquirePosSale(sale);
    const touch = kitchen.get(KdsActionsService).toggleLine(card!, card!.order.details[0]!);
    await vi.waitFor(async () => expect(await touched(kitchen)).toEqual(['3: completed, waits']));
    const table = waiter.get(Settings).getRestTable('4');
    const target = await waiter.get(SaleService).newPosSale({ table, save: true });
    // All lines go this time, so table 3 has no order left to show and the touch can end nowhere
    // but at table 4.
    await waiter.get(LineTransfersService).move(locked.details, locked, target!);
    await touch;
    expect(await touched(kitchen)).toEqual(['4: completed']);
  });
});
