/*
 * Steps and annotates lines on a till beside the simulator, then compares the sale's lines and the
 * kitchen's papers. Each test fills a table through `tableWith`, acts through `LineChangesService`
 * and reads the result from `OpenSale`. Papers are awaited with `vi.waitFor`, because they may
 * come out after the lines have changed.
 */
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { OrderMessagesService } from '../../sale/kitchen/order-messages.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleService } from '../../sale/sale.service';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { aLine } from '../../../testing/a-sale';
import { paperText } from '../../../../simulator/agent/paper.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { OpenSale } from '../open-sale/open-sale';
import { SaleScreen } from '../open-sale/sale-screen';
import { saleView } from '../sale-view';
import { LineChangesService } from './line-changes.service';

const tills = tillsBesideSimulator();

const page = [
  saleView,
  {
    provide: SaleScreen,
    // Stands in for the real screen: it waits for the stored sale and puts it into `OpenSale`,
    // where the tests read it. Without that the lines would stay as they were before the step.
    useFactory: (state: OpenSale): SaleScreen => ({
      showStored: async (change) => state.update(await change),
      gotoTables: async () => undefined,
    }),
    deps: [OpenSale],
  },
];

const soup = (change: Partial<SaleDetail> = {}) =>
  aLine({ code: 'SOPA', short_description: 'Sopa', order_printer_type: 'cozinha', ...change });

/**
 * Goes to the bar and is never ordered, so it shows that a step on the soup leaves other lines
 * alone.
 */
const BREAD = aLine({ code: 'PAO', short_description: 'Pão', order_printer_type: 'bar' });

/** A table on the screen. */
async function tableWith(kind: Partial<PosSale>, ...details: SaleDetail[]): Promise<Till> {
  const till = await tills.terrace(page);
  const sales = till.get(SaleService);
  const table = till.get(Settings).getRestTable('3');
  const empty = await sales.newPosSale({ table, save: true, acquire: true });
  const change = (newest: PosSale) => ({ ...newest, ...kind, details });
  // The sale is stored empty first and then changed, so that the kind and the lines are in the
  // store as well as on the screen.
  till.get(OpenSale).setSale(await sales.changePosSale(empty!, change));
  return till;
}

const lines = (till: Till) => till.get(OpenSale).sale()!.details;
/**
 * Sorted, so that the tests don't depend on the order of the lines. An ordered line of two soups
 * reads "2 SOPA true".
 */
const texts = (till: Till) =>
  lines(till)
    .map(({ base_qty, code, order }) => `${base_qty} ${code} ${order}`)
    .sort();

/**
 * Picks the ordered line, since after "+" the same dish also stands there unordered.
 */
const soups = (till: Till) => lines(till).find(({ order }) => order)!;

/**
 * Keeps the first quantity of soup on each paper; a cancelled unit reads "-1 Sopa".
 */
const printed = () =>
  tills.control
    .station()
    .devices.printer('Impressora da Cozinha')
    .papers.map((paper) => paperText(paper.lines).match(/-?\d+ Sopa/)?.[0]);

it.each([
  ['pays first', { is_pre_payment: true }],
  ['belongs to the staff', { is_internal_consumption: true }],
])('tells the kitchen of each unit of a dish that it has, also at a table that %s', async (_which, kind) => {
  const till = await tableWith(kind, soup({ base_qty: 3, order: true, order_number: '0007' }), BREAD);
  const changes = till.get(LineChangesService);
  await changes.stepDetail(soups(till), -1);
  expect(texts(till), 'nobody has ordered the bread').toEqual(['1 PAO false', '2 SOPA true']);
  await vi.waitFor(() => expect(printed()).toEqual(['-1 Sopa']));

  // "+" doesn't raise the ordered 2 but opens a line of 1, which the kitchen hears of only once
  // the orders are processed.
  await changes.stepDetail(soups(till), 1);
  expect(texts(till)).toEqual(['1 PAO false', '1 SOPA false', '2 SOPA true']);
  await till.get(SaleOrdersService).processSaleOrders(till.get(OpenSale).sale()!);
  await vi.waitFor(() => expect(printed()).toEqual(['-1 Sopa', '1 Sopa']));
});

it('takes a dish off at once that was ordered for a part whose payment was refused', async () => {
  const till = await tableWith(
    { is_pre_payment: true },
    soup({ base_qty: 2, order: true, order_number: '0007' }),
  );
  const part = till.get(SaleRestService).newSalePartial(till.get(OpenSale).sale()!);
  // The part holds the same soup under the order number 0007, as if it had been ordered for a
  // payment.
  await till.get(SaleService).setPosSale({ ...part, details: [soups(till)], ordered_as: '0007' });
  // One step down from 2 cancels both units in the kitchen and leaves 1 that nobody has ordered.
  await till.get(LineChangesService).stepDetail(soups(till), -1);
  expect(texts(till)).toEqual(['1 SOPA false']);
  await vi.waitFor(() => expect(printed()).toEqual(['-2 Sopa']));
});

it('lets whoever may delete nothing write a note on what nobody has cooked yet', async () => {
  const till = await tableWith({ is_pre_payment: true }, soup());
  const rights = till.get(PermissionsService);
  // The right to delete is taken away, yet the soup is unordered, so the note must be stored
  // without an alert.
  vi.spyOn(rights, 'hasPermissionPosAllowDeleteLinesBeforeSubtotal').mockReturnValue(false);
  const order_messages = [{ id: 1, description: 'Sem sal', quantity: 1 }];
  vi.spyOn(till.get(OrderMessagesService), 'openDetailOrderMessagesModal').mockImplementation(
    async (line) => ({ ...line, order_messages }),
  );
  await till.get(LineChangesService).openEditDetailOrderMessages(lines(till)[0]!);
  expect(till.alert).toBeUndefined();
  expect(lines(till)).toMatchObject([{ order_messages }]);
});
