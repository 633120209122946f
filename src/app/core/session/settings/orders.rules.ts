import { PosBillingSystem } from '../../enums';
import { deployment } from '../../environment';
import type { FreehandMessage } from '../../records/order-message.model';
import type { OrderPrinterType, RestZone } from '../../records/restaurant.model';
import { terminalPosUseLiteVersion } from './screen.rules';
import { type Facts, setting } from './setting';

/** Sales, tables or cards; kitchen orders, and the screens of waiters, kitchen and customers. */
export const rows = {
  // Kitchen orders and menus
  rest_order_printer_types: setting([] as OrderPrinterType[], 'restOrderPrinterTypes'),
  config_system__pos_use_orders: setting(false),
  config_system__pos_use_order_numbers: setting(false, 'posUseOrderNumbers'),
  config_system__pos_reset_order_numbers_daily: setting(false, 'posResetOrderNumbersDaily'),
  config_system__pos_group_order_messages: setting(false, 'posGroupOrderMessages'),
  config_system__pos_use_orders_kds: setting(false, 'posUseOrdersKds'),
  config_system__pos_use_menus: setting(false, 'posUseMenus'),
  config_system__pos_menus_print_items: setting(false, 'posMenusPrintItems'),
  config_system__pos_menus_print_items_totals: setting(false, 'posMenusPrintItemsTotals'),
  config_system__pos_orders_print_interval: setting(0, 'posOrdersPrintInterval'),
  terminal__pos_orders_after_action: setting('', 'terminalPosOrdersAfterAction'),
  terminal__pos_order_printer_types: setting([] as number[], 'terminalPosLayoutOrdersPrinterTypes'),
  terminal__pos_order_printer_types_codes: setting(
    [] as string[],
    'terminalPosLayoutOrdersPrinterTypesCodes',
  ),
  terminal__mobile_freehand_messages: setting([] as FreehandMessage[], 'terminalMobileFreehandMessages'),
  terminal__pos_order_print_option: setting('all', 'terminalPosLayoutOrdersPrintOption'),

  // Waiter ordering
  terminal__pos_use_layout_orders: setting(false, 'terminalPosUseLayoutOrders'),
  terminal__pos_layout_orders_allow_payments: setting(false),
  terminal__pos_layout_orders_allow_docs_consult: setting(false, 'terminalPosLayoutOrdersAllowDocsConsult'),
  terminal__pos_layout_orders_max_quantity_ordered: setting(15, 'terminalPosLayoutOrdersMaxQuantityOrdered'),

  // Kitchen display
  terminal__pos_use_layout_kds: setting(false, 'terminalPosUseLayoutKds'),
  terminal__pos_use_layout_digital_display: setting(false, 'terminalPosUseLayoutDigitalDisplay'),
  terminal__pos_use_layout_kds_items_per_list: setting(
    8,
    'terminalPosUseLayoutKdsItemsPerList',
    'never empty',
  ),
  terminal__pos_use_layout_kds_only_printer_type: setting(0, 'terminalPosUseLayoutKdsOnlyPrinterType'),
  terminal__pos_use_layout_kds_warning_timer: setting(0, 'terminalPosUseLayoutKdsWarningTimer'),
  terminal__pos_use_layout_kds_danger_timer: setting(0, 'terminalPosUseLayoutKdsDangerTimer'),
  terminal__pos_use_layout_kds_beep_on_new_order: setting(false, 'terminalPosUseLayoutKdsBeepOnNewOrder'),

  // Zones and tables
  rest_zones: setting([] as RestZone[], 'restZones'),
  config_system__pos_enable_zones_layout: setting(false, 'posEnableZonesLayout'),
  config_system__pos_enable_zones_layout_on_tablets: setting(false, 'posEnableZonesLayoutOnTablets'),
  config_system__pos_save_tables_status: setting(false),
  config_system__pos_billing_system: setting(PosBillingSystem.sales),
  terminal__pos_no_tables: setting(false, 'terminalPosNoTables'),
  terminal__pos_default_sale: setting(0),

  // Bills
  config_system__pos_allow_emit_table_consultation: setting(false, 'posAllowEmitTableConsultation'),
  config_system__pos_allow_emit_digital_table_consultation: setting(false),
  config_system__pos_digital_table_consultation_pin: setting(''),
  terminal__pos_use_layout_accounts: setting(false, 'terminalPosUseLayoutAccounts'),
  terminal__pos_layout_accounts_pin: setting(''),
};

const BILLING_SYSTEMS: Record<PosBillingSystem, string> = {
  [PosBillingSystem.sales]: 'Vendas',
  [PosBillingSystem.tables]: 'Mesas',
  [PosBillingSystem.cards]: 'Cartões',
};

export const posBillingSystem = (facts: Facts) =>
  terminalPosUseLiteVersion(facts) ? PosBillingSystem.sales : facts.record.config_system__pos_billing_system;
export const isPosBillingSystemSales = (facts: Facts) => posBillingSystem(facts) === PosBillingSystem.sales;
export const isPosBillingSystemTables = (facts: Facts) => posBillingSystem(facts) === PosBillingSystem.tables;
export const isPosBillingSystemCards = (facts: Facts) => posBillingSystem(facts) === PosBillingSystem.cards;
export const posBillingSystemDescription = (facts: Facts) =>
  BILLING_SYSTEMS[posBillingSystem(facts)] ?? 'Desconhecido';

/** Kitchen orders. */
export const posUseOrders = (facts: Facts) =>
  facts.record.config_system__pos_use_orders && !terminalPosUseLiteVersion(facts);
export const posSaveTablesStatus = (facts: Facts) =>
  isPosBillingSystemTables(facts) &&
  (facts.record.config_system__pos_save_salesman_actions || facts.record.location__pos_use_multi_station);

/** The waiter ordering screen where several stations share the tables. */
export const terminalPosUseLayoutOrdersOffline = ({ record, device }: Facts) =>
  !device.isWeb && record.terminal__pos_use_layout_orders && record.location__pos_use_multi_station;

/** Some terminals only take orders: what those come to is paid at another one. */
export const terminalPosTakesPayments = ({ record }: Facts) =>
  !record.terminal__pos_use_layout_orders || record.terminal__pos_layout_orders_allow_payments;

/** Empty when neither the terminal nor the installation has one: nothing may then be unlocked with it. */
export const terminalPosLayoutAccountsPin = ({ record }: Facts) =>
  record.terminal__pos_layout_accounts_pin || (deployment.supportPin ?? '');

/** The number of the sale that a new sale screen opens; 0 for none. */
export function terminalPosDefaultSale(facts: Facts): number {
  const number = facts.record.terminal__pos_default_sale;
  return isPosBillingSystemSales(facts) && number <= 0 ? 1 : number;
}
export const restSalePartialNumber = () => '(Parcial)';
/** The order section whose printer prints the bills. */
export const restOrderPrinterTypeAccounts = () => 'accounts';

const SECTIONS_PRINTED: Record<string, string> = { all: 'Todas as Secções', none: 'Nenhuma Secção' };
export const terminalPosLayoutOrdersPrintOptionText = ({ record }: Facts) =>
  SECTIONS_PRINTED[record.terminal__pos_order_print_option] ?? 'Personalizada';

const AFTER_ORDER: Record<string, string> = {
  '': 'Comportamento por Defeito',
  salesmen: 'Ir para Ecrã de Empregados',
  tables: 'Ir para Ecrã de Mesas',
  sale: 'Permanecer na Mesa Actual',
};
export const terminalPosOrdersAfterActionText = ({ record }: Facts) =>
  AFTER_ORDER[record.terminal__pos_orders_after_action] ?? '???';
