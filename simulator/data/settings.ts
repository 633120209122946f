/*
 * Derives the types of the stored settings from the user record and supplies a full set of default
 * values for the system, a location and a terminal. Each type starts from the keys of one prefix
 * in AuthUser, drops those that merely follow from other settings, and puts back plain record ids
 * where the user record spells out details. The default objects are annotated with these types, so
 * a new required key in AuthUser shows up here as a compile error. They are module-level objects:
 * every importer gets the same instance, nested arrays included, and should copy before changing
 * anything.
 */
import { LayoutSkinColor, PosBillingSystem, PosLayoutMode } from '../../src/app/core/enums/session.ts';
import type { AuthUser } from '../../src/app/core/session/user-record.rules.ts';

/*
 * Settings as the cloud service keeps them: bare names, and ids where a setting points at another record.
 * The user record hands them out with the prefix of their family, and beside them what follows from them.
 */

/** The keys of the user record that begin with this, without it. */
type Bare<Prefix extends string> = {
  /**
   * The key is matched against the prefix and renamed to what follows it; a key without the prefix
   * maps to `never`, which removes it. With 'terminal__', the key `terminal__pos_language` becomes
   * `pos_language` and keeps its value type. Only the leading prefix goes, so later double
   * underscores stay, as in `currency__symbol`.
   */
  [Key in keyof AuthUser as Key extends `${Prefix}${infer Name}` ? Name : never]: AuthUser[Key];
};

/**
 * Used in two ways: as settings that hold the id of a device or null, and as stems for the detail
 * keys that TerminalSettings removes. A device added here thus becomes a required reference of the
 * terminal, and its `_address`, `_settings` and similar keys disappear from the settings in the
 * same step.
 */
export type Device =
  | 'receipt_printer'
  | 'stub_printer'
  | 'alice_printer'
  | 'customer_display'
  | 'cash_drawer'
  | 'weight_scale'
  | 'tpa_payment_system';
/** Settings of a terminal that point at another record. */
export type Reference =
  | Device
  | 'document'
  | 'document_serie'
  | 'pos_document'
  | 'pos_document_serie'
  | 'pos_document_layout'
  | 'salesman'
  | 'warehouse'
  | 'price_line';

/**
 * The references have to be omitted before the Record adds them again: an intersection with the
 * user record's own type would demand both types at once, and text combined with a number leaves
 * no possible value. The device pattern expands to 35 names, seven devices by five endings. It
 * also takes out `alice_printer_address`, which is a setting in its own right and is therefore put
 * back at the end. Omit does not check its names, so a misspelled one removes nothing and gives no
 * error.
 */
export type TerminalSettings = Omit<
  Bare<'terminal__'>,
  | Reference
  | `${Reference}_id`
  | `${Device}_${'address' | 'settings' | 'is_local_device' | 'is_digital' | 'digital'}`
  | 'pos_document_layout_print_type'
  | 'pos_document_layout_print_type_id'
  | 'pos_document__document_nature'
  | 'pos_order_printer_types_codes'
  | 'mobile_products_library'
  | 'mobile_product_top_sales'
> &
  Record<Reference, number | null> & { alice_printer_address: string };

/**
 * The name of the offline series follows from its id, so only the id is stored.
 */
export type LocationSettings = Omit<Bare<'location__'>, 'pos_multi_station_offline_serie_name'>;

/**
 * The `vat_exempt_` pattern removes every key that begins with it, whatever comes after.
 * `is_vat_exempt` does not begin that way and stays a setting. The automatic payment method is
 * kept as an id under its bare name, where null means that none is chosen.
 */
export type ConfigSettings = Omit<
  Bare<'config_system__'>,
  | 'final_customer_id'
  | 'final_customer__fiscal_number'
  | `vat_exempt_${string}`
  | 'pos_auto_payment_method_id'
> & { pos_auto_payment_method: number | null };

/** Name, tax number and address: the same keys in the company's form and in the user record. */
export type CompanySettings = Pick<
  AuthUser,
  | 'company_name'
  | 'commercial_name'
  | 'fiscal_number'
  | 'conservatory'
  | 'social_capital'
  | 'at_certificate_number_pt'
  | 'registration_number'
  | 'registration_date'
  | 'street1'
  | 'street2'
  | 'zip_code'
  | 'zip_locale'
  | 'city'
>;

/**
 * Joins the three families so that one helper can serve them all. It cannot tell which family a
 * name belongs to, and excess-property checks do not look into spreads, so a name put in the wrong
 * list below still compiles.
 */
type Name = keyof ConfigSettings | keyof LocationSettings | keyof TerminalSettings;
/**
 * Off is inferred as the exact names passed in, which lets the annotated objects below prove that
 * no flag is missing. Object.fromEntries forgets the literal keys, hence the cast. For example,
 * off('exclude_saturday', 'exclude_sunday') gives both keys with the value false.
 */
const off = <Off extends Name>(...names: Off[]): Record<Off, false> =>
  Object.fromEntries(names.map((name) => [name, false])) as Record<Off, false>;

/**
 * The switched-off flags are spread first, so an explicit line further down wins over them; a line
 * placed above the spread would be overwritten. To turn a flag on, move its name out of the list
 * and give it a line of its own. Values that depend on a switch are filled in even while it is
 * off: `max_product_reservation_days` is 30 although reservations are disabled. The ids in
 * `pos_payment_methods` are positions in PAYMENT_METHODS, and 12 to 14, the methods tied to a
 * payment device, are left out as well as the account ones.
 */
export const CONFIG: ConfigSettings = {
  // prettier-ignore
  ...off(
    'use_prepare_sale', 'use_customer_optician_options', 'show_cost_price_on_sale', 'is_at_comm_mandatory', 'use_global_transport_documents',
    'use_delivery_notes_documents', 'use_secondary_vat_tax', 'use_long_description', 'use_self_billing', 'require_print_on_finalize',
    'use_qr_code_receipt_printer', 'is_vat_exempt', 'use_entity_beneficiary', 'use_accessory_print_products', 'use_customer_card_points',
    'use_customer_card_discounts', 'use_customer_cards', 'pos_confirmation_beep', 'pos_hide_search_bar', 'pos_hide_obsolete_products',
    'pos_never_merge_lines', 'use_product_reservations', 'limit_product_reservation_by_days', 'ask_salesman_in_pos', 'ask_salesman_in_mobile',
    'day_print_totals_user_discounts', 'day_print_totals_sub_family', 'day_print_totals_product', 'day_print_rest_stats',
    'pos_show_product_full_description', 'pos_use_order_numbers', 'pos_reset_order_numbers_daily', 'pos_group_order_messages', 'pos_use_orders_kds',
    'pos_enable_zones_layout', 'pos_enable_zones_layout_on_tablets', 'pos_use_salesman_authentication', 'pos_unbind_salesman_after_sale',
    'pos_update_salesman_on_finalize', 'pos_menus_print_items_totals', 'pos_allow_emit_digital_table_consultation', 'pos_use_tips',
    'pos_process_tips_on_finalize', 'use_internal_consumption', 'use_unique_internal_consumption_customer', 'use_alice_payment_system',
    'alice_print_auto', 'alice_allow_async_print', 'alice_allow_other_payment_methods', 'use_sibs_payment_system', 'use_tpa_payment_system',
    'use_laundry_options', 'ask_laundry_hanger_in_details', 'use_automatic_hanger_numeration', 'exclude_saturday', 'exclude_sunday',
    'use_work_sheet_for_laundry', 'use_ask_payment_onclose_docs_only', 'pos_use_lite_version', 'pos_merge_details_on_finalize', 'use_tickets',
    'pos_save_salesman_actions', 'pos_save_tables_status',
  ),
  enable_feature_pos: true,
  use_final_customer_account: true,
  use_stock_management: true,
  use_pos_shipment_guides: true,
  pos_can_close_tills_with_pending_sales: false,
  pos_can_close_tills_with_pending_sales_ignore_staff: true,
  app_ask_session_till_open_value: true,
  pos_use_orders: true,
  pos_use_menus: true,
  pos_menus_print_items: true,
  pos_allow_emit_table_consultation: true,
  day_print_totals_user: true,
  day_print_totals_terminal: true,
  day_print_totals_salesmen: true,
  day_print_totals_family: true,
  day_print_totals_document: true,
  day_print_totals_taxes: true,
  day_print_annulled_doc_headers: true,
  day_print_totals_payment_method: true,
  day_print_totals_num_documents: true,
  currency__symbol: '€',
  currency__symbol_position: 1,
  currency__num_decimals: 2,
  currency__num_decimals_stk: 2,
  num_decimals_quantity: 3,
  num_decimals_discounts: 2,
  extra_decimals_display: 0,
  decimal_separator: ',',
  thousands_separator: '.',
  max_value_prices_pos: 9999,
  max_value_quantity_pos: 9999,
  workday_change_time: '06:00:00',
  pos_rest_period_change_time: '16:00:00',
  pos_billing_system: PosBillingSystem.sales,
  pos_unbind_salesman_after_timeout: 60,
  pos_orders_print_interval: 0,
  pos_sync_time: 1,
  pos_digital_table_consultation_pin: '',
  pos_payment_methods: [1, 2, 3, 4, 5, 6, 7, 11],
  pos_auto_payment_method: null,
  tpa_payment_system_provider: 'ingenico',
  max_delivery_days: 60,
  num_delivery_days: 3,
  max_product_reservation_days: 30,
  hanger_description: 'Cabide',
  laundry_suggest_delivery_date: '',
  tickets_system: '',
  tickets_number_format: '',
  saft_email: 'contabilidade@tessaro.test',
  accountant_email: 'contabilista@tessaro.test',
};

/**
 * The series is 0 and not null because its type comes unchanged from the user record, which has no
 * place for null there; with offline mode off it names no series. The ticket texts keep a slot for
 * each line, six above and five below, so that a line keeps its position when its neighbours are
 * blank.
 */
export const LOCATION: LocationSettings = {
  ...off('force_location_price_line', 'pos_use_multi_station', 'pos_use_multi_station_offline'),
  pos_multi_station_offline_serie: 0,
  pos_master_station_ip: '',
  pos_master_station_mac: '',
  pos_ticket_lines: ['', '', '', '', '', ''],
  pos_ticket_footer_lines: ['Obrigado pela sua visita!', '', '', '', ''],
};

/**
 * References are ids given by position in `tables.ts`: `price_line` 1 is 'PVP Balcão', `warehouse`
 * 1 is 'Armazém Principal' and `pos_document_layout` 1 is 'Talão'. Reordering those rows silently
 * changes what a terminal points at. A null reference means that nothing is assigned, and the
 * matching `use_` flags of the devices are off. `receipt_printer` 1 is the counter printer, whose
 * 48 columns agree with `pos_terminal_print_columns`, so change both together. The kitchen
 * screen's warning timer, 10, has to stay below its danger timer, 20. The 24 favourites are
 * product codes, not ids, and exceed the 18 products of a touch page.
 */
export const TERMINAL: TerminalSettings = {
  // prettier-ignore
  ...off(
    'force_terminal_price_line', 'pos_terminal_force_portrait_view', 'pos_terminal_force_landscape_view', 'pos_terminal_force_desktop_view',
    'pos_terminal_force_mobile_view', 'pos_enable_high_contrast', 'pos_use_doc_tax_inc_option', 'pos_hide_sub_families_all_btn',
    'pos_use_search_bar_restaurant', 'pos_use_layout_orders', 'pos_layout_orders_allow_payments', 'pos_layout_orders_allow_docs_consult',
    'pos_layout_products_no_pagination', 'pos_layout_products_use_scroll', 'pos_layout_families_hide_subfamilies',
    'pos_customer_display_on_finalize', 'pos_layout_skin_square', 'pos_use_font_bold', 'pos_use_lite_version', 'pos_no_tables',
    'pos_allow_quick_finalize', 'pos_allow_quick_finalize_auto_print', 'pos_allow_quick_finalize_ask_confirmation', 'pos_use_layout_kds',
    'pos_use_layout_kds_beep_on_new_order', 'pos_use_layout_digital_display', 'pos_use_layout_accounts', 'mobile_printer_copy_by_copy',
    'mobile_printer_confirm_next_copy', 'mobile_printer_use_ble', 'mobile_use_quick_insert', 'mobile_show_product_top_sales',
    'mobile_allow_edit_price_lines_price_check', 'mobile_show_all_price_lines_price_check', 'mobile_allow_select_party_price_check',
    'mobile_allow_show_product_stocks_per_warehouse_price_check', 'mobile_label_printer_use_ble', 'default_mode_is_pos_price_check',
    'default_mode_is_pos_stocks_counter', 'use_stub_printer', 'use_alice_printer', 'use_sibs_payments', 'sibs_payments_lock_amount',
    'sibs_payments_auto_payment', 'sibs_payments_allow_cash', 'sibs_payments_allow_others', 'sibs_payments_test_environment',
    'use_tpa_payment_system', 'tpa_payment_system_asked_start', 'tpa_print_merchant_ticket_on_receipt_printer', 'use_customer_display',
    'use_cash_drawer', 'use_weight_scale',
  ),
  allow_quantity_input: true,
  allow_unit_price_input: true,
  allow_discount_input: true,
  allow_description_input: true,
  use_receipt_printer: true,
  pos_use_virtual_keyboard: true,
  pos_allow_insert_barcode: true,
  mobile_ask_insert_confirmation: true,
  mobile_use_touch_mode: true,
  mobile_allow_change_price: true,
  mobile_products_show_prices_with_vat: true,
  mobile_show_favourites: true,
  mobile_products_can_show_library: true,
  mobile_products_show_library: true,
  tpa_print_ticket_on_receipt_printer: true,
  tpa_print_contactless_logo_on_receipt_printer: true,
  document: 3,
  document_serie: 1,
  pos_document: 3,
  pos_document_serie: 1,
  pos_document_layout: 1,
  salesman: null,
  warehouse: 1,
  price_line: 1,
  pos_terminal_print_copies: 1,
  pos_terminal_print_columns: 48,
  pos_terminal_products_per_page: 0,
  pos_layout_product_num_cols: 0,
  pos_layout_product_num_rows: 0,
  pos_layout_families_num_cols: 0,
  pos_buttons_num_lines: 0,
  pos_font_size: 0,
  pos_default_sale: 1,
  pos_language: 'pt',
  pos_layout_mode: PosLayoutMode.touch,
  pos_layout_skin_color: LayoutSkinColor.LIGHT,
  pos_menu_layout: 'right',
  pos_show_sale_prices: '',
  pos_orders_after_action: '',
  pos_order_print_option: 'all',
  pos_order_printer_types: [],
  pos_layout_orders_max_quantity_ordered: 15,
  pos_layout_accounts_pin: '',
  pos_use_layout_kds_items_per_list: 8,
  pos_use_layout_kds_only_printer_type: 0,
  pos_use_layout_kds_warning_timer: 10,
  pos_use_layout_kds_danger_timer: 20,
  // As many as the largest wall of tiles holds.
  // prettier-ignore
  mobile_favourites: [
    'CAFE', 'PNATA', 'GALAO', 'TMISTA', 'AGUA33', 'MLEITE', 'DESCAF', 'CAPPU', 'CHOCQ', 'COLA', 'ICETEA', 'SUMOLR',
    'IMPER', 'VBRANC', 'QUEIJ', 'BOLAB', 'CROIS', 'CROIFQ', 'ARROZ', 'SQUEI', 'BIFANA', 'RISSOL', 'SOPA', 'BITOQ',
  ],
  mobile_favourites_label: 'Favoritos',
  mobile_freehand_messages: [],
  mobile_altern_codes: {},
  mobile_products_ordering: 'short_description',
  mobile_products_ordering_dir: 'asc',
  mobile_touch_mode_products_per_page: 18,
  mobile_num_history_items_price_check: 5,
  mobile_printer_name: '',
  mobile_printer_address: '',
  mobile_printer_model: '',
  mobile_printer_font: '',
  mobile_printer_columns: '',
  mobile_printer_ble_service: '',
  mobile_printer_ble_feature: '',
  mobile_printer_timeout_to_disconnect: 4000,
  mobile_printer_timeout_between_actions: 0,
  mobile_label_printer_name: '',
  mobile_label_printer_address: '',
  mobile_label_printer_ble_service: '',
  mobile_label_printer_ble_feature: '',
  mobile_label_printer_label_num: 0,
  mobile_label_printer_label_density: 0,
  terminal_mac_address: '',
  default_mode: 0,
  default_mode_description: '',
  sibs_payments_api_token: '',
  sibs_payments_api_token_id: '',
  sibs_payments_eat: '',
  receipt_printer: 1,
  stub_printer: null,
  alice_printer: null,
  alice_printer_address: '',
  customer_display: null,
  customer_display_line1: 'Bem-vindo!',
  customer_display_line2: '',
  cash_drawer: null,
  weight_scale: null,
  tpa_payment_system: null,
};
