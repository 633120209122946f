/*
 * Drives the tables services on tills that work beside a simulated master station, and judges them
 * mainly by the sales and locks that station holds afterwards. A test opens one or two tills,
 * opens sales by table number, loads or touches tables, and reads the result back through
 * `stored`. `tills.control` slows, refuses or switches off the station, so that a touch and a
 * reading overlap at a chosen moment. Where a dialog is expected, the touch is started without
 * awaiting it, the test waits for the alert and answers it, and then awaits the touch.
 */
import { createComponent, EnvironmentInjector } from '@angular/core';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { PosLayoutMode } from '../../core/enums/session';
import { TablesAction } from '../../core/enums/tables';
import { delay } from '../../core/utils';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale } from '../../core/records/sale.model';
import { SaleService } from '../../sale/sale.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { type LineMove, LINE_MOVER, type LineMover } from '../../sale/tables/line-mover';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { Settings } from '../../core/session/settings';
import { aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { PartPayments } from './part-payments';
import { NEW_TAKE_AWAY } from './table-cells.rules';
import { TableTouches } from './table-touches';
import { TablesLoader } from './tables-loader';
import { TablesPosComponent } from './tables-pos.component';
import { TablesState } from './tables-state';

const tills = tillsBesideSimulator();
/**
 * A test that gets one of these from its till has to open the till with this list. A second
 * terminal that merely holds a sale is opened without it.
 */
const screen = [TablesState, TablesLoader, PartPayments, TableTouches];

/**
 * Reads the station's own records rather than a till's copy, so a lock counts here as soon as, and
 * not before, the station has it.
 */
const stored = () => Object.values(tills.control.station().sales.all()) as PosSale[];

/**
 * With `acquire` the new sale is left locked for this till on the station, as the first test shows
 * with `[true, true]`. Tests that need a free table have to release it afterwards.
 */
async function openSale(till: Till, number: number): Promise<PosSale> {
  const table = till.get(Settings).getRestTable(String(number));
  return (await till.get(SaleService).newPosSale({ table, save: true, acquire: true }))!;
}

/** `next` comes before anybody else takes over what the touch has opened. */
function touch(till: Till, number: number, next?: Promise<void>): Promise<void> {
  const { id } = till.get(Settings).getRestTable(String(number))!;
  // Waiting for `next` inside `during` keeps the touch at work until `next` has ended. Passing a
  // running `load()` therefore lets the reading finish while the touched sale is still in use,
  // which is when a lock could be lost. Without `next` the sale is returned at once.
  return till.get(TablesLoader).during(async () => {
    const sale = await till.get(TableTouches).touch(id);
    await next;
    return sale;
  });
}

describe('the tables of a terminal', () => {
  it('are free for the others once it has come back to them', async () => {
    const [till, other] = [await tills.terrace(screen), await tills.reception()];
    await openSale(till, 3);
    await openSale(other, 5);
    expect(stored().map(({ is_locked }) => is_locked)).toEqual([true, true]);
    // Reading the tables releases what this terminal itself has left: table 3 becomes free, while
    // table 5 keeps the lock of the other till.
    await till.get(TablesLoader).load();
    expect(stored().map(({ is_locked }) => is_locked)).toEqual([false, true]);
  });

  it('keep the lock of the one that is opened while they are being read', async () => {
    const till = await tills.terrace(screen);
    await openSale(till, 3);
    // Slows the list of sales, so that table 3 is touched while `load()` is still waiting for it.
    // At the start of the reading the lock looked like one left behind; by its end it belongs to
    // an open table.
    tills.control.delay('agent/pos_sales', 300, 1);
    const reading = till.get(TablesLoader).load();
    await touch(till, 3, reading);
    expect(stored()).toMatchObject([{ number: 3, is_locked: true }]);
  });

  it('keep it too while the others that this terminal has left are freed one by one', async () => {
    const till = await tills.terrace(screen);
    for (const number of [3, 4]) await openSale(till, number);
    // Releasing a lock is a save too, so counting the POST calls tells when the reading has begun
    // to free tables.
    const saves = () => tills.control.agentCalls('pos_sale/').filter(({ method }) => method === 'POST');
    // Both tables have been saved by now, so the count starts after them and what comes on top
    // belongs to the reading.
    const before = saves().length;
    tills.control.delay('agent/pos_sale/', 300, 1);
    const reading = till.get(TablesLoader).load();
    // Waits until the first release is on its way. Touching earlier would test the reading itself,
    // as the test above does, and not the freeing that follows it.
    await vi.waitFor(() => expect(saves().length).toBeGreaterThan(before));
    await touch(till, 4, reading);
    expect(stored().find(({ number }) => number === 4)).toMatchObject({ is_locked: true });
  });

  it('show what their guests owe before this terminal has let go of them, and open all the same', async () => {
    const till = await tills.terrace(screen);
    await openSale(till, 3);
    // Holds back the saves for longer than the reading takes, so the sales are on the screen while
    // the station still has the lock.
    tills.control.delay('agent/pos_sale/', 2000);
    const reading = till.get(TablesLoader).load();
    await vi.waitUntil(() => till.get(TablesState).sales());
    expect(stored()).toMatchObject([{ number: 3, is_locked: true }]);
    const shown = till
      .get(TablesState)
      .views()
      .find(({ sale }) => sale);
    // The station says locked and the view says not locked, because the lock is this terminal's
    // own. A view that copied `is_locked` would bar the operator from a table nobody else uses.
    expect(shown).toMatchObject({ isLocked: false });
    await touch(till, 3, reading);
    expect(stored()).toMatchObject([{ number: 3, is_locked: true }]);
    expect(till.alert).toBeUndefined();
  });

  it.each([
    [TablesAction.table_register, 'A Abrir...'],
    [TablesAction.emit_table_consult, 'A Emitir...'],
  ] as const)('say that they are at work, and on what (%s)', async (is, text) => {
    const till = await tills.terrace(screen);
    const { work, mode } = till.get(TablesState);
    // Spies on the setter, since a text that came and went between two looks at `work()` would
    // otherwise go unnoticed.
    const tells = vi.spyOn(work, 'set');
    await touch(till, 3);
    // `expect.anything()` matches neither null nor undefined, so clearing the text with null is
    // allowed here and showing one is not.
    expect(tells, 'after a quick answer').not.toHaveBeenCalledWith(expect.anything());
    tills.control.delay('agent/', 300);
    mode.set({ is });
    const touched = touch(till, 3).catch(dropCancelled);
    await vi.waitFor(() => expect(work()).toMatchObject({ text }));
    // A bill needs lines.
    await vi.waitFor(() => expect(work() && !till.alert).toBeFalsy());
    till.answer();
    await touched;
    expect(work()).toBeNull();
  });

  it('open where the master station goes away for a moment right after it has shown them', async () => {
    const till = await tills.terrace(screen);
    await till.get(TablesLoader).load();
    // Switched off after the load, so the tables are shown as available and the touch is the first
    // to meet the outage. Nothing catches its rejection: giving up within the 1500 ms would fail
    // the test.
    tills.control.setMood('off');
    const touched = touch(till, 3);
    await delay(1500);
    tills.control.setMood('awake');
    await touched;
    expect(stored()).toMatchObject([{ number: 3, is_locked: true }]);
  });

  it.each([
    ['free', []],
    ['occupied', [aLine()]],
  ])('are not kept from the others where the operator has gone before they open (%s)', async (_, details) => {
    const till = await tills.terrace();
    till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
    if (details.length) {
      const sale = await till
        .get(SaleService)
        .changePosSale(await openSale(till, 3), (newest) => ({ ...newest, details }));
      // Frees the lock that `openSale` took, so that a lock found at the end can come from the
      // page's touch alone.
      await till.get(SaleLocksService).releasePosSale(sale);
    }
    const page = createComponent(TablesPosComponent, { environmentInjector: till.get(EnvironmentInjector) });
    // The page is destroyed in the same turn in which the touch starts, before its promise can
    // settle. Bracket access reaches a member that is not public.
    const touched = page.instance['touch'](till.get(Settings).getRestTable('3')!.id);
    page.destroy();
    await touched;
    // The number of lines doubles as the number of sales expected. Without lines the list must be
    // empty, so the free table leaves no sale behind; with one line it must be `[false]`, the old
    // sale without a lock.
    expect(stored().map(({ is_locked }) => is_locked)).toEqual(details.map(() => false));
  });

  it('open one of two that are touched at once', async () => {
    const till = await tills.terrace(screen);
    // `allSettled` accepts whatever becomes of the second touch, rejected or not. What counts is
    // that the one started first has opened and that table 4 has left no sale.
    await Promise.allSettled([touch(till, 3), touch(till, 4)]);
    expect(stored().map(({ number }) => number)).toEqual([3]);
  });

  it('are read again by themselves when the master station is back', async () => {
    const till = await tills.terrace(screen);
    tills.control.refuse('agent/pos_sales', 500);
    await till.get(TablesLoader).load();
    expect(till.get(TablesState).isOutdated()).toBe(true);
    tills.control.restore();
    // Nothing calls `load()` again, so the loader has to recover by itself within these 5000 ms.
    await vi.waitFor(() => expect(till.get(TablesState).isOutdated()).toBe(false), 5000);
    expect(till.alert).toBeUndefined();
  });
});

it('says how long its guests have been there, though nobody reads the tables again', async () => {
  const till = await tills.terrace(screen);
  const state = till.get(TablesState);
  const sale = await openSale(till, 3);
  // The sale is put into the state by hand and the tables are not read, so the minutes can grow
  // only through the state's own sense of time.
  state.setSales([sale]);
  state.info.set('times');
  const minutes = () => state.views().find(({ table }) => table.table_number === 3)!.info;
  await delay(60_000);
  // The space before the number matters: without it the pattern for 1 minute would accept "21 Min"
  // or "11 Min" as well.
  expect(minutes()).toMatch(/ 1 Min$/);
  await delay(20 * 60_000);
  expect(minutes()).toMatch(/ 21 Min$/);
});

it.each([
  { is: TablesAction.emit_table_consult, refusal: 'A Mesa #3 está bloqueada!' },
  { is: TablesAction.table_split, refusal: 'A Mesa #3 está bloqueada!' },
  // Only the master station may.
  { is: TablesAction.table_unlock, refusal: 'Erro ao Desbloquear Mesa' },
] as const)('leaves a table to the terminal that works on it ($is)', async ({ is, refusal }) => {
  const [till, other] = [await tills.terrace(screen), await tills.reception()];
  await openSale(other, 3);
  till.get(TablesState).mode.set({ is });
  const touched = touch(till, 3).catch(dropCancelled);
  // The refusal has to come before anything is saved: at the end the lock and
  // `updated_terminal_id` must still be those of the other terminal.
  await vi.waitFor(() => expect(till.alert).toBe(refusal));
  till.answer();
  await touched;
  const { terminalId } = other.get(Settings);
  expect(stored()).toMatchObject([{ is_locked: true, updated_terminal_id: terminalId }]);
});

it('leaves a locked table as it is when the master station decides against freeing it', async () => {
  // The tills have changed places. Unlocking from the reception asks a question, where the terrace
  // was met with an error in the test above.
  const [till, other] = [await tills.reception(screen), await tills.terrace()];
  await openSale(other, 3);
  till.get(TablesState).mode.set({ is: TablesAction.table_unlock });
  const touched = touch(till, 3);
  await vi.waitFor(() => expect(till.alert).toBe('Pretende Desbloquear Mesa?'));
  till.answer(false);
  await touched;
  expect(till.alert).toBeUndefined();
  expect(stored()).toMatchObject([{ is_locked: true }]);
});

it.each([PosLayoutMode.restaurant, PosLayoutMode.touch])(
  'says that guests are reading their bill, whatever the till is made up for (%s)',
  async (pos_layout_mode) => {
    // The layout is changed for the company's terminals before the till is opened, so that the
    // till starts with it.
    for (const { settings } of tills.control.world.company('FAROIS')!.terminals)
      Object.assign(settings, { pos_layout_mode });
    const till = await tills.terrace(screen);
    const request = { digital_table_consult_id: 77, digital_table_consult_by_terminal_name: 'Tablet' };
    const open = await openSale(till, 3);
    await till.get(SaleService).changePosSale(open, (newest) => ({ ...newest, ...request }));
    const touched = touch(till, 3);
    await vi.waitFor(() => expect(till.alert).toBe('A Mesa #3 está a Pedir Conta!'));
    till.answer();
    await touched;
  },
);

// SOPA has been ordered and CAFE has not. At a table the operator is asked about CAFE, and "clear"
// leaves SOPA alone on the bill. The two that order on payment are not asked, and CAFE stays,
// since it will still be prepared.
it.each([
  { name: 'a table', change: {}, asks: true, onBill: ['SOPA'] },
  {
    name: 'a take-away, ordered when it is paid',
    change: { is_take_away: true },
    asks: false,
    onBill: ['CAFE', 'SOPA'],
  },
  {
    name: 'a table that pays first',
    change: { is_pre_payment: true },
    asks: false,
    onBill: ['CAFE', 'SOPA'],
  },
])('shows on the bill of $name what its guests will get', async ({ change, asks, onBill }) => {
  const till = await tills.terrace(screen);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
  const details = [aLine({ code: 'SOPA', order: true, order_number: '0001' }), aLine({ code: 'CAFE' })];
  await till
    .get(SaleService)
    .changePosSale(await openSale(till, 3), (newest) => ({ ...newest, ...change, details }));
  till.get(TablesState).mode.set({ is: TablesAction.emit_table_consult });
  const touched = touch(till, 3);
  if (asks) {
    await vi.waitFor(() => expect(till.alert).toBe('Tem Pedidos por Efectuar!'));
    till.answer('clear');
  }
  await touched;
  const [bill] = tills.control.requests('sale/new').map(({ body }) => body as PosSale);
  // Sorted, so the expected lists are alphabetical and say nothing about the order of lines on the
  // bill.
  expect(bill!.details.map(({ code }) => code).sort()).toEqual(onBill);
});

it('moves lines to the take-away that "Novo" opens, and leaves none behind when nobody chooses any', async () => {
  const [, terrace] = tills.control.world.company('FAROIS')!.tables.zones;
  terrace!.is_delivery = true;
  const all = ({ sale }: LineMove) => Promise.resolve({ original: sale, partial: sale });
  // The first call is cancelled, as when the operator chooses no lines; later calls fall back to
  // `all` and move the whole sale.
  const move = vi.fn<LineMover>(all).mockRejectedValueOnce(new Cancelled());
  const till = await tills.terrace([...screen, { provide: LINE_MOVER, useValue: move }]);
  const details = [aLine({ code: 'SOPA' })];
  const from = await till
    .get(SaleService)
    .changePosSale(await openSale(till, 3), (newest) => ({ ...newest, details }));
  till.get(TablesState).chooseZone(terrace!.id);
  const touchNew = () => {
    till.get(TablesState).mode.set({ is: TablesAction.table_transfer, from });
    return till.get(TableTouches).touch(NEW_TAKE_AWAY).catch(dropCancelled);
  };
  await touchNew();
  // `toMatchObject` also compares the length of an array, so this proves that no empty take-away
  // was left beside table 3.
  expect(stored()).toMatchObject([{ number: 3 }]);
  await touchNew();
  // One sale remains, now a take-away in the terrace's zone with the same lines, and table 3 has
  // none.
  expect(stored()).toMatchObject([{ table_zone: terrace!.id, is_take_away: true, details }]);
});

it('pays twelve shares from the first to the last', async () => {
  const till = await tills.terrace(screen);
  const sale = await openSale(till, 3);
  // Stored out of order on purpose. Sorted as text they would come as 1, 10, 12, 2, so the
  // expected order needs the shares compared as numbers. A `guid` of its own keeps each share a
  // separate sale.
  for (const share of [12, 2, 1, 10])
    await till.get(SaleService).setPosSale({
      ...sale,
      guid: `share-${share}`,
      updated: null,
      is_partial: true,
      partial_number: `(${share}/12)`,
    });
  const parts = await till.get(SaleStorageService).getPartialPosSalesByNumber(3);
  expect(parts.map(({ partial_number }) => partial_number)).toEqual([
    '(1/12)',
    '(2/12)',
    '(10/12)',
    '(12/12)',
  ]);
});
