import type { DocumentNature } from '../enums';
import type { PrintOptions } from './print-options.model';
import type { PosSale, SaleDetail, SalePayment, SaleTransport } from './sale.model';

/** What the cloud service is sent to make a document of a sale. It works out taxes and numbers by itself. */
export interface SalePayload extends Partial<PrintOptions>, SaleTransport, TakenOver {
  guid: string;
  is_offline_document: false;
  is_offline: false;
  finalize: boolean;
  document_nature: DocumentNature;
  is_valued: boolean;
  /** A plain number with "." and without trailing zeros. */
  global_discount1: string;
  document?: number;
  /** When the document carries prices. */
  total_amount?: number;
  details: SalePayloadDetail[];
  payments?: SalePayment[];
  is_laundry_document?: true;
  table_id?: number;
  auto_print?: true;
}

/** Keys that go as the sale has them. */
type TakenOver = Partial<
  Pick<
    PosSale,
    | 'is_tax_included'
    | 'price_line'
    | 'salesman'
    | 'warehouse'
    | 'header_text'
    | 'footer_text'
    | 'obs'
    | 'vat_tax_type'
    | 'party_id'
    | 'party_fiscal_number'
    | 'party_name'
    | 'payment_term'
    | 'our_reference'
    | 'is_laundry'
    | 'hanger_description'
    | 'required_delivery_date'
    | 'table_consults'
    | 'table_description'
    | 'table_zone'
    | 'table_number'
    | 'table_number_of_seats'
    | 'table_time'
    | 'is_take_away'
    | 'take_away_name'
    | 'take_away_call_date'
    | 'take_away_call_hour'
    | 'take_away_date'
    | 'take_away_hour'
    | 'take_away_contact'
    | 'take_away_address'
  >
>;

export interface SalePayloadDetail extends Partial<
  Pick<
    SaleDetail,
    | 'line_unit_value'
    | 'measure_unit'
    | 'conversion_rate'
    | 'salesman'
    | 'line_discount1'
    | 'short_description'
    | 'long_description'
    | 'is_laundry'
    | 'hanger_description'
    | 'has_lots'
    | 'lot_number'
    | 'use_serial_number'
    | 'size'
    | 'color'
    | 'menu_items'
  >
> {
  code: string;
  base_qty: number;
  /** One entry, which holds every chosen number. */
  serial_numbers?: string[];
  /** The line's `use_sizes_colors`, under the service's own name. */
  use_sizes_color?: boolean;
}
