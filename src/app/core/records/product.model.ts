import type { BarcodeType, ProductType, TaxCode } from '../enums';
import type { MenuLevel } from './menu.model';
import type { OrderMessage } from './order-message.model';

type PriceLineField = 'unit_price' | `unit_price_${number}`;
/** Names one price of a product: `unit_price` is that of the first price line, `unit_price_2` of the second. */
export type PriceField = PriceLineField | `${PriceLineField}_tax_inc`;

/** A product's prices in every price line, with and without tax. */
export type ProductPrices<Price = string> = { [K in PriceField]?: Price } & {
  [K in `${PriceField}_raw`]?: number;
} & { [K in `${PriceLineField}_id`]?: number };

/** What a sale line takes from a product, whether it comes from the library or is asked for. */
interface SoldProduct {
  id?: number | string;
  code?: string;
  short_description?: string;
  long_description?: string;
  description?: string;
  product_type?: ProductType;
  /** The cloud service must be asked before the product is sold: for its price, lots or stock. */
  requires_info?: boolean;
  read_weight_from_scale?: boolean;
  is_laundry?: boolean;
  has_lots?: boolean;
  use_serial_number?: boolean;
  use_sizes_colors?: boolean;
  do_stock_management?: boolean;
  /** Counts before `measure_unit` wherever the key exists. */
  measure_unit_id?: number | null;
  measure_unit?: number | null;
  measure_unit_code?: string;
  conversion_rate?: number;
  /** Code of the kitchen section. */
  order_printer_type?: string;
  order_group_id?: number;
  order_group_description?: string;
  order_group_print_sequence_order?: number;
  order_description?: string;
  messages?: OrderMessage[];
}

/** A product of the touch grid. */
export interface LibraryProduct extends SoldProduct, ProductPrices {
  id: number | string;
  code: string;
  short_description: string;
  button_description?: string;
  pos_sequence_number?: number;
  family_id?: number | null;
  /** The family's name. */
  family?: string;
  sub_family_id?: number | null;
  is_disable_touch?: boolean;
  family_is_disable_touch?: boolean;
  sub_family_is_disable_touch?: boolean;
  pos_image_path?: string;
  pos_image_url?: string;
  photo_image_url?: string;
  photo_image_path?: string;
  background?: string;
  color?: string;
  menu_levels?: MenuLevel[];
  order_printer_type_number_of_copies?: number;
  order_printer_type_use_mirror?: boolean;
  order_printer_type_mirror_print_type?: string;
  bar_code?: string;
  bar_code_type?: BarcodeType;
  vat_tax_id?: number;
  vat_tax_rate?: number;
  tax_code?: TaxCode;
  tax_exemption_id?: number | null;
  tax_exempt_code?: string;
  tax_exempt_description?: string;
  tax_exempt_reason?: string;
  /** Written by the till: where the small copy of the picture is. */
  url?: string;
  thumbnail?: string;
}

/** What the cloud service is told about the sale for which it is asked about a product. */
export type ProductInfoQuery = {
  code: string;
  active_price_line: PriceField;
  party_id: number | '';
  is_tax_included: boolean;
  price_line?: number | null;
  warehouse?: number | null;
  base_qty?: number;
  line_unit_value?: number;
  line_discount1?: number;
  lot_number?: string;
  size?: number | null;
  color?: number | null;
};

export type ProductInfoError =
  | 'not_found'
  | 'alert_product'
  | 'no_stock'
  | 'alert_stock'
  | 'alert_expiration_date'
  | 'block_expiration_date'
  | 'qty_overflow'
  | 'price_overflow';

/** A lot, a serial number or a variant to choose from, with its own prices. */
type ProductChoice = ProductPrices<number | string> & { value: string; stock?: number };
export type ProductLot = ProductChoice;
export type ProductSerial = ProductChoice & { text?: string };
export type ProductVariant = ProductChoice & {
  size: number;
  _size?: string;
  color: number;
  _color?: string;
};

/** What the cloud service says about a product that is about to be sold. Problems arrive inside a good answer. */
export interface ProductInfo extends SoldProduct, ProductPrices<number | string> {
  errors?: string | string[];
  error_code?: ProductInfoError;
  error_args?: {
    product?: string;
    current_stock?: number;
    updated_stock?: number;
    expiration_date?: string;
  };
  base_qty?: number;
  line_unit_value?: number;
  line_discount1?: number;
  lots?: ProductLot[];
  use_serial_numbers?: boolean;
  /** Settled already, for example because one was scanned. */
  serial_numbers?: string[];
  _serial_numbers?: string[];
  serials?: ProductSerial[];
  /** Of the variant, also settled already. A library product's `color` is that of its button. */
  size?: number;
  _size?: string;
  color?: number;
  _color?: string;
  colors?: ProductVariant[];
}

/** A row of the product search, priced for the price line that was asked for. */
export interface ProductRow extends LibraryProduct {
  id: number;
  family_code?: string;
  sub_family?: string;
  sub_family_code?: string;
  physical_qty?: number;
}

/** A product as its own screens read it. */
export interface Product extends LibraryProduct {
  id: number;
  is_obsolete?: boolean;
  can_delete?: boolean;
  /** One that can't be deleted may be taken out of use instead. */
  can_disable?: boolean;
}

/** One entry of `prices` in the values of a product's form, which has one for each price line, in their order. */
export interface ProductFormPrice {
  unit_price: number | string;
  unit_price_tax_inc: number | string;
}

export interface WarehouseStock {
  id: number;
  description: string;
  physical_qty: number;
  cust_ordered_qty: number;
  available_qty: number;
  use_sizes_colors?: boolean;
  sizes_colors?: unknown[];
}
export interface ProductStocks {
  product: string;
  physical_qty: number;
  use_sizes_colors?: boolean;
  warehouses: WarehouseStock[];
}

/** A folder of the shared album of product pictures. What it has none of may be missing. */
export interface ImageBucketListing {
  base_path?: string;
  base_url?: string;
  folders?: string[];
  files?: string[];
}
