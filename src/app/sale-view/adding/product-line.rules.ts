import type { SaleDetail } from '../../core/records/sale.model';
import { ProductType } from '../../core/enums';
import type { LibraryProduct, PriceField, ProductInfo } from '../../core/records/product.model';
import { exactPrice } from '../../sale/library/products.rules';
import type { NewLine } from '../../sale/lines/lines.rules';

/** Somebody wants a product in the sale: a tile was touched, a code scanned or typed. */
export interface ProductRequest {
  /** A product's code, a barcode or a serial number. */
  code: string;
  /** Absent when the terminal doesn't know the code. */
  product?: LibraryProduct | null;
  /** As it was typed; once when absent. */
  base_qty?: number | string | null;
  line_unit_value?: number | null;
  active_price_line?: PriceField | null;
}

/** A product of the library, or what the cloud service says about one. */
export type SellableProduct = ProductInfo | LibraryProduct;

export const isMenu = ({ product_type }: SellableProduct) => product_type === ProductType.menu;

export const countsSerialNumbers = (product: SellableProduct) =>
  Boolean(product.use_serial_number || (product as ProductInfo).use_serial_numbers);

/** Each serial number is one unit; several may have been settled at once. */
export const serialUnits = (product: SellableProduct) => (product as ProductInfo).serial_numbers?.length || 1;

/** One of the very goods that the line sells is among these already. */
export function hasSerialNumberOf(
  lines: readonly SaleDetail[],
  { code, serial_number }: SaleDetail,
): boolean {
  const numbers = (text = '') => text.split(',').filter(Boolean);
  const sold = lines.filter((line) => line.code === code).flatMap((line) => numbers(line.serial_number));
  return numbers(serial_number).some((number) => sold.includes(number));
}

export function lineOfProduct(
  code: string,
  product: SellableProduct,
  field: PriceField,
  { units, useLongDescription, readAmount }: LineFacts,
): NewLine {
  const info = product as ProductInfo;
  return {
    code,
    base_qty: units,
    line_unit_value: exactPrice(product, field, readAmount) ?? 0,
    short_description: product.short_description ?? '',
    long_description: (useLongDescription && product.long_description) || '',
    line_discount1: info.line_discount1,
    measure_unit: ('measure_unit_id' in product ? product.measure_unit_id : product.measure_unit) || 0,
    measure_unit_code: product.measure_unit_code || 'UNI',
    conversion_rate: product.conversion_rate || 1,
    order_printer_type: product.order_printer_type ?? '',
    order_group_id: product.order_group_id ?? 0,
    order_group_description: product.order_group_description ?? '',
    order_group_print_sequence_order: product.order_group_print_sequence_order ?? 0,
    order_description: product.order_description ?? '',
    ...(product.requires_info && { requires_info: true }),
    ...(isMenu(product) && { is_menu: true }),
  };
}

interface LineFacts {
  units: number;
  useLongDescription: boolean;
  readAmount: (text: string) => number;
}

/** A scanned barcode stays the line's code, unless lots or serial numbers are counted under the product's own. */
export function codeOfLine(entered: string, product: SellableProduct, wasAsked: boolean): string {
  const isCounted = product.has_lots || countsSerialNumbers(product);
  return !wasAsked || isCounted ? (product.code ?? entered) : entered;
}
