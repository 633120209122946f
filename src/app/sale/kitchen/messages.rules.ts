import type { ExtraProduct, OrderMessage } from '../../core/records/order-message.model';
import type { LibraryProduct, PriceField, ProductInfo } from '../../core/records/product.model';
import type { DetailOrderMessage } from '../../core/records/sale.model';
import { productPrice } from '../library/products.rules';

/** With `withPopups` also those that are asked but may be left unanswered. */
export function getMandatoryDetailOrderMessages(
  { messages = [] }: Pick<ProductInfo, 'messages'>,
  withPopups = false,
): OrderMessage[] {
  return messages.filter((message) => message.is_mandatory || (withPopups && message.open_popup));
}

/** What is charged with a message or an answer; nothing without a product. */
export interface ExtraProductPrice {
  price: number;
  /** The message has a price of its own. */
  custom: boolean;
  productId: number | string | null;
}

type FindProduct = (code: string) => LibraryProduct | null;
interface WithProduct {
  product?: ExtraProduct | null;
}

export function getDetailOrderMessagePrice(
  { product }: WithProduct,
  field: PriceField | null,
  findProduct: FindProduct,
): ExtraProductPrice {
  const found = product?.id && product.code ? findProduct(product.code) : null;
  if (!product || !found) return { price: 0, custom: false, productId: null };
  return {
    price: product.use_custom_price ? (product.unit_price_tax_inc ?? 0) : productPrice(found, field),
    custom: Boolean(product.use_custom_price),
    productId: found.id,
  };
}

/** As for a message, but the product's id is the one that the answer names. */
export function getDetailOrderMessageOptionPrice(
  option: WithProduct,
  field: PriceField | null,
  findProduct: FindProduct,
): ExtraProductPrice {
  const extra = getDetailOrderMessagePrice(option, field, findProduct);
  return extra.productId === null ? extra : { ...extra, productId: option.product?.id ?? null };
}

export const SEPARATOR_CHARACTERS = ['*', '-', '=', '+'] as const;

/** What the kitchen reads of a message. */
export function messageText(message: DetailOrderMessage): string {
  const answer = message.option_value || message.option_description;
  return (message.has_option ? answer : message.description) ?? '';
}

/** The character of which the message draws a line across the ticket; null when it is a note. */
export function separatorOf(message: DetailOrderMessage): string | null {
  const text = messageText(message).trim();
  const drawn = SEPARATOR_CHARACTERS.find((character) => text && !text.replaceAll(character, ''));
  return drawn ?? (message.is_separator ? '-' : null);
}
