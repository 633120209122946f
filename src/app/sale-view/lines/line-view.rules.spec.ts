/*
 * Checks what `lineView` makes of single lines: the colour of the kitchen bar, the messages with
 * their extras, and the amounts of a menu's items. The cases start from one restaurant setup and
 * override only what they are about.
 */
import type { SaleDetail } from '../../core/records/sale.model';
import { aLine } from '../../../testing/a-sale';
import { type LineSettings, lineView } from './line-view.rules';

/**
 * Tables and a layout other than checkout are both needed for an annulment, so this base lets the
 * cases switch off one condition at a time.
 */
const restaurant: LineSettings = {
  mode: 'restaurant',
  isPosBillingSystemTables: true,
  posUseOrders: true,
  askLaundryHangerInDetails: false,
  hangerDescription: '',
  useLongDescription: false,
  renderFormat: (value) => String(value).replace('.', ','),
};

// The columns are the name, changes to the line, changes to the settings, the bar and the
// annulment flag. Without a kitchen the bar stays red while the flag is false, since only the flag
// also asks for `posUseOrders`.
it.each<[string, Partial<SaleDetail>, Partial<LineSettings>, string | null, boolean]>([
  ['a line that waits', {}, {}, null, false],
  ['a line that the kitchen has', { order: true }, {}, 'success', false],
  ['one that was on a bill', { order: true, in_table_consults: true }, {}, 'warning', false],
  ['on a bill, but never sent', { in_table_consults: true }, {}, null, false],
  ['on a bill, without a kitchen', { in_table_consults: true }, { posUseOrders: false }, 'warning', false],
  ['units taken back', { base_qty: -1 }, {}, 'danger', true],
  ['the same without a kitchen', { base_qty: -1 }, { posUseOrders: false }, 'danger', false],
  ['the same at the checkout', { base_qty: -1 }, { mode: 'checkout' }, null, false],
  ['below 0, from who knows where', { base_qty: -1, order: undefined }, {}, null, false],
  ['an item of a menu', { is_menu_child: true, order: true }, {}, null, false],
])('the kitchen bar of %s', (_case, line, settings, bar, isAnnulment) => {
  expect(lineView(aLine(line), true, { ...restaurant, ...settings })).toMatchObject({ bar, isAnnulment });
});

it('shows what extras cost, taken back with the line, and none that went with other units', () => {
  // The second message has quantity 0 and drops out. The first has no quantity and counts as one;
  // its minus sign comes from `base_qty` being -1.
  const cheese = { id: 1, description: 'Queijo', extraProductId: 9, _extraProductTotalPrice: '0,50 €' };
  const line = aLine({ base_qty: -1, order_messages: [cheese, { ...cheese, quantity: 0 }] });
  expect(lineView(line, true, restaurant).messages).toEqual([
    { text: '1 x Queijo', isSeparator: false, extra: '- 0,50 €' },
  ]);
  expect(lineView(line, true, { ...restaurant, mode: 'checkout' }).messages).toEqual([]);
});

it('leaves the amount of a menu to the menu, but not the unit value', () => {
  const values = { _line_total_value: '3,00 €', _line_unit_value: '1,50 €', measure_unit_code: '' };
  const settings: LineSettings = { ...restaurant, mode: 'touch' };
  const item = aLine({ ...values, base_qty: 2, is_menu_child: true });
  expect(lineView(item, true, settings)).toMatchObject({ total: '', units: '2 UNI', unitValue: '1,50 €' });
  expect(lineView({ ...item, is_menu_child: false }, true, settings).total).toBe('3,00 €');
});
