/*
 * Holds the settings for the products and families shown on the till and in the mobile library,
 * and the rules that adjust them to the layout in use. Rows give stored keys a program name and a
 * starting value, and the functions combine those keys with others that the same record carries,
 * such as the waiter ordering and kitchen display flags. The menu position comes from the screen
 * rules, so a change there also changes what is hidden here.
 */
import type { Family } from '../../records/family.model';
import type { LibraryProduct } from '../../records/product.model';
import { terminalPosMenuLayout } from './screen.rules';
import { type Facts, setting } from './setting';

/** The products that the till offers to touch, and their families. */
export const rows = {
  // Products on the touch grid
  families: setting('families', [] as Family[]),
  posHideObsoleteProducts: setting('config_system__pos_hide_obsolete_products', false),
  terminalPosLayoutProductsAutoSize: setting('terminal__pos_layout_products_no_pagination', false),
  terminalPosLayoutProductsUseScroll: setting('terminal__pos_layout_products_use_scroll', false),
  terminalPosLayoutFamiliesHideSubfamilies: setting('terminal__pos_layout_families_hide_subfamilies', false),
  terminalPosLayoutProductNumCols: setting('terminal__pos_layout_product_num_cols', 0),
  terminalPosLayoutProductNumRows: setting('terminal__pos_layout_product_num_rows', 0),
  terminalPosLayoutFamiliesNumCols: setting('terminal__pos_layout_families_num_cols', 0),
  terminalPosShowSalePrices: setting('terminal__pos_show_sale_prices', ''),

  // Product library
  terminalMobileShowProductTopSales: setting('terminal__mobile_show_product_top_sales', false),
  terminalMobileShowFavourites: setting('terminal__mobile_show_favourites', true),
  terminalMobileProductsOrdering: setting('terminal__mobile_products_ordering', ''),
  terminalMobileProductsOrderingDir: setting('terminal__mobile_products_ordering_dir', ''),
  terminalMobileFavouritesLabel: setting('terminal__mobile_favourites_label', ''),
  terminalMobileFavourites: setting('terminal__mobile_favourites', [] as string[]),
  terminalMobileProductTopSales: setting('terminal__mobile_product_top_sales', [] as string[]),
  terminalMobileAlternCodes: setting('terminal__mobile_altern_codes', {} as Record<string, unknown>),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  has_subfamilies: false,
  config_system__pos_show_product_full_description: false,
  terminal__pos_hide_sub_families_all_btn: false,
  terminal__pos_terminal_products_per_page: 0,
  terminal__pos_buttons_num_lines: 0,
  terminal__mobile_touch_mode_products_per_page: 18,
  terminal__mobile_products_show_prices_with_vat: true,
  terminal__mobile_products_can_show_library: true,
  terminal__mobile_products_show_library: true,
  terminal__mobile_products_library: [] as LibraryProduct[],
  terminal__mobile_allow_edit_price_lines_price_check: false,
  terminal__mobile_show_all_price_lines_price_check: false,
  terminal__mobile_allow_select_party_price_check: false,
  terminal__mobile_allow_show_product_stocks_per_warehouse_price_check: false,
  terminal__default_mode_is_pos_price_check: false,
  terminal__default_mode_is_pos_stocks_counter: false,
  terminal__default_mode: 0,
  terminal__default_mode_description: '',
  terminal__mobile_num_history_items_price_check: 5,
};

/**
 * Needs the whole facts, since the menu position depends on the device too. Phones and tablets
 * always get 'right' from that rule, so there only the stored flag can hide the button.
 */
export const terminalPosHideSubFamiliesAllBtn = (facts: Facts) =>
  facts.record.terminal__pos_hide_sub_families_all_btn || terminalPosMenuLayout(facts) === 'bottom';

/**
 * A scrolling grid needs a positive number of lines, so an unset one becomes 3. Stored 0 with
 * scrolling gives 3, 0 without scrolling stays 0, and 5 stays 5 in both cases.
 */
export function terminalPosButtonsNumLines({ record }: Facts): number {
  const lines = record.terminal__pos_buttons_num_lines;
  return lines <= 0 && record.terminal__pos_layout_products_use_scroll ? 3 : lines;
}

/**
 * Only the two explicit choices are listed; the lookup below supplies the text for the rest.
 */
const SALE_PRICES: Record<string, string> = { always: 'Mostrar Sempre', never: 'Nunca Mostrar' };
/**
 * 'never' gives 'Nunca Mostrar'; a value without an entry gives 'Automático', so the caller always
 * has a text to show.
 */
export const terminalPosShowSalePricesText = ({ record }: Facts) =>
  SALE_PRICES[record.terminal__pos_show_sale_prices] ?? 'Automático';

/** A kitchen display shows no products, and waiters' devices do without the pictures. */
export const terminalMobileProductsLoadLibraryImages = ({ record, device }: Facts) =>
  (device.isWeb || !record.terminal__pos_use_layout_orders) && !record.terminal__pos_use_layout_kds;
/**
 * Unlike the pictures, this ignores the waiter ordering flag: a waiter's device that skips the
 * images still loads per family.
 */
export const terminalMobileProductsLoadPerFamilies = ({ record }: Facts) =>
  !record.terminal__pos_use_layout_kds;
/**
 * Reads no facts, as the label is fixed.
 */
export const terminalMobileProductTopSalesLabel = () => 'Mais Vendidos';
