import type { DocumentNature, DocumentStatus, PaymentMechanism } from '../enums';
import type { PrintItem, PrintOutput } from './print-reply.model';

/** In documents, a key that begins with "_" is the text on screen of the key without it. */
export interface DocumentLine {
  id: number;
  code: string;
  short_description: string;
  long_description?: string;
  /** Below 0 on returns. */
  base_qty: number;
  _base_qty: string;
  line_unit_value: number;
  line_discount1?: number;
  measure_unit_id?: number | null;
  measure_unit__code?: string;
  has_lots?: boolean;
  lot_number?: string;
}

export interface DocumentPayment {
  payment_method: number;
  _payment_method: string;
  payment_mechanism: PaymentMechanism;
  amount_received_currency: number;
  _amount_received_currency: string;
}

/** A document of the cloud service: what it is, what may be done with it, and whom it is for. */
export interface DocumentHeader {
  /** Without one, the document does not exist. */
  id?: number;
  document_key: string;
  document_name: string;
  document_nature: DocumentNature;
  is_nature_invoice?: boolean;
  is_nature_invoice_receipt?: boolean;
  is_nature_simplified_invoice?: boolean;
  is_nature_purchase_order?: boolean;
  is_nature_estimate?: boolean;
  is_nature_transport_guide?: boolean;
  is_nature_product_reservation?: boolean;
  finalized?: boolean;
  /** Written with one n by the cloud service. */
  annuled?: boolean;
  status_reason?: string;
  is_paid?: boolean;
  total_due_amount_currency?: number;
  /** A text, whatever its name says. */
  _total_due_amount_currency_raw?: string;
  total_amount_currency?: number;
  /** Made into other documents, wholly or in part. */
  is_converted?: boolean;
  is_partial_converted?: boolean;
  /** Paid when it is closed; others run on a payment term. */
  document__ask_payment_onclose?: boolean;
  can_send_by_email?: boolean;
  is_laundry_document?: boolean;
  has_accessory_tickets?: boolean;
  /** Access-control tickets, handed on as they are. */
  tickets?: unknown[];
  at_cud?: string;
  origin_document_header_id?: number | null;
  origin_document_header?: string;
  number_of_prints?: number;
  send_to_email_address_1?: string;
  send_to_email_address_2?: string;
  table_id?: number;
  table_zone_id?: number;
  table_number?: number;
  table_number_of_seats?: number;
  party_id?: number | null;
  party_name?: string;
  party_fiscal_number?: string;
  price_line_id?: number | null;
  price_line?: string;
  salesman_id?: number | null;
  salesman?: string;
  warehouse_id?: number | null;
  warehouse?: string;
  global_discount1?: number;
  is_tax_included?: boolean;
  is_transport_document?: boolean;
}

export interface DocumentResponse {
  has_document: boolean;
  document?: DocumentHeader;
  /** Only when asked for. */
  details?: DocumentLine[];
  payments?: DocumentPayment[];
  /** Pieces of markup that make up the document on screen. */
  printable?: string[] | string | null;
  print_commands?: PrintItem[];
}

/** Why a document is annulled: one of the offered reasons, and its text. */
export interface AnnulValues {
  change_reason: string;
  status_reason: string;
  /** The code of a `ConfirmationRequired`. */
  confirm?: string;
}
/** The cloud service wants a second yes: the same values again, with `confirm` set to `code`. */
export interface ConfirmationRequired {
  error_code: 'confirmation_required';
  title: string;
  message: string;
  code: string;
}
/** Anything but that question is the result. */
export type AnnulReply =
  | (ConfirmationRequired & { document_status?: undefined })
  | { error_code?: undefined; document_status?: DocumentStatus };

/** What comes of a sale that was sent. With `auto_print`, what to print comes along. */
export interface NewDocument extends PrintOutput {
  id: number;
  is_status_finalized?: boolean;
  total_amount_currency?: number;
  _total_amount_currency?: string;
  instance?: { document_key?: string };
  /** Access-control tickets that were sold, handed on as they are. */
  tickets?: unknown[];
  /** Their paper. */
  print_ticket_commands?: PrintItem[];
}
