/**
 * Numbers the payment mechanisms, product types, barcode types and tax codes, and names the
 * product library's views. Each enum has its own range, so a bare number such as 34 or 134 belongs
 * to only one of them.
 */
export enum PaymentMechanism {
  cash = 61,
  multibanco = 62,
  check = 63,
  credit_card = 64,
  debit_card = 65,
  wire_transfer = 66,
  bill_exchange = 67,
  goods_exchange = 68,
  account_adjust = 69,
  ticket_restaurant = 70,
  offer_card = 71,
  electronic_money = 72,
  others = 73,
  documentary_credit = 74,
}

export enum ProductType {
  product = 131,
  service = 132,
  compound = 133,
  pack = 134,
  transformed = 135,
  manufactured = 136,
  edition_controlled = 137,
  shipping = 138,
  interests = 139,
  taxes = 140,
  others = 141,
  tares = 142,
  advance = 143,
  rappel_discount = 144,
  deductible = 145,
  taxes_iec = 146,
  menu = 147,
}

export enum BarcodeType {
  /**
   * "None" is a code like the others and truthy, so compare with it explicitly.
   */
  none = 151,
  supplier = 152,
  internal = 153,
  value_inc = 154,
  weight_inc = 155,
  quantity_inc = 156,
  price_inc = 157,
  serial_inc = 158,
  lot_inc = 159,
  edition_inc = 160,
  size_color_inc = 161,
  producer = 162,
}

export enum TaxCode {
  normal = 31,
  intermediary = 32,
  reduced = 33,
  exempt = 34,
  other = 35,
  not_subject = 36,
  /**
   * 37 is skipped, so the codes cannot be walked through by counting up.
   */
  super_reduced = 38,
}

/** The negative numbers are the ids of families that only the till knows: all products, favourites, top sales. */
export const ProductLibraryType = {
  details: 'details',
  library: 'library',
  favourites: 'favourites',
  top_sales: 'top_sales',
  all_id: -1,
  favourites_id: -2,
  top_sales_id: -3,
} as const;
/**
 * The union mixes view names with the negative ids, so code that takes this type must expect both
 * text and number.
 */
export type ProductLibraryType = (typeof ProductLibraryType)[keyof typeof ProductLibraryType];
