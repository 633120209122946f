/** What a card terminal answered to a payment; kept with the sale, its payment and its document. */
export interface TpaTicket {
  tpa_id: string;
  provider: string;
  /** The reply's ticket text as received. */
  rawTicket: string;
  /** The reply's data record as received. */
  extra_data: Record<string, string | number | null | undefined>;
  transaction_number?: string;
  /** "YYYY-MM-DD" */
  transaction_date?: string;
  /** "HH:MM:SS" */
  transaction_time?: string;
  transaction_value?: string;
  /** The merchant copies, joined by "|". */
  ticket: string;
  /** The customer copies, as the receipt printer takes them. */
  printTicket: string;
}
