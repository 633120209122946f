/*
 * Follows orders from a stored sale to the printers and displays of a simulated station. A test
 * fills a table with tableWith, calls the order services, and reads the outcome from the station:
 * the sales it holds, the papers its printers gave, and the calls it received. A sale is stored
 * before its tickets are printed, and printing may still be under way when a call returns. That is
 * why stored sales are checked at once, but papers mostly inside waitFor.
 */
import type { Provider } from '@angular/core';
import { StatusService } from '../../components/status/status.service';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SyncActionsService } from '../../offline/sync-actions.service';
import { SALESMAN_RECORD } from '../salesman-record.service';
import { SaleOrdersService } from './sale-orders.service';
import { KitchenPrintingService } from './kitchen-printing.service';
import { type LineMove, LINE_MOVER } from '../tables/line-mover';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { SaleDetailsService } from '../lines/sale-details.service';
import { SaleService } from '../sale.service';
import { aLine } from '../../../testing/a-sale';
import { paperText } from '../../../../simulator/agent/paper.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const KITCHEN = 'Impressora da Cozinha';
const BAR = 'Impressora do Balcão';

const keepsRecords: Provider = {
  provide: SALESMAN_RECORD,
  // bind keeps the service as the receiver when the provided value is called as a plain function.
  useFactory: (actions: SyncActionsService) => actions.addSalesmanCanceledItem.bind(actions),
  deps: [SyncActionsService],
};

/** An operator who takes one unit of each sent line in the line mover. */
const takesOneOfEach: Provider = {
  provide: LINE_MOVER,
  // The original stays whole, and the partial holds one unit of every line: 2 SOUP and 1 COFFEE
  // give a partial of 1 SOUP and 1 COFFEE.
  useValue: async ({ sale }: LineMove) => ({
    original: sale,
    partial: { ...sale, details: sale.details.map((line) => ({ ...line, base_qty: 1 })) },
  }),
};

const soup = (change: Partial<SaleDetail> = {}) =>
  aLine({ code: 'SOUP', short_description: 'Sopa', order_printer_type: 'cozinha', ...change });

/**
 * The table is saved empty first, so the lines arrive as a change to a sale that is already
 * stored. The result is the sale after that change, with its lines not yet sent.
 */
async function tableWith(till: Till, ...details: SaleDetail[]): Promise<PosSale> {
  const table = till.get(Settings).getRestTable('3');
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  return (await till.get(SaleService).changePosSale(empty!, (newest) => ({ ...newest, details })))!;
}

/**
 * One text for each stored line: "2 SOUP 0001" once it is ordered, "1 SOUP false" while its order
 * flag is false.
 */
const stored = () =>
  Object.values(tills.control.station().sales.all()).flatMap(({ details }) =>
    details.map(({ base_qty, code, order, order_number }) =>
      [base_qty, code, order && order_number].join(' '),
    ),
  );

/** What came out of the printer, without the line that says when. */
const papers = (name: string) =>
  tills.control
    .station()
    .devices.printer(name)
    .papers.map(({ lines }) => paperText(lines).replace(/\n\[.*/s, ''));

it('prints on every section, and only then the sale says so', async () => {
  const till = await tills.terrace();
  const sale = await tableWith(till, soup({ base_qty: 2 }), aLine());
  const sent = await till.get(SaleOrdersService).processSaleOrders(sale);
  await vi.waitFor(() => expect(papers(KITCHEN)).toHaveLength(1));
  await vi.waitFor(() => expect(papers(BAR)).toHaveLength(1));
  // The pattern spans the whole paper, so it also proves that the coffee is not on the kitchen's
  // ticket.
  expect(papers(KITCHEN)[0]).toMatch(/^PEDIDO\nMesa: 3\n-+\n2 Sopa\n-+$/);
  expect(stored()).toEqual(['2 SOUP 0001', '1 COFFEE 0001']);

  // A second touch has nothing to send.
  await till.get(SaleOrdersService).processSaleOrders(sent);
  // This copy dates from before the order and its lines still say unsent. The count of two prints
  // shows that the stored sale decides, not the copy that is passed in.
  await till.get(SaleOrdersService).processSaleOrders(sale);
  expect(tills.control.agentCalls('print')).toHaveLength(2);
});

it.each(['pos_sale/', 'print'])(
  'prints an order although the till goes dark when it has asked for "%s"',
  async (asked) => {
    const till = await tills.terrace();
    const sale = await tableWith(till, soup());
    let memory = {};
    // Set up after tableWith, so that storing the table itself is not mistaken for storing the
    // order. Each matching call overwrites the copy, so the last one counts.
    vi.spyOn(tills.control, 'recordAgentCall').mockImplementation(({ path }) => {
      if (path.startsWith(asked)) memory = { ...localStorage };
    });
    await till.get(SaleOrdersService).processSaleOrders(sale);
    await vi.waitFor(() => expect(papers(KITCHEN)).toHaveLength(1));
    // Drops the ticket of the first till, so that what is found later can only have been printed
    // afterwards.
    tills.control.station().devices.printer(KITCHEN).papers.length = 0;

    // Puts back what the till remembered at that moment. Keys that were added later are not
    // removed by this.
    Object.assign(localStorage, memory);
    const restarted = await tills.terrace();
    // No method is called: getting the service has to be enough for the unfinished order to be
    // printed.
    restarted.get(SaleOrdersService);
    await vi.waitFor(() => expect(papers(KITCHEN)).toEqual([expect.stringContaining('1 Sopa')]));
  },
);

it("lets a waiter's phone go on as soon as the order is stored, and says beside that how it ends", async () => {
  const till = await tills.terrace();
  // The setting is a getter, so it is spied on as one.
  vi.spyOn(till.get(Settings), 'terminalPosUseLayoutOrdersOffline', 'get').mockReturnValue(true);
  const shown: unknown[] = [];
  vi.spyOn(till.get(StatusService), 'open').mockReturnValue({
    // Without a status the list records isInTheWay instead, which tells the opening state from the
    // closing message.
    show: ({ status, isInTheWay }) => shown.push(status ?? { isInTheWay }),
    close: async () => void shown.push('closed'),
    closed: Promise.resolve(),
  });
  await till.get(SaleOrdersService).processSaleOrders(await tableWith(till, soup()));
  expect(stored()).toEqual(['1 SOUP 0001']);
  // The call has returned and the sale is stored, yet no outcome has been shown. The message and
  // the closing come later, and the next check gives them up to five seconds.
  expect(shown).toEqual([{ isInTheWay: false }]);
  await vi.waitFor(() => expect(shown).toEqual([{ isInTheWay: false }, 'Pedido Concluído!', 'closed']), 5000);
});

it('tells the kitchen nothing that could not be stored', async () => {
  const till = await tills.terrace();
  const sale = await tableWith(till, soup());
  tills.control.refuse('agent/pos_sale/', 500);
  await expect(till.get(SaleOrdersService).processSaleOrders(sale)).rejects.toBeInstanceOf(Cancelled);
  expect(till.alert).toBe('Erro ao Gravar Mesa!');
  expect(stored()).toEqual(['1 SOUP false']);
  // The object that was passed in must not be marked as sent either, or a new attempt with it
  // could find nothing to send.
  expect(sale.details[0]!.order).toBe(false);
  expect(tills.control.agentCalls('print')).toEqual([]);

  till.answer();
  tills.control.restore();
  await till.get(SaleOrdersService).processSaleOrders(sale);
  // The failed attempt used up 0001, and a number is not given back.
  expect(stored()).toEqual(['1 SOUP 0002']);
});

it('keeps a record of what is taken back though the printer is off', async () => {
  const till = await tills.terrace([keepsRecords]);
  const orders = till.get(SaleOrdersService);
  const sale = await orders.processSaleOrders(await tableWith(till, soup({ base_qty: 3 })));
  // Switched off only after the order went out, so that just the annulment meets a dead printer.
  tills.control.switchPrinter(KITCHEN, false);
  // The line passed in says how much to take back, not what remains: 2 of 3 leaves 1.
  await orders.annulDetails(sale, [{ ...sale.details[0]!, base_qty: 2 }]);
  expect(stored()).toEqual(['1 SOUP 0001']);
  await vi.waitFor(() =>
    expect(tills.control.station().syncData.records).toMatchObject([
      {
        type: 'salesman_canceled_item',
        value6: expect.stringMatching(/^Artigo SOUP:Sopa .* na mesa #3 por/),
      },
    ]),
  );
});

it('takes a whole table back, on paper and on displays', async () => {
  tills.control.change({ company: 'FAROIS', config: { pos_use_orders_kds: true } });
  // Only the printer with id 3 becomes a display, so one annulment has to reach the soup's section
  // on paper and the cake's on a display. The till is started afterwards, to begin with these
  // settings.
  for (const printer of tills.control.world.company('FAROIS')!.tables.zone_printers)
    printer.use_kds = printer.id === 3;
  const till = await tills.terrace();
  const orders = till.get(SaleOrdersService);
  const cake = aLine({ code: 'CAKE', order_printer_type: 'copa' });
  const sale = await orders.processSaleOrders(await tableWith(till, soup(), cake));
  const empty = await orders.annulSaleOrders(sale, true);
  expect(empty.details).toEqual([]);
  await vi.waitFor(() => expect(papers(KITCHEN)).toHaveLength(2));
  expect(papers(KITCHEN)[1]).toMatch(/^\*\*\* ANULACAO \*\*\*\nPEDIDO\nMesa: 3\n-+\n-1 Sopa\n-+$/);
  // The sale has no lines left, but its display order stays with the row marked as annulled, so
  // the display can still tell the cook.
  expect(empty.orders_kds).toMatchObject([{ printer_type: 'copa', details: [{ status: 'annulled' }] }]);
});

it('sends also what was touched just before, though the screen has not seen it yet', async () => {
  const till = await tills.terrace();
  const sale = await tableWith(till, aLine());
  // Deliberately not awaited: the order starts while the soup is still being added, and the sale
  // passed to it holds only the coffee. Both must still go out under one number.
  void till.get(SaleDetailsService).addPosSaleDetail(sale, soup());
  await till.get(SaleOrdersService).processSaleOrders(sale);
  expect(stored()).toEqual(['1 COFFEE 0001', '1 SOUP 0001']);
  await vi.waitFor(() => expect([papers(KITCHEN), papers(BAR)].map(({ length }) => length)).toEqual([1, 1]));
});

it('lets the operator choose what the kitchen drops', async () => {
  const till = await tills.terrace([takesOneOfEach]);
  const orders = till.get(SaleOrdersService);
  const sale = await orders.processSaleOrders(await tableWith(till, soup({ base_qty: 2 }), aLine()));
  // Left pending, because the question about printing has to be answered before it can finish.
  const cancelled = orders.cancelSaleOrders(sale);
  await vi.waitFor(() => expect(till.alert).toBe('Pretende Imprimir as Anulações?'));
  // Leaving must not count as a no, so the alert has to survive this and wait for a real answer.
  till.get(LoadersService).alerts.leaveQuestions();
  expect(till.alert, 'whoever leaves has not chosen').toBeDefined();
  till.answer(false);
  const left = await cancelled;
  // One unit of each was taken back: the soup goes from 2 to 1, and the coffee from 1 to none, so
  // its line is gone.
  expect(stored()).toEqual(['1 SOUP 0001']);

  // Tickets come in their order: one for what was taken back would stand between these.
  await orders.processSaleOrders((await till.get(SaleDetailsService).addPosSaleDetail(left, soup()))!);
  await vi.waitFor(() => expect(papers(KITCHEN)).toHaveLength(2));
  expect(papers(KITCHEN).join()).not.toContain('ANULACAO');
});

it("brings a waiter's own copy back to the tables that all share", async () => {
  const till = await tills.terrace();
  const sales = till.get(SaleService);
  const shared = await tableWith(till);
  // The active copy gets the soup while the shared table stays empty, as the next check shows;
  // only sending the order brings the line over.
  const copy = await sales.setPosSale({ ...shared, is_active: true, details: [soup()] });
  expect(stored()).toEqual([]);
  const sent = await till.get(SaleOrdersService).processSaleOrders(copy!);
  expect(stored()).toEqual(['1 SOUP 0001']);
  expect(sent).toMatchObject({ is_active: true, details: [{ order: true }] });
  // The copy goes on from there.
  const more = await sales.changePosSale(sent, (newest) => ({
    ...newest,
    details: [...newest.details, aLine()],
  }));
  await till.get(SaleOrdersService).processSaleOrders(more!);
  // The soup keeps its first number and only the coffee gets the next one, so the second order did
  // not send the soup again.
  expect(stored()).toEqual(['1 SOUP 0001', '1 COFFEE 0002']);
  await vi.waitFor(() => expect(papers(BAR)).toHaveLength(1));
});

it('writes to a section what no order says', async () => {
  // Answers in the order of the questions: first the section, then the id of the message, which
  // matches the record set below.
  const choices = ['cozinha', 1];
  const selectors = { openSelectItemModal: () => Promise.resolve(choices.shift()) };
  tills.control.change({
    record: { terminal__mobile_freehand_messages: [{ id: 1, description: 'Mesa com pressa' }] },
  });
  const till = await tills.terrace([{ provide: SelectorsService, useValue: selectors }]);
  await till.get(KitchenPrintingService).printCustomOrderMessage(await tableWith(till));
  await vi.waitFor(() => expect(papers(KITCHEN)).toHaveLength(1));
  // The table has no lines, so the paper carries the heading, the table and the chosen message
  // alone.
  expect(papers(KITCHEN)[0]).toMatch(/^MENSAGEM LIVRE\nMesa: 3\n-+\nMesa com pressa\n-+$/);
});
