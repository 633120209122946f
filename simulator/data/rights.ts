/*
 * Builds ready-made permission maps, one for each kind of till user, as plain data computed once
 * on import. Blocks of right names are split into lists, each list becomes a map giving its rights
 * the same access flags, and the exported profiles merge those maps with object spread, where a
 * later map wins on a repeated right. A right that a profile lacks is absent from its map, not
 * present with false flags.
 */
import type { PermissionMap } from '../../src/app/core/records/permission.model.ts';

/**
 * The blocks below start with a line break, so without the trim the first element would be an
 * empty string and would end up as a right of its own.
 */
const keys = (text: string): string[] => text.trim().split(/\s+/);

/** Whole areas: the cloud service marks them as menus, and their access stands for everything else. */
const AREAS = keys(`
  _DASHBOARD _DASHBOARD_MAIN _DASHBOARD_SALES _ACCOUNTS_TILLS _POS_MODULE _POS_MODULE_SESSIONS _POS_MODULE_REST _SALES_INVOICING
  _SALES_OTHER_DOCUMENTS _SALES_CHECKING_ACCOUNTS _SALES_GUIDES _OTHER_DOCUMENTS _BUYS_INVOICING`);

/** What an employee at the counter does all day. */
const COUNTER = keys(`
  till_movements till_inbounds till_outbounds pos_create_entry_exit_till_docs pos_view_session_totals pos_close_session
  invoices invoice_receipts simplified_invoices credit_notes receipts internal_documents purchase_orders estimates
  customers products families sub_families product_stocks product_prices price_lines countries measure_units payment_methods
  pos_can_open_drawer pos_print_offer_tickets pos_can_cancel_current_sale pos_change_customer_with_lines pos_change_document_with_lines
  pos_allow_delete_lines_before_subtotal pos_allow_close_accounts pos_allow_order_reprint pos_allow_emit_subtotal pos_allow_table_transfer
  pos_create_invoices pos_emit_receipts pos_view_internal_consumption_self pos_add_internal_consumption_self`);

/**
 * Holds only what comes on top of COUNTER, so it is not a complete role: a profile made from this
 * list alone would lack invoices, products and customers.
 */
const MANAGER = keys(`
  sales_reports till_movements_daily_today_report till_movements_daily_7days_report till_movements_daily_30days_report
  till_movements_daily_nolimit_report sales_management_report_logs sales_invoicing_report_logs sales_checking_accounts_report_logs
  tables_entities_report_logs stocks_movements_report_logs pos_view_day_totals pos_close_day pos_view_all_sessions_today
  pos_annul_till_movements debit_notes credit_notes_other_locations customer_current_accounts shipment_guides transport_guides
  global_transport_guides work_sheets saft_logs pos_annul_documents stock_counts inventory inbound_stocks suppliers salesmen
  product_cost_prices tax_tables config_system locations terminals config_pos_hardware pos_change_global_discount
  allow_change_global_discount pos_change_unit_price pos_change_line_discounts allow_reprint_documents allow_reprint_accessory_ticket
  pos_allow_delete_lines_after_subtotal pos_allow_access_others_tables pos_allow_zones_config pos_view_internal_consumption_last_2_days
  pos_view_internal_consumption_history pos_view_internal_consumption_others pos_add_internal_consumption_others
  pos_delete_internal_consumption_self pos_delete_internal_consumption_others pos_create_credit_notes
  pos_create_credit_notes_other_locations`);

/**
 * Viewing, adding and changing are granted to each listed right; only the menu mark and deletion
 * vary. For example, granted(['products'], false, false) gives one entry with is_menu and
 * can_delete false and the other flags true. An empty list gives an empty map.
 */
const granted = (rights: string[], isMenu = false, canDelete = true): PermissionMap =>
  Object.fromEntries(
    rights.map((right) => [
      right,
      {
        has_access: true,
        is_menu: isMenu,
        can_view: true,
        can_add: true,
        can_change: true,
        can_delete: canDelete,
      },
    ]),
  );

/**
 * Spreading copies only references, so the profiles built from this map share its flag objects:
 * changing one in place would show in both `all` and `counter`.
 */
const menus = granted(AREAS, true);
/**
 * Returns a new map and leaves the given one as it was. Names match exactly, so removing
 * '_DASHBOARD' keeps '_DASHBOARD_MAIN', which is why callers list each one. Unknown names are
 * ignored.
 */
const without = (permissions: PermissionMap, ...rights: string[]): PermissionMap =>
  Object.fromEntries(Object.entries(permissions).filter(([right]) => !rights.includes(right)));

/**
 * `satisfies` checks the maps while keeping the four profile names as literal keys. In `counter`
 * the nine remaining areas keep can_delete true, as they come from `menus`, while its ordinary
 * rights have it false.
 */
export const PERMISSIONS = {
  all: { ...menus, ...granted([...COUNTER, ...MANAGER]) },
  counter: {
    ...without(menus, '_DASHBOARD', '_DASHBOARD_MAIN', '_DASHBOARD_SALES', '_BUYS_INVOICING'),
    ...granted(COUNTER, false, false),
  },
  trainee: {
    ...granted(['_POS_MODULE', '_SALES_INVOICING'], true),
    ...granted(['products', 'families', 'invoice_receipts', 'simplified_invoices'], false, false),
  },
  'no-pos': {},
} satisfies Record<string, PermissionMap>;
