import type { DocumentStatus } from '../enums';

/** A line of a document that can still be returned or invoiced, with the quantity that is left. */
export interface AvailableLine {
  id: number;
  code: string;
  short_description: string;
  base_qty: number;
  _base_qty: string;
  unit_price: number;
  _unit_price: string;
}

/** A document that was made from this one. */
export interface RelatedDocument {
  id: number;
  document_name: string;
  document_key: string;
  document_status: DocumentStatus;
  document_date: string;
  document_time: string;
  _total_amount_currency: string;
}
export interface RelatedSale extends RelatedDocument {
  is_paid?: boolean;
  total_due_amount_currency?: number;
}

/** A list that is missing counts as empty in all three. */
export interface CreditNoteEmission {
  is_tax_included?: boolean;
  /** The refund needs a payment method. */
  ask_payment_onclose?: boolean;
  emission_reason?: string;
  available_dt_details?: AvailableLine[];
  credit_notes_in_preparation?: RelatedDocument[];
  credit_notes_finalized_or_annuled?: RelatedDocument[];
}
export interface ReceiptEmission {
  id: number;
  document_name: string;
  document_key: string;
  total_document_amount_currency: number;
  _total_document_amount_currency: string;
  total_due_amount: number;
  _total_due_amount: string;
  is_paid?: boolean;
  receipt_details_in_preparation?: RelatedDocument[];
  receipt_details_finalized_or_annuled?: RelatedDocument[];
}
export interface SaleEmission {
  available_dt_details?: AvailableLine[];
  /** The natures that the document may become. */
  convertible_targets?: { value: string; text: string }[];
  related_sales_in_preparation?: RelatedSale[];
  related_sales_finalized_or_annuled?: RelatedSale[];
}

export interface CreditNoteValues {
  details: { id: number; base_qty: number; line_unit_value: number }[];
  finalize: boolean;
  emission_reason: string;
  payment_method?: number;
}
export interface ReceiptValues {
  total_received_amount: number;
  payment_method: number;
  finalize: boolean;
}
export interface SaleValues {
  details: { id: number; base_qty: number }[];
  finalize: boolean;
  target_document_nature: string;
  party_id?: number;
  payment_method?: number;
}
