import type { FiscalStatusType, SaftDocCategory, TaxCode } from '../enums';
import type { PosSale, SaleDetail } from './sale.model';

/** The tax of a line, and why there is none. */
export interface LineTax {
  /** Its id. */
  vat_tax?: number;
  /** Percent. */
  vat_tax_rate: number;
  tax_code?: TaxCode;
  tax_exemption_id?: number | null;
  tax_exempt_code?: string;
  tax_exempt_description?: string;
  tax_exempt_reason?: string;
}

/** A line of an offline document. Values have ten decimals; a total and its units include the tax unless they say net. */
export interface OfflineDocumentLine extends SaleDetail, LineTax {
  description: string;
  /** In the unit that the product is kept in: 12 for two packs of six. Amounts belong to `base_qty`. */
  quantity: number;
  /** Before discounts, in the decimals of the currency. */
  gross_unit_price: number;
  _gross_unit_price: string;
  /** After discounts. */
  net_unit_price_tax_inc: number;
  net_unit_price: number;
  total_gross_amount: number;
  total_discount_amount: number;
  total_line_discount: number;
  total_global_discount: number;
  total_net_amount: number;
  total_amount: number;
  total_taxes_amount: number;
  total_vat_amount: number;
}

/** What a document owes of one tax. */
export interface DocumentTax extends Omit<LineTax, 'vat_tax' | 'vat_tax_rate'> {
  /** The tax's id. */
  tax?: number;
  /** Percent. */
  tax_rate: number;
  total_amount: number;
  total_tax_amount: number;
  total_net_amount: number;
}

/** Sums in the decimals of the currency. */
export interface DocumentTotals {
  line_details_count: number;
  lines_total_quantity: number;
  num_rows_with_services: number;
  total_gross_amount: number;
  total_global_discount: number;
  total_line_discount: number;
  total_discount_amount: number;
  total_net_amount: number;
  total_vat_amount: number;
  total_taxes_amount: number;
  _total_taxes_amount: string;
  /** The net total and the discounts, which were taken off prices with tax. */
  total_gross_amount_no_vat: number;
}

/** A sale whose lines, taxes and totals stand as its document will have them. */
export interface ValuedSale extends Omit<PosSale, 'details'>, DocumentTotals {
  details: readonly OfflineDocumentLine[];
  taxes: readonly DocumentTax[];
}

/** Whom the document is for, as the customer's record had it. */
interface DocumentParty {
  party_code: number | string;
  party_fiscal_number: string;
  party_name: string;
  party_commercial_name: string;
  fiscal_status_type?: FiscalStatusType;
  party_street1: string;
  party_street2: string;
  party_city: string;
  party_zip_code: string;
  party_zip_locale: string;
  party_country: number | null;
}

/**
 * The moment of issue under all its names. Days are "YYYY-MM-DD" and times "HH:MM:SS.mmm", both at the company. The
 * moments themselves are ISO 8601 with a zone, and without one where their name ends in "_tz".
 */
interface DocumentDates {
  document_date: string;
  document_date_tz: string;
  document_time: string;
  document_time_tz: string;
  system_date: string;
  system_date_tz: string;
  status_date: string;
  status_date_tz: string;
  status_system_date: string;
  status_system_date_tz: string;
  closed_date: string;
  due_date?: string;
  delivery_date: string;
}

/** What makes a document valid before the tax authority. All four are empty in a series that is not signed. */
export interface FiscalCodes {
  /** The signature: 172 characters. */
  signature_hash_pt: string;
  /** Four of them, printed on the paper. */
  signature_stamp_pt: string;
  at_cud: string;
  qr_code_str: string;
}

/** A fiscal document that was made without the cloud service. */
export interface OfflineDocument
  extends
    Omit<ValuedSale, 'table_consults' | keyof DocumentParty>,
    DocumentParty,
    DocumentDates,
    FiscalCodes {
  is_offline: true;
  _document_nature?: string;
  document_number: number;
  /** "<document code> <series code>/<number>" */
  doc_key: string;
  /** Signature of the document before it in the same series. */
  last_hash: string;
  saft_doc_category?: SaftDocCategory;
  session_id: number;
  location_id: number;
  terminal_id: number;
  terminal_name: string;
  till_id: number;
  till_description: string;
  is_document_tax_exempt: boolean;
  /** The company's exemption, whether it is exempt or not. */
  vat_tax: number;
  ask_payment_onclose: boolean;
  _payment_term: string;
  tax_region?: number;
  status_user: number;
  status_user_name: string;
  /** Why it was annulled. */
  status_reason?: string;
  closed_user: number;
  closed_user_name: string;
  /** The bills that the table was shown. */
  table_consults: readonly (number | string)[] | null;
}
