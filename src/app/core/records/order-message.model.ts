/** A product that is charged with a kitchen message. */
export interface ExtraProduct {
  id?: number;
  code: string;
  /** The price stands here; otherwise the library's holds. */
  use_custom_price?: boolean;
  unit_price_tax_inc?: number;
}

export interface OrderMessageOption {
  id: number;
  description: string;
  value?: string;
  product?: ExtraProduct | null;
}

/** A kitchen message that a product offers: a fixed text, or a question with its answers. */
export interface OrderMessage {
  id: number;
  code?: string;
  description: string;
  sequence_number?: number;
  has_option?: boolean;
  /** The operator types the text. */
  is_freehand?: boolean;
  /** Asked when the product is added, and must be answered. */
  is_mandatory?: boolean;
  /** Asked when the product is added. */
  open_popup?: boolean;
  options?: OrderMessageOption[];
  product?: ExtraProduct | null;
}

/** A message as the list of its product, family, sub-family or order group shows it. */
export interface LinkedOrderMessage extends Omit<OrderMessage, 'id'> {
  /** The link's, not the message's. */
  id: number;
  required?: boolean;
  /** Where the link is made; a product has the messages of its family too. */
  applied_to?: MessageOwner;
}

export type MessageOwner = 'product' | 'sub_family' | 'family' | 'order_group';

/** A text that the terminal offers for messages to the kitchen. */
export interface FreehandMessage {
  id: number;
  description: string;
}
