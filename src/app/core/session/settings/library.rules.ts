import type { Family } from '../../records/family.model';
import type { LibraryProduct } from '../../records/product.model';
import { terminalPosMenuLayout } from './screen.rules';
import { type Facts, setting } from './setting';

/** The products that the till offers to touch, and their families. */
export const rows = {
  // Products on the touch grid
  families: setting([] as Family[], 'families'),
  has_subfamilies: setting(false),
  config_system__pos_hide_obsolete_products: setting(false, 'posHideObsoleteProducts'),
  config_system__pos_show_product_full_description: setting(false),
  terminal__pos_hide_sub_families_all_btn: setting(false),
  terminal__pos_layout_products_no_pagination: setting(false, 'terminalPosLayoutProductsAutoSize'),
  terminal__pos_layout_products_use_scroll: setting(false, 'terminalPosLayoutProductsUseScroll'),
  terminal__pos_layout_families_hide_subfamilies: setting(false, 'terminalPosLayoutFamiliesHideSubfamilies'),
  terminal__pos_terminal_products_per_page: setting(0),
  terminal__pos_layout_product_num_cols: setting(0, 'terminalPosLayoutProductNumCols'),
  terminal__pos_layout_product_num_rows: setting(0, 'terminalPosLayoutProductNumRows'),
  terminal__pos_layout_families_num_cols: setting(0, 'terminalPosLayoutFamiliesNumCols'),
  terminal__pos_buttons_num_lines: setting(0),
  terminal__pos_show_sale_prices: setting('', 'terminalPosShowSalePrices'),
  terminal__mobile_touch_mode_products_per_page: setting(18),

  // Product library
  terminal__mobile_show_product_top_sales: setting(false, 'terminalMobileShowProductTopSales'),
  terminal__mobile_products_show_prices_with_vat: setting(true),
  terminal__mobile_show_favourites: setting(true, 'terminalMobileShowFavourites'),
  terminal__mobile_products_can_show_library: setting(true),
  terminal__mobile_products_show_library: setting(true),
  terminal__mobile_products_ordering: setting('', 'terminalMobileProductsOrdering'),
  terminal__mobile_products_ordering_dir: setting('', 'terminalMobileProductsOrderingDir'),
  terminal__mobile_favourites_label: setting('', 'terminalMobileFavouritesLabel'),
  terminal__mobile_favourites: setting([] as string[], 'terminalMobileFavourites'),
  terminal__mobile_product_top_sales: setting([] as string[], 'terminalMobileProductTopSales'),
  terminal__mobile_products_library: setting([] as LibraryProduct[]),
  terminal__mobile_altern_codes: setting({} as Record<string, unknown>, 'terminalMobileAlternCodes'),

  // Price check and stock counts
  terminal__mobile_allow_edit_price_lines_price_check: setting(false),
  terminal__mobile_show_all_price_lines_price_check: setting(false),
  terminal__mobile_allow_select_party_price_check: setting(false),
  terminal__mobile_allow_show_product_stocks_per_warehouse_price_check: setting(false),
  terminal__default_mode_is_pos_price_check: setting(false),
  terminal__default_mode_is_pos_stocks_counter: setting(false),
  terminal__default_mode: setting(0),
  terminal__default_mode_description: setting(''),
  terminal__mobile_num_history_items_price_check: setting(5),
};

export const terminalPosHideSubFamiliesAllBtn = (facts: Facts) =>
  facts.record.terminal__pos_hide_sub_families_all_btn || terminalPosMenuLayout(facts) === 'bottom';

export function terminalPosButtonsNumLines({ record }: Facts): number {
  const lines = record.terminal__pos_buttons_num_lines;
  return lines <= 0 && record.terminal__pos_layout_products_use_scroll ? 3 : lines;
}

const SALE_PRICES: Record<string, string> = { always: 'Mostrar Sempre', never: 'Nunca Mostrar' };
export const terminalPosShowSalePricesText = ({ record }: Facts) =>
  SALE_PRICES[record.terminal__pos_show_sale_prices] ?? 'Automático';

/** A kitchen display shows no products, and waiters' devices do without the pictures. */
export const terminalMobileProductsLoadLibraryImages = ({ record, device }: Facts) =>
  (device.isWeb || !record.terminal__pos_use_layout_orders) && !record.terminal__pos_use_layout_kds;
export const terminalMobileProductsLoadPerFamilies = ({ record }: Facts) =>
  !record.terminal__pos_use_layout_kds;
export const terminalMobileProductTopSalesLabel = () => 'Mais Vendidos';
