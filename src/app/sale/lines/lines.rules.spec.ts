/*
 * Exercises the life of a line in a sale: adding, changing, removing, merging and sorting.
 * Equality rests on the hash, which leaves out quantities, so lines built here with other units
 * still meet. Results are compared whole, so places and message counts are checked along with the
 * units.
 */
import type { DetailOrderMessage } from '../../core/records/sale.model';
import { aLine } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import { exceededLimit } from './limits.rules';
import { withIdentity } from './line-identity.rules';
import { inKitchenOrder } from './line-order.rules';
import { addLine, changeLine, mergeLines, newPosSaleDetail, removeLine } from './lines.rules';

/**
 * The hash has to be set here, because addLine and findLine compare the stored one of the lines
 * already in the sale.
 */
const coffee = withIdentity(aLine());
const tea = withIdentity(aLine({ code: 'TEA' }));
const cheese = (quantity: number): DetailOrderMessage => ({ id: 1, description: 'Queijo', quantity });
const burger = (base_qty: number, cheeses: number) =>
  withIdentity(aLine({ code: 'BURGER', base_qty, order_messages: [cheese(cheeses)] }));

describe('adding a line', () => {
  it('joins an equal one, with its messages', () => {
    const { details, line } = addLine([tea, burger(1, 1)], burger(2, 2));
    expect(details).toEqual([tea, burger(3, 3)]);
    expect(line).toBe(details[1]);
  });
  it('counts once without a quantity', () => {
    expect(addLine([coffee], { ...coffee, base_qty: 0 }).line.base_qty).toBe(2);
  });
  it('never joins one that was stamped with its time', () => {
    // The second line reads another clock: the time is part of the hash, and two lines stamped
    // with the same millisecond would still merge.
    const settings = saleSettings({ posNeverMergeLines: true });
    const stamped = newPosSaleDetail(coffee, settings);
    const later = newPosSaleDetail(coffee, { ...settings, now: () => new Date() });
    expect(addLine([stamped], later).details).toEqual([stamped, later]);
  });
  it.each([
    [9998, 1, null],
    [9998, 2, 'quantity'],
    [NaN, 2, 'quantity'],
  ])('to %i units of the same, %i more are within the limit: %s', (present, more, limit) => {
    // The limit is asked about the merged line: 9998 + 1 is just within 9999, 9998 + 2 is not. NaN
    // fails every comparison, so it must count as exceeded.
    const { line } = addLine([{ ...coffee, base_qty: present }], { ...coffee, base_qty: more });
    expect(exceededLimit(line, { maxValueQuantityPos: 9999, maxValuePricesPos: 9999 })).toBe(limit);
  });
});

describe('changing a line', () => {
  it('makes it one with what it now equals', () => {
    const cheap = withIdentity(aLine({ line_unit_value: 0.5, base_qty: 2 }));
    // Coffee at 0.5 gets the hash of the first line, so 2 + 1 units stand at that line's place and
    // coffee's own place is gone.
    expect(
      changeLine([cheap, tea, coffee], coffee, (line) => ({ ...line, line_unit_value: 0.5 }))?.details,
    ).toEqual([{ ...cheap, base_qty: 3 }, tea]);
  });
  it('finds the line again in a newer copy of the sale, also beside an equal one', () => {
    const three = { ...coffee, base_qty: 3 };
    // A clone shares no objects with the sale, so the line is found by hash. Both lines have the
    // same one, and the quantity of 3 decides between them.
    const stored = structuredClone([coffee, three]);
    expect(removeLine(stored, three)).toEqual([coffee]);
  });
  it('reaches the items of a menu', () => {
    const menu = withIdentity(aLine({ timestamp: 5, is_menu: true, menu_items: [coffee, tea] }));
    // Tea is no line of the sale itself, so the search goes on inside the menu.
    const changed = changeLine([menu], tea, (line) => ({ ...line, order_messages: [cheese(1)] }));
    expect(changed?.details[0]?.menu_items).toEqual([coffee, changed?.line]);
  });
  it('does nothing to a sale that no longer has it', () => {
    expect(changeLine([tea], coffee, (line) => line)).toBeNull();
  });
});

describe('merging', () => {
  it('drops what was taken back in full, and what nobody had ordered', () => {
    const back = (units: number) => ({ ...coffee, base_qty: -units });
    expect(
      mergeLines([{ ...coffee, base_qty: 3 }, back(3), { ...tea, base_qty: -1 }], { posUseOrders: false }),
    ).toEqual([]);
  });
  it('takes the messages of annulled units away with them', () => {
    // Messages count with the sign of their line's units: 2 cheeses less 1 leaves 1 for the burger
    // that remains.
    expect(mergeLines([burger(2, 2), burger(-1, 1)], { posUseOrders: true })).toEqual([burger(1, 1)]);
  });
});

it('orders lines the same way wherever they stood before', () => {
  const lines = [
    aLine({ code: '1', order_group_id: 5 }),
    aLine({ code: '2', order_group_id: '5-7' }),
    aLine({ code: '3', order_group_id: 10 }),
    aLine({ code: '4', order_group_id: 'B' }),
    aLine({ code: '5', order_group_id: 1, order_group_print_sequence_order: 2 }),
    aLine({ code: '6', order_group_id: 1, order: true }),
  ];
  const codes = (list: readonly { code: string }[]) => list.map(({ code }) => code).join('');
  expect(codes(inKitchenOrder(lines))).toBe('123456');
  const [burgerFirst, extra, ...others] = lines;
  // The burger and its extra both sort as group 5, so only their order in the list keeps the extra
  // behind; that is why these two are not reversed.
  expect(codes(inKitchenOrder([...others.toReversed(), burgerFirst!, extra!]))).toBe('123456');
});
