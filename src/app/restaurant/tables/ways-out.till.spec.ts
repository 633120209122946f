/*
 * Checks that a right taken from a salesman holds on each of the tested ways to the same result:
 * touching a table, cancelling, transferring, clearing orders or paying. A till is opened for
 * Tiago with certain rights removed, `tableOf` puts sales with one line on the tables, and the
 * action is started. `refusalOf` then catches the title the operator reads and declines. The
 * refusal tests mostly end with `tables`, which shows that the sales on the station are as they
 * were.
 */
import { dropCancelled } from '../../core/cancelled';
import { DocumentNature } from '../../core/enums';
import { TablesAction } from '../../core/enums/tables';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { PaymentService } from '../../payment/payment.service';
import { SaleCancellationService } from '../../sale/actions/sale-cancellation.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleService } from '../../sale/sale.service';
import { type LineMove, LINE_MOVER } from '../../sale/tables/line-mover';
import { SaleTransferService } from '../../sale/tables/sale-transfer.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { PartPayments } from './part-payments';
import type { TableMode } from './table-mode';
import { TableTouches } from './table-touches';
import { TablesLoader } from './tables-loader';
import { TablesState } from './tables-state';

// Whoever is refused one way tries the next.

const tills = tillsBesideSimulator();
/**
 * Ids of two salesmen of the simulated company. Tiago is the one at work; Ana's sales stand for
 * those of a colleague.
 */
const [ANA, TIAGO] = [1, 4];
const OTHERS = 'pos_allow_access_others_tables';
const SHOWN = 'pos_allow_delete_lines_after_subtotal';

const passesAll = {
  provide: LINE_MOVER,
  // Takes the place of the dialog in which lines are chosen: all of them go into `partial` and the
  // original is left empty. A transfer thus runs on to its checks without waiting for a choice.
  useValue: async ({ sale }: LineMove) => ({ original: { ...sale, details: [] }, partial: sale }),
};
const screen = [TablesState, TablesLoader, PartPayments, TableTouches, passesAll];

/** Tiago, who learns the trade, at the terrace's till. */
async function tiagoWithout(...withoutRights: string[]): Promise<Till> {
  // Rights are changed before the till is opened, so it starts with them. Without arguments the
  // list is empty and no right is taken away.
  tills.control.change({ company: 'FAROIS', withoutRights });
  const till = await tills.terrace(screen);
  till.get(ActiveSalesmanService).setActiveSalesman(TIAGO);
  return till;
}

/**
 * The salesman is written in by a second change, so a sale can belong to Ana while Tiago is the
 * active one. Unlike `openSale` in the tables tests, it does not ask to acquire the sale.
 */
async function tableOf(till: Till, salesman: number, number: number, line: Partial<SaleDetail> = {}) {
  const sales = till.get(SaleService);
  const empty = await sales.newPosSale({
    table: till.get(Settings).getRestTable(String(number)),
    save: true,
  });
  return sales.changePosSale(empty!, (newest) => ({ ...newest, salesman, details: [aLine(line)] }));
}

/**
 * Gives number and count of lines, so "3: 1" is table 3 with one line. A sale moved, emptied or
 * removed changes the list.
 */
const tables = () =>
  (Object.values(tills.control.station().sales.all()) as PosSale[]).map(
    ({ number, details }) => `${number}: ${details.length}`,
  );

/** Does it until the operator reads something, and gives what. */
async function refusalOf(till: Till, work: Promise<unknown>): Promise<string | undefined> {
  // The handler is attached before the wait, because work that is cancelled early would otherwise
  // reject with nobody listening.
  const ended = work.catch(dropCancelled);
  await vi.waitFor(() => expect(till.alert).toBeDefined());
  // Read before the answer, since answering takes the alert away.
  const title = till.alert;
  till.answer(false);
  await ended;
  return title;
}

// Ana has table 3 and Tiago table 4. "Carries away" moves her sale to the free table 5, "adds to"
// moves his onto hers; both touch what is hers, once as source and once as target.
it.each<[what: string, mode: (his: PosSale, own: PosSale) => TableMode, table: number]>([
  ['enters', () => ({ is: TablesAction.table_register }), 3],
  ['cancels', () => ({ is: TablesAction.table_delete }), 3],
  ['divides', () => ({ is: TablesAction.table_split }), 3],
  ['carries away', (from) => ({ is: TablesAction.table_transfer, from }), 5],
  ['adds to', (_his, from) => ({ is: TablesAction.table_transfer, from }), 3],
])('nobody %s the table of a colleague without the right to it', async (_what, modeOf, number) => {
  const till = await tiagoWithout(OTHERS);
  const [his, own] = [await tableOf(till, ANA, 3), await tableOf(till, TIAGO, 4)];
  till.get(TablesState).mode.set(modeOf(his, own));
  const { id } = till.get(Settings).getRestTable(String(number))!;
  expect(await refusalOf(till, till.get(TableTouches).touch(id))).toBe('Esta Mesa pertence ao "Ana Ribeiro"');
  expect(tables()).toEqual(['3: 1', '4: 1']);
});

it('lets who takes the place of its owner do so from the refusal', async () => {
  const till = await tiagoWithout(OTHERS);
  const entered = till
    .get(SaleCancellationService)
    .confirmCancelTable(await tableOf(till, ANA, 3))
    .catch(dropCancelled);
  await vi.waitFor(() => expect(till.alert).toMatch(/^Esta Mesa pertence/));
  // Accepting the refusal, where `refusalOf` would decline it, clears the active salesman: the id
  // goes from 4 to 0.
  till.answer();
  await entered;
  expect(till.get(Settings).activeSalesmanId).toBe(0);
});

it('nobody ends what the salesman before him has begun, nor goes on setting up the tables', async () => {
  const till = await tiagoWithout();
  const state = till.get(TablesState);
  state.mode.set({ is: TablesAction.table_transfer, from: await tableOf(till, TIAGO, 3) });
  state.isConfiguring.set(true);
  // Nothing but the salesman changes here, so the state itself has to react by dropping both the
  // transfer and the configuration.
  await till.get(ActiveSalesmanService).clearActiveSalesman();
  expect([state.mode().is, state.isConfiguring()]).toEqual([TablesAction.table_register, false]);
});

it('a line that stood on a shown bill is not cancelled at another table either', async () => {
  const till = await tiagoWithout(SHOWN);
  const shown = await tableOf(till, TIAGO, 3, { in_table_consults: true });
  const cancel = (sale: PosSale) => till.get(SaleCancellationService).confirmCancelTable(sale);
  expect(await refusalOf(till, cancel(shown))).toBe('Não pode Apagar Esta Mesa!');
  // The transfer must carry the mark `in_table_consults` along with the line. If it were lost on
  // the way, moving a sale would be enough to cancel it afterwards.
  const moved = await till.get(SaleTransferService).transferSale(shown, 5);
  expect(await refusalOf(till, cancel(moved))).toBe('Não pode Apagar Esta Mesa!');
  expect(tables()).toEqual(['5: 1']);
});

it('a sale does not become one on credit by its way to another table', async () => {
  const till = await tiagoWithout('pos_change_document_with_lines');
  // The target is made an invoice first, so joining the sale from table 3 to it would change that
  // sale's document, for which the right is missing.
  const credit = await tableOf(till, TIAGO, 5);
  const change = { document_nature: DocumentNature.invoice };
  await till.get(SaleService).changePosSale(credit, (newest) => ({ ...newest, ...change }));
  const moved = till.get(SaleTransferService).transferSale(await tableOf(till, TIAGO, 3), 5);
  expect(await refusalOf(till, moved)).toBe('Não pode Alterar o Documento!');
  // Table 5 comes first because it was opened first.
  expect(tables()).toEqual(['5: 1', '3: 1']);
});

it('what a take-away was shown before it is ordered is not cleared either', async () => {
  const till = await tiagoWithout(SHOWN);
  const shown = await tableOf(till, TIAGO, 3, { in_table_consults: true });
  const cleared = till.get(SaleOrdersService).cancelSaleOrders(shown);
  expect(await refusalOf(till, cleared)).toBe('Não pode Editar esta Linha!');
  expect(tables()).toEqual(['3: 1']);
});

it('a terminal that only takes orders closes no account, whichever key leads there', async () => {
  tills.control.change({ company: 'FAROIS', terminal: { pos_use_layout_orders: true } });
  const till = await tiagoWithout();
  const sale = await tableOf(till, TIAGO, 3);
  const payment = till.get(PaymentService);
  // Both ways of closing an account are tried on the same sale. The first refusal must leave it
  // fit for the second.
  expect(await refusalOf(till, payment.paySale(sale))).toBe('Não Pode Fechar Contas!');
  expect(await refusalOf(till, payment.finalizeQuickly(sale))).toBe('Não Pode Fechar Contas!');
  expect(tables()).toEqual(['3: 1']);
});

describe('what guests have ordered', () => {
  const STAFF_ZONE = 2;
  const STAFF_TABLE = 21;

  // Sets up the staff's zone, its table and the setting for internal consumption before a test
  // opens its till.
  beforeEach(() => {
    const { zones, tables } = tills.control.world.company('FAROIS')!.tables;
    zones.find(({ id }) => id === STAFF_ZONE)!.is_internal_consumption = true;
    tables.find(({ table_number }) => table_number === STAFF_TABLE)!.salesman_id = TIAGO;
    tills.control.change({ company: 'FAROIS', config: { use_internal_consumption: true } });
  });

  it("ends its way to another table where the zone is the staff's", async () => {
    const till = await tiagoWithout();
    const state = till.get(TablesState);
    state.mode.set({ is: TablesAction.table_transfer, from: await tableOf(till, TIAGO, 3) });
    // Entering the staff's zone gives up the transfer before a table can be touched. The next
    // tests call the transfer service directly, so its own check is tried without that help.
    state.chooseZone(STAFF_ZONE);
    expect(state.mode().is).toBe(TablesAction.table_register);
  });

  it("does not become the staff's, whom nobody asks for money", async () => {
    const till = await tiagoWithout();
    const moved = till.get(SaleTransferService).transferSale(await tableOf(till, TIAGO, 3), STAFF_TABLE);
    expect(await refusalOf(till, moved)).toBe('Não pode transferir Consumos Internos!');
    expect(tables()).toEqual(['3: 1']);
  });

  it("gets nothing from the staff's table, which guests would pay", async () => {
    const till = await tiagoWithout();
    const staffs = await tableOf(till, TIAGO, STAFF_TABLE);
    // The test does not set this mark itself; the sale has it from the table it was opened at. The
    // refusal below depends on it.
    expect(staffs.is_internal_consumption).toBe(true);
    const moved = till.get(SaleTransferService).transferSale(staffs, 3);
    expect(await refusalOf(till, moved)).toBe('Não pode transferir Consumos Internos!');
    expect(tables()).toEqual([`${STAFF_TABLE}: 1`]);
  });
});
