/*
 * Holds the settings for sales, tables, cards, kitchen orders and their screens, and works out
 * which of them apply on this terminal. The stored billing system isn't the last word:
 * posBillingSystem replaces it with plain sales under the lite version, and the checks, the
 * description, the table status and the default sale build on that result. The rule for locations
 * that mix tables with sales reads the stored value instead. The remaining functions turn stored
 * options into texts or decide what a waiter's terminal may do.
 */
import { PosBillingSystem } from '../../enums';
import { deployment } from '../../environment';
import type { FreehandMessage } from '../../records/order-message.model';
import type { OrderPrinterType, RestZone } from '../../records/restaurant.model';
import { terminalPosUseLiteVersion } from './screen.rules';
import { type Facts, setting } from './setting';

/** Sales, tables or cards; kitchen orders, and the screens of waiters, kitchen and customers. */
export const rows = {
  // Kitchen orders and menus
  restOrderPrinterTypes: setting('rest_order_printer_types', [] as OrderPrinterType[]),
  posUseOrderNumbers: setting('config_system__pos_use_order_numbers', false),
  posResetOrderNumbersDaily: setting('config_system__pos_reset_order_numbers_daily', false),
  posGroupOrderMessages: setting('config_system__pos_group_order_messages', false),
  posUseOrdersKds: setting('config_system__pos_use_orders_kds', false),
  posUseMenus: setting('config_system__pos_use_menus', false),
  posMenusPrintItems: setting('config_system__pos_menus_print_items', false),
  posMenusPrintItemsTotals: setting('config_system__pos_menus_print_items_totals', false),
  posOrdersPrintInterval: setting('config_system__pos_orders_print_interval', 0),
  terminalPosOrdersAfterAction: setting('terminal__pos_orders_after_action', ''),
  terminalPosLayoutOrdersPrinterTypes: setting('terminal__pos_order_printer_types', [] as number[]),
  terminalPosLayoutOrdersPrinterTypesCodes: setting(
    'terminal__pos_order_printer_types_codes',
    [] as string[],
  ),
  terminalMobileFreehandMessages: setting('terminal__mobile_freehand_messages', [] as FreehandMessage[]),
  terminalPosLayoutOrdersPrintOption: setting('terminal__pos_order_print_option', 'all'),

  // Waiter ordering
  terminalPosUseLayoutOrders: setting('terminal__pos_use_layout_orders', false),
  terminalPosLayoutOrdersAllowDocsConsult: setting('terminal__pos_layout_orders_allow_docs_consult', false),
  terminalPosLayoutOrdersMaxQuantityOrdered: setting('terminal__pos_layout_orders_max_quantity_ordered', 15),

  // Kitchen display
  terminalPosUseLayoutKds: setting('terminal__pos_use_layout_kds', false),
  terminalPosUseLayoutDigitalDisplay: setting('terminal__pos_use_layout_digital_display', false),
  terminalPosUseLayoutKdsItemsPerList: setting(
    'terminal__pos_use_layout_kds_items_per_list',
    8,
    'never empty',
  ),
  terminalPosUseLayoutKdsOnlyPrinterType: setting('terminal__pos_use_layout_kds_only_printer_type', 0),
  terminalPosUseLayoutKdsWarningTimer: setting('terminal__pos_use_layout_kds_warning_timer', 0),
  terminalPosUseLayoutKdsDangerTimer: setting('terminal__pos_use_layout_kds_danger_timer', 0),
  terminalPosUseLayoutKdsBeepOnNewOrder: setting('terminal__pos_use_layout_kds_beep_on_new_order', false),

  // Zones and tables
  restZones: setting('rest_zones', [] as RestZone[]),
  posEnableZonesLayout: setting('config_system__pos_enable_zones_layout', false),
  posEnableZonesLayoutOnTablets: setting('config_system__pos_enable_zones_layout_on_tablets', false),
  terminalPosNoTables: setting('terminal__pos_no_tables', false),

  // Bills
  posAllowEmitTableConsultation: setting('config_system__pos_allow_emit_table_consultation', false),
  terminalPosUseLayoutAccounts: setting('terminal__pos_use_layout_accounts', false),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  config_system__pos_use_orders: false,
  terminal__pos_layout_orders_allow_payments: false,
  config_system__pos_save_tables_status: false,
  config_system__pos_billing_system: PosBillingSystem.sales,
  terminal__pos_default_sale: 0,
  config_system__pos_allow_emit_digital_table_consultation: false,
  config_system__pos_digital_table_consultation_pin: '',
  terminal__pos_layout_accounts_pin: '',
};

/**
 * Typed by the enum, so a new billing system doesn't compile until it has a name here.
 */
const BILLING_SYSTEMS: Record<PosBillingSystem, string> = {
  [PosBillingSystem.sales]: 'Vendas',
  [PosBillingSystem.tables]: 'Mesas',
  [PosBillingSystem.cards]: 'Cartões',
};

/**
 * The lite version wins over the stored choice, whether the installation or the terminal alone
 * switches it on. With tables stored and the terminal's lite flag set, this returns sales, while
 * the record still says tables. Code that reads the record directly can therefore see a different
 * system from code that calls this.
 */
export const posBillingSystem = (facts: Facts) =>
  terminalPosUseLiteVersion(facts) ? PosBillingSystem.sales : facts.record.config_system__pos_billing_system;
/**
 * Also true under the lite version, whatever is stored, because it compares the system in force.
 */
export const isPosBillingSystemSales = (facts: Facts) => posBillingSystem(facts) === PosBillingSystem.sales;
/**
 * False under the lite version even where tables are stored, which also switches off the saving of
 * table status below.
 */
export const isPosBillingSystemTables = (facts: Facts) => posBillingSystem(facts) === PosBillingSystem.tables;
/**
 * Cards likewise count only without the lite version.
 */
export const isPosBillingSystemCards = (facts: Facts) => posBillingSystem(facts) === PosBillingSystem.cards;
/** Stations share their sales here, and those with the lite version don't bill tables as the others do. */
export const locationMixesTablesWithSales = ({ record }: Facts) =>
  record.location__pos_use_multi_station &&
  record.config_system__pos_billing_system === PosBillingSystem.tables &&
  !record.config_system__pos_use_lite_version;
/**
 * Names the system in force, so a lite terminal shows 'Vendas' although the record may hold
 * tables. The fallback covers a value from the cloud service that the enum doesn't know.
 */
export const posBillingSystemDescription = (facts: Facts) =>
  BILLING_SYSTEMS[posBillingSystem(facts)] ?? 'Desconhecido';

/** Kitchen orders. */
export const posUseOrders = (facts: Facts) =>
  facts.record.config_system__pos_use_orders && !terminalPosUseLiteVersion(facts);
/**
 * Tables have to be in force first; then either saved salesman actions or several stations at the
 * location are enough. Under the lite version the first condition fails, so neither of the others
 * matters. The separate key config_system__pos_save_tables_status isn't consulted.
 */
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
  // Taken as stored, where 0 stands for no sale chosen.
  const number = facts.record.terminal__pos_default_sale;
  // Plain sales need a sale to open, so an unset number becomes 1 there. Stored 0 gives 1 under
  // sales but stays 0 under tables or cards, and 4 stays 4 under each of them. Since the check
  // uses the system in force, a lite terminal with tables stored also opens sale 1.
  return isPosBillingSystemSales(facts) && number <= 0 ? 1 : number;
}
/**
 * A text and not a number, despite the name: it can be shown but not counted with.
 */
export const restSalePartialNumber = () => '(Parcial)';
/** The order section whose printer prints the bills. */
export const restOrderPrinterTypeAccounts = () => 'accounts';

/**
 * Holds the two fixed options only. A choice of particular sections has no entry and gets its text
 * from the fallback below.
 */
const SECTIONS_PRINTED: Record<string, string> = { all: 'Todas as Secções', none: 'Nenhuma Secção' };
/**
 * The starting value 'all' gives 'Todas as Secções'; an option outside the table reads as
 * 'Personalizada'.
 */
export const terminalPosLayoutOrdersPrintOptionText = ({ record }: Facts) =>
  SECTIONS_PRINTED[record.terminal__pos_order_print_option] ?? 'Personalizada';

/**
 * Texts for the stored choice only; nothing here moves to another screen. A new action needs its
 * entry here as well, or its text becomes the fallback.
 */
const AFTER_ORDER: Record<string, string> = {
  '': 'Comportamento por Defeito',
  salesmen: 'Ir para Ecrã de Empregados',
  tables: 'Ir para Ecrã de Mesas',
  sale: 'Permanecer na Mesa Actual',
};
/**
 * 'tables' gives 'Ir para Ecrã de Mesas'. An unknown action shows as '???', which keeps the screen
 * working and makes the missing entry visible.
 */
export const terminalPosOrdersAfterActionText = ({ record }: Facts) =>
  AFTER_ORDER[record.terminal__pos_orders_after_action] ?? '???';
