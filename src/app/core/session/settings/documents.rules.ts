import type { Country, Customer } from '../../records/customer.model';
import type { PriceLine } from '../../records/price-line.model';
import type { PrintData } from '../../records/print-data.model';
import { type Facts, setting } from './setting';

/** Documents, and whom, at which prices and under which taxes they are made. */
export const rows = {
  // Customers
  last_customer_id: setting(0, 'lastCustomerId'),
  default_party_id: setting(0),
  default_party_name: setting(''),
  default_party_fiscal_number: setting(''),
  customers: setting([] as Customer[], 'customers'),
  countries: setting([] as Country[], 'countries'),
  config_system__use_customer_optician_options: setting(false, 'useCustomerOpticianOptions'),
  config_system__use_entity_beneficiary: setting(false),
  config_system__use_customer_card_points: setting(false),
  config_system__use_customer_card_discounts: setting(false),
  config_system__use_customer_cards: setting(false),
  config_system__use_final_customer_account: setting(true, 'useFinalCustomerAccount'),
  config_system__final_customer_id: setting(0, 'finalCustomerId'),
  config_system__final_customer__fiscal_number: setting('', 'finalFiscalNumber'),

  // Prices
  default_price_line_id: setting(0, 'defaultPriceLineId'),
  default_price_line: setting('', 'defaultPriceLine'),
  location__force_location_price_line: setting(false, 'locationForcePriceLine'),
  price_lines: setting([] as PriceLine[], 'priceLines'),
  config_system__show_cost_price_on_sale: setting(false),
  terminal__force_terminal_price_line: setting(false, 'terminalForceTerminalPriceLine'),
  terminal__price_line_id: setting(0, 'terminalPriceLineId'),
  terminal__price_line: setting('', 'terminalPriceLine'),

  // Documents
  location_use_pos_a4_print_layout: setting(false, 'locationUsePosA4PrintLayout'),
  location_use_pos_a5_print_layout: setting(false),
  location_use_pos_gift_ticket: setting(false, 'locationUsePosGiftTicket'),
  location__pos_ticket_lines: setting([] as string[], 'locationPosTicketLines'),
  location__pos_ticket_footer_lines: setting([] as string[], 'locationPosTicketFooterLines'),
  pos_print_data: setting({} as PrintData, 'printPosPrintData'),
  config_system__use_self_billing: setting(false),
  config_system__require_print_on_finalize: setting(false, 'requirePrintOnFinalize'),
  config_system__use_qr_code_receipt_printer: setting(false),
  config_system__use_accessory_print_products: setting(false),
  terminal__document_id: setting(0),
  terminal__document_serie_id: setting(0, 'terminalDocumentSerieId'),
  terminal__pos_document_layout_id: setting(0, 'terminalPosDocumentLayoutId'),
  terminal__pos_document_layout_print_type_id: setting(0),
  terminal__pos_document_id: setting(0, 'terminalPosDocumentId'),
  terminal__pos_document__document_nature: setting(0, 'terminalPosDocumentNature'),
  terminal__pos_document_serie_id: setting(0, 'terminalPosDocumentSerieId'),
  terminal__pos_terminal_print_copies: setting(0, 'terminalPosTerminalPrintCopies'),
  terminal__pos_terminal_print_columns: setting(0),
  terminal__document: setting(''),
  terminal__document_serie: setting(''),
  terminal__pos_document_layout: setting('', 'terminalPosDocumentLayout'),
  terminal__pos_document_layout_print_type: setting(''),
  terminal__pos_document: setting('', 'terminalPosDocument'),
  terminal__pos_document_serie: setting('', 'terminalPosDocumentSerie'),

  // Guides, reservations and stock
  default_warehouse_id: setting(0, 'defaultWarehouseId'),
  default_warehouse: setting('', 'defaultWarehouse'),
  config_system__use_prepare_sale: setting(false),
  config_system__use_pos_shipment_guides: setting(false, 'usePosShipmentGuides'),
  config_system__use_global_transport_documents: setting(false, 'useGlobalTransportDocuments'),
  config_system__use_delivery_notes_documents: setting(false),
  config_system__use_product_reservations: setting(false, 'useProductReservations'),
  config_system__limit_product_reservation_by_days: setting(false, 'limitProductReservationByDays'),
  config_system__max_product_reservation_days: setting(0, 'maxProductReservationDays'),
  config_system__use_internal_consumption: setting(false, 'useInternalConsumption'),
  config_system__use_unique_internal_consumption_customer: setting(false),
  config_system__use_stock_management: setting(true, 'useStockManagement'),
  terminal__warehouse_id: setting(0),
  terminal__warehouse: setting(''),

  // Taxes
  can_emit_saft: setting(false, 'canEmitSaft'),
  config_system__is_at_comm_mandatory: setting(false),
  config_system__use_secondary_vat_tax: setting(false, 'useSecondaryVatTax'),
  config_system__is_vat_exempt: setting(false, 'isVatExempt'),
  config_system__vat_exempt_vat_tax: setting(0, 'vatTaxExempt'),
  config_system__vat_exempt_vat_tax__tax_code: setting(0, 'vatTaxExemptTaxCode'),
  config_system__vat_exempt_tax_exemption: setting(0, 'vatTaxExemptExemption'),
  config_system__vat_exempt_tax_exemption__code: setting('', 'vatTaxExemptExemptionCode'),
  config_system__vat_exempt_tax_exemption__description: setting('', 'vatTaxExemptExemptionDescription'),
  config_system__vat_exempt_tax_exemption__reason: setting('', 'vatTaxExemptExemptionReason'),
  config_system__saft_email: setting('', 'saftEmail'),
  config_system__accountant_email: setting('', 'accountantEmail'),
};

export const internalConsumptionId = ({ record }: Facts) =>
  record.constants.config_document__internal_consumption_id || null;
export const reservationId = ({ record }: Facts) => record.constants.config_document__reservation_id || null;
