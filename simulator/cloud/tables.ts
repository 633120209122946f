/*
 * Declares the shape of everything that is stored for a company, as types only, with nothing left
 * at run time. `Tables` is the centre: table names and row types are derived from it, so code that
 * is given a name gets the right row. The rows are put together from small parts for the id, the
 * description, the code and being out of use, often on top of the record that the tills know. What
 * belongs to a single owner, such as the lines of a document, is nested in it, while everything
 * else is linked by id.
 */
import type {
  AtReportStatus,
  BarcodeType,
  DocumentNature,
  DocumentStatus,
  PaymentMechanism,
  PosDeviceType,
  ProductType,
  SaftDocCategory,
  ServiceStatus,
  TaxCode,
} from '../../src/app/core/enums/index.ts';
import type { Country, Customer } from '../../src/app/core/records/customer.model.ts';
import type { Hardware } from '../../src/app/core/records/hardware.model.ts';
import type { MessageOwner } from '../../src/app/core/records/order-message.model.ts';
import type { PaymentMethod, PaymentTerm } from '../../src/app/core/records/payment.model.ts';
import type { OrderGroup, RestTable, RestZone } from '../../src/app/core/records/restaurant.model.ts';
import type { ProductVariant } from '../../src/app/core/records/product.model.ts';
import type { SaftFile } from '../../src/app/core/records/saft-file.model.ts';
import type { Salesman } from '../../src/app/core/records/salesman.model.ts';
import type { StoredSyncRecord } from '../../src/app/core/records/sync-record.model.ts';
import type {
  TicketCard,
  TicketConfig,
  TicketDoor,
  TicketUser,
} from '../../src/app/core/records/ticket.model.ts';
import type { TpaTicket } from '../../src/app/core/records/tpa-ticket.model.ts';

/*
 * A company's data as the cloud service keeps it: a reference is the id of the other record. The tills never
 * see these, but the records in src/app/core/records that are made from them.
 */

export interface Tables {
  countries: Country[];
  /**
   * Order matters: `configSettings` takes the first row as the final customer.
   */
  customers: StoredCustomer[];
  document_types: DocumentType[];
  documents: StoredDocument[];
  families: StoredFamily[];
  /**
   * Terminals point here from several settings, and `zone_printers` from `pos_hardware`. Both are
   * searched before a device may be called unused.
   */
  hardware: StoredHardware[];
  layouts: Layout[];
  measure_units: Coded[];
  message_links: MessageLink[];
  order_groups: (OrderGroup & Coded)[];
  order_messages: StoredMessage[];
  order_sections: OrderSection[];
  payment_methods: PaymentMethod[];
  payment_terms: PaymentTerm[];
  permission_groups: Coded[];
  price_lines: (Described & { factor: number })[];
  products: StoredProduct[];
  saft_files: (SaftFile & { content: Buffer })[];
  salesmen: StoredSalesman[];
  /** What they took back from the kitchen, moved or opened, as the master stations reported it. */
  salesmen_actions: StoredSyncRecord[];
  /**
   * Where a setting offers its choices from this table, only the rows with `is_offline` true are
   * listed.
   */
  series: (Coded & { is_offline: boolean })[];
  sub_families: StoredSubFamily[];
  /**
   * The tables of the restaurant, reached as `company.tables.tables`. Each names its zone, as
   * `StoredZone` holds no list of them.
   */
  tables: (RestTable & { pos_zone: number })[];
  /**
   * The first row with an `exemption` is the one that the user record gives for exempt sales, so
   * order matters here too.
   */
  taxes: Tax[];
  ticket_cards: (TicketCard & Stored)[];
  /**
   * Found by `key` and not by `id`, so keys have to be unique: a second row with the same key
   * would never be reached.
   */
  ticket_configs: (TicketConfig & Stored)[];
  ticket_doors: (TicketDoor & Stored)[];
  /**
   * Typed with no more than the id; the other fields of a passage are kept as they were sent.
   */
  ticket_logs: Stored[];
  ticket_users: (TicketUser & Stored)[];
  warehouses: Described[];
  zone_printers: StoredZonePrinter[];
  zones: StoredZone[];
}
/**
 * The names also occur as values, in the references of the settings for example, and the compiler
 * checks them against this type.
 */
export type TableName = keyof Tables;
/**
 * `RowOf<'ticket_users'>` is `TicketUser & Stored`. Forms use it to tie their fields to the
 * columns of one table.
 */
export type RowOf<Name extends TableName> = Tables[Name][number];

/**
 * An id of 0 has to stay unused, because the user record gives 0 for a reference that is not set.
 */
export interface Stored {
  id: number;
}
interface Described extends Stored {
  description: string;
}
interface Coded extends Described {
  code: string;
}
/** A record that can't be deleted is taken out of use. */
interface CanBeDisabled {
  /**
   * Optional, so a row without it is in use just like one with false.
   */
  is_disabled?: boolean;
  disabled_reason?: string;
}

export interface StoredCustomer extends Customer, CanBeDisabled {
  /**
   * A number here, but text for a salesman and in `Coded`; codes of different tables can't be
   * compared without converting them.
   */
  code: number;
  fiscal_number: string;
}

export interface StoredSalesman extends Salesman, CanBeDisabled {
  code: string;
  fiscal_number: string;
  fiscal_country: number | null;
  job_title: string;
  company_phone1: string;
  company_mobile: string;
  private_mobile: string;
  company_email1: string;
  private_email1: string;
  is_staff: boolean;
  pos_pin: string;
  /**
   * Ids of `permission_groups`. An empty list is a salesman without a group.
   */
  pos_permission_groups: number[];
  pos_allowed_locations_access: number[];
}

interface Tax extends Coded {
  rate: number;
  tax_code: TaxCode;
  /**
   * Present only on a tax that exempts. Its presence is what marks the row, not a rate of 0.
   */
  exemption?: Coded & { reason: string };
}

export interface DocumentType extends Coded {
  /**
   * Also kept on each document, which can thus be judged without looking up its type.
   */
  nature: DocumentNature;
  saft: SaftDocCategory;
}

interface Layout extends Described {
  is_ticket: boolean;
  /**
   * Goes to the till together with its name; a terminal without a layout gets 0 and an empty text.
   */
  print_type: number;
  print_type_name: string;
}

/**
 * Apart from the id, the description, the address and the kind, each field goes to the till as
 * JSON within the terminal's settings. A field added here is sent along without further code, so
 * keep out what a till shouldn't get.
 */
export interface StoredHardware extends Hardware {
  /**
   * Decides which setting of the terminal holds the device, so changing it on a device that is
   * bound leaves the id under the setting of the old kind.
   */
  pos_device_type: PosDeviceType;
  code: number;
  use_cash_drawer?: boolean;
  open_cash_drawer_at_end?: boolean;
  open_cash_drawer_send_txt?: boolean;
  is_local_device?: boolean;
  /**
   * A digital display shows a slideshow, so the form swaps the address for that field. The user
   * record gives it as a key of its own too.
   */
  pos_display_use_digital?: boolean;
  slideshow?: string;
  weight_scale_model?: string;
  /** Of the payment system that counts the cash itself. */
  cash_drawer_model?: string;
  print_escpos?: boolean;
  use_qrcode_escpos?: boolean;
  /**
   * The form offers 32, 42 and 48, and a new device starts with 48.
   */
  columns?: number;
  prn_lines_before_cut?: number;
  wait_to_print?: number;
  baud_rate?: number;
  hide_items?: boolean;
  hide_items_prices?: boolean;
  databits?: number;
  stopbits?: number;
  parity?: string;
  tpa_print_merchant_ticket_on_receipt_printer?: boolean;
  api_auth_username?: string;
  api_auth_password?: string;
}

/** What families, sub-families and products say about the kitchen. An empty text takes over what the family says. */
interface Ordered {
  order_group: number | null;
  /**
   * May be a real boolean or its text, besides the empty text. The text `false` is truthy, so
   * compare the value and don't just test it.
   */
  print_order: boolean | '' | 'true' | 'false';
  order_printer_type: number | null;
}
interface Taxed {
  /**
   * Ids of `taxes` and not rates; null stands for none.
   */
  vat_tax: number | null;
  vat2_tax: number | null;
}

interface FamilyButton extends Coded, Ordered, Taxed, CanBeDisabled {
  buy_tax: number | null;
  /** Name of the colour that `button_background_color` stands for. */
  background: string;
  button_background_color?: number;
  is_disable_touch: boolean;
  pos_sequence_number: number;
}
export interface StoredFamily extends FamilyButton {
  product_type: ProductType;
  measure_unit: number;
  profit_margin: number;
  max_discount: number;
  do_stock_management: boolean;
  can_have_negative_stock: boolean;
}
export interface StoredSubFamily extends FamilyButton {
  /**
   * The id of the family it belongs to; the family itself keeps no list of its sub-families.
   */
  family: number;
}

export interface StoredProduct extends Coded, Ordered, Taxed, CanBeDisabled {
  short_description: string;
  long_description: string;
  button_description: string;
  order_description: string;
  measure_unit: number;
  family: number;
  /**
   * Null for a product that sits directly in its family, which is always given.
   */
  sub_family: number | null;
  product_type: ProductType;
  pos_sequence_number: number;
  /** With tax, one for each price line. */
  prices: number[];
  button_background_color: number;
  is_disable_touch: boolean;
  is_obsolete: boolean;
  label_print_price: boolean;
  obs: string;
  bar_code: string;
  bar_code_type: BarcodeType;
  read_weight_from_scale: boolean;
  has_lots: boolean;
  lots: { value: string; stock: number }[];
  /** The sizes and colours in which it is sold. */
  variants?: ProductVariant[];
  lot_count: string;
  do_stock_management: boolean;
  can_have_negative_stock: boolean;
  /** By warehouse. */
  stock: Record<number, number>;
  pos_image_path: string;
  photo_image_path: string;
  /**
   * Nested and not linked: the levels and their items go with the product, and only the product
   * within an item is a reference.
   */
  menu_levels: StoredMenuLevel[];
  product_category?: number | null;
  date_expiration_type?: number | null;
  /** Opens a turnstile. */
  is_ticket?: boolean;
  ticket_type?: number | null;
  ticket_control?: boolean;
  ticket_in?: boolean;
  ticket_out?: boolean;
  ticket_days?: number;
  ticket_control_antipassback?: boolean;
  is_accessory_print_product?: boolean;
  accessory_print_number?: number;
  accessory_print_text1?: string;
  accessory_print_text2?: string;
}
export interface StoredMenuLevel extends Described {
  sequence_number: number;
  is_optional: boolean;
  items: StoredMenuItem[];
}
export interface StoredMenuItem extends Stored {
  /**
   * The id of another row of `products`, so the item takes its name from there and has none of its
   * own.
   */
  product: number;
  add_to_price: number;
}

export interface StoredMessage extends Coded {
  has_options: boolean;
  is_freehand: boolean;
  /**
   * Null when no product stands behind the message. The options each have a link of their own.
   */
  product: number | null;
  use_message_price: boolean;
  unit_price_tax_inc: number;
  options: StoredMessageOption[];
}
export interface StoredMessageOption extends Described {
  product: number | null;
  use_message_option_price: boolean;
  unit_price_tax_inc: number;
}
export interface MessageLink extends Stored {
  /**
   * Has to be read together with `owner_id`: ids are unique only within a table, so the number
   * alone doesn't say whose it is.
   */
  owner: MessageOwner;
  owner_id: number;
  order_message: number;
  sequence_number: number;
  is_mandatory: boolean;
  open_popup: boolean;
}

/**
 * Terminals list these by id in `pos_order_printer_types`, and the till receives the `code` of
 * each in the same order.
 */
export interface OrderSection extends Coded {
  use_in_products: boolean;
  number_of_copies: number;
  use_large_font: boolean;
  use_mirror_order_print: boolean;
  mirror_print_type: number | null;
  mirror_print_original: boolean;
}
export interface StoredZonePrinter extends Stored {
  pos_zone: number;
  order_printer_type: number;
  /**
   * Null when no device is assigned. A device named here counts as in use whether or not the row
   * is `active`.
   */
  pos_hardware: number | null;
  use_kds: boolean;
  open_cash_drawer_after_order: boolean;
  open_cash_drawer_after_order_times: number;
  active: boolean;
}
/**
 * The omitted parts are stored from the other side, as rows of `tables` and `zone_printers` that
 * name the zone in `pos_zone`. Keeping them here as well would make two versions to hold in step.
 */
export interface StoredZone extends Omit<RestZone, 'tables' | 'printers' | 'price_line_id'> {
  location: number;
  view_width: number;
  view_height: number;
  create_tables_auto?: boolean;
}

/**
 * Code, descriptions and price are held on the line itself beside the product's id, so an old
 * document doesn't change when the product is edited.
 */
export interface StoredLine extends Stored {
  /** The line of the document that this one was made from. */
  origin_line: number | null;
  product: number;
  code: string;
  short_description: string;
  long_description: string;
  base_qty: number;
  line_unit_value: number;
  line_discount1: number;
  /**
   * The rate itself, unlike the tax ids on products, for the same reason.
   */
  tax_rate: number;
  measure_unit: number;
  has_lots: boolean;
  lot_number: string;
  salesman: number | null;
  is_laundry: boolean;
  hanger_description: string;
  service_status: ServiceStatus;
}
/**
 * Holds the mechanism and description next to the id of the method, so a payment can be read
 * without `payment_methods`.
 */
export interface StoredPayment extends Stored {
  payment_method: number;
  mechanism: PaymentMechanism;
  description: string;
  canGiveChange: boolean;
  amount: number;
  /**
   * May be absent or null, and both mean that there is no ticket.
   */
  tpa_ticket?: TpaTicket | null;
}
/**
 * One type serves for sales, till movements and what a location signs by itself, so several fields
 * matter only to some of them and are null, empty or absent on the others.
 */
export interface StoredDocument extends Stored {
  guid: string;
  type: number;
  nature: DocumentNature;
  name: string;
  /** 0 until the document is final. */
  number: number;
  key: string;
  /** Of one that a location has made by itself. */
  signed?: { at_cud: string; hash: string };
  status: DocumentStatus;
  date: string;
  time: string;
  /** Business day: after midnight it is still the one before. */
  day: string;
  session: number;
  till: number;
  location: number;
  user: number;
  at_report_status: AtReportStatus;
  /** The document that this one was made from. */
  origin: number | null;
  /** What it took off its origin's debt. */
  settles: number;
  moves_stock: boolean;
  /**
   * Null without a linked customer. The name and fiscal number beside it are texts of the
   * document's own and don't depend on the link.
   */
  party: number | null;
  party_name: string;
  party_fiscal_number: string;
  salesman: number | null;
  warehouse: number;
  price_line: number;
  payment_term: number | null;
  is_valued: boolean;
  is_tax_included: boolean;
  is_paid_on_close: boolean;
  global_discount1: number;
  details: StoredLine[];
  /** With which people pass the turnstiles. */
  tickets?: { code: string }[];
  payments: StoredPayment[];
  /**
   * Keeps rates and amounts, not tax ids, so the sums stand even if a tax is changed later.
   */
  taxes: { rate: number; net: number; tax: number }[];
  total: number;
  net: number;
  due: number;
  tip: number;
  prints: number;
  /** Why it was annulled. */
  reason: string;
  /** Only of till movements. */
  description: string;
  /**
   * Null when the document belongs to no table. Otherwise the number and seats are held here with
   * the ids, and don't follow later changes of the table.
   */
  table: {
    table_id: number;
    table_zone_id: number;
    table_number: number;
    table_number_of_seats: number;
  } | null;
  /** Who fetches it, and when; empty for what is eaten or carried away at once. */
  take_away: string;
  required_delivery_date: string;
  our_reference: string;
  hanger_description: string;
  obs: string;
}
