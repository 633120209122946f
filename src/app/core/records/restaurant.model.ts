import type { TableType } from '../enums';
import type { DeviceSettings } from './device-settings.model';

/** A table, or another thing that stands on the floor plan. */
export interface RestTable {
  id: number;
  pos_zone?: number;
  table_number: number;
  /** Shown in place of the number. */
  description?: string;
  number_of_seats?: number;
  table_type?: TableType;
  /** It can hold a sale. */
  is_table?: boolean;
  /** Where its top points to. */
  orientation?: 'T' | 'R' | 'B' | 'L';
  position_x?: number;
  position_y?: number;
  /** Whose consumption the table records, where the staff consumes. */
  salesman_id?: number | null;
}

/** Where one zone prints the orders of one section. */
export interface ZonePrinter {
  pos_zone?: number;
  order_printer_type?: string;
  order_printer_type_description?: string;
  pos_hardware?: number | null;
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

/** The same as the list shows it in which it is edited: section and printer by their names. */
export interface ZonePrinterRow {
  id: number;
  order_printer_type: string;
  pos_hardware: string;
  use_kds?: boolean;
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
  /** 0: no upper end. */
  table_number_range_max?: number;
  price_line?: number | null;
  price_line_id?: number | null;
  fallback_to_base_price_line?: boolean;
  vat_tax_type?: number | null;
  /** A texture of `TableType`, or empty. */
  background_pattern?: string;
  view_width?: number;
  view_height?: number;
  keep_proportions?: boolean;
  tables?: RestTable[];
  /** By order section; "accounts" is the printer of the bills. */
  printers?: Record<string, ZonePrinter | undefined>;
}

/** An order section: the bar, the kitchen … */
export interface OrderPrinterType {
  id: number;
  code: string;
  description: string;
  use_in_products?: boolean;
  number_of_copies?: number;
  use_large_font?: boolean;
  use_mirror_order_print?: boolean;
  mirror_print_type?: number | string | null;
  mirror_print_original?: boolean;
}

/** Dishes that the kitchen sends out together. */
export interface OrderGroup {
  id: number;
  description: string;
  /** Can't be deleted. */
  is_system?: boolean;
  print_sequence_order?: number;
}
