/*
 * Works out what can be chosen for a menu and builds the sale line that results. The levels come
 * first, sorted for the questions; the answers come back as choices, from which the menu gets its
 * new price and one child line each. Nothing is stored or asked here, and the line passed in stays
 * as it was.
 */
import { ProductType } from '../../core/enums';
import type { MenuLevel } from '../../core/records/menu.model';
import type { LibraryProduct, PriceField } from '../../core/records/product.model';
import type { SaleDetail } from '../../core/records/sale.model';
import { productPrice } from '../library/products.rules';
import { withIdentity } from '../lines/line-identity.rules';
import { newPosSaleDetail } from '../lines/lines.rules';
import type { SaleSettings } from '../sale-settings.model';

/** What somebody chose on one level of a menu. */
export interface MenuChoice {
  product: LibraryProduct;
  /** What the choice adds to the menu's price. */
  extra: number;
}

/** What there is to choose, in the order in which it is asked. */
export function menuLevels(line: SaleDetail, product: LibraryProduct | null): MenuLevel[] {
  // Line and product must both say that it is a menu. A product that is not in the library arrives
  // as null and has no levels.
  if (!line.is_menu || product?.product_type !== ProductType.menu) return [];
  // Sorting makes a copy, so the product in the library keeps its own order.
  return (product.menu_levels ?? []).toSorted((a, b) => a.sequence_number - b.sequence_number);
}

/** The menu with a line for each choice; its price holds what they add. */
export function withMenuItems(
  menu: SaleDetail,
  choices: readonly MenuChoice[],
  field: PriceField | null,
  settings: Pick<SaleSettings, 'posNeverMergeLines' | 'now'>,
): SaleDetail {
  // Extras are added to the price that the line has now: 8 with extras of 1.5 and -1 becomes 9.5.
  // Calling this again on the result would add them a second time, while the items would be
  // replaced.
  return withIdentity({
    ...menu,
    is_menu: true,
    line_unit_value: choices.reduce((sum, { extra }) => sum + Math.max(0, extra), menu.line_unit_value),
    menu_items: choices.map(({ product }) => {
      // The item carries its own library price, not the extra, and as many units as the menu has
      // at this moment.
      const item = newPosSaleDetail(
        {
          code: product.code,
          base_qty: menu.base_qty,
          line_unit_value: productPrice(product, field),
          short_description: product.short_description,
          long_description: '',
          salesman: menu.salesman,
          line_discount1: 0,
          measure_unit: ('measure_unit_id' in product ? product.measure_unit_id : product.measure_unit) ?? 0,
          measure_unit_code: product.measure_unit_code || 'UNI',
          conversion_rate: product.conversion_rate || 1,
          order_printer_type: product.order_printer_type,
          order_description: product.order_description,
          order_group_id: menu.order_group_id,
          order_group_description: menu.order_group_description,
          order_group_print_sequence_order: menu.order_group_print_sequence_order,
        },
        settings,
      );
      // Timestamp and child mark come after the line is made, so its identity is worked out again
      // over them.
      return withIdentity({ ...item, timestamp: menu.timestamp, is_menu_child: true });
    }),
  });
}
