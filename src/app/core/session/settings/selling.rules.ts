import { setting } from './setting';

/** How lines and amounts are typed, rounded and written. */
export const rows = {
  // Sale lines
  config_system__use_long_description: setting(false, 'useLongDescription'),
  config_system__pos_never_merge_lines: setting(false, 'posNeverMergeLines'),
  config_system__pos_merge_details_on_finalize: setting(false, 'posMergeDetailsOnFinalize'),
  terminal__pos_use_doc_tax_inc_option: setting(false),
  terminal__allow_quantity_input: setting(false),
  terminal__allow_unit_price_input: setting(false),
  terminal__allow_discount_input: setting(false),
  terminal__allow_description_input: setting(false),
  terminal__mobile_use_quick_insert: setting(false),
  terminal__mobile_use_touch_mode: setting(true),
  terminal__pos_allow_insert_barcode: setting(true, 'terminalPosAllowInsertBarcode'),
  terminal__mobile_ask_insert_confirmation: setting(true),
  terminal__mobile_allow_change_price: setting(true),

  // Money and numbers
  config_system__currency__symbol_position: setting(0),
  config_system__currency__num_decimals: setting(0, 'currencyNumDecimals'),
  config_system__currency__num_decimals_stk: setting(0, 'currencyNumDecimalsStk'),
  config_system__num_decimals_quantity: setting(0, 'numDecimalsQuantity'),
  config_system__num_decimals_discounts: setting(0, 'numDecimalsDiscounts'),
  config_system__extra_decimals_display: setting(0, 'extraDecimalsDisplay'),
  config_system__currency__symbol: setting('', 'currencySymbol'),
  config_system__decimal_separator: setting('', 'decimalSeparator'),
  config_system__thousands_separator: setting('', 'thousandsSeparator'),
  config_system__max_value_prices_pos: setting(9999, 'maxValuePricesPos', 'never empty'),
  config_system__max_value_quantity_pos: setting(9999, 'maxValueQuantityPos', 'never empty'),
};
