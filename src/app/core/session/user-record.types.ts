import type {
  BarcodeType,
  DocumentNature,
  FiscalStatusType,
  PaymentMechanism,
  ProductType,
  SaftDocCategory,
  TableType,
} from '../enums';

/** The records that arrive inside the user record. The cloud service fixes their keys and may leave out any that is optional here. */

export interface PermissionEntry {
  has_access?: boolean;
  can_view?: boolean;
  can_add?: boolean;
  can_change?: boolean;
  can_delete?: boolean;
  /** A menu or module: its access alone answers every question. */
  is_menu?: boolean;
}
export type PermissionMap = Record<string, PermissionEntry | undefined>;

export interface Customer {
  id: number;
  code?: number | string;
  customer_name: string;
  commercial_name?: string;
  fiscal_number?: string;
  fiscal_country?: number;
  fiscal_status_type?: FiscalStatusType;
  street1?: string;
  street2?: string;
  zip_code?: string;
  zip_locale?: string;
  city?: string;
  country?: number;
  country__code?: string;
  price_line?: number;
  price_line__id?: number;
  price_line__description?: string;
  contact1?: string;
  job_title1?: string;
  email1?: string;
  mobile1?: string;
  phone1?: string;
  fax1?: string;
}

export interface Country {
  id: number;
  code: string;
  country_name: string;
}

export interface SubFamily {
  id: number;
  description: string;
  background?: string;
  is_disable_touch?: boolean;
}
export interface Family extends SubFamily {
  sub_families?: SubFamily[];
}

export interface PriceLine {
  value: number;
  text: string;
}

export interface PaymentMethod {
  id: number;
  code: number;
  description: string;
  payment_mechanism: PaymentMechanism;
  /** Names the payment device that the method belongs to. */
  fintech_code?: string;
  is_customer_mandatory?: boolean;
  is_check_mandatory?: boolean;
  can_use_cash_change?: boolean;
  image?: string;
}

export interface PaymentTerm {
  id: number;
  description: string;
  days_to_pay?: number;
}

export interface SalesmanEntry {
  /** The salesman's id. */
  value: number;
  /** The salesman's name. */
  text: string;
  code?: string;
  pin?: string;
  is_staff?: boolean;
  salesman_name?: string;
}

export interface StartUpAlert {
  id?: string;
  color?: string | null;
  title?: string | null;
  description?: string | null;
  confirm?: string | null;
}

export interface RestTable {
  id: number;
  pos_zone?: number;
  table_number: number;
  description?: string;
  number_of_seats?: number;
  table_type?: TableType;
  is_table?: boolean;
  orientation?: 'T' | 'R' | 'B' | 'L';
  position_x?: number;
  position_y?: number;
  salesman_id?: number;
}

export interface ZonePrinter {
  pos_zone?: number;
  order_printer_type?: string;
  order_printer_type_description?: string;
  pos_hardware?: number;
  description?: string;
  name?: string;
  port_address?: string;
  address?: string;
  port_settings?: DeviceSettings;
  settings?: DeviceSettings;
  is_local_device?: boolean;
  use_kds?: boolean;
  number_of_copies?: number;
  use_large_font?: boolean;
  open_cash_drawer_after_order?: boolean;
  open_cash_drawer_after_order_times?: number;
  use_mirror_order_print?: boolean;
  mirror_print_type?: string;
  mirror_print_original?: boolean;
  active?: boolean;
}

export interface RestZone {
  id: number;
  description: string;
  is_default_zone?: boolean;
  ask_customer_count?: boolean;
  force_layout_cards?: boolean;
  is_delivery?: boolean;
  is_internal_consumption?: boolean;
  is_pre_payment?: boolean;
  pre_payment_print_orders_separately?: boolean;
  table_number_range_min?: number;
  table_number_range_max?: number;
  price_line?: number;
  price_line_id?: number;
  fallback_to_base_price_line?: boolean;
  vat_tax_type?: number;
  background_pattern?: string;
  view_width?: number;
  view_height?: number;
  keep_proportions?: boolean;
  tables?: RestTable[];
  /** By order section; "accounts" is the printer of the bills. */
  printers?: Record<string, ZonePrinter | undefined>;
}

export interface OrderPrinterType {
  id: number;
  code: string;
  description: string;
  use_in_products?: boolean;
  number_of_copies?: number;
  use_large_font?: boolean;
  use_mirror_order_print?: boolean;
  mirror_print_type?: number | string;
}

export interface MenuLevelItem {
  code: string;
  price?: number;
}
export interface MenuLevel {
  sequence_number: number;
  description: string;
  is_optional?: boolean;
  items: MenuLevelItem[];
}

/** A product of the touch grid. Its prices stand under `unit_price`, `unit_price_2`… and their `_tax_inc`, `_raw` and `_id` twins. */
export interface LibraryProduct {
  id: number | string;
  code: string;
  short_description: string;
  button_description?: string;
  long_description?: string;
  description?: string;
  pos_sequence_number?: number;
  family_id?: number;
  sub_family_id?: number;
  is_disable_touch?: boolean;
  family_is_disable_touch?: boolean;
  sub_family_is_disable_touch?: boolean;
  pos_image_path?: string;
  pos_image_url?: string;
  photo_image_url?: string;
  photo_image_path?: string;
  background?: string;
  color?: string;
  requires_info?: boolean;
  read_weight_from_scale?: boolean;
  is_laundry?: boolean;
  has_lots?: boolean;
  use_serial_number?: boolean;
  use_sizes_colors?: boolean;
  do_stock_management?: boolean;
  product_type?: ProductType;
  menu_levels?: MenuLevel[];
  measure_unit_id?: number;
  measure_unit?: number;
  measure_unit_code?: string;
  conversion_rate?: number;
  order_printer_type?: string;
  order_printer_type_number_of_copies?: number;
  order_printer_type_use_mirror?: boolean;
  order_printer_type_mirror_print_type?: string;
  order_group_id?: number;
  order_group_description?: string;
  order_group_print_sequence_order?: number;
  order_description?: string;
  bar_code?: string;
  bar_code_type?: BarcodeType;
  url?: string;
  thumbnail?: string;
  [key: string]: unknown;
}

export interface FreehandMessage {
  id: number;
  description: string;
}

/** What the device agent is told about a device; it knows more keys than the till reads. */
export interface DeviceSettings {
  print_escpos?: boolean;
  use_cash_drawer?: boolean;
  open_cash_drawer_at_end?: boolean;
  columns?: number;
  api_auth_username?: string;
  api_auth_password?: string;
  [key: string]: unknown;
}

export interface PrintData {
  layout?: number;
  layout_print_type?: number;
  print_mode?: string;
  print_copies?: number;
  print_action_type?: number;
  print_action_type_email?: number;
  print_copy_type_1_document?: number;
  print_copy_type_2_document?: number;
  is_layout_ticket?: boolean;
  layout_ticket_default?: number;
  layout_print_type_ticket_default?: number;
  email_message_receipt?: string;
  email_message_document?: string;
}

export interface OfflineSeries {
  guid: string;
  document_nature: DocumentNature;
  document_id: number;
  serie_id: number;
  document_code: string;
  serie_code: string;
  document_nature_name?: string;
  saft_doc_category?: SaftDocCategory;
  ask_payment_onclose?: boolean;
  is_hash_signed?: boolean;
  can_have_zero_net_total?: boolean;
  is_party_address_mandatory?: boolean;
  last_number?: number;
  last_hash?: string;
  location_code?: string;
}

export interface OfflineLayout {
  print_payments?: boolean;
  print_taxes?: boolean;
  print_measure_unit?: boolean;
  print_product_code?: boolean;
}

export interface OfflineInfo {
  private_key?: string;
  date_key?: string;
  offline_serie?: { id?: number; db_path?: string; db_created?: string };
  serie_info?: OfflineSeries[];
  tax_region_id?: number;
  tax_region_code?: string;
  can_use_offline?: boolean;
  status_reasons?: { description: string }[];
  layout_info?: Record<string, OfflineLayout | undefined>;
  print_info?: Record<string, unknown[] | undefined>;
}

export interface TicketsInfo {
  users?: TicketsEntry[];
  cards?: TicketsEntry[];
  doors?: TicketsEntry[];
  configs?: TicketsEntry[];
}
export type TicketsEntry = Record<string, unknown>;

/** A choice as the cloud service writes it: value, then text. */
export type Choice = [value: number | string, text: string];

export interface CloudConstants {
  config_document__internal_consumption_id?: number;
  config_document__internal_consumption_code?: string;
  config_document__reservation_id?: number;
  config_document__reservation_code?: string;
  service_status_choices?: Choice[];
  sub_status_choices?: Choice[];
  sub_status_2_choices?: Choice[];
  sub_status_3_choices?: Choice[];
  range_dates_choices?: Choice[];
  range_dates_helper?: Record<string, string>;
  ALICE_PAYMENT_METHOD_FINTECH_CODE?: string;
  TPA_SIBS_PAYMENT_METHOD_FINTECH_CODE?: string;
  TPA_INGENICO_PAYMENT_METHOD_FINTECH_CODE?: string;
}
