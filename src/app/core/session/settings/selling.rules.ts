import { setting } from './setting';

/** How lines and amounts are typed, rounded and written. */
export const rows = {
  // Sale lines
  useLongDescription: setting('config_system__use_long_description', false),
  posNeverMergeLines: setting('config_system__pos_never_merge_lines', false),
  posMergeDetailsOnFinalize: setting('config_system__pos_merge_details_on_finalize', false),
  terminalPosAllowInsertBarcode: setting('terminal__pos_allow_insert_barcode', true),

  // Money and numbers
  currencyNumDecimals: setting('config_system__currency__num_decimals', 0),
  currencyNumDecimalsStk: setting('config_system__currency__num_decimals_stk', 0),
  numDecimalsQuantity: setting('config_system__num_decimals_quantity', 0),
  numDecimalsDiscounts: setting('config_system__num_decimals_discounts', 0),
  extraDecimalsDisplay: setting('config_system__extra_decimals_display', 0),
  currencySymbol: setting('config_system__currency__symbol', ''),
  decimalSeparator: setting('config_system__decimal_separator', ''),
  thousandsSeparator: setting('config_system__thousands_separator', ''),
  maxValuePricesPos: setting('config_system__max_value_prices_pos', 9999, 'never empty'),
  maxValueQuantityPos: setting('config_system__max_value_quantity_pos', 9999, 'never empty'),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  terminal__pos_use_doc_tax_inc_option: false,
  terminal__allow_quantity_input: false,
  terminal__allow_unit_price_input: false,
  terminal__allow_discount_input: false,
  terminal__allow_description_input: false,
  terminal__mobile_use_quick_insert: false,
  terminal__mobile_use_touch_mode: true,
  terminal__mobile_ask_insert_confirmation: true,
  terminal__mobile_allow_change_price: true,
  config_system__currency__symbol_position: 0,
};
