import type {
  DigitalTableConsultStatus,
  DocumentNature,
  DocumentStatus,
  PaymentMechanism,
  SaleAction,
} from '../enums';
import type { NewDocument } from './document.model';
import type { KdsOrder } from './kds-order.model';
import type { TpaTicket } from './tpa-ticket.model';

/*
 * The open sale as it is stored and exchanged with the master station. A key that begins with "_" is the text
 * on screen of the key without it, written anew by the totals; nobody reads a number back from one.
 *
 * Sales and lines are read-only: the store, the screens and the rules share them, so a change makes a copy.
 */

/** The customer, seller and prices of a sale. */
interface SaleParty {
  party_id?: number | null;
  party_name?: string;
  /** The customer's, or the one that the final consumer gave. */
  party_fiscal_number?: string;
  salesman?: number | null;
  _salesman?: string;
  warehouse?: number | null;
  _warehouse?: string;
  price_line?: number | null;
  _price_line?: string;
  /** Percent, taken off what each line's own discount leaves. */
  global_discount1?: number;
  _global_discount1?: string;
  /** VAT type of a take-away sale. */
  vat_tax_type?: number;
  /** The customer's contact, asked for laundries and reservations. */
  our_reference?: string;
  /** Of a document that is not paid at once. */
  payment_term?: number | null;
}

/** A document that travels with the goods. Dates are "YYYY-MM-DD HH:MM". */
export interface SaleTransport {
  is_transport_document?: boolean;
  vehicle_plate?: string | null;
  load_date?: string | null;
  load_shipment?: number | null;
  ship_from_warehouse?: number | null;
  ship_from_country?: string | null;
  ship_from_street1?: string | null;
  ship_from_street2?: string | null;
  ship_from_zip_code?: string | null;
  ship_from_zip_locale?: string | null;
  ship_from_city?: string | null;
  unload_date?: string | null;
  unload_shipment?: number | null;
  ship_to_country?: string | null;
  ship_to_street1?: string | null;
  ship_to_street2?: string | null;
  ship_to_zip_code?: string | null;
  ship_to_zip_locale?: string | null;
  ship_to_city?: string | null;
}

interface SaleTotals {
  total_amount: number;
  _total_amount?: string;
  total_amount_received?: number;
  _total_amount_received?: string;
  /** Never below 0. */
  total_due_amount: number;
  _total_due_amount?: string;
  amount_cash_change: number;
  _amount_cash_change?: string;
  /** Never above the change. */
  amount_tip?: number;
  _amount_tip?: string;
}

interface SaleTable {
  table?: number;
  table_description?: string;
  table_zone?: number;
  _table_zone?: string;
  /** The same as the sale's `number`. */
  table_number?: number;
  table_number_of_seats?: number;
  table_show_number_of_seats?: boolean;
  table_time?: string;
  /** One entry for each bill that was shown: the document's id, or "$" and the key of an offline one. */
  table_consults?: readonly (number | string)[];
  is_pre_payment?: boolean;
  pre_payment_print_orders_separately?: boolean;
  orders_kds?: readonly KdsOrder[];
}

/** The bill that a customer asked for and answers on a telephone. */
interface SaleDigitalTableConsult {
  digital_table_consult_id?: number | string | null;
  digital_table_consult_by_terminal_id?: number | null;
  digital_table_consult_by_terminal_name?: string | null;
  digital_table_consult_status?: DigitalTableConsultStatus | null;
  digital_table_consult_payment_method?: number | null;
  _digital_table_consult_payment_method?: string | null;
  digital_table_consult_customer_id?: number | null;
  digital_table_consult_customer_nif?: string | null;
  digital_table_consult_customer_name?: string | null;
  digital_table_consult_customer_fiscal_country?: number | string | null;
}

/** Days are "YYYY-MM-DD", hours "HH:MM". */
interface SaleTakeAway {
  is_take_away?: boolean;
  take_away_name?: string;
  take_away_contact?: string;
  take_away_address?: string;
  /** When the order is to be ready. */
  take_away_date?: string;
  take_away_hour?: string;
  /** When the order was taken. */
  take_away_call_date?: string;
  take_away_call_hour?: string;
}

/** Which terminal holds the sale, when several share the master station's. */
interface SaleLock {
  is_locked: boolean;
  /** The master station's stamp of the last save that it accepted; it refuses a save that carries an older one. */
  updated?: string | null;
  updated_terminal_id?: number | null;
  updated_terminal_name?: string | null;
  updated_fullname?: string | null;
  terminal_id?: number | null;
  terminal_name?: string | null;
  /** Only in the body of a save. */
  log_action?: SaleAction | null;
  /** Left by recent orders and transfers, so that a terminal that got no answer can tell whether its save arrived. */
  save_marks?: readonly string[];
  /** As the cloud service was asked to make a document of it. While its answer is missing it may have one, of just this. */
  sent?: SentSale;
  /** Of a sale in `sent` that a station makes the document of itself: the document's guid, by which others find it. */
  offline_guid?: string;
  /**
   * The terminal that left it while its money or document was in doubt. It is locked in that terminal's name, for those of
   * other versions only: ours know what to ask.
   */
  left_by?: number;
  /** A working copy of the orders layout, which stays on this terminal. */
  is_active?: boolean;
}

export type SentSale = PosSale & {
  /** By the clock of the till. */
  readonly sent_at?: string;
  /** What that till had issued by then, as it remembers its documents: none of them is this sale's. */
  readonly issued_before?: readonly string[];
  /** Its document, once somebody has found it. The keys are missing where only the operator has seen it. */
  readonly issued?: Partial<NewDocument>;
  /** "Fechar e Imprimir": whoever finds the document owes the customer his paper. */
  readonly wants_paper?: boolean;
};

export type PosSale = Readonly<SaleRecord>;
interface SaleRecord
  extends SaleParty, SaleTransport, SaleTotals, SaleTable, SaleDigitalTableConsult, SaleTakeAway, SaleLock {
  /** The sale's number at its terminal or location; a table's number where tables are billed. */
  number: number;
  /** Unique; a copy with another one is another sale. */
  guid: string;
  /** The cloud service's document, once it has the sale. */
  id?: number | null;
  document_nature: DocumentNature;
  document_name?: string;
  document?: number;
  document_serie?: number;
  document_code?: string;
  document_serie_code?: string;
  document_status?: DocumentStatus;
  /** Key of the offline document, once numbered. */
  doc_key?: string | null;
  /** To be issued without the cloud service; such a sale never enters the sale store. */
  is_offline?: boolean;
  /** ISO 8601, UTC. */
  created: string;
  _created_time?: string;
  auto_print?: boolean;
  finalize?: boolean;
  /** The document carries prices. */
  is_valued: boolean;
  /** Unit values include VAT. */
  is_tax_included: boolean;
  header_text?: string;
  footer_text?: string;
  obs?: string;
  /** "YYYY-MM-DD": of delivery, or until when something is reserved. */
  required_delivery_date?: string;
  is_reservation?: boolean;
  is_internal_consumption?: boolean;
  is_laundry?: boolean;
  hanger_description?: string;
  details: readonly SaleDetail[];
  /** At most one for each payment method. */
  payments: readonly SalePayment[];
  tpa_ticket?: TpaTicket | null;
  open_charge?: OpenCharge | null;
  /** A part of another sale, paid by itself; it keeps that sale's number. */
  is_partial?: boolean;
  /** "(Parcial)", or "(2/3)" for the second of three shares. */
  partial_number?: string;
  /** Number of the order that the kitchen got as this part was paid. */
  ordered_as?: string;
  /** Only of copies in a store of their own. */
  late_ticket?: LateTicket;
}

/** An order that waits for its kitchen printer. */
export interface LateTicket {
  section: string;
  lines: readonly SaleDetail[];
  /** What was taken back since, by whom: tried again, an annulment takes nothing more. */
  takenBack: Readonly<Record<string, readonly SaleDetail[]>>;
  /** The kitchen may have it on paper all the same. */
  mayBeOut: boolean;
  /** In milliseconds. */
  writtenAt: number;
}

export interface SalePayment {
  payment_mechanism: PaymentMechanism;
  payment_method: number;
  _payment_method: string;
  /** The document service takes a payment without an amount as the whole total. */
  amount_received_currency?: number;
  _amount_received_currency?: string;
  payment_doc_reference: string;
  /** "YYYY-MM-DD" */
  payment_doc_date: string;
  tpa_ticket?: TpaTicket | null;
  /** Only on the last payment that is sent. */
  amount_tip?: number;
}

/** Whoever can take a payment by itself. */
export type PaymentDevice = 'cash-machine' | 'payment-network' | 'card-terminal';

/**
 * A device was told to move money for the sale, and nobody has written down yet how that ended. It is stored before
 * the device is asked, so that a till that stops in the middle, or another one, finds out afterwards.
 */
export interface OpenCharge {
  id: string;
  /** Other versions copy it into the shares of a sale that they split. */
  sale_guid?: string;
  device: PaymentDevice;
  /** The device gives the money back. */
  isPayBack: boolean;
  /** As it will stand on the sale, or stands there until it was given back. */
  payment: SalePayment;
  /** ISO 8601, UTC. */
  since: string;
  terminal_id: number;
  terminal_name: string;
  /** The cash machine's own number for it. Each machine counts for itself. */
  operation?: { machine: string; id: string };
  /** The card terminal's last transaction before this one, as far as it was known. */
  before?: string;
}

/** One line of a sale. */
export type SaleDetail = Readonly<SaleDetailRecord>;
interface SaleDetailRecord {
  /** 0, or the time of creation of a line that never merges with another. */
  timestamp: number;
  code: string;
  /** Below 0 it takes back units that the kitchen already has. */
  base_qty: number;
  _base_qty?: string;
  /** Never rounded. */
  line_unit_value: number;
  _line_unit_value?: string;
  short_description: string;
  long_description?: string;
  salesman?: number | null;
  line_discount1?: number;
  _line_discount1?: string;
  measure_unit?: number | null;
  measure_unit_code?: string;
  conversion_rate?: number;
  /** The kitchen has it. A sent line is never edited again. */
  order: boolean;
  /** Four digits, given when sent. */
  order_number: string;
  /** The kitchen section. */
  order_printer_type?: string;
  order_messages?: readonly DetailOrderMessage[];
  order_group_id?: number | string;
  order_group_description?: string;
  order_group_print_sequence_order?: number;
  order_description?: string;
  /** What tells lines apart, written by the rules only: equal lines merge. */
  hash: string;
  /** The cloud service priced the line and is asked again when its quantity changes. */
  requires_info?: boolean;
  is_menu?: boolean;
  menu_items?: readonly SaleDetail[];
  is_menu_child?: boolean;
  /** Was on a bill shown to the table. */
  in_table_consults?: boolean;
  /** On which ones, as the sale names them. */
  table_consults?: readonly (number | string)[];
  is_laundry?: boolean;
  hanger_description?: string;
  has_lots?: boolean;
  lot_number?: string;
  use_serial_number?: boolean;
  /** Several chosen ones stand in one text. */
  serial_number?: string;
  _serial_number?: string;
  use_sizes_colors?: boolean;
  size?: number | null;
  _size?: string;
  color?: number | null;
  _color?: string;
  /** Quantity × discounted unit value, not rounded. */
  line_total_value?: number;
  _line_total_value?: string;
}

/** A note to the kitchen on a line: a fixed one, an answer to a question, a free text or a separator. */
export interface DetailOrderMessage {
  /** The definition's id; "$$custom_…" for a free text, "$$separator_…" for a separator. */
  id: number | string;
  sequence_number?: number;
  description: string;
  /** How often it applies to the whole line; once when absent. */
  quantity?: number;
  is_separator?: boolean;
  separator_char?: string;
  has_option?: boolean;
  option_id?: number | null;
  option_description?: string;
  option_value?: string;
  /** A product charged with the note. */
  extraProductId?: number | string | null;
  extraProductPrice?: number;
  extraProductTotalPrice?: number;
  _extraProductTotalPrice?: string;
}
