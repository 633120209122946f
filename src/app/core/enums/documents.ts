/** 3xx sales and working documents, 4xx the same with the prefix `v_`, 5xx stock, 6xx accounts, 7xx till, 8xx payments to others. */
export enum DocumentNature {
  /**
   * The codes have gaps, 305 being followed by 321, so each number is written out. A member
   * without one would take the number after its predecessor.
   */
  invoice = 301,
  simplified_invoice = 302,
  invoice_receipt = 303,
  debit_note = 304,
  credit_note = 305,
  shipping_guide = 321,
  transport_guide = 322,
  drive_asset_guide = 323,
  guide_consign = 324,
  return_guide = 325,
  doc_conference = 331,
  invoice_consign = 332,
  credit_consign = 333,
  table_consult = 334,
  other_documents = 335,
  receipt = 341,
  receipt_ric = 342,
  purchase_order = 351,
  proforma_invoice = 352,
  estimate = 353,
  work_sheet = 354,
  discount_coupon = 361,
  discount_points = 362,
  internal_document = 371,
  /**
   * A `v_` code is the plain code plus 100: `invoice` 301 becomes 401, `estimate` 353 becomes 453.
   * Not every document has such a twin; `drive_asset_guide` 323 has none, so adding 100 blindly
   * can give a number that is no member.
   */
  v_invoice = 401,
  v_simplified_invoice = 402,
  v_invoice_receipt = 403,
  v_debit_note = 404,
  v_credit_note = 405,
  v_shipping_guide = 421,
  v_transport_guide = 422,
  v_guide_consign = 424,
  v_return_guide = 425,
  v_invoice_consign = 432,
  v_purchase_order = 451,
  v_proforma_invoice = 452,
  v_estimate = 453,
  v_work_sheet = 454,
  stock_init = 501,
  stock_in = 502,
  stock_out = 503,
  warehouse_trf = 504,
  count_stock = 505,
  set_stock = 506,
  prod_transform = 507,
  prod_decomp = 508,
  prod_production = 509,
  inventory = 510,
  consumpt_raw_mats = 511,
  release_cc_client = 601,
  release_cc_supplier = 602,
  release_cc_salesman = 603,
  release_cc_other_entity = 604,
  release_cc_bank = 605,
  customer_balance = 611,
  supplier_balance = 612,
  salesman_balance = 613,
  others_balance = 614,
  till_opening = 701,
  till_in = 702,
  till_out = 703,
  till_closing = 704,
  bank_deposit = 705,
  supplier_pay = 801,
  salesman_pay = 802,
  others_pay = 803,
}

/** The cloud service has one code for finished and finalized, and one for aborted and annulled. */
export enum DocumentStatus {
  in_preparation = 1201,
  finished = 1202,
  /**
   * Both names compare as equal. Looking the name up by number gives the later one:
   * `DocumentStatus[1202]` is "finalized" and `DocumentStatus[1203]` is "annulled".
   */
  finalized = finished,
  aborted = 1203,
  annulled = aborted,
}

/**
 * A numbering of its own, from 1 to 6, which cannot be mixed with the 12xx codes of
 * `DocumentStatus`.
 */
export enum EstimateSubStatus {
  pending = 1,
  adjudicated = 2,
  refused = 3,
  cancelled = 4,
  partial_converted = 5,
  converted = 6,
}

export enum ModuleOrigin {
  backoffice = 1,
  pos = 2,
  auto_sale = 3,
  pre_sale = 4,
}

export enum AtReportStatus {
  free = 1181,
  communicated = 1182,
  pending = 1183,
  phone = 1184,
  not_communicated = 1185,
}

/** Document categories of the tax authority's export; two of them have two names. */
export enum SaftDocCategory {
  internal = 281,
  sales_invoice = 282,
  movement_of_goods = 283,
  /**
   * The reverse lookup finds the second name here too: 283 gives "transport" and 285 gives
   * "receipt".
   */
  transport = movement_of_goods,
  working_documents = 284,
  payments = 285,
  receipt = payments,
}

export enum FiscalStatusType {
  /**
   * The unknown status is 1591 and not 0, so it passes a truth test like the other two.
   */
  unknown = 1591,
  end_consumer = 1592,
  vat_subject = 1593,
}

/**
 * Texts, unlike the numbers of `ModuleOrigin`: `auto_sale` is 'auto-sale' here and 3 there.
 */
export enum SaleDocumentKind {
  sale = 'sale',
  pos = 'pos',
  auto_sale = 'auto-sale',
  pre_sale = 'pre-sale',
  receipt = 'receipt',
}

/** Each value is also the path of its list. */
export enum ConsultDocsType {
  sales = 'sales',
  orders = 'orders',
  estimates = 'estimates',
  auto_invoicing = 'auto_invoicing',
  delivery_notes = 'delivery_notes',
  work_sheets = 'work_sheets',
  movements = 'movements',
  /**
   * Hyphens and underscores are mixed among the values. As they serve as paths, evening them out
   * would change the addresses of the lists.
   */
  global_guides = 'global-guides',
  restore_docs = 'restore-docs',
  guides = 'guides',
  emit_receipts = 'emit-receipts',
  receipts = 'receipts',
  emit_creditnotes = 'emit-creditnotes',
  creditnotes = 'creditnotes',
  sessions = 'sessions',
  laundries = 'laundries',
  reservations = 'reservations',
  tpa_tickets = 'tpa_tickets',
}

export enum ServiceStatus {
  received = 1,
  in_progress = 2,
  ready = 3,
  delivered = 4,
}
