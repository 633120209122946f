/*
 * Collects yes-or-no conditions on rights, settings and platform from which the functions menu
 * builds its own. They only read the context, and some rest on others: `isForOrders` rules out
 * both the dashboard and the SAF-T entry.
 */
import type { MenuContext } from '../../components/menus/menu.rules';

/** What several menus of the shell ask about the till. */
type Condition = (context: MenuContext) => boolean;

/** Waiters' terminals and kitchen displays only take and show orders. */
export const isForOrders: Condition = ({ settings }) =>
  settings.terminalPosUseLayoutOrders || settings.terminalPosUseLayoutKds;

export const seesDashboard: Condition = (context) => context.settings.isStaff && !isForOrders(context);

/**
 * One of the five rights is enough; a single report may ask for more.
 */
export const mayReadReports: Condition = ({ rights }) =>
  rights.hasPermissionSalesInvoicingReportLogs() ||
  rights.hasPermissionSalesCheckingAccountsReportLogs() ||
  rights.hasPermissionTablesEntitiesReportLogs() ||
  rights.hasPermissionSalesManagementReportLogs() ||
  rights.hasPermissionStockMovementsReportLogs();

/**
 * Seeing exports is not enough; the right to add them is needed too.
 */
export const seesSafts: Condition = (context) =>
  context.rights.hasPermissionSafts() && context.rights.hasAddPermissionSafts() && !isForOrders(context);

export const hasCashMachine: Condition = ({ settings, isWeb }) => isWeb && settings.useAlicePaymentSystem;

/**
 * Staff pass without holding one of the three rights.
 */
export const mayChangeSettings: Condition = ({ rights, settings }) =>
  rights.hasPermissionChangeConfigSystem() ||
  rights.hasPermissionChangeTerminal() ||
  rights.hasPermissionTerminals() ||
  settings.isStaff;
