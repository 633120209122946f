/*
 * Checks who may enter, hold and sell at a table when a waiter's phone, a till with tables and a
 * terminal without them share one simulated station. Settings are mostly written into the
 * simulated company before the till comes up; then `start` signs a salesman in and opens the page,
 * and `choose` answers the list of sales. Results are read from `stored`, what the station holds,
 * or from the sale on the page. An action that raises an alert is left pending, answered, and
 * awaited afterwards; a refusal ends in a cancellation, which `dropCancelled` takes.
 */
import type { Provider } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { StatusService } from '../../components/status/status.service';
import { dropCancelled } from '../../core/cancelled';
import { PosLayoutMode } from '../../core/enums';
import { NavService } from '../../core/navigation/nav.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { PartPayments } from '../../restaurant/tables/part-payments';
import { TableTouches } from '../../restaurant/tables/table-touches';
import { TablesLoader } from '../../restaurant/tables/tables-loader';
import { TablesState } from '../../restaurant/tables/tables-state';
import { LibraryService } from '../../sale/library/library.service';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { NextSale } from '../../sale/next-sale';
import { SaleService } from '../../sale/sale.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { AddProductService } from '../../sale-view/adding/add-product.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { SalePageActionsService } from '../actions/sale-page-actions.service';
import { salePage } from '../layouts/sale-page';
import { SaleLeavingService } from './sale-leaving.service';
import { SaleOpeningService } from './sale-opening.service';
import { SalePickerService } from './sale-picker.service';

const tills = tillsBesideSimulator();
/** She works here first. */
const ANA = 1;
/** He serves table 4. */
const TIAGO = 4;
const page = (layout: Parameters<typeof salePage>[0]) => salePage(layout) as Provider[];

beforeEach(() =>
  tills.control.change({ company: 'FAROIS', config: { app_ask_session_till_open_value: false } }),
);

/**
 * Reads the station itself, past the working copies of the tills, so it shows what a colleague
 * would find.
 */
const stored = () => Object.values(tills.control.station().sales.all()) as PosSale[];
const touch = (till: Till, code: string) =>
  till
    .get(AddProductService)
    .onTouchProductClick({ code, product: till.get(LibraryService).getProductLibrary(code) });
/**
 * Stores a sale for the table without showing it on the till's page, so a test can prepare tables
 * that others are to enter.
 */
const openTable = (till: Till, number = 3) =>
  till.get(SaleService).newPosSale({ table: till.get(Settings).getRestTable(String(number)), save: true });

async function start(till: Till): Promise<void> {
  // The salesman comes first: with nobody there, `tryToOpen` locks a terminal without tables
  // before it looks for a sale.
  till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
  await till.get(SaleOpeningService).start();
}

it("orders what a waiter's phone adds to the sale that it has just duplicated", async () => {
  const till = await tills.terrace(page('waiter'));
  vi.spyOn(till.get(Settings), 'terminalPosUseLayoutOrdersOffline', 'get').mockReturnValue(true);
  const { number } = (await openTable(till))!;
  // `find` asks `NextSale` before it reaches the waiter's branch, which would look for nothing but
  // an interrupted copy. The sale under this number is locked for the phone on the way.
  till.get(NextSale).number.set(number);
  vi.spyOn(till.get(StatusService), 'open').mockReturnValue({
    show: vi.fn(),
    close: async () => undefined,
  } as never);
  await start(till);
  await touch(till, 'CAFE');
  await till.get(SalePageActionsService).onSaleActionClick('order-details');
  expect(till.alert).toBeUndefined();
  expect(stored()).toMatchObject([{ details: [{ code: 'CAFE', order: true }] }]);
});

describe('a terminal without tables in a restaurant', () => {
  /** The terrace's till has the settings; the others bill tables. */
  async function terraceWith(layout: 'normal' | 'checkout', settings: object): Promise<Till> {
    const { terminals } = tills.control.world.company('FAROIS')!;
    // These settings are written before the till is brought up, so that it starts with them.
    Object.assign(terminals.find(({ name }) => name === 'Esplanada')!.settings, settings);
    const till = await tills.terrace(page(layout));
    vi.spyOn(till.get(NavService), 'gotoHome').mockReturnValue();
    // Not awaited at once: the checkout terminal has no table of its own here, so its start stands
    // at an alert until that is answered. The refusal then leads home, which is mocked above.
    const started = start(till);
    if (layout === 'checkout') await hearsThatNoTableIsFree(till);
    await started;
    return till;
  }
  async function hearsThatNoTableIsFree(till: Till): Promise<void> {
    await vi.waitFor(() => expect(till.alert).toBe('Não Há Mesa para Abrir!'));
    till.answer(false);
  }
  const choose = (till: Till, sale: string) => {
    // The picker resolves at once with the given id, a sale's guid or `new-sale`, in place of the
    // operator's touch.
    const choice = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue(sale);
    return {
      // A function, because the options are known only after the action has called the picker.
      // `chosen` is handed out unawaited inside the object, so the caller can answer alerts in
      // between.
      offered: () => choice.mock.lastCall![0].map(({ text }) => text),
      chosen: till.get(SalePageActionsService).onSaleActionClick('select-billing'),
    };
  };

  it.each(['bar', 'guests'])(
    'sells nothing onto the bill of the guests at table 1: %s first',
    async (first) => {
      const restaurant = await tills.reception([TablesState, TablesLoader, PartPayments, TableTouches]);
      const sitDown = async () => {
        await restaurant.get(TablesLoader).load();
        const table = await restaurant.get(TableTouches).touch(restaurant.get(Settings).getRestTable(1)!.id);
        return restaurant.get(SaleDetailsService).addPosSaleDetail(table!, aLine({ code: 'WINE' }));
      };
      // The order is what varies: the guests' table is either there before the bar starts, or is
      // opened after the bar has sold its coffee.
      if (first === 'guests') await sitDown();
      const bar = await terraceWith('normal', { pos_use_lite_version: true });
      await touch(bar, 'CAFE');
      if (first === 'bar') void sitDown();
      const sold = () =>
        stored().map(
          ({ table, details }) => `${table ? 'table' : 'bar'}: ${details.map(({ code }) => code)}`,
        );
      // Sorted, since the order in the store depends on who came first. Two separate sales must
      // stand there, although both go by the number 1.
      await vi.waitFor(() => expect(sold().toSorted()).toEqual(['bar: CAFE', 'table: WINE']));
      expect([restaurant.alert, bar.alert]).toEqual([undefined, undefined]);
      const { offered, chosen } = choose(bar, 'new-sale');
      await chosen;
      // The list has the bar's own sale 1 and the key for a new one; the guests' table is not
      // offered.
      expect(offered()).toEqual([expect.stringContaining('Venda 1:'), 'Nova Venda']);
      // Both are owed when the day is to be closed.
      expect(await restaurant.get(SaleStorageService).countActivePosSales()).toBe(2);
    },
  );

  it('enters tables as the screen of tables does: neither one in use nor that of a colleague, and alone', async () => {
    // Without this right `checkOwner` has a reason to refuse the table that is given to the other
    // salesman below.
    tills.control.change({ company: 'FAROIS', withoutRights: ['pos_allow_access_others_tables'] });
    const colleague = await tills.reception();
    // The three tables are opened side by side, and each promise is awaited where its table is
    // needed.
    const [inUse, his, free] = [3, 4, 5].map((number) => openTable(colleague, number));
    await colleague.get(SaleLocksService).acquirePosSale((await inUse)!);
    await colleague.get(SaleService).changePosSale((await his)!, (sale) => ({ ...sale, salesman: TIAGO }));
    const till = await terraceWith('checkout', { pos_layout_mode: PosLayoutMode.checkout });
    // Gives the id of the terminal that holds the table, or false once it is unlocked.
    const heldAt = async (sale: typeof free) => {
      const { is_locked, updated_terminal_id } = (await colleague
        .get(SaleStorageService)
        .getPosSale((await sale)!))!;
      return is_locked && updated_terminal_id;
    };
    for (const [sale, refusal] of [
      [inUse, 'A Mesa #3 está bloqueada!'],
      [his, 'Esta Mesa pertence ao "Tiago Freitas"'],
    ] as const) {
      const { chosen } = choose(till, (await sale)!.guid);
      await vi.waitFor(() => expect(till.alert).toBe(refusal));
      till.answer(false);
      await chosen.catch(dropCancelled);
      // The page had no sale after the refused start, and a refused table must not appear on it
      // either.
      expect(till.get(OpenSale).sale()).toBeNull();
    }
    await choose(till, (await free)!.guid).chosen;
    await touch(till, 'CAFE');
    expect(await heldAt(free)).toBe(till.terminalId);
    // The coffee has not been ordered, so leaving stops at a question. With the answer `order` it
    // goes on and releases the table.
    const left = till.get(SaleLeavingService).leaveSale();
    await vi.waitFor(() => expect(till.alert).toBe('Tem Pedidos por Efectuar!'));
    till.answer('order');
    await left;
    expect(await heldAt(free)).toBe(false);
  });

  it('keeps no other table from the colleagues when its own may not be left yet', async () => {
    const colleague = await tills.reception();
    const [own, wanted] = [await openTable(colleague, 3), await openTable(colleague, 4)];
    await colleague
      .get(SaleService)
      .changePosSale(wanted!, (sale) => ({ ...sale, details: [aLine({ code: 'WINE' })] }));
    const till = await terraceWith('checkout', { pos_layout_mode: PosLayoutMode.checkout });
    await choose(till, own!.guid).chosen;
    await touch(till, 'CAFE');
    vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue(wanted!.guid);
    // `changeTable` locks table 4 before it tries to leave table 3. When the operator declines
    // below, `letGo` must give table 4 back before the refusal is passed on.
    const chosen = till.get(SalePickerService).selectTable();
    await vi.waitFor(() => expect(till.alert).toBe('Tem Pedidos por Efectuar!'));
    till.answer(false);
    await chosen.catch(dropCancelled);
    expect(till.get(OpenSale).sale()?.guid).toBe(own!.guid);
    // Table 3 is still held by this till, and the lock on table 4 is gone again.
    expect(stored().map(({ number, is_locked }) => [number, is_locked])).toEqual([
      [3, true],
      [4, false],
    ]);
  });

  it('leaves its own table to the others until somebody is there', async () => {
    const { terminals } = tills.control.world.company('FAROIS')!;
    const { settings } = terminals.find(({ name }) => name === 'Esplanada')!;
    Object.assign(settings, { pos_layout_mode: PosLayoutMode.checkout, pos_default_sale: 5 });
    const till = await tills.terrace(page('checkout'));
    vi.spyOn(till.get(ActiveSalesmanService), 'openScreenSaverPos').mockResolvedValue();
    // Nobody is signed in, so the opening ends in `lock` before `find` runs, and table 5 is not
    // taken from the colleagues.
    await till.get(SaleOpeningService).start();
    expect(stored()).toEqual([]);
    // No second `start` is needed: the change of salesman reaches `onSalesman`, which tries again
    // because no sale is open.
    till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
    await vi.waitFor(() => expect(till.get(OpenSale).sale()?.number).toBe(5));
    await touch(till, 'CAFE');
    // Ordering comes first, since a table with open orders raises a question on leaving. Handing
    // over to another salesman then leaves table 5 stored but unlocked.
    for (const action of ['order-details', 'select-active-salesman'] as const)
      await till.get(SalePageActionsService).onSaleActionClick(action);
    expect(stored()).toMatchObject([{ number: 5, is_locked: false }]);
  });

  // In the second case the table still holds CAFE, so it cannot be cleared; as the terminal's own
  // it is entered without asking for the owner, and stays with TIAGO. In the third it is empty and
  // his, so `find` clears it and runs again, and a new sale begins with ANA and GALAO alone.
  it.each<[string, Partial<PosSale>, sold: string[], seller: number]>([
    ['a cook has ticked its dish', {}, ['CAFE', 'GALAO'], ANA],
    ['another salesman has come', { salesman: TIAGO }, ['CAFE', 'GALAO'], TIAGO],
    ['a colleague has left it empty', { salesman: TIAGO, details: [], total_amount: 0 }, ['GALAO'], ANA],
  ])('goes on selling at its own table when %s', async (_what, change, sold, salesman) => {
    tills.control.change({ company: 'FAROIS', withoutRights: ['pos_allow_access_others_tables'] });
    const { terminals } = tills.control.world.company('FAROIS')!;
    const { settings } = terminals.find(({ name }) => name === 'Esplanada')!;
    Object.assign(settings, { pos_layout_mode: PosLayoutMode.checkout, pos_default_sale: 5 });
    const till = await tills.terrace(page('checkout'));
    await start(till);
    await touch(till, 'CAFE');
    await till.get(SalePageActionsService).onSaleActionClick('order-details');
    // The table has to be left before the other till changes it, as it would be while this
    // terminal stands unused.
    await till.get(SaleLeavingService).leaveSale();

    const elsewhere = await tills.reception();
    await elsewhere
      .get(SaleStorageService)
      .changeQuietly(stored()[0]!.guid, (sale) => ({ ...sale, ...change }));
    void start(till);
    // The alert and the number are compared together, so an unexpected question shows up with its
    // text instead of as a mere timeout.
    await vi.waitFor(() => expect([till.alert, till.get(OpenSale).sale()?.number]).toEqual([undefined, 5]));
    await touch(till, 'GALAO');
    expect(stored()).toMatchObject([{ number: 5, salesman, details: sold.map((code) => ({ code })) }]);
  });

  it('begins a sale at its own table, while that is free, and else says why not', async () => {
    const till = await terraceWith('checkout', { pos_layout_mode: PosLayoutMode.checkout });
    // Where tables are billed, a new sale is begun with null instead of a counted number. Without
    // a default table `newPosSale` yields nothing, and `begin` refuses.
    const refused = choose(till, 'new-sale').chosen;
    await hearsThatNoTableIsFree(till);
    await refused.catch(dropCancelled);
    expect(stored()).toEqual([]);

    // With 5 as its default table, the same choice now finds a free table and opens it.
    vi.spyOn(till.get(Settings), 'terminalPosDefaultSale', 'get').mockReturnValue(5);
    await choose(till, 'new-sale').chosen;
    expect(till.get(OpenSale).sale()?.number).toBe(5);
  });
});
