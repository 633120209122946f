/*
 * Turns stored products, families and kitchen messages into the records that the till's library
 * shows. Ids are resolved through the company's tables, and what a product leaves open is taken
 * from its sub-family and then from its family. Messages are collected from all owners that a
 * product belongs to, while prices are spread over numbered fields, one group for each price line.
 * The functions build new objects and leave the tables as they are.
 */
import type { Family } from '../../../src/app/core/records/family.model.ts';
import type {
  ExtraProduct,
  MessageOwner,
  OrderMessage,
} from '../../../src/app/core/records/order-message.model.ts';
import type { LibraryProduct, ProductPrices } from '../../../src/app/core/records/product.model.ts';
import { find, priceOf, type Company } from '../company.ts';
import { moneyText, round } from '../money.ts';
import type { MessageLink, StoredFamily, StoredMessage, StoredProduct, StoredSubFamily } from '../tables.ts';

/** Colour names by the number that the forms store; 1 stands for none. */
export const BUTTON_COLOURS = [
  '',
  'primary',
  'secondary',
  'success',
  'warning',
  'danger',
  'info',
  'dark',
  'medium',
];

type KitchenKey = 'order_printer_type' | 'order_group';
type Owner = StoredProduct | StoredSubFamily | StoredFamily;
/**
 * The order of the owners is the order of precedence: with nothing on the product, 3 on the
 * sub-family and 5 on the family, the result is 3. Owners that are undefined, or hold null or 0,
 * are passed over; null comes back when none has a value.
 */
const inherited = (key: KitchenKey, ...owners: (Owner | undefined)[]): number | null =>
  owners.find((owner) => owner?.[key])?.[key] ?? null;

/**
 * Takes the tax out of a price that includes it: 12.30 at 23 % is 12.30 / 1.23 = 10. A product
 * whose tax is not found counts as taxed at 0 %, so its price stays as it is but for the rounding.
 */
export const netOf = (company: Company, product: StoredProduct, taxIncluded: number): number =>
  round(
    taxIncluded / (1 + (find(company, 'taxes', product.vat_tax)?.rate ?? 0) / 100),
    company.config.currency__num_decimals_stk,
  );

/** `unit_price`, `unit_price_2` …, each with and without tax, as text and as number. */
function prices(company: Company, product: StoredProduct): ProductPrices {
  const fields: ProductPrices = {};
  // The number in the name is the place of the line in the table, not its id: the first has none,
  // the second is `unit_price_2`. Reordering the price lines would therefore move prices to other
  // fields; `_id` tells which line each came from.
  company.tables.price_lines.forEach((line, index) => {
    const name = index === 0 ? 'unit_price' : (`unit_price_${index + 1}` as const);
    const taxIncluded = priceOf(product, line.id);
    const net = netOf(company, product, taxIncluded);
    fields[name] = moneyText(company, net);
    // The text and the raw number come from the same rounded net price, so they can't drift apart.
    fields[`${name}_raw` as const] = net;
    fields[`${name}_tax_inc` as const] = moneyText(company, taxIncluded);
    fields[`${name}_tax_inc_raw` as const] = taxIncluded;
    fields[`${name}_id` as const] = line.id;
  });
  return fields;
}

function extraProduct(
  company: Company,
  productId: number | null,
  use_custom_price: boolean,
  unit_price_tax_inc: number,
): ExtraProduct | null {
  // No product, no extra charge: the result is null even if a price was stored with the message or
  // option.
  const product = find(company, 'products', productId);
  return product ? { id: product.id, code: product.code, use_custom_price, unit_price_tax_inc } : null;
}

/** A kitchen message with its options, as lists and the library show it. */
export const messageRecord = (company: Company, message: StoredMessage): OrderMessage => ({
  id: message.id,
  code: message.code,
  description: message.description,
  has_option: message.has_options,
  is_freehand: message.is_freehand,
  options: message.options.map((option) => ({
    id: option.id,
    description: option.description,
    value: option.description,
    product: extraProduct(
      company,
      option.product,
      option.use_message_option_price,
      option.unit_price_tax_inc,
    ),
  })),
  product: extraProduct(company, message.product, message.use_message_price, message.unit_price_tax_inc),
});

/**
 * The id is null where the product has no such owner; compared strictly, it then matches no link
 * that holds a number.
 */
export type OwnerId = [owner: MessageOwner, id: number | null];

/** Messages reach a product through itself, its sub-family, its family and its order group. */
export const messageOwners = (company: Company, product: StoredProduct): OwnerId[] => [
  ['product', product.id],
  ['sub_family', product.sub_family],
  ['family', product.family],
  [
    'order_group',
    inherited(
      'order_group',
      product,
      find(company, 'sub_families', product.sub_family),
      find(company, 'families', product.family),
    ),
  ],
];

/**
 * Gives the link beside each message, for callers that need to know through which owner it came. A
 * message linked to two of the owners appears twice, once for each link.
 */
export function messagesOf(
  company: Company,
  owners: readonly OwnerId[],
): { message: OrderMessage; link: MessageLink }[] {
  // `filter` makes a new array, so the sort leaves the stored links in their order. Sequence
  // numbers are compared across all owners, not within each. Each link must name a message that
  // exists, as its fields are read without a check.
  return company.tables.message_links
    .filter((link) => owners.some(([owner, id]) => link.owner === owner && link.owner_id === id))
    .sort((a, b) => a.sequence_number - b.sequence_number)
    .map((link) => ({
      message: {
        ...messageRecord(company, find(company, 'order_messages', link.order_message)!),
        sequence_number: link.sequence_number,
        is_mandatory: link.is_mandatory,
        open_popup: link.open_popup,
      },
      link,
    }));
}

/**
 * Flattens a product and all it refers to into one record. References that are not found become 0,
 * an empty text or a default such as 'UNI', so the terminal need not look for missing objects.
 */
export function libraryProduct(company: Company, product: StoredProduct): LibraryProduct & { id: number } {
  const family = find(company, 'families', product.family);
  const subFamily = find(company, 'sub_families', product.sub_family);
  const tax = find(company, 'taxes', product.vat_tax);
  const unit = find(company, 'measure_units', product.measure_unit);
  // The section is settled first from product, sub-family and family, then looked up once for its
  // code, copies and mirror printing.
  const section = find(
    company,
    'order_sections',
    inherited('order_printer_type', product, subFamily, family),
  );
  const group = find(company, 'order_groups', inherited('order_group', product, subFamily, family));
  // The background falls through in the same order: colour 1 is an empty name, so the sub-family's
  // colour shows, then the family's. Stock is managed only if both the product and the company
  // want it, and with a price line for each group the price fields vary in number.
  return {
    id: product.id,
    code: product.code,
    description: product.description,
    short_description: product.short_description,
    long_description: product.long_description,
    button_description: product.button_description,
    order_description: product.order_description,
    pos_sequence_number: product.pos_sequence_number,
    family_id: family?.id ?? 0,
    family: family?.description ?? '',
    sub_family_id: subFamily?.id ?? 0,
    is_disable_touch: product.is_disable_touch,
    family_is_disable_touch: family?.is_disable_touch ?? false,
    sub_family_is_disable_touch: subFamily?.is_disable_touch ?? false,
    pos_image_path: product.pos_image_path,
    photo_image_path: product.photo_image_path,
    photo_image_url: product.photo_image_path,
    background:
      BUTTON_COLOURS[product.button_background_color - 1] ||
      subFamily?.background ||
      family?.background ||
      '',
    color: '',
    // What the terminal can't know by itself: lots, sizes, colours and their stock.
    requires_info: product.has_lots || !!product.variants,
    read_weight_from_scale: product.read_weight_from_scale,
    is_laundry: false,
    has_lots: product.has_lots,
    use_serial_number: false,
    use_sizes_colors: !!product.variants,
    do_stock_management: product.do_stock_management && company.config.use_stock_management,
    product_type: product.product_type,
    menu_levels: product.menu_levels.map((level) => ({
      ...level,
      items: level.items.map((item) => ({
        code: find(company, 'products', item.product)?.code ?? '',
        price: item.add_to_price,
      })),
    })),
    measure_unit_id: unit?.id ?? 0,
    measure_unit: unit?.id ?? 0,
    measure_unit_code: unit?.code ?? 'UNI',
    conversion_rate: 1,
    order_printer_type: section?.code ?? '',
    order_printer_type_number_of_copies: section?.number_of_copies ?? 1,
    order_printer_type_use_mirror: section?.use_mirror_order_print ?? false,
    order_printer_type_mirror_print_type:
      find(company, 'order_sections', section?.mirror_print_type)?.code ?? '',
    order_group_id: group?.id ?? 0,
    order_group_description: group?.description ?? '',
    order_group_print_sequence_order: group?.print_sequence_order ?? 0,
    messages: messagesOf(company, messageOwners(company, product)).map(({ message }) => message),
    ...prices(company, product),
    bar_code: product.bar_code,
    bar_code_type: product.bar_code_type,
    vat_tax_id: tax?.id ?? 0,
    vat_tax_rate: tax?.rate ?? 0,
    tax_code: tax?.tax_code,
    tax_exemption_id: tax?.exemption?.id ?? null,
    tax_exempt_code: tax?.exemption?.code ?? '',
    tax_exempt_description: tax?.exemption?.description ?? '',
    tax_exempt_reason: tax?.exemption?.reason ?? '',
  };
}

/**
 * A disabled product is never for sale. An obsolete one still is, unless the company hides such
 * products.
 */
export const isForSale = (company: Company, product: StoredProduct): boolean =>
  !product.is_disabled && !(product.is_obsolete && company.config.pos_hide_obsolete_products);

/**
 * Sorts a copy, because `sort` works in place and would reorder the company's own table. Families
 * hidden from the touch screen are included with their flag, so the caller decides whether to drop
 * them.
 */
export const familyRecords = (company: Company): Family[] =>
  [...company.tables.families]
    .sort((a, b) => a.pos_sequence_number - b.pos_sequence_number)
    .map((family) => {
      // Hidden sub-families are kept too, and so they count for `has_subfamilies`.
      const sub_families = company.tables.sub_families
        .filter((subFamily) => subFamily.family === family.id)
        .sort((a, b) => a.pos_sequence_number - b.pos_sequence_number)
        .map(({ id, code, description, background, is_disable_touch }) => ({
          id,
          code,
          description,
          background,
          is_disable_touch,
        }));
      // Picked one by one, so that taxes, margins and kitchen settings of the stored row stay out
      // of the record.
      const { id, code, description, background, is_disable_touch } = family;
      return {
        id,
        code,
        description,
        background,
        is_disable_touch,
        has_subfamilies: sub_families.length > 0,
        sub_families,
      };
    });
