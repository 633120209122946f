import { BarcodeType } from '../../core/enums';
import type { Family } from '../../core/records/family.model';
import type { LibraryProduct, PriceField, ProductPrices } from '../../core/records/product.model';
import { findByField } from '../../core/utils/values.rules';

type Products = readonly LibraryProduct[];

/** A library is asked for its products at every touch, line and message: each way to name one has its own index. */
interface ProductIndex {
  byId: ReadonlyMap<string, LibraryProduct>;
  byCode: ReadonlyMap<string, LibraryProduct>;
  /** What somebody may type or scan. */
  bySearch: ReadonlyMap<string, LibraryProduct>;
  /** Its barcode of any kind, and its code in capitals: so the cloud service may have found it. */
  byOtherName: ReadonlyMap<string, LibraryProduct>;
}

const LENGTH_OF_AN_EAN = 13;
const SCANNED_AS_EAN = [
  BarcodeType.supplier,
  BarcodeType.internal,
  BarcodeType.edition_inc,
  BarcodeType.producer,
];

/** Where two products share a name, the earlier one has it. */
export function indexProducts(products: Products): ProductIndex {
  const index = {
    byId: new Map<string, LibraryProduct>(),
    byCode: new Map<string, LibraryProduct>(),
    bySearch: new Map<string, LibraryProduct>(),
    byOtherName: new Map<string, LibraryProduct>(),
  };
  const add = (names: Map<string, LibraryProduct>, name: unknown, product: LibraryProduct) => {
    const text = String(name ?? '');
    if (text && !names.has(text)) names.set(text, product);
  };
  for (const product of products) {
    if (!product.id) continue;
    add(index.byId, product.id, product);
    add(index.byCode, product.code, product);
    add(index.bySearch, product.code, product);
    if (isScannable(product)) add(index.bySearch, product.bar_code, product);
    add(index.byOtherName, product.code?.toUpperCase(), product);
    add(index.byOtherName, product.bar_code, product);
  }
  return index;
}

function isScannable({ bar_code, bar_code_type }: LibraryProduct): boolean {
  const kinds = bar_code?.length === LENGTH_OF_AN_EAN ? SCANNED_AS_EAN : [BarcodeType.supplier];
  return bar_code_type !== undefined && kinds.includes(bar_code_type);
}

/**
 * The price of a product, lot, serial number or variant as a number. Its text is rounded for the eye, and "3.200" may be
 * three thousand: it is read only where the number doesn't stand beside it. Null without a price.
 */
export function exactPrice(
  prices: ProductPrices<number | string>,
  field: PriceField,
  readAmount: (text: string) => number,
): number | null {
  const price = prices[`${field}_raw`] ?? prices[field] ?? null;
  return typeof price === 'string' ? readAmount(price) || 0 : price;
}

/** 0 when the product has no price in that price line. */
export function productPrice(product: ProductPrices<unknown>, field: PriceField | null): number {
  return (field && field in product && product[`${field}_raw`]) || 0;
}

export function productPriceText(product: ProductPrices, field: PriceField | null): string {
  return (field && productPrice(product, field) > 0 && product[field]) || 'Sem Preço';
}

/** The colour of a product's button; empty for the screen's own. */
export function productBackground(product: LibraryProduct, family?: Family | null): string {
  const subFamily = findByField(family?.sub_families, 'id', product.sub_family_id);
  return product.background || product.color || subFamily?.background || family?.background || '';
}

/** The picture that stands for a product, or nothing. */
export function pictureOf(product: LibraryProduct): string {
  return product.pos_image_path || product.pos_image_url || product.photo_image_url || '';
}
