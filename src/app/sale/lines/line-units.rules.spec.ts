/*
 * Checks that units moved off a line take their share of its messages and menu items along, and
 * that part and rest add up to the line as it was.
 */
import { aLine } from '../../../testing/a-sale';
import { pendingTwin, takeUnits } from './line-units.rules';

const burgers = (base_qty: number, cheeses: number) =>
  aLine({
    base_qty,
    order: true,
    order_number: '0001',
    order_messages: [
      { id: 1, description: 'Queijo', quantity: cheeses },
      { id: '$$custom_1', description: 'Sem pressa' },
    ],
  });

// Whole units get whole cheeses: 1 of 3 burgers with 1 cheese has a share of 0.33, rounded to 0,
// so the cheese stays with the other 2.
it.each([
  ['a unit has its own', [2, 2], 1, [1, 1], [1, 1]],
  ['what can’t be shared stays whole', [3, 1], 1, [1, 0], [2, 1]],
  ['half a unit has half', [1, 1], 0.5, [0.5, 0.5], [0.5, 0.5]],
  ['the rest keeps the remainder', [3, 2], 2, [2, 1], [1, 1]],
  ['more than there is takes all', [2, 1], 5, [2, 1], null],
])('cheese on burgers: %s', (_, [units, cheeses], taken, part, left) => {
  const counted = (line: ReturnType<typeof burgers> | null) =>
    line && [line.base_qty, line.order_messages?.[0]?.quantity];
  const result = takeUnits(burgers(units!, cheeses!), taken);
  expect([counted(result.taken), counted(result.rest)]).toEqual([part, left]);
  expect(result.taken.order_messages?.[1]).toEqual({ id: '$$custom_1', description: 'Sem pressa' });
});

it('takes units of a sent menu back with what belongs to them', () => {
  const dish = aLine({ code: 'DISH', base_qty: 2, order: true });
  const menu = aLine({ base_qty: 2, order: true, order_number: '0001', is_menu: true, menu_items: [dish] });
  // The dish follows the ratio of its menu, -1 / 2, so its 2 units become -1. The order number
  // stays, being part of the identity by which both lines merge later.
  expect(pendingTwin(menu, -1)).toMatchObject({
    base_qty: -1,
    order: false,
    order_number: '0001',
    menu_items: [{ code: 'DISH', base_qty: -1, order: false }],
  });
});
