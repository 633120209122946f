import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { SaleService } from '../sale.service';
import { KitchenPrintingService } from './kitchen-printing.service';
import { SaleOrdersService } from './sale-orders.service';
import { aLine } from '../../../testing/a-sale';
import { paperText } from '../../../../simulator/agent/paper.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const KITCHEN = 'Impressora da Cozinha';
const REPEATED = '* PODE SER REPETIDO *';
const ORDER = ['PEDIDO', '2 Sopa'];
const ANNULMENT = ['*** ANULACAO ***', 'PEDIDO', '-2 Sopa'];

const soup = (change: Partial<SaleDetail> = {}) =>
  aLine({ code: 'SOUP', short_description: 'Sopa', order_printer_type: 'cozinha', ...change });

async function tableWith(till: Till, ...details: SaleDetail[]): Promise<PosSale> {
  const table = till.get(Settings).getRestTable('3');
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
        .filter((line) => /^(\*|PEDIDO|-?\d)/.test(line)),
    );

/** The kitchen's printer is off, and the operator has read that his order will follow. */
async function orderThatWaits(): Promise<{ till: Till; sale: PosSale }> {
  const till = await tills.terrace();
  const sale = await tableWith(till, soup({ base_qty: 2 }));
  tills.control.switchPrinter(KITCHEN, false);
  const sent = await till.get(SaleOrdersService).processSaleOrders(sale);
  await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
  till.answer();
  return { till, sale: sent };
}

it.each<{ trouble: string; isAlone?: boolean; stops: () => void; goesOn: () => void }>([
  {
    trouble: 'the printer is off',
    stops: () => tills.control.switchPrinter(KITCHEN, false),
    goesOn: () => tills.control.switchPrinter(KITCHEN, true),
  },
  {
    trouble: 'the only station has no agent',
    isAlone: true,
    stops: () => tills.control.setMood('off'),
    goesOn: () => tills.control.setMood('awake'),
  },
])('goes on with it, in its order, when $trouble', async ({ isAlone, stops, goesOn }) => {
  if (isAlone) tills.control.change({ company: 'FAROIS', location: { pos_use_multi_station: false } });
  for (const isRestarted of [false, true]) {
    for (const { papers } of tills.control.station().devices.printers.values()) papers.length = 0;
    let till = await tills.reception();
    const orders = till.get(SaleOrdersService);
    const sale = await tableWith(till, soup({ base_qty: 2 }));
    stops();
    const sent = await orders.processSaleOrders(sale);
    await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
    const { text } = till.get(LoadersService).alerts.current()!;
    expect(text).toMatch(/<b>Pedido, Mesa #3<\/b>.*<b>Impressora da Cozinha<\/b>/);
    till.answer();
    await orders.annulSaleOrders(sent, true);
    await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
    till.answer();
    await delay(600_000);
    expect([till.alert, papers()]).toEqual([undefined, []]);
    if (isRestarted) {
      till.power.cut();
      till = await tills.restart(till);
      till.get(SaleOrdersService);
    }
    goesOn();
    await vi.waitFor(() => expect(papers()).toHaveLength(2));
    const annulment = isRestarted ? [REPEATED, ...ANNULMENT] : ANNULMENT;
    expect(papers()).toEqual([[REPEATED, ...ORDER], annulment]);
    await delay(600_000);
    expect(papers()).toHaveLength(2);
    expect(Object.keys(localStorage).filter((key) => key.includes('unfinished'))).toEqual([]);
    till.close();
  }
});

it('says on the second one that the first may be there, whoever has it printed', async () => {
  const till = await tills.terrace();
  tills.control.dropNextAnswer('agent/print');
  const sale = await till.get(SaleOrdersService).processSaleOrders(await tableWith(till, soup()));
  await vi.waitFor(() => expect(papers()).toHaveLength(2));
  expect(
    await till.get(KitchenPrintingService).printSaleOrders(sale, new Map([['cozinha', sale.details]])),
  ).toBe(true);
  expect(papers()).toEqual([
    ['PEDIDO', '1 Sopa'],
    [REPEATED, 'PEDIDO', '1 Sopa'],
    [REPEATED, 'PEDIDO', '1 Sopa'],
  ]);
});

it.each<{
  where: string;
  print?: boolean;
  goesTo?: (till: Till, sale: PosSale) => Promise<{ till?: Till; sale?: PosSale }>;
}>([
  { where: 'without paper', print: false },
  {
    where: 'at a table of another zone',
    goesTo: async (till, sale) => ({
      sale: await till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, table_zone: 2 })),
    }),
  },
  { where: 'in another window', goesTo: async () => ({ till: await tills.terrace() }) },
])('never has cooked what was taken back $where', async ({ print = true, goesTo }) => {
  const waiting = await orderThatWaits();
  const { till, sale } = { ...waiting, ...(await goesTo?.(waiting.till, waiting.sale)) };
  await delay(3000);
  await till.get(SaleOrdersService).annulSaleOrders(sale, print);
  await delay(3000);
  tills.control.switchPrinter(KITCHEN, true);
  await delay(600_000);
  expect(papers()).toEqual([[REPEATED, ...ORDER], ANNULMENT]);
});

it('tells of orders that nobody would cook any more', async () => {
  const { till } = await orderThatWaits();
  till.power.cut();
  vi.setSystemTime(Date.now() + 25 * 3_600_000);
  const restarted = await tills.restart(till);
  tills.control.switchPrinter(KITCHEN, true);
  restarted.get(SaleOrdersService);
  await vi.waitFor(() => expect(restarted.alert).toBe('Pedidos Não Impressos!'));
  expect(restarted.get(LoadersService).alerts.current()!.text).toContain('<b>Pedido, Mesa #3</b>');
  expect(papers()).toEqual([]);
});

it('prints what follows a ticket whose record is damaged', async () => {
  const { till, sale } = await orderThatWaits();
  till.power.cut();
  const memory = till.power.memory!;
  for (const key of Object.keys(memory).filter((one) => one.includes('ticket')))
    memory[key] = memory[key]!.slice(0, 20);
  const restarted = await tills.restart(till);
  tills.control.switchPrinter(KITCHEN, true);
  await restarted.get(SaleOrdersService).annulSaleOrders(sale, true);
  await vi.waitFor(() => expect(papers()).toEqual([ANNULMENT]));
});

it('prints on the other printers while one is off', async () => {
  const till = await tills.terrace();
  tills.control.switchPrinter(KITCHEN, false);
  await till.get(SaleOrdersService).processSaleOrders(await tableWith(till, soup(), aLine()));
  await vi.waitFor(() => expect(papers('Impressora do Balcão')).toHaveLength(1));
});
