import type { DocumentNature } from '../enums';

/** The figures of one till session; amounts are texts for the screen. */
export interface TillSession {
  is_session_open?: boolean;
  session_description?: string;
  session_date: string;
  session_terminal: string;
  session_till: string;
  session_location: string;
  current_till_incoming_amount: string;
  current_till_exit_amount: string;
  current_till_documents_amount: string;
  current_till_receipts_amount: string;
  current_till_amount: string;
  current_working_capital: string;
  current_till_amount_with_working_capital: string;
}

/** The figures of all tills of a location on one day. */
export interface TillDay {
  is_open_day?: boolean;
  sessions_date: string;
  current_total_till_incoming_amount: string;
  current_total_till_exit_amount: string;
  current_total_till_documents_amount: string;
  current_total_till_receipts_amount: string;
  current_total_till_amount: string;
}

export interface TillReason {
  id: number;
  description: string;
}

/** Money put into a till or taken out of it, beside the sales. */
export interface TillMovement {
  id: number;
  description: string;
  document_name: string;
  document_nature: DocumentNature;
}
