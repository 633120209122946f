/*
 * Exercises the path from an order at a table to paper in the kitchen, with real till services
 * running beside a simulated station, its agent and its printers. A typical test puts soup on a
 * table, makes a printer, an answer or the till itself fail, and sends the order through
 * `SaleOrdersService`. It then compares what the printer holds, line by line, with what the
 * kitchen should read. Long delays prove what must not happen: a second paper, another alert, or a
 * record left behind. The tests share `tills` and its simulated world, so a switch thrown in a
 * test holds until that test changes it back.
 */
import { SaleAction } from '../../core/enums';
import { deployment } from '../../core/environment';
import { LoadersService } from '../../core/overlays/loaders.service';
import { DEVICE_SHELL } from '../../core/platform/device-shell';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { SaleService } from '../sale.service';
import { SaleStorageService } from '../store/sale-storage.service';
import { KitchenPrintingService } from './kitchen-printing.service';
import { SaleOrdersService } from './sale-orders.service';
import type { Ticket } from './ticket.model';
import { aLine } from '../../../testing/a-sale';
import { paperText } from '../../../../simulator/agent/paper.ts';
import { shellOf } from '../../../../simulator/mobile/shell.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const KITCHEN = 'Impressora da Cozinha';
/**
 * The time depends on when the test runs, so only its form is compared.
 */
const LATE = expect.stringMatching(/^ATRASADO DESDE \d\d:\d\d$/);
const REPEATED = '* PODE SER REPETIDO *';
/**
 * What `papers` leaves of a ticket for two soups: the title and the dish, without table, rules and
 * salesman.
 */
const ORDER = ['PEDIDO', '2 Sopa'];
/**
 * An annulment carries its own heading above the usual title, and its quantity is negative: two
 * soups taken back read -2.
 */
const ANNULMENT = ['*** ANULACAO ***', 'PEDIDO', '-2 Sopa'];
const HOUR = 3_600_000;

// `deployment` is one object for the whole module, so a tablet set by one test would otherwise
// still be a tablet in the next.
afterEach(() => delete deployment.formFactor);

/**
 * `order_printer_type` is what `bySection` sorts lines by; a line without it would reach no
 * printer. `change` is spread last, so a test can override any of these fields.
 */
const soup = (change: Partial<SaleDetail> = {}) =>
  aLine({ code: 'SOUP', short_description: 'Sopa', order_printer_type: 'cozinha', ...change });

async function tableWith(till: Till, ...details: SaleDetail[]): Promise<PosSale> {
  const table = till.get(Settings).getRestTable('3');
  // The sale is saved empty first and gets its lines as a change, so the result is the newest
  // state of the sale, which the services under test need.
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  return (await till.get(SaleService).changePosSale(empty!, (newest) => ({ ...newest, details })))!;
}

/** What came out there, without the table and the line that says when. */
const papers = (name = KITCHEN) =>
  tills.control
    .station()
    .devices.printer(name)
    .papers.map(({ lines }) =>
      paperText(lines)
        .split('\n')
        .filter((line) => /^(\*|ATRASADO|PEDIDO|-?\d)/.test(line)),
    );

/** What goes on by itself ends with the till's power. */
const order = (till: Till, sale: PosSale) =>
  till.power.run(() => till.get(SaleOrdersService).processSaleOrders(sale));

/** The kitchen's printer is off, and the operator has read that his order will follow. */
async function orderThatWaits(): Promise<{ till: Till; sale: PosSale }> {
  const till = await tills.terrace();
  const sale = await tableWith(till, soup({ base_qty: 2 }));
  tills.control.switchPrinter(KITCHEN, false);
  // This returns although nothing is printed: `print` answers false as soon as the operator has
  // been told that the ticket waits.
  const sent = await order(till, sale);
  await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
  // The alert is answered here, so any alert that a test sees afterwards is a new one.
  till.answer();
  return { till, sale: sent };
}

/** What tells the other terminals, or this till when it is started anew, that something waits. */
const remembered = () =>
  [...Object.keys(localStorage), ...Object.keys(tills.control.station().sales.all())].filter((key) =>
    /unfinished|late_ticket/.test(key),
  );

// The two troubles differ in what the till can know. A printer that is off gives an agent failure,
// which counts as refused, so the kitchen cannot have the order. Without an agent the outcome is
// unknown, and the late paper must warn that it may be a repetition.
it.each<{ trouble: string; remarks: unknown[]; stops: () => void; goesOn: () => void }>([
  {
    trouble: 'the printer is off',
    remarks: [LATE],
    stops: () => tills.control.switchPrinter(KITCHEN, false),
    goesOn: () => tills.control.switchPrinter(KITCHEN, true),
  },
  {
    trouble: 'the only station has no agent',
    // It may have gone while it printed.
    remarks: [LATE, REPEATED],
    stops: () => {
      tills.control.change({ company: 'FAROIS', location: { pos_use_multi_station: false } });
      tills.control.setMood('off');
    },
    goesOn: () => tills.control.setMood('awake'),
  },
])('prints late, in their order, what was ordered while $trouble', async ({ remarks, stops, goesOn }) => {
  // The first round lets the same till go on; the second cuts its power and starts it anew. Both
  // must give the same papers.
  for (const isRestarted of [false, true]) {
    // The printers belong to the simulator and keep their papers from one round to the next, so
    // they are emptied first.
    for (const { papers } of tills.control.station().devices.printers.values()) papers.length = 0;
    stops();
    let till = await tills.reception();
    const sent = await order(till, await tableWith(till, soup({ base_qty: 2 })));
    await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
    const { text } = till.get(LoadersService).alerts.current()!;
    expect(text).toMatch(/<b>Pedido, Mesa #3<\/b>.*<b>Impressora da Cozinha<\/b>/);
    till.answer();

    // Only the added soup is new to the kitchen, so the second ticket must read 1 Sopa and not
    // repeat the first two.
    const more = (newest: PosSale) => ({ ...newest, details: [...newest.details, soup()] });
    await order(till, await till.get(SaleService).changePosSale(sent, more));
    await vi.waitFor(() =>
      expect(till.get(LoadersService).toast()?.message).toBe('Aguarda a impressora. Por favor não repita.'),
    );
    // Ten minutes of failed attempts bring neither paper nor another alert, because `tell` skips
    // tickets whose operator has been told already.
    await delay(600_000);
    expect([till.alert, papers()]).toEqual([undefined, []]);
    if (isRestarted) {
      till.power.cut();
      till = await tills.restart(till);
      // Nothing else is asked of the restarted till, so getting this service must be enough for
      // the tickets left behind to be taken up.
      till.get(SaleOrdersService);
    }
    goesOn();
    await vi.waitFor(() => expect(papers()).toHaveLength(2));
    // The second ticket is marked late because it stood behind the first, but it was never
    // attempted itself, so it bears no warning of a repetition.
    expect(papers()).toEqual([
      [...remarks, ...ORDER],
      [LATE, 'PEDIDO', '1 Sopa'],
    ]);
    // More time shows that nothing is sent twice, and that both the till's own record and the one
    // shared with other terminals are gone.
    await delay(600_000);
    expect(papers()).toHaveLength(2);
    expect(remembered()).toEqual([]);
    till.close();
  }
});

it('says on the second one that the first may be there, whoever has it printed', async () => {
  for (const printer of tills.control.world.company('FAROIS')!.tables.zone_printers)
    printer.open_cash_drawer_after_order = true;
  const till = await tills.terrace();
  // The paper comes out but its answer is lost. The attempt ends as unknown, so the ticket is sent
  // again with both remarks.
  tills.control.dropNextAnswer('agent/print');
  const sale = await till.get(SaleOrdersService).processSaleOrders(await tableWith(till, soup()));
  await vi.waitFor(() => expect(papers()).toHaveLength(2));
  const { devices } = tills.control.station();
  // The first attempt ended before the pulses, since it was not confirmed, and the second one was
  // late, which skips them.
  expect(devices.printer(KITCHEN).pulses, 'nobody stands at the drawer any more').toBe(0);
  expect(
    await till.get(KitchenPrintingService).printSaleOrders(sale, new Map([['cozinha', sale.details]])),
  ).toBe(true);
  expect(papers()).toEqual([
    ['PEDIDO', '1 Sopa'],
    [LATE, REPEATED, 'PEDIDO', '1 Sopa'],
    [REPEATED, 'PEDIDO', '1 Sopa'],
  ]);
  // The reprint asked for by hand warns of a repetition but is not late, so the drawer opens for
  // it, once for its single copy.
  expect(devices.printer(KITCHEN).pulses).toBe(1);
});

it('sends the second copy after the interval, and that alone again when the printer goes off in between', async () => {
  tills.control.change({ company: 'FAROIS', config: { pos_orders_print_interval: 3 } });
  for (const section of tills.control.world.company('FAROIS')!.tables.order_sections)
    section.number_of_copies = 2;
  const till = await tills.terrace();
  const sent = await order(till, await tableWith(till, soup({ base_qty: 2 })));
  await vi.waitFor(() => expect(papers()).toEqual([ORDER, ORDER]));
  const [first, second] = tills.control.station().devices.printer(KITCHEN).papers;
  // `printCopies` waits the configured interval before each copy after the first: 3 seconds are
  // 3000 milliseconds.
  expect(Date.parse(second!.at) - Date.parse(first!.at)).toBeGreaterThanOrEqual(3000);

  const more = (newest: PosSale) => ({ ...newest, details: [...newest.details, soup()] });
  // Not awaited, because the printer has to go off while this order is between its two copies.
  void order(till, await till.get(SaleService).changePosSale(sent, more));
  await vi.waitFor(() => expect(papers()).toHaveLength(3));
  tills.control.switchPrinter(KITCHEN, false);
  await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
  tills.control.switchPrinter(KITCHEN, true);
  await delay(600_000);
  // The first two papers belong to the earlier order. Of the second order one copy is out, so 2 -
  // 1 = 1 copy is left. It is marked as a possible repetition because a copy had come out before
  // the failure.
  expect(papers().slice(2)).toEqual([
    ['PEDIDO', '1 Sopa'],
    [LATE, REPEATED, 'PEDIDO', '1 Sopa'],
  ]);
});

it('waits for the end of a print that has no answer yet, and tells the waiter', async () => {
  const till = await tills.terrace();
  tills.control.delay('agent/print', HOUR, 1);
  await till.get(SaleOrdersService).processSaleOrders(await tableWith(till, soup({ base_qty: 2 })));
  await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
  // The answer takes one hour and the wait is two, so a second attempt would show as a second
  // paper. The only paper bears no late remark, since its text was written before the waiting
  // began.
  await delay(2 * HOUR);
  expect(papers()).toEqual([ORDER]);
});

it('asks a dead printer twice a minute: whoever has given it paper waits no longer', async () => {
  await orderThatWaits();
  // Pauses grow from 5 to 10, 20 and then 30 seconds, so after this hour the longest pause has
  // long been reached.
  await delay(HOUR);
  const asked = () => tills.control.agentCalls('print').length;
  const before = asked();
  await delay(HOUR);
  // One attempt each 30 seconds makes at most 3600 / 30 = 120 in an hour.
  expect(asked() - before).toBeLessThanOrEqual(120);
  expect(tills.control.agentCalls('open_printer')).toEqual([]);
  const justNow = asked();
  // Waits for the next attempt, so that a full pause has just begun when the printer comes back.
  // 32 seconds then cover the longest pause of 30.
  await vi.waitUntil(() => asked() > justNow);
  tills.control.switchPrinter(KITCHEN, true);
  await delay(32_000);
  expect(papers()).toHaveLength(1);
});

it('seldom covers the screen of a tablet whose own printer has no paper', async () => {
  deployment.formFactor = 'tablet';
  tills.control.equip('payment-network', true, 'FAROIS');
  tills.control.setTabletPrinter('no-paper');
  const till = await tills.terrace([{ provide: DEVICE_SHELL, useValue: shellOf(tills.control) }]);
  const attempts = vi.spyOn(tills.control.mobile, 'start');
  await order(till, await tableWith(till, soup()));
  await delay(HOUR);
  const before = attempts.mock.calls.length;
  await delay(HOUR);
  // On this tablet pauses double up to 300 seconds, which allows 3600 / 300 = 12 attempts in an
  // hour. The first hour is left out because its early pauses are shorter.
  expect(attempts.mock.calls.length - before).toBeLessThanOrEqual(12);
  tills.control.setTabletPrinter('ready');
  await vi.waitFor(() => expect(tills.control.mobile.papers()).toHaveLength(1));
});

it.each<{
  where: string;
  print?: boolean;
  goesTo?: (till: Till, sale: PosSale) => Promise<{ till?: Till; sale?: PosSale }>;
}>([
  { where: 'without paper', print: false },
  {
    where: 'at a table of another zone',
    // The ticket keeps the sale as it was when ordered, so the order waits under its old zone
    // while the annulment comes from a sale in zone 2.
    goesTo: async (till, sale) => ({
      sale: await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, table_zone: 2 })),
    }),
  },
  {
    where: 'in another window',
    goesTo: async () => {
      const till = await tills.terrace();
      till.get(SaleOrdersService);
      return { till };
    },
  },
  { where: 'at another till', goesTo: async () => ({ till: await tills.reception() }) },
])(
  'prints neither an order nor its annulment when it was taken back $where',
  async ({ print = true, goesTo }) => {
    const waiting = await orderThatWaits();
    // Whatever `goesTo` returns replaces the till or the sale that ordered; without it, the
    // ordering till takes the order back itself.
    const { till, sale } = { ...waiting, ...(await goesTo?.(waiting.till, waiting.sale)) };
    await delay(3000);
    await till.get(SaleOrdersService).annulSaleOrders(sale, print);
    await delay(3000);
    tills.control.switchPrinter(KITCHEN, true);
    await delay(600_000);
    // The printer refused the order, so the kitchen never had it. An annulment on paper would only
    // puzzle the cooks, and no record may remain to print either later.
    expect([papers(), remembered()]).toEqual([[], []]);
  },
);

it('takes back on paper what may be there', async () => {
  const till = await tills.terrace();
  tills.control.dropNextAnswer('agent/print');
  const sale = await till
    .get(SaleOrdersService)
    .processSaleOrders(await tableWith(till, soup({ base_qty: 2 })));
  await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
  const colleague = await tills.reception();
  await colleague.get(SaleOrdersService).annulSaleOrders(sale, true);
  await delay(600_000);
  // The order did reach paper although its answer was lost, so the annulment has to be printed
  // too. The order's own second attempt must not follow, as nothing of it is wanted any more.
  expect(papers()).toEqual([ORDER, ANNULMENT]);
});

it('takes units off a late order once, however often their annulment is tried', async () => {
  const till = await tills.terrace();
  // Here the order is lost before it reaches the printer, as the papers below show, yet the till
  // cannot tell this from a lost answer.
  tills.control.dropNextAnswer('agent/print', 'before');
  const sale = await order(till, await tableWith(till, soup({ base_qty: 5 })));
  await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
  // With the printer off, order and annulment both stay waiting and are tried many times in the
  // ten minutes below.
  tills.control.switchPrinter(KITCHEN, false);
  const colleague = await tills.reception();
  await colleague.get(SaleOrdersService).annulDetails(sale, [{ ...sale.details[0]!, base_qty: 1 }]);
  await delay(600_000);
  tills.control.switchPrinter(KITCHEN, true);
  await vi.waitFor(() => expect(papers()).toHaveLength(2));
  const dishes = papers().map((lines) => lines.at(-1));
  // The 5 soups may be on paper, so the annulment of 1 is printed and the late order reads 5 - 1 =
  // 4. Subtracting at each attempt would give less. The papers are sorted because two tills print
  // them, in no fixed order.
  expect(dishes.sort()).toEqual(['-1 Sopa', '4 Sopa']);
});

/** The last one that it noted, as a version of the till wrote it that kept the text alone. */
const asBefore = (memory: Record<string, string>) => {
  const key = Object.keys(memory).find((one) => one.includes('unfinished'))!;
  // Without `content` the ticket cannot be laid out again, which is how the queue recognises such
  // a record and reports it instead of printing.
  const { content: _content, sale: _sale, ...ticket } = JSON.parse(memory[key]!) as Ticket;
  memory[key] = JSON.stringify({ ...ticket, text: 'PEDIDO' });
};

it.each<{ what: string; leave: () => Promise<Till> }>([
  {
    what: 'has waited for hours',
    leave: async () => {
      const { till } = await orderThatWaits();
      till.power.cut();
      // Four hours exceed `KEPT_FOR`, which is three, so the queue gives the ticket up before it
      // makes any attempt.
      vi.setSystemTime(Date.now() + 4 * HOUR);
      return till;
    },
  },
  {
    what: 'was stored when its till went dark, hours ago',
    leave: async () => {
      const till = await tills.terrace();
      const sale = await tableWith(till, soup());
      // Installed only after the table is set up, so that the power goes with the sale that the
      // order itself stores and not with an earlier one.
      vi.spyOn(tills.control, 'recordAgentCall').mockImplementation(({ path, method }) => {
        if (method === 'POST' && path.startsWith('pos_sale/')) till.power.cut();
      });
      void order(till, sale);
      await till.power.darkness;
      vi.setSystemTime(Date.now() + 4 * HOUR);
      return till;
    },
  },
  {
    what: 'an earlier version of the till has left',
    leave: async () => {
      const { till } = await orderThatWaits();
      till.power.cut();
      asBefore(till.power.memory!);
      return till;
    },
  },
])('tells of an order that $what, and prints it no more', async ({ leave }) => {
  const restarted = await tills.restart(await leave());
  // The printer works again, so the missing paper below can only come from the ticket having been
  // given up.
  tills.control.switchPrinter(KITCHEN, true);
  restarted.get(SaleOrdersService);
  await vi.waitFor(() => expect(restarted.alert).toBe('Pedidos Não Impressos!'));
  expect(restarted.get(LoadersService).alerts.current()!.text).toContain('<b>Pedido, Mesa #3</b>');
  restarted.answer();
  await delay(600_000);
  expect([restarted.alert, papers()]).toEqual([undefined, []]);
});

it.each<{
  what: string;
  remarks?: string[];
  dishes?: string[];
  happens: (waiting: { till: Till; sale: PosSale }) => unknown;
}>([
  {
    what: 'what was paid meanwhile',
    // Paying removes the sale without taking dishes back, so the kitchen still gets the whole
    // order and no remark to confirm it.
    happens: ({ till, sale }) => till.get(SaleStorageService).removePosSale(sale, SaleAction.set_id),
  },
  {
    what: 'what is left of it',
    dishes: ['PEDIDO', '1 Sopa'],
    // The printer had refused the order, so the annulled soup is simply left out: one paper with 2
    // - 1 = 1 soup, and none for the annulment.
    happens: async ({ sale }) => {
      const colleague = await tills.reception();
      return colleague.get(SaleOrdersService).annulDetails(sale, [{ ...sale.details[0]!, base_qty: 1 }]);
    },
  },
  {
    what: 'all of it, to be confirmed, when dishes have left their table unseen',
    remarks: ['* CONFIRMAR NA SALA *'],
    // The lines vanish without any annulment, so the till cannot know whether the guests still
    // want them. It prints all and asks the kitchen to confirm.
    happens: ({ till, sale }) =>
      till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, details: [] })),
  },
  {
    what: 'all of it, to be confirmed, when the table cannot be asked',
    remarks: ['* CONFIRMAR NA SALA *'],
    happens: () => tills.control.refuse('agent/pos_sale', 500),
  },
])('prints $what', async ({ remarks = [], dishes = ORDER, happens }) => {
  const waiting = await orderThatWaits();
  await happens(waiting);
  tills.control.switchPrinter(KITCHEN, true);
  await vi.waitFor(() => expect(papers()).toEqual([[LATE, ...remarks, ...dishes]]));
});

it('prints what follows a ticket whose record is damaged', async () => {
  const { till, sale } = await orderThatWaits();
  till.power.cut();
  const memory = till.power.memory!;
  // Cutting each record to 20 characters leaves text that no longer parses. The damaged ticket is
  // lost, but it must not block those that come after it.
  for (const key of Object.keys(memory).filter((one) => one.includes('ticket')))
    memory[key] = memory[key]!.slice(0, 20);
  const restarted = await tills.restart(till);
  tills.control.switchPrinter(KITCHEN, true);
  const more = (newest: PosSale) => ({ ...newest, details: [...newest.details, soup()] });
  const changed = await restarted.get(SaleService).changePosSale(sale, more);
  await restarted.get(SaleOrdersService).processSaleOrders(changed);
  await vi.waitFor(() => expect(papers()).toEqual([['PEDIDO', '1 Sopa']]));
});

it('prints on the other printers while one is off', async () => {
  const till = await tills.terrace();
  tills.control.switchPrinter(KITCHEN, false);
  // The second line goes to the counter's printer. Each printer has its own queue, so the
  // kitchen's waiting ticket holds up nobody else.
  await till.get(SaleOrdersService).processSaleOrders(await tableWith(till, soup(), aLine()));
  await vi.waitFor(() => expect(papers('Impressora do Balcão')).toHaveLength(1));
});

it('keeps no order back for a drawer that says nothing', async () => {
  for (const printer of tills.control.world.company('FAROIS')!.tables.zone_printers)
    printer.open_cash_drawer_after_order = true;
  const till = await tills.terrace();
  tills.control.silence('agent/open_printer_cash_drawer');
  const begunAt = Date.now();
  await order(till, await tableWith(till, soup({ base_qty: 2 })));
  await order(till, await tableWith(till, soup({ base_qty: 2 })));
  await vi.waitFor(() => expect(papers()).toHaveLength(2));
  // The queue waits for each drawer pulse before it takes the next ticket, so a drawer call
  // without an end would stop the second order for good.
  expect(Date.now() - begunAt).toBeLessThan(20_000);
});
