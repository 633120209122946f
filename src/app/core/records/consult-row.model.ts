import type {
  AtReportStatus,
  DocumentNature,
  DocumentStatus,
  EstimateSubStatus,
  ModuleOrigin,
  PaymentMechanism,
  ServiceStatus,
} from '../enums';

/**
 * A row of the document lists, which share it: each list fills the keys that concern it. Amounts are texts
 * for the screen; their twins in `_raw` are numbers, those in `_tz` times in the company's zone.
 */
export interface ConsultRow {
  /** The document; for a laundry line the sale that holds it. */
  id: number;
  doc_key?: string;
  document_name?: string;
  document_serie_code?: string;
  document_number?: number;
  document_nature?: DocumentNature;
  document_status?: DocumentStatus;
  document_sub_status?: EstimateSubStatus;
  /** As the filter `status` knows it. */
  status?: string;
  module_origin?: ModuleOrigin;
  document_date?: string;
  document_date_tz?: string;
  document_time?: string;
  document_time_tz?: string;
  due_date?: string;
  required_delivery_date?: string;
  load_date_tz?: string;
  at_report_status?: AtReportStatus;
  at_doc_message?: string;
  is_converted?: boolean;
  lines_converted_quantity?: number;
  lines_total_quantity?: number;
  party_id?: number | null;
  party_code?: number | string;
  party_name?: string;
  party_fiscal_number?: string;
  our_reference?: string;
  is_valued?: boolean;
  total_amount_currency?: string;
  total_amount_raw?: number;
  total_amount_to_convert_raw?: number;
  total_due_amount?: string;
  total_due_amount_raw?: number;
  ask_payment_onclose?: boolean;
  payment_mechanism?: PaymentMechanism;
  /** Empty or "0" where there is none; the same for the term. */
  payment_method_description?: string;
  payment_term_description?: string;
  is_paid?: boolean;
  line_details_count?: number;

  /** Till movements: what was taken out, and what was put in. */
  debit_amount?: string;
  debit_amount_raw?: number;
  credit_amount?: string;
  description?: string;

  /** Till sessions. This is the session's number within its day, `session_pk` its identifier. */
  session_id?: number;
  session_pk?: number;
  session_date?: string;
  first_name?: string;
  last_name?: string;
  terminal_description?: string;
  till_description?: string;
  is_session_open?: boolean;

  /** Laundry lines. */
  detail_id?: number;
  detail_service_status?: ServiceStatus;
  detail_description?: string;
  detail_hanger_description?: string;
  header_hanger_description?: string;
  detail_base_qty?: number | string;

  /** Tickets of card terminals. */
  tpa_id?: string;
  transaction_number?: string;
  transaction_date?: string;
  transaction_time?: string;
  transaction_value?: number;
}
