/*
 * Cuts the power of a simulated till amid orders, transfers and payments, and checks that each
 * dish still ends on one table or is paid once, and is cooked once. serve() lays two dishes on
 * table 3, touch() drives the till as an operator would, and settled() waits for what is
 * unfinished. result() then reads tables, documents and kitchen papers from the simulator, not
 * from the till. How a bill is divided hangs on the shared `way`, which has to be set before a
 * table is touched to split it.
 */
import { dropCancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { TablesAction } from '../../core/enums/tables';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { PaymentService } from '../../payment/payment.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleService } from '../../sale/sale.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { aLine } from '../../../testing/a-sale';
import { Refusal } from '../../../../simulator/answer.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { type Habits, waiter } from '../../../../simulator/tills/waiter.ts';
import { PartPayments } from './part-payments';
import type { TableMode } from './table-mode';
import { TableTouches } from './table-touches';
import { TablesLoader } from './tables-loader';
import { TablesState } from './tables-state';

const tills = tillsBesideSimulator();

/**
 * Read by `habits` at the moment a bill is divided; it keeps its value from one test to the next.
 */
let way: 'part' | 'people';
/** One unit at a time pays a table in parts; to another table goes all. */
const habits: Habits = {
  divides: () => way,
  // The first line left is taken: of the dishes from serve(), the first guest pays the Sopa and
  // the next one the Café.
  takes: ({ sale, action }) => (action === 'partial' ? [{ ...sale.details[0]!, base_qty: 1 }] : sale.details),
};
const operator = [TablesState, TablesLoader, PartPayments, TableTouches, waiter(habits)];

const openSales = () => Object.values(tills.control.station().sales.all()) as PosSale[];
/**
 * A sale without lines counts as a free table, and parts are left out, so a dish is not counted
 * twice.
 */
const tables = () => openSales().filter(({ is_partial, details }) => !is_partial && details.length);
/**
 * One code for each unit, sorted: a line of 2 SOPA and two lines of 1 both give SOPA, SOPA.
 */
const codesOf = (lines: readonly { base_qty: number; code: string }[]) =>
  lines.flatMap(({ base_qty, code }) => Array<string>(base_qty).fill(code)).sort();
/**
 * The lines come from the documents that the company holds, not from the requests: a request sent
 * twice shows here only if it made two documents.
 */
const paidLines = () => {
  const sent = tills.control.requests('sale/new').map(({ body }) => (body as PosSale).guid);
  return tills.control.world
    .company('FAROIS')!
    .tables.documents.flatMap(({ guid, details }) => (sent.includes(guid) ? details : []));
};

/** What the kitchen cooks: a ticket that says so may be one that it has already. */
function cooked(): string[] {
  const papers = tills.control.station().papers();
  const dishesOn = (paper: string) => paper.match(/^\d+ (Sopa|Café)/gm) ?? [];
  const [repeated, sure] = [/PODE SER REPETIDO/, /^(?![^]*PODE SER REPETIDO)/].map((kind) =>
    papers.filter((paper) => kind.test(paper)).flatMap(dishesOn),
  ) as [string[], string[]];
  // Sure tickets are all counted, so a dish cooked twice shows. A repeated one adds only what is
  // missing: sure 1 Sopa with repeated 1 Sopa, 1 Café, 1 Café gives 1 Café, 1 Sopa.
  return [...sure, ...new Set(repeated.filter((dish) => !sure.includes(dish)))].sort();
}

/** He reads every alert, and goes on. */
async function sitDown(till: Till): Promise<void> {
  till.power.run(() => setInterval(() => till.goOn(), 200));
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  vi.spyOn(till.get(SalePromptsService), 'askNumberOfSeatsModal').mockResolvedValue(2);
}

async function serve(till: Till, change: Partial<PosSale> = {}): Promise<void> {
  const table = till.get(Settings).getRestTable('3');
  const sale = await till.get(SaleService).newPosSale({ table, save: true });
  const details = [
    aLine({ code: 'SOPA', short_description: 'Sopa', line_unit_value: 2.2, order_printer_type: 'cozinha' }),
    aLine({ code: 'CAFE', short_description: 'Café', line_unit_value: 0.9 }),
  ];
  // `change` is spread before `details`: it can mark the sale, but not replace the two dishes.
  await till.get(SaleService).changePosSale(sale!, (newest) => ({ ...newest, ...change, details }));
}

async function touch(till: Till, number: number, mode?: TableMode): Promise<PosSale | null> {
  if (mode) till.get(TablesState).mode.set(mode);
  let opened: PosSale | null = null;
  await till.get(TablesLoader).during(async () => {
    opened = await till.get(TableTouches).touch(till.get(Settings).getRestTable(String(number))!.id);
    return opened;
  });
  return opened;
}

/** "Pedir" at table 3, and back to the tables. */
async function order(till: Till): Promise<void> {
  const sale = await touch(till, 3);
  if (sale) await till.get(SaleOrdersService).processSaleOrders(sale);
  await till.get(TablesLoader).load();
}

/**
 * Does nothing once table 3 is empty, so it can be repeated after a restart that has finished the
 * move.
 */
const transfer = async (till: Till) => {
  const from = tables().find(({ number }) => number === 3);
  if (from) await touch(till, 5, { is: TablesAction.table_transfer, from });
};

/**
 * Stops as soon as no table has dishes left. The limit of four touches keeps a bill that never
 * empties from looping for ever.
 */
const pay = (how: typeof way) => async (till: Till) => {
  way = how;
  // Parts that were interrupted are settled, or given up, with the first touch.
  for (let touches = 0; touches < 4 && tables().length; touches++)
    await touch(till, 3, { is: TablesAction.table_split });
};

/** All that this till had begun has come to its end, its tickets too. */
async function settled(till: Till): Promise<void> {
  // Fetched only so that it exists: a restarted till has not touched a table yet, and Angular
  // creates a service when it is first asked for.
  till.get(TableTouches);
  await till.get(TablesLoader).load();
  await vi.waitFor(() =>
    expect(Object.keys(localStorage).filter((key) => key.includes('pos_unfinished'))).toEqual([]),
  );
  await delay(3000);
}

const result = () => ({
  tables: Object.fromEntries(tables().map(({ number, details }) => [number, codesOf(details)])),
  paid: codesOf(paidLines()),
  cooked: cooked(),
});

/** `EVERY_CUT=1 npx vitest run power-cuts` cuts the power under every request, not only under one of each kind. */
const isThorough = Boolean(process.env['EVERY_CUT']);
const ALL = ['CAFE', 'SOPA'];

it.each([
  { name: 'an order', work: order, tables: { 3: ALL }, paid: [] },
  { name: 'a transfer', work: transfer, tables: { 5: ALL }, paid: [] },
  { name: 'a bill split by people', work: pay('people'), tables: {}, paid: ALL },
  { name: 'a bill paid in parts', work: pay('part'), tables: {}, paid: ALL },
])(
  'brings $name to its end once, wherever the power was cut',
  { timeout: 1_800_000 },
  async ({ work, ...end }) => {
    /** Gives what the till asks meanwhile. */
    const run = async (cut?: { at: number; when: 'before' | 'after' }): Promise<string[]> => {
      vi.clearAllTimers();
      tills.control.reset();
      localStorage.clear();
      const till = await tills.terrace(operator);
      await sitDown(till);
      await serve(till);
      // Transfers and payments start from dishes that the kitchen has already; for an order,
      // sending them is the very work to be cut.
      if (work !== order) {
        await order(till);
        await settled(till);
      }
      const before = till.power.asked.length;
      // `at` counts from the first request of the work: with 12 asked before and `at` 3, the cut
      // falls on index 15.
      if (cut) till.power.cutAt(before + cut.at, cut.when);
      const whole = till.power.run(() => work(till).then(() => settled(till)));
      await Promise.race([whole, vi.waitUntil(() => till.power.isCut)]);
      const asked = till.power.asked.slice(before);
      if (till.power.isCut) {
        const successor = await tills.restart(till);
        await sitDown(successor);
        await settled(successor);
        // Before anybody repeats the work, both dishes must stand on the tables exactly once.
        // Payments are left out, as a dish may be paid by then.
        if (!end.paid.length) expect(Object.values(result().tables).flat()).toEqual(ALL);
        // Done again in full, as by an operator who cannot tell how far it came.
        await work(successor);
        await settled(successor);
        successor.close();
      }
      till.close();
      return asked;
    };

    // The run without a cut yields the list of requests at which the later runs are cut.
    const asked = await run();
    const wanted = { tables: end.tables, paid: end.paid, cooked: ['1 Café', '1 Sopa'] };
    expect(result()).toEqual(wanted);
    for (const [at, request] of asked.entries()) {
      // Skips a request that stood earlier in the list: of A, B, A the last is left out, as
      // indexOf gives 0 for it.
      if (!isThorough && asked.indexOf(request) < at) continue;
      for (const when of isThorough ? (['before', 'after'] as const) : (['after'] as const)) {
        await run({ at, when });
        expect(result(), `cut ${when} ${request} (${at})`).toEqual(wanted);
      }
    }
  },
);

it.each(['people', 'part'] as const)(
  'has the kitchen cook what a dark till never ordered, before the guests pay by %s',
  async (how) => {
    const till = await tills.terrace(operator);
    await sitDown(till);
    await serve(till);
    await pay(how)(till);
    await settled(till);
    expect(result()).toEqual({ tables: {}, paid: ALL, cooked: ['1 Café', '1 Sopa'] });
  },
);

it('lets the next guests eat who sit down while the last part of the bill before is still on the screen', async () => {
  const [till, colleague] = [await tills.terrace(operator), await tills.reception(operator)];
  for (const who of [till, colleague]) await sitDown(who);
  await serve(till);
  way = 'part';
  // Not awaited: the colleague has to serve the same table while this payment is still open.
  const paying = touch(till, 3, { is: TablesAction.table_split });
  await vi.waitUntil(() => paidLines().length === ALL.length && !tables().length);
  await serve(colleague);
  await paying;
  expect(result()).toMatchObject({ tables: { 3: ALL }, paid: ALL });
});

it('goes on to the next guest, whoever of them pays first', async () => {
  const till = await tills.terrace(operator);
  await sitDown(till);
  await serve(till);
  const payment = till.get(PaymentService);
  // Bound before the spy takes its place, so the mock can open the real payment. Only the first
  // call is turned to part (2/2).
  const openPayment = payment.openPayment.bind(payment);
  // Each share has its key on the payment screen.
  vi.spyOn(payment, 'openPayment').mockImplementationOnce(async () =>
    openPayment(openSales().find(({ partial_number }) => partial_number === '(2/2)')!),
  );
  way = 'people';
  await touch(till, 3, { is: TablesAction.table_split });
  expect(result()).toMatchObject({ tables: {}, paid: ALL });
});

it.each([
  { does: 'divided', work: pay('part'), end: { tables: {}, paid: ALL } },
  {
    does: 'divided, of guests who pay first',
    change: { is_pre_payment: true },
    work: pay('part'),
    end: { tables: {}, paid: ALL },
  },
  { does: 'moved', work: transfer, end: { tables: { 5: ['CAFE'] }, paid: ['SOPA'] } },
])(
  'asks nobody for more while what was paid still stands on the table, nor when that is then $does',
  async ({ change, work, end }) => {
    const till = await tills.terrace(operator);
    await sitDown(till);
    await serve(till, change);
    await order(till);
    const { sales } = tills.control.station();
    const save = sales.save.bind(sales);
    // Only the save that takes a paid part off the table is refused, so the payment succeeds while
    // its dish stays on the bill.
    const refusing = vi.spyOn(sales, 'save').mockImplementation((key, sale, now) => {
      if (sale.log_action === SaleAction.apply_partial) throw new Refusal(500);
      return save(key, sale, now);
    });
    way = 'part';
    await touch(till, 3, { is: TablesAction.table_split });
    // partAfter() finds no save mark of the paid part on the table, and so opens no payment for a
    // second guest.
    expect(codesOf(paidLines())).toHaveLength(1);
    await work(till).catch(dropCancelled);
    expect(result()).toMatchObject({ tables: { 3: ALL }, paid: ['SOPA'] });
    refusing.mockRestore();
    // Now that saves are accepted, the paid Sopa comes off the bill, and only the Café is left to
    // pay or move.
    await work(till);
    await settled(till);
    expect(result()).toMatchObject(end);
  },
);

it('keeps colleagues out while the parts that were left of a bill are paid', async () => {
  const till = await tills.terrace(operator);
  await sitDown(till);
  await serve(till);
  await order(till);
  const part = await till.get(SaleRestService).partialSale(tables()[0]!);
  // Remembered as sent, the part is one for hasToSettleParts() to go on with, instead of asking to
  // remove it.
  await till.get(SentSalesService).remember(part);
  const openPayment = vi.spyOn(till.get(PaymentService), 'openPayment').mockImplementation(async () => {
    expect(tables()).toMatchObject([{ is_locked: true, updated_terminal_id: till.terminalId }]);
    return { is: 'cancelled' };
  });
  await touch(till, 3, { is: TablesAction.table_split }).catch(dropCancelled);
  // The lock is checked inside the mock, so without this line the test would pass if no payment
  // were opened.
  expect(openPayment).toHaveBeenCalledOnce();
});

it('has a part paid once when its till goes dark before it is off the table, and a colleague goes on', async () => {
  const till = await tills.terrace(operator);
  const colleague = await tills.reception(operator);
  for (const who of [till, colleague]) await sitDown(who);
  await serve(till);
  await order(till);
  const { sales } = tills.control.station();
  const save = sales.save.bind(sales);
  vi.spyOn(sales, 'save').mockImplementation((key, sale, now) => {
    // The till goes dark just as the paid part should leave the table. Once it is dark, the
    // colleague's saves of the same kind pass.
    if (sale.log_action === SaleAction.apply_partial && !till.power.isCut) {
      till.power.cut();
      throw new Refusal(500);
    }
    return save(key, sale, now);
  });
  till.power.run(() => pay('part')(till)).catch(() => undefined);
  await vi.waitUntil(() => till.power.isCut);
  // The dark till cannot release table 3 itself, so the colleague unlocks it before he goes on.
  await touch(colleague, 3, { is: TablesAction.table_unlock });
  await pay('part')(colleague);
  const successor = await tills.restart(till);
  // The first till wakes when the bill is already settled, and must not pay or cook anything
  // again.
  await settled(successor);
  expect(result()).toMatchObject({ tables: {}, paid: ALL });
  expect(successor.alert).toBe('Artigos Pagos Retirados da Conta!');
});
