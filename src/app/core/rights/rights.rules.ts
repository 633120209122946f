/*
 * Answers whether the current user may do something, by one small rule for each right. A rule in
 * `RIGHTS` is a plain function that puts its questions to a `can` function and, in some cases,
 * also reads feature switches from the settings. The loop at the end turns the lines of the table
 * into methods of `Asker`, and `RightsTable` exports that class with the matching type. A question
 * therefore runs from the method through its rule to `Asker.can`, and from there to `isGranted`.
 * No answer is stored, so the settings are read again at each question.
 */
import type { SettingsValues } from '../session/settings-table.rules';
import { type Access, isGranted } from './permissions.rules';

/**
 * The one question that the rules below put about permissions. They receive it as a parameter, so
 * the table needs no knowledge of where the permissions are kept; `Asker` hands in its own bound
 * method.
 */
export type Can = (key: string, access: Access) => boolean;

/** What rights follow from. */
type RightsSettings = Pick<
  SettingsValues,
  | 'permissions'
  | 'permissionsActiveSalesman'
  | 'hasFeatureAccounts'
  | 'isSalesman'
  | 'usePosShipmentGuides'
  | 'useGlobalTransportDocuments'
>;

/**
 * A rule has to answer at once, with a boolean and not a promise. Rules that depend on permissions
 * alone may leave out `settings`, since TypeScript accepts a function with fewer parameters here.
 */
type Right = (can: Can, settings: RightsSettings) => boolean;

/**
 * Returns the rule without asking anything yet, so the table can be built before any user is
 * known. `view('customers')` calls `can('customers', 'view')` only when `hasPermissionCustomers()`
 * is asked.
 */
const view =
  (key: string): Right =>
  (can) =>
    can(key, 'view');
/**
 * Asks for "add" and nothing else: the rule does not look at "view" for the same key.
 * `hasPermissionNewCustomer()` and `hasPermissionCustomers()` are thus two separate questions.
 */
const add =
  (key: string): Right =>
  (can) =>
    can(key, 'add');
/**
 * For records that exist already; making a new one is asked with `add`, under the same key.
 */
const change =
  (key: string): Right =>
  (can) =>
    can(key, 'change');
/**
 * Can't be called `delete`, which is a reserved word; the access that it asks for is still
 * 'delete'.
 */
const remove =
  (key: string): Right =>
  (can) =>
    can(key, 'delete');
/**
 * Some report logs are asked with "access" where others use "view". The two are different
 * questions to `can`, so exchanging the helpers would change who gets in.
 */
const access =
  (key: string): Right =>
  (can) =>
    can(key, 'access');

/**
 * Needs both grants: with "add" on `credit_notes` but no "view" on `pos_create_credit_notes` the
 * answer is false. It stands outside the table because two lines use it, and above it because the
 * table reads the constant while it is being built.
 */
const newCreditNote: Right = (can) => can('credit_notes', 'add') && can('pos_create_credit_notes', 'view');

/** Every right that a screen can ask for. Keys that begin with `pos_` or `allow_` know only "view". */
export const RIGHTS = {
  // Dashboard and reports
  hasPermissionDashboard: view('_DASHBOARD'),
  hasPermissionDashboardMain: view('_DASHBOARD_MAIN'),
  hasPermissionDashboardSales: view('_DASHBOARD_SALES'),
  hasPermissionSalesReports: view('sales_reports'),
  hasPermissionTillMovementsDailyTodayReport: view('till_movements_daily_today_report'),
  hasPermissionTillMovementsDailyDaysReport: view('till_movements_daily_7days_report'),
  hasPermissionTillMovementsDaily30daysReport: view('till_movements_daily_30days_report'),
  hasPermissionTillMovementsDailyNoLimitReport: view('till_movements_daily_nolimit_report'),
  hasPermissionSalesManagementReportLogs: view('sales_management_report_logs'),
  hasPermissionSalesInvoicingReportLogs: view('sales_invoicing_report_logs'),
  hasPermissionSalesCheckingAccountsReportLogs: access('sales_checking_accounts_report_logs'),
  hasPermissionTablesEntitiesReportLogs: access('tables_entities_report_logs'),
  // Written out because the permission alone is not enough. A user with "access" and
  // `hasFeatureAccounts` set still gets false when `isSalesman` is true.
  hasPermissionStockMovementsReportLogs: (can, settings) =>
    can('stocks_movements_report_logs', 'access') && settings.hasFeatureAccounts && !settings.isSalesman,

  // Tills and sessions
  hasPermissionAccountsTills: view('_ACCOUNTS_TILLS'),
  // The switch comes first, so without `hasFeatureAccounts` no permission is looked up. The rule
  // repeats the question of `hasPermissionAccountsTills`, which means that till movements are
  // never granted where that right is refused.
  hasPermissionTillMovements: (can, settings) =>
    settings.hasFeatureAccounts && can('_ACCOUNTS_TILLS', 'view') && can('till_movements', 'view'),
  hasPermissionPosCreateEntryExitTillDocs: view('pos_create_entry_exit_till_docs'),
  hasPermissionTillInbounds: view('till_inbounds'),
  hasPermissionAddTillInbound: add('till_inbounds'),
  hasPermissionTillOutbounds: view('till_outbounds'),
  hasPermissionAddTillOutbound: add('till_outbounds'),
  hasPermissionViewPosModule: view('_POS_MODULE'),
  hasPermissionViewPosModuleSessions: view('_POS_MODULE_SESSIONS'),
  hasPermissionViewSessionTotals: view('pos_view_session_totals'),
  hasPermissionCloseSession: view('pos_close_session'),
  hasPermissionViewDayTotals: view('pos_view_day_totals'),
  hasPermissionCloseDay: view('pos_close_day'),
  hasPermissionViewAllSessionsToday: view('pos_view_all_sessions_today'),
  hasPermissionPosAnnulTillMovements: view('pos_annul_till_movements'),

  // Sales documents
  hasPermissionSales: view('_SALES_INVOICING'),
  hasPermissionInvoices: view('invoices'),
  // Two grants again: one for the document, one for making it at the till. Someone who has only
  // "add" on `invoices` gets false here, whatever `hasPermissionInvoices()` says.
  hasPermissionNewInvoice: (can) => can('invoices', 'add') && can('pos_create_invoices', 'view'),
  hasPermissionInvoiceReceipts: view('invoice_receipts'),
  hasPermissionNewInvoiceReceipt: add('invoice_receipts'),
  hasPermissionSimplifiedInvoices: view('simplified_invoices'),
  hasPermissionNewSimplifiedInvoice: add('simplified_invoices'),
  hasPermissionDebitNotes: view('debit_notes'),
  hasPermissionNewDebitNote: add('debit_notes'),
  hasPermissionCreditNotes: view('credit_notes'),
  hasPermissionNewCreditNote: newCreditNote,
  // The key for other locations only widens the ordinary right: without "view" on `credit_notes`
  // it gives nothing.
  hasPermissionCreditNotesOtherLocations: (can) =>
    can('credit_notes', 'view') && can('credit_notes_other_locations', 'view'),
  // Takes four grants: the two of `newCreditNote` and the two below. Whoever gets true here also
  // gets true from `hasPermissionNewCreditNote()`. `settings` is passed on because the type
  // `Right` asks for both arguments, although `newCreditNote` doesn't read it.
  hasPermissionNewCreditNotesOtherLocations: (can, settings) =>
    newCreditNote(can, settings) &&
    can('credit_notes_other_locations', 'view') &&
    can('pos_create_credit_notes_other_locations', 'view'),
  hasPermissionReceipts: view('receipts'),
  // Follows the pattern of new invoices, but the second key is `pos_emit_receipts`, not one that
  // begins with `pos_create_`.
  hasPermissionNewReceipt: (can) => can('receipts', 'add') && can('pos_emit_receipts', 'view'),
  hasPermissionInternalDocuments: view('internal_documents'),
  hasPermissionNewInternalDocuments: add('internal_documents'),
  hasPermissionSalesOtherDocuments: view('_SALES_OTHER_DOCUMENTS'),
  hasPermissionSalesCheckingAccounts: view('_SALES_CHECKING_ACCOUNTS'),
  hasPermissionCustomerCurrentAccounts: view('customer_current_accounts'),
  hasPermissionSalesGuides: view('_SALES_GUIDES'),
  // With `usePosShipmentGuides` off the answer is false whatever the user has been granted.
  hasPermissionShipmentGuides: (can, settings) =>
    settings.usePosShipmentGuides && can('shipment_guides', 'view'),
  hasPermissionNewShipmentGuide: (can, settings) =>
    settings.usePosShipmentGuides && can('shipment_guides', 'add'),
  // Transport guides hang on the same switch as shipment guides; turning it off takes away all
  // four rights, to see and to add.
  hasPermissionTransportGuides: (can, settings) =>
    settings.usePosShipmentGuides && can('transport_guides', 'view'),
  hasPermissionNewTransportGuide: (can, settings) =>
    settings.usePosShipmentGuides && can('transport_guides', 'add'),
  // Global guides have a switch of their own, so they can be on while `usePosShipmentGuides` is
  // off, and the other way round.
  hasPermissionGlobalTransportGuides: (can, settings) =>
    settings.useGlobalTransportDocuments && can('global_transport_guides', 'view'),
  hasPermissionNewGlobalTransportGuide: (can, settings) =>
    settings.useGlobalTransportDocuments && can('global_transport_guides', 'add'),
  hasPermissionOtherDocuments: view('_OTHER_DOCUMENTS'),
  hasPermissionPurchaseOrders: view('purchase_orders'),
  hasPermissionAddPurchaseOrder: add('purchase_orders'),
  hasPermissionWorkSheets: view('work_sheets'),
  hasPermissionAddWorkSheet: add('work_sheets'),
  hasPermissionEstimates: view('estimates'),
  hasPermissionAddEstimate: add('estimates'),
  hasPermissionBuysInvoicing: view('_BUYS_INVOICING'),
  hasPermissionSafts: view('saft_logs'),
  hasAddPermissionSafts: add('saft_logs'),
  hasPermissionAnnulDocuments: view('pos_annul_documents'),

  // Stocks
  hasPermissionStockCounts: view('stock_counts'),
  hasPermissionAddStockCount: add('stock_counts'),
  hasPermissionInventory: view('inventory'),
  hasPermissionAddInventory: add('inventory'),
  hasPermissionInboundStocks: view('inbound_stocks'),
  hasPermissionAddInboundStock: add('inbound_stocks'),
  hasPermissionProductStocks: view('product_stocks'),

  // Master data
  hasPermissionCustomers: view('customers'),
  hasPermissionNewCustomer: add('customers'),
  hasPermissionChangeCustomer: change('customers'),
  hasPermissionDeleteCustomer: remove('customers'),
  hasPermissionSuppliers: view('suppliers'),
  hasPermissionNewSupplier: add('suppliers'),
  hasPermissionChangeSupplier: change('suppliers'),
  hasPermissionDeleteSupplier: remove('suppliers'),
  hasPermissionSalesmen: view('salesmen'),
  hasPermissionNewSalesman: add('salesmen'),
  hasPermissionChangeSalesman: change('salesmen'),
  hasPermissionDeleteSalesman: remove('salesmen'),
  hasPermissionProducts: view('products'),
  hasPermissionNewProduct: add('products'),
  hasPermissionChangeProduct: change('products'),
  hasPermissionDeleteProduct: remove('products'),
  hasPermissionProductPrices: view('product_prices'),
  hasPermissionChangeProductPrices: change('product_prices'),
  hasPermissionProductCostPrices: view('product_cost_prices'),
  hasPermissionChangeProductCostPrice: change('product_cost_prices'),
  hasPermissionFamilies: view('families'),
  hasPermissionNewFamily: add('families'),
  hasPermissionChangeFamily: change('families'),
  hasPermissionDeleteFamily: remove('families'),
  hasPermissionSubFamilies: view('sub_families'),
  hasPermissionNewSubFamily: add('sub_families'),
  hasPermissionChangeSubFamily: change('sub_families'),
  hasPermissionDeleteSubFamily: remove('sub_families'),
  hasPermissionTaxTables: view('tax_tables'),
  hasPermissionPriceLines: view('price_lines'),
  hasPermissionCountries: view('countries'),
  hasPermissionMeasureUnits: view('measure_units'),
  hasPermissionPaymentMethods: view('payment_methods'),
  hasPermissionAddPaymentMethods: add('payment_methods'),

  // Settings
  hasPermissionConfigSystem: view('config_system'),
  hasPermissionChangeConfigSystem: change('config_system'),
  hasPermissionLocations: view('locations'),
  hasPermissionChangeLocation: change('locations'),
  hasPermissionTerminals: view('terminals'),
  hasPermissionNewTerminal: add('terminals'),
  hasPermissionChangeTerminal: change('terminals'),
  hasPermissionDeleteTerminal: remove('terminals'),
  hasPermissionConfigPosHardware: view('config_pos_hardware'),
  hasPermissionNewConfigPosHardware: add('config_pos_hardware'),
  hasPermissionChangeConfigPosHardware: change('config_pos_hardware'),
  hasPermissionDeleteConfigPosHardware: remove('config_pos_hardware'),

  // Selling-screen rights
  hasPermissionPosChangeGlobalDiscount: view('pos_change_global_discount'),
  hasPermissionAllowChangeGlobalDiscount: view('allow_change_global_discount'),
  hasPermissionPosChangeUnitPrice: view('pos_change_unit_price'),
  hasPermissionPosChangeLineDiscounts: view('pos_change_line_discounts'),
  hasPermissionPosCanOpenDrawer: view('pos_can_open_drawer'),
  hasPermissionAllowReprintDocuments: view('allow_reprint_documents'),
  hasPermissionAllowReprintAccessoryTicket: view('allow_reprint_accessory_ticket'),
  hasPermissionPosPrintOfferTickets: view('pos_print_offer_tickets'),
  hasPermissionPosCancelSale: view('pos_can_cancel_current_sale'),
  hasPermissionPosChangeDocumentWithLines: view('pos_change_document_with_lines'),
  hasPermissionPosChangeCustomerWithLines: view('pos_change_customer_with_lines'),
  hasPermissionPosAllowDeleteLinesBeforeSubtotal: view('pos_allow_delete_lines_before_subtotal'),
  hasPermissionPosAllowDeleteLinesAfterSubtotal: view('pos_allow_delete_lines_after_subtotal'),
  hasPermissionPosAllowCloseAccounts: view('pos_allow_close_accounts'),
  hasPermissionPosAllowOrderReprint: view('pos_allow_order_reprint'),
  hasPermissionPosAllowEmitSubtotal: view('pos_allow_emit_subtotal'),

  // Restaurant
  hasPermissionPosModuleRest: view('_POS_MODULE_REST'),
  hasPermissionPosAllowTableTransfer: view('pos_allow_table_transfer'),
  hasPermissionPosAllowAccessOthersTables: view('pos_allow_access_others_tables'),
  hasPermissionPosAllowZonesConfig: view('pos_allow_zones_config'),

  // Internal consumption
  hasPermissionPosViewInternalConsumptionLast2Days: view('pos_view_internal_consumption_last_2_days'),
  hasPermissionPosViewInternalConsumptionHistory: view('pos_view_internal_consumption_history'),
  hasPermissionPosViewInternalConsumptionSelf: view('pos_view_internal_consumption_self'),
  hasPermissionPosViewInternalConsumptionOthers: view('pos_view_internal_consumption_others'),
  hasPermissionPosAddInternalConsumptionSelf: view('pos_add_internal_consumption_self'),
  hasPermissionPosAddInternalConsumptionOthers: view('pos_add_internal_consumption_others'),
  hasPermissionPosDeleteInternalConsumptionSelf: view('pos_delete_internal_consumption_self'),
  hasPermissionPosDeleteInternalConsumptionOthers: view('pos_delete_internal_consumption_others'),
} satisfies Record<string, Right>;

/** The same rights as a screen asks them: `hasPermissionCustomers()`. */
export type Rights = { readonly [Name in keyof typeof RIGHTS]: () => boolean };

/**
 * Its body shows only `can`; the questions themselves are put on the prototype by the loop below.
 * That is why the export has to state the type `Asker & Rights`, which TypeScript can't work out
 * from the loop.
 */
class Asker {
  /**
   * Keeps the object itself, not a copy: a later change to its properties counts from the next
   * question on.
   */
  constructor(protected readonly settings: RightsSettings) {}

  can(key: string, access: Access): boolean {
    // Both sets of permissions are read at each call, so a change of the active salesman needs no
    // new instance. How the two are weighed against each other is left to `isGranted`.
    const { permissions: user, permissionsActiveSalesman: salesman } = this.settings;
    return isGranted({ user, salesman }, key, access);
  }
}

// Runs once, when the module is loaded. A new line in `RIGHTS` gets its method here and its type
// in `Rights`, with nothing else to add.
for (const [name, right] of Object.entries<Right>(RIGHTS)) {
  // Defined on the prototype, so that all instances and subclasses share it. Properties made this
  // way are read-only and not enumerable: `Object.keys` doesn't list them, and a plain assignment
  // to one throws in a module.
  Object.defineProperty(Asker.prototype, name, {
    // A method and not an arrow function, because `this` must be the instance that is asked. Taken
    // off its object and called alone, it has no `this` and throws.
    value(this: Asker) {
      // Rules call `can(...)` without an object, so it must be bound or it would not find
      // `this.settings`. `hasPermissionCustomers()` ends up as `isGranted({ user, salesman },
      // 'customers', 'view')`.
      return right(this.can.bind(this), this.settings);
    },
  });
}

/** One question for each line of `RIGHTS`. */
export const RightsTable = Asker as unknown as new (settings: RightsSettings) => Asker & Rights;
