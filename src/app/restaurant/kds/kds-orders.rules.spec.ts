/*
 * Checks the pure rules behind the kitchen display: the turn of orders, changes of status, the
 * contents of a card, the grid and the paging. No service is involved; `aDish` and `anOrder` build
 * an open order with one soup, and each test overrides only what it is about. The card tests share
 * one `settings` object, so those that fill `touched` have to clear it at their end.
 */
import { KdsOrderStatus } from '../../core/enums';
import type { KdsOrder, KdsOrderDetail } from '../../core/records/kds-order.model';
import { aTableSale } from '../../../testing/a-sale';
import { dishesOf, dishKey, existingPage, gridOf, orderCard, type OrderCard } from './cards.rules';
import { inTurnOf, isAllDone, orderKey, ordersOf, withDishStatus, withStatus } from './kds-orders.rules';

const { in_preparation, completed, annulled } = KdsOrderStatus;

/**
 * Dishes built without a `hash` are all the same soup. Tests rely on that to put annulled units
 * beside wanted ones.
 */
const aDish = (change: Partial<KdsOrderDetail> = {}): KdsOrderDetail => ({
  hash: 'soup',
  status: in_preparation,
  quantity: 1,
  _quantity: '1',
  description: 'Sopa',
  ...change,
});

const anOrder = (change: Partial<KdsOrder> = {}): KdsOrder => ({
  sale_guid: 'sale-1',
  number: '0001',
  status: in_preparation,
  created: '2025-03-14T12:00:00.000Z',
  elapsed: '00:00',
  printer_type: 'kitchen',
  _printer_type: 'Cozinha',
  prioritize: false,
  details: [aDish()],
  table_number_of_seats: 1,
  ...change,
});

describe('the turn of orders', () => {
  // The minute goes into the text as it is, so it needs two digits: the rules compare these times
  // as strings.
  const at = (minute: number, number: string, change: Partial<KdsOrder> = {}) =>
    anOrder({ number, created: `2025-03-14T12:${minute}:00.000Z`, ...change });
  // 9999 was ordered a minute before 0001. Sorted by number alone it would come last of the open
  // ones.
  const orders_kds = [
    at(12, '0001'),
    at(11, '9999'),
    at(13, '0002', { prioritize: true }),
    at(14, '0003', { printer_type: 'bar' }),
    at(15, '0004', { status: completed }),
    at(16, '0005', { status: completed, prioritize: true }),
  ];
  // An empty section stands for all of them.
  it.each([
    ['', in_preparation, ['0002', '9999', '0001', '0003']],
    ['bar', in_preparation, ['0003']],
    ['', completed, ['0005', '0004']],
  ] as const)('in section "%s", %s', (section, view, expected) => {
    const placed = ordersOf([aTableSale({ orders_kds })], section);
    expect(inTurnOf(view, placed).map(({ order }) => order.number)).toEqual(expected);
  });
});

it('leaves annulled dishes as they are when their order is done and opened again', () => {
  // Two rows of one dish: three units were taken back, two are still wanted.
  const order = anOrder({ details: [aDish({ status: annulled, quantity: 3 }), aDish({ quantity: 2 })] });
  const statuses = ({ details }: KdsOrder) => details.map(({ status }) => status);
  const done = withStatus(order, completed);
  expect([statuses(done), isAllDone(done)]).toEqual([[annulled, completed], true]);
  expect(statuses(withStatus(done, in_preparation))).toEqual([annulled, in_preparation]);
  // The annulled row has the same hash and comes first, so the search has to pass over it to tick
  // the right one.
  expect(statuses(withDishStatus(order, aDish({ quantity: 2 }), completed))).toEqual([annulled, completed]);
  // `toBe` asks for the very same object, by which `withChangedOrder` knows that the sale has not
  // changed.
  expect(withDishStatus(done, aDish(), in_preparation), 'a finished order').toBe(done);
});

it('takes nothing for done that has joined a dish since the cook has read it', () => {
  // The cook read one unit, but two are wanted now. As 2 > 1, completing it would pass off an
  // uncooked plate as done.
  const joined = anOrder({ details: [aDish({ quantity: 2 })] });
  expect(withDishStatus(joined, aDish({ quantity: 1 }), completed)).toBe(joined);
});

describe('the card of an order', () => {
  const settings = {
    isPosBillingSystemTables: true,
    showsSection: true,
    warningAfter: 5,
    dangerAfter: 10,
    getInDays: () => 'Hoje',
    // Rounds to whole minutes: 4.4 counts as 4 and stays below the warning limit of 5, 4.6 counts
    // as 5 and reaches it.
    getMinDiff: (from: string, to: Date) => Math.round((to.getTime() - Date.parse(from)) / 60_000),
    getTimeElapsed: () => '04:31',
    touched: new Map<string, KdsOrderStatus>(),
  };
  // The present time is counted from the order's own `created`, so no result depends on the clock.
  const cardAfter = (minutes: number, order: KdsOrder, sale = aTableSale()) =>
    orderCard({ order, sale }, new Date(Date.parse(order.created) + minutes * 60_000), settings);

  // The last two rows show what goes before age: an urgent order is red at once, and a completed
  // one stays neutral after 30 minutes.
  it.each([
    [4.4, {}, 'success'],
    [4.6, {}, 'warning'],
    [10, {}, 'danger'],
    [0, { prioritize: true }, 'danger'],
    [30, { status: completed }, 'medium'],
  ] as const)('after %d minutes with %o is %s', (minutes, change, color) => {
    expect(cardAfter(minutes, anOrder(change)).color).toBe(color);
  });

  // An order without dishes counts as done, since `every` is true for an empty list. Annulled
  // dishes do not hold it up either.
  it.each([
    [{}, 'prioritize'],
    [{ details: [] }, 'complete'],
    [{ details: [aDish({ status: annulled }), aDish({ status: completed })] }, 'complete'],
    [{ status: completed }, 'reopen'],
  ] as const)('with %o offers to %s', (change, action) => {
    expect(cardAfter(0, anOrder(change)).action).toBe(action);
  });

  // A menu item that was chosen once has an empty quantity; `trim` removes the space that this
  // leaves in front.
  const textsOf = ({ lines }: OrderCard) =>
    lines.map(({ row, quantity }) => `${quantity} ${row.description}`.trim());
  // Nothing but position ties the items to their menu, so they have to follow it directly.
  const menu = [
    aDish({ hash: 'menu', description: 'Menu', is_menu: true }),
    aDish({ hash: 'salad', description: 'Salada', is_menu_child: true, quantity: 2 }),
    aDish({ hash: 'rice', description: 'Arroz', is_menu_child: true }),
  ];

  it('counts what was chosen twice for one menu: one plate would be missing', () => {
    expect(textsOf(cardAfter(0, anOrder({ details: menu })))).toEqual(['1 Menu', '2 Salada', 'Arroz']);
  });

  it('has open dishes first, a menu as a whole, and leaves in its place what was touched just now', () => {
    const [head, salad, rice] = menu;
    const done = (dish?: KdsOrderDetail) => ({ ...dish!, status: completed });
    // This makes three groups: the soup, the menu with its two items, and the tea. The menu has
    // open rows, so it stays whole with its finished salad; only the soup goes to the end.
    const order = anOrder({
      details: [done(aDish()), head!, done(salad), rice!, aDish({ hash: 'tea', description: 'Chá' })],
    });
    expect(textsOf(cardAfter(0, order))).toEqual(['1 Menu', '2 Salada', 'Arroz', '1 Chá', '1 Sopa']);
    // The soup is completed, but was open when the cook came, and that earlier status decides its
    // place. The key matches only if this sale has the same guid as the one that `cardAfter` uses.
    settings.touched.set(dishKey(orderKey({ order, sale: aTableSale() }), 'soup'), in_preparation);
    expect(textsOf(cardAfter(0, order))[0]).toBe('1 Sopa');
    settings.touched.clear();
  });

  it('leaves the others where they are when a waiter takes back a dish, or units of it, while its cook is there', () => {
    const tea = aDish({ hash: 'tea', description: 'Chá' });
    // Here the whole soup is taken back; in `rest`, three units are, and two remain as a row of
    // their own.
    const order = anOrder({ details: [aDish({ status: annulled, quantity: 3 }), tea] });
    const rest = anOrder({ details: [order.details[0]!, aDish({ quantity: 2 }), tea] });
    settings.touched = new Map(dishesOf({ order: anOrder({ details: [aDish(), tea] }), sale: aTableSale() }));
    // The annulled row is the last one of its hash, so it inherits the noted open status and keeps
    // the first place.
    expect(textsOf(cardAfter(0, order))).toEqual(['3 Sopa', '1 Chá']);
    // Now the row with two units is the last of its hash and takes that place. The annulled three
    // go by their own status, and so to the end.
    expect(textsOf(cardAfter(0, rest))).toEqual(['2 Sopa', '1 Chá', '3 Sopa']);
    settings.touched.clear();
  });

  it('says whose it is and what the kitchen has to mind', () => {
    // One message for each case: no quantity counts as 1, an option is named by its own text, and
    // a quantity of 0 is left out.
    const messages = [
      { id: 1, description: 'Mal Passado' },
      { id: 2, description: 'Ponto', has_option: true, option_description: 'Médio', quantity: 2 },
      { id: 3, description: 'Sem Molho', quantity: 0 },
    ];
    const sale = aTableSale({
      is_take_away: true,
      take_away_name: 'Marta',
      take_away_call_date: '2025-03-14',
      take_away_call_hour: '13:15',
      take_away_hour: '13:15',
    });
    // Extra properties are ignored, but arrays must agree in length, so this also proves that the
    // third message is absent.
    expect(cardAfter(0, anOrder({ details: [aDish({ messages })] }), sale)).toMatchObject({
      title: 'Take-Away #12',
      subtitle: 'Marta - Hoje às 13:15',
      section: '-- Cozinha --',
      lines: [{ messages: ['→ 1 x Mal Passado', '→ 2 x Médio'] }],
    });
    const seated = aTableSale({ table_show_number_of_seats: true, table_number_of_seats: 4 });
    expect(cardAfter(0, anOrder(), seated)).toMatchObject({ title: 'Mesa #12 - 4 Pax', subtitle: '' });
  });
});

// Each row has the cards per page, the orders present, and then columns and rows for both screens.
// With 16 and 5, four columns are full and ceil(5 / 4) gives two rows. A single order still gets
// three columns, or two upright, which limits how large its card grows.
it.each([
  [4, 4, [4, 1], [2, 2]],
  [8, 8, [4, 2], [2, 4]],
  [8, 30, [4, 2], [2, 4]],
  [10, 10, [5, 2], [2, 5]],
  [12, 12, [4, 3], [3, 4]],
  [16, 16, [4, 4], [4, 4]],
  [8, 1, [3, 1], [2, 1]],
  [8, 4, [4, 1], [2, 2]],
  [16, 5, [4, 2], [4, 2]],
])('of %d cards a page %d stand in %o, on an upright screen in %o', (perPage, count, wide, upright) => {
  const grid = gridOf(perPage, count);
  expect([grid.wide, grid.upright].map(({ columns, rows }) => [columns, rows])).toEqual([wide, upright]);
});

// Pages count from 0 and hold eight orders: nine reach page 1, eight fit on page 0. With none
// left, ceil(0 / 8) - 1 is -1, which is raised to 0.
it.each([
  [1, 9, 1],
  [1, 8, 0],
  [2, 9, 1],
  [3, 0, 0],
])('goes back from page %d when %d orders are left, to page %d', (page, count, expected) => {
  expect(existingPage(page, count, 8)).toBe(expected);
});
