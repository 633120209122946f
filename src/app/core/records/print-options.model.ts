/** The options of one print or e-mail of a document; sent whole with the request. */
export interface PrintOptions {
  layout?: number;
  layout_print_type?: number;
  /** "receipt_printer" (commands for a printer) or "browser" (a PDF). */
  print_mode?: string;
  /** 1 to 4 */
  print_copies?: number;
  print_action_type?: number;
  print_copy_type?: number;
  is_ticket?: boolean;
  is_a4?: boolean;
  is_a5?: boolean;
  is_gift_ticket?: boolean;
  /** Line and quantity joined by "|", the entries by ";". */
  gift_details?: string;
  is_stub_ticket?: boolean;
  /** Print on the terminal's stub printer. */
  is_stub_printer?: boolean;
  is_accessory_ticket?: boolean;
  is_email?: boolean;
  email_address?: string[];
  email_cc?: string[];
  email_bcc?: string[];
  email_subject?: string;
  email_message?: string;
  /** Print on a printer of the restaurant zone `rest_zone_id`. */
  use_rest_printer?: boolean;
  rest_zone_id?: number;
  /** The zone printer's section; without it the printer of the bills. */
  rest_printer_type?: string;
  /** "html" asks for a page to look at in place of a print. */
  format?: string;
}
