/*
 * Follows two soups through the kitchen: ordered, paid, then duplicated onto the table they came
 * from. `paidAndDuplicated` takes that whole road with the till's own services and returns the
 * reopened sale. The tests then change it and read what the kitchen learned, first from the
 * printed papers, then from the orders on its displays.
 */
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { SaleDocumentKind } from '../../core/enums/documents';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { Closing } from '../../payment/closing/closing';
import { FinalizeService } from '../../payment/closing/finalize.service';
import { KdsOrdersService } from '../../restaurant/kds/kds-orders.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { LibraryService } from '../../sale/library/library.service';
import { pendingTwin } from '../../sale/lines/line-units.rules';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { withTotals } from '../../sale/totals.rules';
import { aLine, aPayment } from '../../../testing/a-sale';
import { Refusal } from '../../../../simulator/answer.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { DuplicateSaleService } from './duplicate-sale.service';

const tills = tillsBesideSimulator();
/**
 * Stands in for real dialogs. `closed` never settles, so whatever waits for a dialog to be closed
 * by hand stays waiting, while closing one from code succeeds at once.
 */
const dialogs = {
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  closeEverything: async () => undefined,
  isLocked: () => false,
};

async function openTill(): Promise<Till> {
  const till = await tills.reception([{ provide: Dialogs, useValue: dialogs }]);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  vi.spyOn(till.get(NavService), 'gotoHome').mockReturnValue();
  return till;
}

/** Two soups are ordered and paid at table 3; then their document is annulled, and the table opened once more. */
async function paidAndDuplicated(till: Till): Promise<PosSale> {
  const [sales, storage] = [till.get(SaleService), till.get(SaleStorageService)];
  // Code, description and printer type come from the till's library, so that the line is the
  // product that the kitchen knows.
  const { code, short_description, order_printer_type } = till.get(LibraryService).getProductLibrary('SOPA')!;
  const soups = aLine({ code, short_description, order_printer_type, base_qty: 2 });
  const table = till.get(Settings).getRestTable('3');
  const empty = await sales.newPosSale({ table, save: true });
  // The dish is put into the newest state of the saved sale, not into the copy that `newPosSale`
  // returned.
  const open = await sales.changePosSale(empty!, (newest) => ({ ...newest, details: [soups] }));
  const ordered = await till.get(SaleOrdersService).processSaleOrders(open);

  // Pays exactly what the ordered sale costs. The totals are then worked out again, as the
  // payments have become part of the sale.
  const payments = [aPayment({ amount_received_currency: ordered.total_amount })];
  const paid = withTotals({ ...ordered, payments }, till.get(SaleSettingsService).current());
  const request = { print: false, options: {} };
  const closed = await till.get(FinalizeService).finalizeSale(new Closing(), paid, request);
  // The paid sale has to be gone from the store first: while table 3 is taken, a duplication asks
  // for another table, and the sale would not be found under number 3 below.
  await vi.waitFor(async () => expect(await storage.getPosSale(paid)).toBeNull());

  const document = await till.get(ApiRoutesService).getDocument(SaleDocumentKind.pos, closed!.sale.id!, true);
  const duplicated = till.get(DuplicateSaleService).duplicate(document.document!, document.details!);
  await vi.waitFor(() => expect(till.alert).toMatch(/^Passo 2/));
  till.answer();
  await duplicated;
  return (await storage.getPosSaleByNumber(3))!;
}

it('has the kitchen cook what a duplicated table orders more of, and hear of what it takes back', async () => {
  const till = await openTill();
  const sale = await paidAndDuplicated(till);
  const line = sale.details[0]!;
  // One more unit comes as a pending line of its own beside the two soups that count as ordered
  // already.
  const more = await till.get(SaleDetailsService).addPosSaleDetail(sale, pendingTwin(line, 1));
  const ordered = await till.get(SaleOrdersService).processSaleOrders(more);
  await till.get(SaleOrdersService).annulDetails(ordered, [{ ...line, base_qty: 1 }]);
  // Takes only the lines that begin with a quantity and the soup, with a minus for what is taken
  // back. A paper without such a line adds nothing.
  const printed = () =>
    tills.control
      .station()
      .papers()
      .flatMap((paper) => paper.match(/^-?\d+ Sopa/gm) ?? []);
  // Duplicating prints nothing: the first 2 are from the original order. One more soup prints as 1
  // and not as 3, and the one taken back as -1.
  await vi.waitFor(() => expect(printed()).toEqual(['2 Sopa', '1 Sopa', '-1 Sopa']));
});

describe('on the kitchen’s displays', () => {
  // Both the company's setting and each zone printer have to be switched over before a till opens,
  // as the till is opened inside the tests.
  beforeEach(() => {
    tills.control.change({ company: 'FAROIS', config: { pos_use_orders_kds: true } });
    for (const printer of tills.control.world.company('FAROIS')!.tables.zone_printers) printer.use_kds = true;
  });
  // Flattens sales, their orders and the dishes of these into texts such as "2 in_preparation", so
  // that a dish shown twice appears as two entries.
  const shown = async (till: Till) =>
    (await till.get(KdsOrdersService).sales()).flatMap(({ orders_kds = [] }) =>
      orders_kds.flatMap(({ details }) => details.map(({ quantity, status }) => `${quantity} ${status}`)),
    );

  it('takes a dish back that was ordered before the table was paid and duplicated', async () => {
    const till = await openTill();
    const sale = await paidAndDuplicated(till);
    await till.get(SaleOrdersService).annulDetails(sale, [{ ...sale.details[0]!, base_qty: 1 }]);
    // Of the two soups one is taken back: the entry of 2 is annulled as a whole, and the 1 that
    // remains is shown as an entry of its own.
    expect(await shown(till)).toEqual(['2 annulled', '1 in_preparation']);
  });

  it('shows no dish twice, though the master station fails just after the table was duplicated', async () => {
    const till = await openTill();
    const { sales } = tills.control.station();
    // Bound before the spy takes its place, so that the calls let through still reach the real
    // removal.
    const remove = sales.remove.bind(sales);
    let failures = 1;
    vi.spyOn(sales, 'remove').mockImplementation((key, ...more) => {
      // Only keys of the displays count. The first one finds 1, throws and leaves 0; the next
      // finds 0 and goes through, leaving -1.
      if (key.includes('pos_kds') && failures--) throw new Refusal(503);
      remove(key, ...more);
    });
    await paidAndDuplicated(till);
    await vi.waitFor(async () => expect(await shown(till)).toEqual(['2 in_preparation']));
    // Still 1 would mean that no removal ever failed, and the expectation above would have proved
    // nothing.
    expect(failures).toBeLessThan(1);
  });
});
