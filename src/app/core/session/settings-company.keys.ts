import type { AuthUser } from './user-record.rules';

/** Getter of `Settings` → key of the user record. */
export const COMPANY_SETTINGS = {
  // Working day
  workdayChangeTime: 'config_system__workday_change_time',
  posRestPeriodChangeTime: 'config_system__pos_rest_period_change_time',
  configAppAskSessionTillOpenValue: 'config_system__app_ask_session_till_open_value',

  // Money and numbers
  currencySymbol: 'config_system__currency__symbol',
  currencyNumDecimals: 'config_system__currency__num_decimals',
  currencyNumDecimalsStk: 'config_system__currency__num_decimals_stk',
  numDecimalsQuantity: 'config_system__num_decimals_quantity',
  numDecimalsDiscounts: 'config_system__num_decimals_discounts',
  decimalSeparator: 'config_system__decimal_separator',
  thousandsSeparator: 'config_system__thousands_separator',
  extraDecimalsDisplay: 'config_system__extra_decimals_display',

  // Sale screen
  posConfirmationBeep: 'config_system__pos_confirmation_beep',
  posHideSearchBar: 'config_system__pos_hide_search_bar',
  posHideObsoleteProducts: 'config_system__pos_hide_obsolete_products',
  posNeverMergeLines: 'config_system__pos_never_merge_lines',
  posMergeDetailsOnFinalize: 'config_system__pos_merge_details_on_finalize',
  posUseLiteVersion: 'config_system__pos_use_lite_version',
  useLongDescription: 'config_system__use_long_description',
  useSecondaryVatTax: 'config_system__use_secondary_vat_tax',
  requirePrintOnFinalize: 'config_system__require_print_on_finalize',
  useAskPaymentOncloseDocsOnly: 'config_system__use_ask_payment_onclose_docs_only',

  // Kitchen orders, menus and tables
  posUseOrderNumbers: 'config_system__pos_use_order_numbers',
  posResetOrderNumbersDaily: 'config_system__pos_reset_order_numbers_daily',
  posGroupOrderMessages: 'config_system__pos_group_order_messages',
  posUseOrdersKds: 'config_system__pos_use_orders_kds',
  posUseMenus: 'config_system__pos_use_menus',
  posMenusPrintItems: 'config_system__pos_menus_print_items',
  posMenusPrintItemsTotals: 'config_system__pos_menus_print_items_totals',
  posEnableZonesLayout: 'config_system__pos_enable_zones_layout',
  posEnableZonesLayoutOnTablets: 'config_system__pos_enable_zones_layout_on_tablets',
  posAllowEmitTableConsultation: 'config_system__pos_allow_emit_table_consultation',
  posOrdersPrintInterval: 'config_system__pos_orders_print_interval',

  // Salesmen and till closing
  askSalesmanInPos: 'config_system__ask_salesman_in_pos',
  posUnbindSalesmanAfterSale: 'config_system__pos_unbind_salesman_after_sale',
  posUnbindSalesmanAfterTimeout: 'config_system__pos_unbind_salesman_after_timeout',
  posUpdateSalesmanOnFinalize: 'config_system__pos_update_salesman_on_finalize',
  posSaveSalesmanActions: 'config_system__pos_save_salesman_actions',
  posCanCloseTillsWithPendingSales: 'config_system__pos_can_close_tills_with_pending_sales',
  posCanCloseTillsWithPendingSalesIgnoreStaff:
    'config_system__pos_can_close_tills_with_pending_sales_ignore_staff',

  // Customers and documents
  finalCustomerId: 'config_system__final_customer_id',
  finalFiscalNumber: 'config_system__final_customer__fiscal_number',
  useFinalCustomerAccount: 'config_system__use_final_customer_account',
  useCustomerOpticianOptions: 'config_system__use_customer_optician_options',
  useInternalConsumption: 'config_system__use_internal_consumption',
  useStockManagement: 'config_system__use_stock_management',
  useGlobalTransportDocuments: 'config_system__use_global_transport_documents',
  usePosShipmentGuides: 'config_system__use_pos_shipment_guides',
  useProductReservations: 'config_system__use_product_reservations',
  limitProductReservationByDays: 'config_system__limit_product_reservation_by_days',
  maxProductReservationDays: 'config_system__max_product_reservation_days',

  // VAT exemption
  isVatExempt: 'config_system__is_vat_exempt',
  vatTaxExempt: 'config_system__vat_exempt_vat_tax',
  vatTaxExemptTaxCode: 'config_system__vat_exempt_vat_tax__tax_code',
  vatTaxExemptExemption: 'config_system__vat_exempt_tax_exemption',
  vatTaxExemptExemptionCode: 'config_system__vat_exempt_tax_exemption__code',
  vatTaxExemptExemptionDescription: 'config_system__vat_exempt_tax_exemption__description',
  vatTaxExemptExemptionReason: 'config_system__vat_exempt_tax_exemption__reason',

  // Contents of the day report
  dayPrintTotalsUser: 'config_system__day_print_totals_user',
  dayPrintTotalsTerminal: 'config_system__day_print_totals_terminal',
  dayPrintTotalsSalesmen: 'config_system__day_print_totals_salesmen',
  dayPrintTotalsUserDiscounts: 'config_system__day_print_totals_user_discounts',
  dayPrintTotalsFamily: 'config_system__day_print_totals_family',
  dayPrintTotalsSubFamily: 'config_system__day_print_totals_sub_family',
  dayPrintTotalsProduct: 'config_system__day_print_totals_product',
  dayPrintTotalsDocument: 'config_system__day_print_totals_document',
  dayPrintTotalsTaxes: 'config_system__day_print_totals_taxes',
  dayPrintAnnulledDocHeaders: 'config_system__day_print_annulled_doc_headers',
  dayPrintTotalsPaymentMethod: 'config_system__day_print_totals_payment_method',
  dayPrintTotalsNumDocuments: 'config_system__day_print_totals_num_documents',

  // E-mail addresses for the tax export
  saftEmail: 'config_system__saft_email',
  accountantEmail: 'config_system__accountant_email',

  // Payment devices and methods
  useAlicePaymentSystem: 'config_system__use_alice_payment_system',
  alicePrintAuto: 'config_system__alice_print_auto',
  aliceAllowAsyncPrint: 'config_system__alice_allow_async_print',
  aliceAllowOtherPaymentMethods: 'config_system__alice_allow_other_payment_methods',
  useSibsPaymentSystem: 'config_system__use_sibs_payment_system',
  useTpaPaymentSystem: 'config_system__use_tpa_payment_system',
  tpaPaymentSystemProvider: 'config_system__tpa_payment_system_provider',
  posUseTips: 'config_system__pos_use_tips',
  posPaymentMethodsIds: 'config_system__pos_payment_methods',

  // Laundry
  useLaundryOptions: 'config_system__use_laundry_options',
  askLaundryHangerInDetails: 'config_system__ask_laundry_hanger_in_details',
  hangerDescription: 'config_system__hanger_description',
  useAutomaticHangerNumeration: 'config_system__use_automatic_hanger_numeration',
  maxDeliveryDays: 'config_system__max_delivery_days',
  numDeliveryDays: 'config_system__num_delivery_days',
  excludeSaturday: 'config_system__exclude_saturday',
  excludeSunday: 'config_system__exclude_sunday',
  useWorkSheetForLaundry: 'config_system__use_work_sheet_for_laundry',

  // Access-control tickets
  useTickets: 'config_system__use_tickets',
  ticketsSystem: 'config_system__tickets_system',
  ticketsNumberFormat: 'config_system__tickets_number_format',

  // Offline operation
  posSyncTime: 'config_system__pos_sync_time',

  // Location
  location: 'location',
  locationId: 'location_id',
  locationUsePosA4PrintLayout: 'location_use_pos_a4_print_layout',
  locationUsePosGiftTicket: 'location_use_pos_gift_ticket',
  locationForcePriceLine: 'location__force_location_price_line',
  locationPosUseMultiStation: 'location__pos_use_multi_station',
  locationPosMasterStationIp: 'location__pos_master_station_ip',
  locationPosMasterStationMac: 'location__pos_master_station_mac',
  locationPosMultiStationOfflineSerie: 'location__pos_multi_station_offline_serie',
  locationPosMultiStationOfflineSerieName: 'location__pos_multi_station_offline_serie_name',
  locationPosTicketLines: 'location__pos_ticket_lines',
  locationPosTicketFooterLines: 'location__pos_ticket_footer_lines',

  // Company
  companyCode: 'company_code',
  companyName: 'company_name',
  companyTimeZone: 'company_time_zone',
  isOfficialDemoCompany: 'is_official_demo_company',
  isDemo: 'is_demo',
  companyFiscalNumber: 'fiscal_number',
  commercialName: 'commercial_name',
  conservatory: 'conservatory',
  socialCapital: 'social_capital',
  atCertificateNumberPt: 'at_certificate_number_pt',
  registrationNumber: 'registration_number',
  registrationDate: 'registration_date',
  street1: 'street1',
  street2: 'street2',
  zipCode: 'zip_code',
  zipLocale: 'zip_locale',
  city: 'city',

  // User and till session
  username: 'username',
  userId: 'id',
  fullName: 'full_name',
  terminal: 'terminal',
  terminalId: 'terminal_id',
  till: 'till',
  tillId: 'till_id',
  todayStr: 'today_str',
  appSessionId: 'app_session_id',
  tillDescription: 'app_session__till_description',
  appSessionUserId: 'app_session__user_id',
  appSessionSessionDate: 'app_session__session_date',
  versionApp: 'version_app',

  // Rights and notices
  hasAccessBackoffice: 'has_access_backoffice',
  hasFeatureAccounts: 'has_feature_accounts',
  canEmitSaft: 'can_emit_saft',
  hasAlerts: 'has_alerts',
  alerts: 'alerts',
  isReady: 'is_ready',
  permissions: 'permissions',
  permissionsPerSalesman: 'permissions_per_salesman',
  isSalesman: 'is_salesman',

  // Master data
  customers: 'customers',
  lastCustomerId: 'last_customer_id',
  salesmen: 'salesmen',
  paymentTerms: 'payment_terms',
  countries: 'countries',
  restZones: 'rest_zones',
  restOrderPrinterTypes: 'rest_order_printer_types',
  defaultSalesmanId: 'default_salesman_id',
  defaultSalesman: 'default_salesman',
  defaultWarehouseId: 'default_warehouse_id',
  defaultWarehouse: 'default_warehouse',
  priceLines: 'price_lines',
  defaultPriceLineId: 'default_price_line_id',
  defaultPriceLine: 'default_price_line',
  paymentMethods: 'payment_methods',
  families: 'families',
  printPosPrintData: 'pos_print_data',
  ticketsPrinters: 'tickets_printer_info',
} as const satisfies Record<string, keyof AuthUser>;
