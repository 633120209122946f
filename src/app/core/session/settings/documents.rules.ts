/*
 * Lists the cloud settings that govern customers, prices, printed documents, stock and taxes, and
 * derives two document ids from the record's constants. Each row ties the name that the program
 * uses to the stored key and to a starting value; that value also fixes the type, which is why
 * empty lists and objects carry a cast. The second table holds plain keys with starting values and
 * gives them no such name. The two functions at the end keep no state: they read the facts handed
 * to them on each call, so their answer follows whatever the record holds at that moment.
 */
import type { Country, Customer } from '../../records/customer.model';
import type { PriceLine } from '../../records/price-line.model';
import type { PrintData } from '../../records/print-data.model';
import { type Facts, setting } from './setting';

/** Documents, and whom, at which prices and under which taxes they are made. */
export const rows = {
  // Customers
  lastCustomerId: setting('last_customer_id', 0),
  customers: setting('customers', [] as Customer[]),
  countries: setting('countries', [] as Country[]),
  useCustomerOpticianOptions: setting('config_system__use_customer_optician_options', false),
  useFinalCustomerAccount: setting('config_system__use_final_customer_account', true),
  finalCustomerId: setting('config_system__final_customer_id', 0),
  finalFiscalNumber: setting('config_system__final_customer__fiscal_number', ''),

  // Prices
  defaultPriceLineId: setting('default_price_line_id', 0),
  defaultPriceLine: setting('default_price_line', ''),
  locationForcePriceLine: setting('location__force_location_price_line', false),
  priceLines: setting('price_lines', [] as PriceLine[]),
  terminalForceTerminalPriceLine: setting('terminal__force_terminal_price_line', false),
  terminalPriceLineId: setting('terminal__price_line_id', 0),
  terminalPriceLine: setting('terminal__price_line', ''),

  // Documents
  locationUsePosA4PrintLayout: setting('location_use_pos_a4_print_layout', false),
  locationUsePosGiftTicket: setting('location_use_pos_gift_ticket', false),
  locationPosTicketLines: setting('location__pos_ticket_lines', [] as string[]),
  locationPosTicketFooterLines: setting('location__pos_ticket_footer_lines', [] as string[]),
  printPosPrintData: setting('pos_print_data', {} as PrintData),
  requirePrintOnFinalize: setting('config_system__require_print_on_finalize', false),
  terminalDocumentSerieId: setting('terminal__document_serie_id', 0),
  terminalPosDocumentLayoutId: setting('terminal__pos_document_layout_id', 0),
  terminalPosDocumentId: setting('terminal__pos_document_id', 0),
  terminalPosDocumentNature: setting('terminal__pos_document__document_nature', 0),
  terminalPosDocumentSerieId: setting('terminal__pos_document_serie_id', 0),
  terminalPosTerminalPrintCopies: setting('terminal__pos_terminal_print_copies', 0),
  terminalPosDocumentLayout: setting('terminal__pos_document_layout', ''),
  terminalPosDocument: setting('terminal__pos_document', ''),
  terminalPosDocumentSerie: setting('terminal__pos_document_serie', ''),

  // Guides, reservations and stock
  defaultWarehouseId: setting('default_warehouse_id', 0),
  defaultWarehouse: setting('default_warehouse', ''),
  usePosShipmentGuides: setting('config_system__use_pos_shipment_guides', false),
  useGlobalTransportDocuments: setting('config_system__use_global_transport_documents', false),
  useProductReservations: setting('config_system__use_product_reservations', false),
  limitProductReservationByDays: setting('config_system__limit_product_reservation_by_days', false),
  maxProductReservationDays: setting('config_system__max_product_reservation_days', 0),
  useInternalConsumption: setting('config_system__use_internal_consumption', false),
  useStockManagement: setting('config_system__use_stock_management', true),

  // Taxes
  canEmitSaft: setting('can_emit_saft', false),
  useSecondaryVatTax: setting('config_system__use_secondary_vat_tax', false),
  isVatExempt: setting('config_system__is_vat_exempt', false),
  vatTaxExempt: setting('config_system__vat_exempt_vat_tax', 0),
  vatTaxExemptTaxCode: setting('config_system__vat_exempt_vat_tax__tax_code', 0),
  vatTaxExemptExemption: setting('config_system__vat_exempt_tax_exemption', 0),
  vatTaxExemptExemptionCode: setting('config_system__vat_exempt_tax_exemption__code', ''),
  vatTaxExemptExemptionDescription: setting('config_system__vat_exempt_tax_exemption__description', ''),
  vatTaxExemptExemptionReason: setting('config_system__vat_exempt_tax_exemption__reason', ''),
  saftEmail: setting('config_system__saft_email', ''),
  accountantEmail: setting('config_system__accountant_email', ''),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  default_party_id: 0,
  default_party_name: '',
  default_party_fiscal_number: '',
  config_system__use_entity_beneficiary: false,
  config_system__use_customer_card_points: false,
  config_system__use_customer_card_discounts: false,
  config_system__use_customer_cards: false,
  config_system__show_cost_price_on_sale: false,
  location_use_pos_a5_print_layout: false,
  config_system__use_self_billing: false,
  config_system__use_qr_code_receipt_printer: false,
  config_system__use_accessory_print_products: false,
  terminal__document_id: 0,
  terminal__pos_document_layout_print_type_id: 0,
  terminal__pos_terminal_print_columns: 0,
  terminal__document: '',
  terminal__document_serie: '',
  terminal__pos_document_layout_print_type: '',
  config_system__use_prepare_sale: false,
  config_system__use_delivery_notes_documents: false,
  config_system__use_unique_internal_consumption_customer: false,
  terminal__warehouse_id: 0,
  terminal__warehouse: '',
  config_system__is_at_comm_mandatory: false,
};

/**
 * The id comes from the record's constants and not from a row above, so it has no starting value
 * of its own. The fallback uses || and not ??, which turns a missing constant, 0 and an empty
 * value alike into null: 7 gives 7, while 0 gives null. Callers thus have one value to test for
 * "not configured" and never receive 0 as though it were a usable id. Only the key may be missing;
 * the constants object itself has to be there, because reading a key from undefined would throw.
 */
export const internalConsumptionId = ({ record }: Facts) =>
  record.constants.config_document__internal_consumption_id || null;
/**
 * Follows the same rule as the internal consumption id: 12 gives 12, while 0 or a missing constant
 * gives null. Changing || to ?? would let 0 through as an id. The result doesn't depend on whether
 * product reservations are switched on, since that setting isn't read here; a caller that cares
 * about it has to check both.
 */
export const reservationId = ({ record }: Facts) => record.constants.config_document__reservation_id || null;
