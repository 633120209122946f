/*
 * Serves two tables at two tills at the same time, with the simulator at either of two paces. Each
 * table is opened, given a dish, sent to the kitchen, opened again and paid through the till's own
 * services. Afterwards the papers, the requests and the stored sales must show one of each dish,
 * two new sales and no table left open.
 */
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { PaymentService } from '../../payment/payment.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { waiter } from '../../../../simulator/tills/waiter.ts';
import { PartPayments } from './part-payments';
import { TableTouches } from './table-touches';
import { TablesLoader } from './tables-loader';
import { TablesState } from './tables-state';

const tills = tillsBesideSimulator();
const operator = [
  TablesState,
  TablesLoader,
  PartPayments,
  TableTouches,
  waiter({ divides: () => 'part', takes: ({ sale }) => sale.details }),
];

/** Guests who sit down, eat and pay. */
async function serve(till: Till, number: number, code: string): Promise<void> {
  // Answered in advance, since nobody is there to reply when the table opens.
  vi.spyOn(till.get(SalePromptsService), 'askNumberOfSeatsModal').mockResolvedValue(2);
  till.get(ActiveSalesmanService).setActiveSalesman(4);
  const table = till.get(Settings).getRestTable(String(number))!;
  // Loads the tables before each touch, as the operator's screen would. The first touch finds no
  // sale and opens one; the second finds it and takes its lock again.
  const touch = async () => {
    await till.get(TablesLoader).load();
    let opened: PosSale | null = null;
    await till.get(TablesLoader).during(async () => (opened = await till.get(TableTouches).touch(table.id)));
    return opened!;
  };
  const dish = aLine({ code, short_description: code, line_unit_value: 5, order_printer_type: 'cozinha' });
  const served = await till.get(SaleDetailsService).addPosSaleDetail(await touch(), dish);
  await till.get(SaleOrdersService).sendBeforeLeaving(served);
  const eaten = await touch();
  // The line must come back from storage marked as ordered, or the payment would be tried with a
  // dish still pending.
  expect(eaten.details).toMatchObject([{ code, order: true }]);
  expect(await till.get(PaymentService).paySale(eaten)).toMatchObject({ is: 'finalized' });
}

it.each([0, 1])('serves two tables at two tills, whether the shop is quiet or busy: %d', async (busy) => {
  // Both tills are open before the pace is set, so it bears on the serving alone.
  const [first, second] = [await tills.reception(operator), await tills.terrace(operator)];
  tills.control.keepShopPace(busy);
  await Promise.all([serve(first, 3, 'SOPA'), serve(second, 4, 'CAFE')]);

  const papers = tills.control.station().papers();
  for (const dish of ['SOPA', 'CAFE']) expect(papers.filter((paper) => paper.includes(dish))).toHaveLength(1);
  expect(tills.control.requests('sale/new')).toHaveLength(2);
  // The sales may leave the station a while after the payment is finalized, hence the wait.
  await vi.waitFor(() => expect(Object.keys(tills.control.station().sales.all())).toEqual([]), 60_000);
  expect([first.alert, second.alert]).toEqual([undefined, undefined]);
});
