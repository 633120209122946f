/*
 * Decides which keys home shows, and what the choice behind the reports key holds. Both are tables
 * of entries with an optional condition, which entriesFor weighs against the context of rights and
 * settings. homeActions then settles the colours and the one text that depend on the settings. The
 * conditions for reports are shared by the key and its menu, so the key shows up only when the
 * menu has something to offer.
 */
import { entriesFor, type MenuContext, type MenuEntry } from '../../components/menus/menu.rules';
import {
  hasCashMachine,
  isForOrders,
  mayChangeSettings,
  mayReadReports,
  seesDashboard,
  seesSafts,
} from '../menus/menu-conditions.rules';
import type { ShellAction } from '../menus/shell-action';

/** Salesmen have their own reports, so here they need no further right. The functions menu leaves them out. */
export const seesReports = (context: MenuContext) =>
  !isForOrders(context) && (context.settings.isSalesman || mayReadReports(context));
/**
 * Narrower than seesReports: a salesman passes that one without a right, but for the reports on
 * tickets he needs the right to the report logs as well.
 */
export const seesReportsTickets = (context: MenuContext) =>
  seesReports(context) && context.rights.hasPermissionSalesInvoicingReportLogs();

/**
 * The two added values are no actions of the shell. Each stands for a further choice, and that
 * choice gives the action to run.
 */
type HomeAction = ShellAction | 'dashboard-reports' | 'other-tables';

/** The column of keys beside the welcome. */
const HOME_ACTIONS: readonly MenuEntry<HomeAction>[] = [
  { value: 'till', text: 'Caixa', icon: 'file-tray-outline' },
  {
    value: 'other-functions',
    text: 'Funções',
    icon: 'menu-outline',
    // A terminal for orders gets this key only if it uses the orders layout, not its offline kind,
    // and may consult documents. Other terminals always have it.
    when: (context) =>
      !isForOrders(context) ||
      (context.settings.terminalPosUseLayoutOrders &&
        !context.settings.terminalPosUseLayoutOrdersOffline &&
        context.settings.terminalPosLayoutOrdersAllowDocsConsult),
  },
  {
    value: 'dashboard-reports',
    text: 'Resumos &<br>Relatórios',
    icon: 'bar-chart-outline',
    // Matches the entries of DASHBOARD_REPORTS_MENU: either condition alone gives at least one of
    // them.
    when: (context) => seesDashboard(context) || seesReports(context),
  },
  {
    value: 'tpa-actions',
    text: 'Gerir TPA',
    icon: 'card-outline',
    when: ({ settings, isWeb }) => isWeb && settings.useTpaPaymentSystem,
  },
  {
    value: 'alice4cash-actions',
    text: 'Gerir Moedeiro',
    icon: 'file-tray-full-outline',
    when: hasCashMachine,
  },
  {
    value: 'other-tables',
    text: 'Outras Tabelas',
    icon: 'layers-outline',
    // One of the three rights is enough, since the key leads to a choice among the tables.
    when: ({ rights, settings }) =>
      !settings.terminalPosUseLayoutTabs &&
      (rights.hasPermissionCustomers() || rights.hasPermissionProducts() || rights.hasPermissionFamilies()),
  },
  { value: 'safts', text: 'SAF-T(PT)', icon: 'calendar-outline', when: seesSafts },
  { value: 'settings', text: 'Empresa', icon: 'cog-outline', iconColor: 'medium', when: mayChangeSettings },
];

/**
 * Gives the keys in the order of the table. Changes go into new objects, because HOME_ACTIONS is
 * shared by all calls.
 */
export function homeActions(context: MenuContext) {
  const { canEmitSaft, terminalPosUseLayoutOrders } = context.settings;
  return entriesFor(HOME_ACTIONS, context).map((action) => {
    if (action.value === 'safts') return { ...action, iconColor: canEmitSaft ? 'danger' : 'medium' };
    if (action.value === 'settings' && terminalPosUseLayoutOrders) return { ...action, text: 'Terminal' };
    // The entry is spread after the default, so a colour of its own wins: 'settings' stays
    // 'medium', while 'till' becomes 'primary'.
    return { iconColor: 'primary', ...action };
  });
}

/** The choice behind "Resumos & Relatórios". */
export const DASHBOARD_REPORTS_MENU: readonly MenuEntry<ShellAction>[] = [
  { value: 'dashboard', text: 'Resumos & Totais', icon: 'bar-chart-outline', when: seesDashboard },
  {
    value: 'reports-tickets',
    text: 'Relatórios em Talão',
    icon: 'receipt-outline',
    when: seesReportsTickets,
  },
  { value: 'reports', text: 'Relatórios em A4', icon: 'document-text-outline', when: seesReports },
  {
    value: 'download-app',
    text: 'Descarregue a APP...',
    icon: 'phone-portrait-outline',
    // Takes the place of 'reports-tickets' for those who see reports without that right. Whoever
    // sees reports therefore has at least two entries here: the A4 reports and one of these two.
    when: (context) => seesReports(context) && !seesReportsTickets(context),
  },
];
