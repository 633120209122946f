/*
 * Sets a till and a plain terminal at the same simulated restaurant, and checks that each can work
 * on what the other has stored. open() starts both, orderSoup() puts two soups on table 3 and
 * sends them to the kitchen, and then one side acts while the test reads the outcome through the
 * other or through storage. The till has to give its sale back with leave() before the terminal
 * enters or splits the table.
 */
import type { PosSale } from '../../core/records/sale.model';
import { NetworkService } from '../../core/platform/network.service';
import { Settings } from '../../core/session/settings';
import { withOpenCharge } from '../../payment/charging/charge.rules';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleService } from '../../sale/sale.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { aLine, anOpenCharge } from '../../../testing/a-sale';
import { DISPLAY, PlainTerminal } from '../../../../simulator/tills/plain-terminal.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { SaleTableConsultsService } from '../table-consults/sale-table-consults.service';

const tills = tillsBesideSimulator();
const company = 'FAROIS';
const soup = aLine({ code: 'SOPA', short_description: 'Sopa', base_qty: 2, order_printer_type: DISPLAY });

/** A till, and a terminal of another version, at the tables of one restaurant; the kitchen reads a display. */
async function open(): Promise<{ till: Till; other: PlainTerminal }> {
  // Company and printers are set before the till starts, so it opens with the kitchen display
  // already in use.
  tills.control.change({ company, config: { pos_use_orders_kds: true } });
  for (const printer of tills.control.world.company(company)!.tables.zone_printers) printer.use_kds = true;
  const till = await tills.terrace();
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  till.get(ActiveSalesmanService).setActiveSalesman(4);
  return { till, other: new PlainTerminal(tills.control, { company, till: 'R3' }) };
}

/**
 * The sale is taken with `acquire`, so whoever calls this still has to pass the result to leave().
 */
async function orderSoup(till: Till): Promise<PosSale> {
  const table = till.get(Settings).getRestTable('3');
  const sale = await till.get(SaleService).newPosSale({ table, save: true, acquire: true });
  const served = await till
    .get(SaleService)
    .changePosSale(sale!, (newest) => ({ ...newest, details: [soup] }));
  return till.get(SaleOrdersService).processSaleOrders(served);
}

/** What each row of the kitchen's display says of table 3. */
const shown = (other: PlainTerminal) =>
  other
    .at(3)!
    .orders_kds!.flatMap(({ details }) => details.map(({ quantity, status }) => `${quantity} ${status}`));

const leave = (till: Till, sale: PosSale) => till.get(SaleLocksService).releasePosSale(sale);

it('take back what this till has ordered, and this till what they have', async () => {
  const { till, other } = await open();
  await leave(till, await orderSoup(till));
  const sale = other.enter(3);
  other.takeBack(sale, { ...sale.details[0]!, base_qty: 1 });
  // Taking back one of two soups does not shrink the row: the row of 2 is annulled, and a new row
  // of 1 stands for what is left.
  expect(shown(other)).toEqual(['2 annulled', '1 in_preparation']);
  other.order(other.add(other.at(3)!, [{ ...soup, base_qty: 1 }]));
  other.goToTables();
  // Read anew from storage, as the sale that the till held before knows nothing of the terminal's
  // changes.
  const stored = (await till.get(SaleStorageService).getPosSaleByNumber(3))!;
  await till.get(SaleOrdersService).annulDetails(stored, stored.details);
  expect(shown(other)).toEqual(['2 annulled', '1 annulled', '1 annulled']);
});

it('take a dish off the bill that this till has shown', async () => {
  const { till, other } = await open();
  const sale = await orderSoup(till);
  await leave(
    till,
    await till.get(SaleTableConsultsService).confirmEmitTableConsult(sale, { skipConfirm: true }),
  );
  const consulted = other.enter(3);
  other.takeBack(consulted, consulted.details[0]!);
  expect(other.at(3)!.details).toEqual([]);
});

describe('a sale that may be paid', () => {
  it.each<[string, (till: Till, sale: PosSale) => Promise<PosSale>]>([
    ['may have its document', (till, sale) => till.get(SentSalesService).remember(sale)],
    ['may have been charged', charged],
  ])('stays locked for them while it %s, and is open to this till', async (_case, pay) => {
    const { till, other } = await open();
    const left = await leave(till, await pay(till, await orderSoup(till)));
    // Releasing the sale does not free the table for the terminal, while another till of this
    // program may still acquire it.
    expect(other.isFree(3)).toBe(false);
    const colleague = await tills.reception();
    expect(colleague.get(SaleLocksService).canAcquirePosSale(left)).toBe(true);
  });

  it('was charged once, though they have split it since', async () => {
    const { till, other } = await open();
    await leave(till, await charged(till, await orderSoup(till)));
    other.split(other.at(3)!);
    const parts = await till.get(SaleStorageService).getPartialPosSalesByNumber(3);
    const table = await till.get(SaleStorageService).getPosSaleByNumber(3);
    // The table comes last in the list: one part without the charge, and the table that alone
    // keeps it.
    expect([...parts, table].map((sale) => Boolean(sale!.open_charge))).toEqual([false, true]);
  });

  // A function declaration is hoisted, so the table of cases above can already name it.
  function charged(till: Till, sale: PosSale): Promise<PosSale> {
    return till.get(SaleService).changePosSale(sale, (newest) => withOpenCharge(newest, anOpenCharge()));
  }
});
