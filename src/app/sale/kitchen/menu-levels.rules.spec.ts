/*
 * Checks that the levels of a menu come sorted and only for a real menu, and that chosen items
 * raise its price and take over its quantity.
 */
import { ProductType } from '../../core/enums';
import { aLine } from '../../../testing/a-sale';
import { aProduct } from '../../../testing/a-product';
import { saleSettings } from '../../../testing/sale-settings';
import { menuLevels, withMenuItems } from './menu-levels.rules';

const menu = aLine({ code: 'MENU', is_menu: true, base_qty: 2, line_unit_value: 10, timestamp: 5 });

it('asks the levels of a menu in their order, and nothing of another product', () => {
  const level = (sequence_number: number) => ({ sequence_number, description: '', items: [] });
  const product = aProduct('MENU', { product_type: ProductType.menu, menu_levels: [level(2), level(1)] });
  expect(menuLevels(menu, product)).toEqual([level(1), level(2)]);
  expect(menuLevels({ ...menu, is_menu: false }, product)).toEqual([]);
  // The line claims to be a menu here but the product has no such type: one of the two is not
  // enough.
  expect(menuLevels(menu, aProduct('MENU', { menu_levels: [level(1)] }))).toEqual([]);
});

it('adds what the choices cost more, and orders as many as there are menus', () => {
  const choice = (code: string, extra: number) => ({
    product: aProduct(code, { order_printer_type: 'kitchen', unit_price: '3,00', unit_price_raw: 3 }),
    extra,
  });
  // No choice makes the menu cheaper.
  const choices = [choice('SOUP', 1), choice('WINE', 0.5), choice('WATER', -2)];
  const line = withMenuItems(menu, choices, 'unit_price', saleSettings());
  // 10 + 1 + 0.5 makes 11.5; the -2 of WATER counts as 0.
  expect(line).toMatchObject({ line_unit_value: 11.5, is_menu: true });
  // The length of the list must match too, so each choice gives one item. SOUP keeps its own price
  // of 3, and its extra of 1 shows in the menu alone.
  expect(line.menu_items).toMatchObject([
    {
      code: 'SOUP',
      base_qty: 2,
      line_unit_value: 3,
      timestamp: 5,
      is_menu_child: true,
      measure_unit_code: 'UNI',
    },
    { code: 'WINE', base_qty: 2, order: false, order_printer_type: 'kitchen' },
    { code: 'WATER' },
  ]);
});
