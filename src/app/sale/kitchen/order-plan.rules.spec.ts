/*
 * Checks how the lines of a table become a plan: the sale to store, and what each section is told
 * to cook or to drop. Small builders make lines that are new, sent or about to be taken back, and
 * plans are written as short text, so that a case reads as lines in and plan out. Number 0007
 * belongs to an earlier order, 0008 to the one being sent. The second half follows such plans onto
 * the orders that a display shows, where several tests start from one sale with three SOUP already
 * ordered.
 */
import { KdsOrderStatus } from '../../core/enums';
import type { KdsOrder } from '../../core/records/kds-order.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { aLine, aTableSale } from '../../../testing/a-sale';
import { kitchenSettings } from '../../../testing/kitchen-settings';
import { withIdentity } from '../lines/line-identity.rules';
import { takeUnits } from '../lines/line-units.rules';
import { joinDisplayOrders, takeDisplayOrders } from './display-orders.rules';
import { type KitchenPlan, planAnnulments, planOrders, withAnnulments } from './order-plan.rules';
import type { SectionLines } from './sections.rules';

const settings = kitchenSettings();

/**
 * Identity is worked out after the change, because sent lines and those that take them back find
 * each other by hash.
 */
const line = (change: Partial<SaleDetail> = {}) => withIdentity(aLine(change));
const sent = (change: Partial<SaleDetail> = {}) => line({ order: true, order_number: '0007', ...change });
/**
 * A line that takes units back: not sent yet, with a quantity below 0, but under the number of the
 * order that it reduces.
 */
const twin = (change: Partial<SaleDetail> = {}) => sent({ order: false, base_qty: -1, ...change });
const tableWith = (...details: SaleDetail[]) => aTableSale({ details });

/**
 * A line without an order number reads as new, which shows that it still waits.
 */
const linesText = (lines: readonly SaleDetail[]) =>
  lines.map(({ base_qty, code, order_number }) => `${base_qty} ${code} ${order_number || 'new'}`).join(', ');
const sectionsText = (sections: SectionLines) =>
  Object.fromEntries([...sections].map(([section, lines]) => [section, linesText(lines)]));
/**
 * Sections appear only where there are some. As the comparison is exact, an order or annulment
 * that a case doesn't list makes it fail.
 */
const told = ({ sale, orders, annulments }: KitchenPlan) => ({
  sale: linesText(sale.details),
  ...(orders.size && { orders: sectionsText(orders) }),
  ...(annulments.size && { annulments: sectionsText(annulments) }),
});

// Each case gives the lines of a table and what is left of them after sending under 0008. Lines
// taken back keep 0007, since the kitchen knows the dish by that number. Where 3 are taken back of
// 1 sent, takeBack finds a single unit and tells the bar -1; the SOUP that was never sent is not
// mentioned. BREAD has no section, so it gets its number without an order to anyone.
it.each<[string, SaleDetail[], ReturnType<typeof told>]>([
  [
    'tells each section what is new',
    [sent(), line({ base_qty: 2 }), line({ code: 'SOUP', order_printer_type: 'kitchen' })],
    {
      sale: '1 COFFEE 0007, 2 COFFEE 0008, 1 SOUP 0008',
      orders: { bar: '2 COFFEE 0008', kitchen: '1 SOUP 0008' },
    },
  ],
  [
    'orders equal lines of two tables that were put together, all of them',
    [line(), line({ base_qty: 2 })],
    { sale: '3 COFFEE 0008', orders: { bar: '3 COFFEE 0008' } },
  ],
  [
    'takes units back from the line that was sent, under its number',
    [sent({ base_qty: 3 }), twin({ base_qty: -2 })],
    { sale: '1 COFFEE 0007', annulments: { bar: '-2 COFFEE 0007' } },
  ],
  [
    'lets a line go that is taken back in full',
    [sent(), twin()],
    { sale: '', annulments: { bar: '-1 COFFEE 0007' } },
  ],
  [
    'still finds the dish when it has another price and stands on a bill',
    [sent({ base_qty: 2, line_unit_value: 5, in_table_consults: true }), twin()],
    { sale: '1 COFFEE 0007', annulments: { bar: '-1 COFFEE 0007' } },
  ],
  [
    'still finds the dish when it was discounted since, and when a colleague serves the table now',
    [sent({ line_discount1: 10 }), sent({ code: 'SOUP', salesman: 4 }), twin(), twin({ code: 'SOUP' })],
    { sale: '', annulments: { bar: '-1 COFFEE 0007, -1 SOUP 0007' } },
  ],
  [
    'never takes back what the kitchen does not have',
    [sent(), twin({ base_qty: -3 }), twin({ code: 'SOUP' })],
    { sale: '', annulments: { bar: '-1 COFFEE 0007' } },
  ],
  [
    'marks what no section prepares, and drops what counts nothing',
    [line({ code: 'BREAD', order_printer_type: '' }), line({ base_qty: 0 })],
    { sale: '1 BREAD 0008' },
  ],
  [
    'sends what was chosen for a menu to the sections that prepare it',
    [
      line({
        code: 'MENU',
        is_menu: true,
        order_printer_type: '',
        menu_items: [line({ is_menu_child: true }), line({ code: 'SOUP', order_printer_type: 'kitchen' })],
      }),
    ],
    { sale: '1 MENU 0008', orders: { bar: '1 COFFEE 0008', kitchen: '1 SOUP 0008' } },
  ],
])('%s', (_, details, expected) => {
  expect(told(planOrders(tableWith(...details), '0008', settings))).toEqual(expected);
});

// One of the three was about to be taken back already. It is not counted twice: the bar reads -3,
// not -4. SOUP was never sent, so nobody has to drop it and it goes on waiting.
it('takes back all that was sent of a table, and lets the rest wait', () => {
  const sale = tableWith(sent({ base_qty: 3 }), twin(), line({ code: 'SOUP' }));
  expect(told(planAnnulments(sale, settings))).toEqual({
    sale: '1 SOUP new',
    annulments: { bar: '-3 COFFEE 0007' },
  });
});

it('leaves waiting what somebody has added while another dish was taken back', () => {
  // The empty number is what holds TEA back: planOrders then puts new lines among those that wait,
  // while annulments are still told.
  const plan = planOrders(tableWith(sent(), twin(), line({ code: 'TEA' })), '', settings);
  expect(told(plan)).toEqual({ sale: '1 TEA new', annulments: { bar: '-1 COFFEE 0007' } });
});

it('takes back as much as was chosen last', () => {
  const three = sent({ base_qty: 3 });
  // The new choice of 2 takes the place of the earlier -1; were they added up, the line would read
  // -3. The sent line stays at 3, because units come off it only once the order is planned.
  const sale = withAnnulments(tableWith(three, twin()), [{ ...three, base_qty: 2 }]);
  expect(linesText(sale.details)).toBe('3 COFFEE 0007, -2 COFFEE 0007');
});

it('takes back no unit that waits to be paid beside those that the kitchen has', () => {
  const two = sent({ base_qty: 2 });
  const more = twin({ base_qty: 1 });
  // Both lines that wait are alike but for their quantity, and withAnnulments removes only the one
  // below 0. The unit to be paid therefore stays.
  const table = withAnnulments(tableWith(two, more), [{ ...two, base_qty: 1 }]);
  // Naming the unit as left keeps it out of the sum: 1 waiting, -1 taken back and -1 for what is
  // left make -1, which the bar is told. Without it, 1 and -1 would cancel out and the kitchen
  // would hear nothing.
  expect(told(planOrders(table, '', settings, [more]))).toEqual({
    sale: '1 COFFEE 0007, 1 COFFEE 0007',
    annulments: { bar: '-1 COFFEE 0007' },
  });
});

it.each([
  ['marked', {}, { is_mirror: true, mirror_description: 'Pedido a: Bar' }],
  ['as its own', { mirror_print_original: true }, { is_mirror: false, mirror_description: '' }],
])('lets another section read an order too, %s', (_, printer, expected) => {
  const bar = {
    use_mirror_order_print: true,
    mirror_print_type: 'pass',
    order_printer_type_description: 'Bar',
  };
  // COFFEE belongs to the bar, whose settings name pass as the section that reads along. The mark
  // on the copy is built from the bar's description, unless the printer is set to print it like an
  // original.
  const plan = planOrders(tableWith(line()), '0008', kitchenSettings({}, { bar: { ...bar, ...printer } }));
  expect(plan.orders.get('pass')).toMatchObject([{ code: 'COFFEE', order_number: '0008', ...expected }]);
});

describe('on a display', () => {
  const soup = (change: Partial<SaleDetail> = {}) =>
    line({ code: 'SOUP', order_printer_type: 'kitchen', ...change });
  const shown = ({ orders_kds = [] }: PosSale) => orders_kds.map(orderText);
  const orderText = ({ number, printer_type, details }: KdsOrder) =>
    `${number} ${printer_type}: ${details.map((row) => `${row.quantity} ${row.status}`).join(', ')}`;
  // Shared by the tests below, which spread it into copies; changing it in place would carry over
  // from one test to the next.
  const ordered = planOrders(tableWith(soup({ base_qty: 3 })), '0008', settings).sale;
  // Takes the given number of units off each line and returns the sale as it would be stored, so
  // that calls can be chained. The empty number makes sure that nothing new is ordered on the way.
  const takeBack = (sale: PosSale, base_qty: number) => {
    const lines = sale.details.map((one) => ({ ...one, base_qty }));
    return planOrders(withAnnulments(sale, lines), '', settings).sale;
  };

  it('an order stands with its table', () => {
    // The display order is part of the sale itself and carries the table's data along. Its
    // quantity is held twice, as the number 3 and as the text 3,000.
    expect(ordered.orders_kds).toMatchObject([
      {
        sale_guid: ordered.guid,
        number: '0008',
        created: settings.now().toISOString(),
        elapsed: '00:00',
        _printer_type: 'Cozinha',
        prioritize: false,
        table_number: 12,
        table_zone: 'Sala',
        table_number_of_seats: 2,
        details: [{ quantity: 3, _quantity: '3,000', description: 'Café' }],
      },
    ]);
  });

  it('a dish taken back in part is annulled, followed by what is left', () => {
    const two = takeBack(ordered, 1);
    // The row is not lowered from 3 to 2: it is annulled as a whole, and a new row holds the 2
    // that remain.
    expect(shown(two)).toEqual(['0008 kitchen: 3 annulled, 2 in_preparation']);
    // Taking those 2 as well annuls the second row and adds no third one for a rest of 0.
    expect(shown(takeBack(two, 2))).toEqual(['0008 kitchen: 3 annulled, 2 annulled']);
  });

  it('each row has the text of its line, by which other terminals take it back', () => {
    const { details, orders_kds } = planOrders(
      tableWith(soup(), soup({ salesman: 4 })),
      '0008',
      settings,
    ).sale;
    // The salesman keeps the two SOUP apart, so there are two rows, and their hashes must follow
    // the order of the lines.
    expect(orders_kds![0]!.details.map(({ hash }) => hash)).toEqual(details.map(({ hash }) => hash));
  });

  // In both cases the hash in the row no longer equals that of the line: once because the line was
  // discounted after it was shown, once because the row holds a hash of another form. The row must
  // be found and annulled all the same.
  it.each([
    ['costs less by now', ordered.details[0]!.hash, { line_discount1: 10 }],
    ['was shown by an earlier version', 'hash-t0|SOUP|0|0|0|0|0|0|0|0|true|kitchen|0008||false', {}],
  ])('a dish that %s can still be taken back', (_case, hash, change) => {
    const [order] = ordered.orders_kds!;
    const orders_kds = [{ ...order!, details: order!.details.map((row) => ({ ...row, hash })) }];
    // The line gets a new identity after the change while the row keeps the hash given above,
    // which is how the two come apart.
    const details = ordered.details.map((one) => withIdentity({ ...one, ...change }));
    expect(shown(takeBack({ ...ordered, details, orders_kds }, 3))).toEqual(['0008 kitchen: 3 annulled']);
  });

  it('what is left of a dish that was ready is still ready', () => {
    const [order] = ordered.orders_kds!;
    const ready = {
      ...order!,
      details: order!.details.map((row) => ({ ...row, status: 'completed' as never })),
    };
    // The new row for the remaining 2 takes over the status of the row it replaces. Starting again
    // in preparation would have them cooked twice.
    expect(shown(takeBack({ ...ordered, orders_kds: [ready] }, 1))).toEqual([
      '0008 kitchen: 3 annulled, 2 completed',
    ]);
  });

  it('dishes that come to a table after the others of their order were ready are still to be cooked', () => {
    // Splits the shown order: one SOUP is moved and two stay in the rest.
    const { rest, moved } = takeDisplayOrders(
      ordered.orders_kds,
      [takeUnits(ordered.details[0]!, 1).taken],
      settings,
    );
    const completed = { status: KdsOrderStatus.completed };
    // Only the moved part becomes ready, both the order and its rows, before the rest is joined to
    // it.
    const ready = moved.map((order) => ({
      ...order,
      ...completed,
      details: order.details.map((row) => ({ ...row, ...completed })),
    }));
    const [joined] = joinDisplayOrders({ ...ordered, orders_kds: ready }, rest, settings);
    // 1 ready and 2 unready become one row of 3. It has a single status, so it goes back to
    // preparation; as completed it would hide the 2 that are still to be cooked.
    expect(joined).toMatchObject({
      status: KdsOrderStatus.in_preparation,
      details: [{ quantity: 3, status: KdsOrderStatus.in_preparation }],
    });
  });

  it('a section shows what it is to know of another', () => {
    const bar = { use_mirror_order_print: true, mirror_print_type: 'kitchen' };
    const plan = planOrders(tableWith(line()), '0008', kitchenSettings({}, { bar }));
    expect(shown(plan.sale)).toEqual(['0008 kitchen: 1 in_preparation']);
    // The copy for the kitchen reaches its display alone. The orders to hand out list just the
    // bar, whose dish it is.
    expect([...plan.orders.keys()]).toEqual(['bar']);
  });
});
