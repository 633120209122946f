/*
 * Turns the product seeds into the rows of five linked tables. Ids come from a seed's position in
 * its list, so the order of the seed lists decides every id, and links are found by looking up a
 * code's position again. Families and sub-families have to exist before the products, which take
 * their family, tax and order printer from them.
 */
import { BarcodeType, ProductType } from '../../src/app/core/enums/products.ts';
import type { StoredFamily, StoredMessage, StoredProduct, StoredSubFamily, Tables } from '../cloud/tables.ts';
import { FAMILIES, MESSAGES, PRODUCTS, type ProductSeed } from './products.ts';
import * as fixed from './tables.ts';

/**
 * Appends the EAN-13 check digit: digits at odd indexes weigh 3, the others 1. For 123456789012
 * the sum is 26 + 66 = 92, so the digit is 8. The outer remainder turns 10 into 0 when the sum
 * already ends in 0.
 */
function withBarcodeDigit(twelve: string): string {
  const sum = [...twelve].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0);
  return twelve + ((10 - (sum % 10)) % 10);
}

/**
 * An unknown code gives null instead of an error, so a misspelt code in a seed shows up as an
 * empty link.
 */
export const idBy = (rows: readonly { id: number; code: string }[], code: string): number | null =>
  rows.find((row) => row.code === code)?.id ?? null;

/** Families, products and their kitchen messages, as the cloud service keeps them. */
export function catalogue(): Pick<
  Tables,
  'families' | 'sub_families' | 'products' | 'order_messages' | 'message_links'
> {
  const families: StoredFamily[] = FAMILIES.map((seed, index) => ({
    id: index + 1,
    code: seed.code,
    description: seed.description,
    background: seed.colour,
    is_disable_touch: false,
    pos_sequence_number: index + 1,
    order_group: idBy(fixed.ORDER_GROUPS, seed.group),
    print_order: true,
    order_printer_type: idBy(fixed.ORDER_SECTIONS, seed.section),
    product_type: ProductType.product,
    measure_unit: 1,
    vat_tax: idBy(fixed.TAXES, seed.vat),
    vat2_tax: null,
    buy_tax: 1,
    profit_margin: 0,
    max_discount: 100,
    do_stock_management: false,
    can_have_negative_stock: true,
  }));
  // Flattens first and numbers afterwards, so ids and codes run on across families: if the first
  // family has two sub-families, the second family's first one is S3. The family id relies on the
  // same numbering by position as above.
  const sub_families: StoredSubFamily[] = FAMILIES.flatMap((seed, index) =>
    seed.subFamilies.map((description) => ({ description, family: index + 1 })),
  ).map((row, index) => ({
    id: index + 1,
    code: `S${index + 1}`,
    ...row,
    background: '',
    is_disable_touch: false,
    pos_sequence_number: index + 1,
    order_group: null,
    print_order: '',
    order_printer_type: null,
    vat_tax: null,
    vat2_tax: null,
    buy_tax: null,
  }));

  // Must number as productRow does, by position plus one. A code that no seed has gives 0, which
  // is no product's id.
  const productId = (code: string): number => PRODUCTS.findIndex((seed) => seed.code === code) + 1;
  const products = PRODUCTS.map((seed, index) => productRow(seed, index, families, sub_families, productId));

  const order_messages: StoredMessage[] = MESSAGES.map((seed, index) => ({
    id: index + 1,
    code: seed.code,
    description: seed.description,
    has_options: Boolean(seed.options),
    is_freehand: false,
    product: seed.product ? productId(seed.product) : null,
    use_message_price: false,
    unit_price_tax_inc: 0,
    options: (seed.options ?? []).map((option, position) => {
      // An option is either a bare description or a pair with a product code; the bare form leaves
      // the code undefined and so links no product. The ids below stay unique up to 100 options a
      // message: the third message's second option gets 301.
      const [description, code] = typeof option === 'string' ? [option] : option;
      return {
        id: (index + 1) * 100 + position,
        description,
        product: code ? productId(code) : null,
        use_message_option_price: false,
        unit_price_tax_inc: 0,
      };
    }),
  }));
  // The position starts again for each product and orders its messages, while the link's id runs
  // on over all products.
  const message_links: Tables['message_links'] = PRODUCTS.flatMap((seed) =>
    (seed.messages ?? []).map((code, position) => ({ product: productId(seed.code), code, position })),
  ).map(({ product, code, position }, index) => {
    const message = MESSAGES.findIndex((seed) => seed.code === code);
    return {
      id: index + 1,
      owner: 'product',
      owner_id: product,
      order_message: message + 1,
      sequence_number: position + 1,
      is_mandatory: MESSAGES[message]?.mandatory ?? false,
      open_popup: MESSAGES[message]?.popup ?? false,
    };
  });
  return { families, sub_families, products, order_messages, message_links };
}

function productRow(
  seed: ProductSeed,
  index: number,
  families: StoredFamily[],
  subFamilies: StoredSubFamily[],
  productId: (code: string) => number,
): StoredProduct {
  // Every product seed must name an existing family, because its id is read straight away. The
  // sub-family is matched by family and description together, so two families may use the same
  // description.
  const family = families.find((row) => row.code === seed.family)!;
  // Each price line's factor is applied and the result rounded to 0.05: 1.20 at a factor of 1.1 is
  // 1.32 and becomes 1.30. Stock is managed as soon as the seed states one, even 0; the second
  // stock entry is a quarter of it, rounded down, so 10 gives 2. Lots share the stock equally and
  // rule out negative stock.
  return {
    id: index + 1,
    code: seed.code,
    description: seed.name,
    short_description: seed.name,
    long_description: '',
    button_description: '',
    order_description: '',
    measure_unit: seed.weighed ? 2 : 1,
    family: family.id,
    sub_family:
      subFamilies.find((row) => row.family === family.id && row.description === seed.subFamily)?.id ?? null,
    product_type: seed.menu ? ProductType.menu : ProductType.product,
    pos_sequence_number: index + 1,
    vat_tax: seed.vat ? idBy(fixed.TAXES, seed.vat) : family.vat_tax,
    vat2_tax: null,
    prices: fixed.PRICE_LINES.map((line) => Math.round(seed.price * line.factor * 20) / 20),
    button_background_color: 1,
    is_disable_touch: seed.hidden ?? false,
    is_obsolete: seed.obsolete ?? false,
    is_disabled: false,
    label_print_price: true,
    obs: '',
    bar_code: seed.barcode ? withBarcodeDigit(seed.barcode) : '',
    bar_code_type: seed.barcode ? BarcodeType.producer : BarcodeType.none,
    read_weight_from_scale: seed.weighed ?? false,
    has_lots: Boolean(seed.lots),
    lots: (seed.lots ?? []).map((value) => ({ value, stock: (seed.stock ?? 0) / seed.lots!.length })),
    lot_count: '',
    order_group: null,
    print_order: '',
    order_printer_type: family.order_printer_type,
    do_stock_management: seed.stock !== undefined,
    can_have_negative_stock: !seed.lots,
    stock: { 1: seed.stock ?? 0, 2: Math.floor((seed.stock ?? 0) / 4) },
    pos_image_path: '',
    photo_image_path: `/media/pictures/${seed.picture}.svg`,
    menu_levels: (seed.menu ?? []).map((level, position) => ({
      id: position + 1,
      description: level.description,
      sequence_number: position + 1,
      is_optional: level.optional ?? false,
      items: level.items.map(([code, extra], index) => ({
        id: (position + 1) * 100 + index,
        product: productId(code),
        add_to_price: extra,
      })),
    })),
  };
}
