/*
 * Lists the entries of three menus that `MenuPosService` opens: reports, other tables and other
 * actions. Each entry carries its own `when`, and headings are entries too, with a condition of
 * their own. Nothing ties a heading to the entries below it, so both conditions have to be changed
 * together.
 */
import type { MenuContext, MenuEntry } from '../../components/menus/menu.rules';
import { DOCUMENT_ENTRIES, seesDocuments } from './document-entries.rules';

/**
 * Without a `when` the heading is unconditional. It has no `value`, as it is not something to
 * choose.
 */
const header = (text: string, when?: MenuEntry['when']) => ({ type: 'header', text, when });

export const REPORTS_MENU: readonly MenuEntry<'dashboard' | 'reports'>[] = [
  {
    value: 'dashboard',
    text: 'Resumos e Estatísticas',
    icon: 'bar-chart-outline',
    when: ({ rights, settings }) => settings.isStaff && rights.hasPermissionDashboard(),
  },
  {
    value: 'reports',
    text: 'Mapas e Relatórios',
    icon: 'print-outline',
    // Staff without the dashboard right still get this entry, and then it is the only one.
    when: ({ settings }) => settings.isStaff,
  },
];

export const OTHER_TABLES_MENU: readonly MenuEntry<
  'consult-customers' | 'consult-products' | 'consult-families'
>[] = [
  {
    value: 'consult-customers',
    text: 'Clientes',
    icon: 'people-outline',
    when: ({ rights }) => rights.hasPermissionCustomers(),
  },
  {
    value: 'consult-products',
    text: 'Produtos',
    icon: 'apps-outline',
    when: ({ rights }) => rights.hasPermissionProducts(),
  },
  {
    value: 'consult-families',
    text: 'Famílias de Produtos',
    icon: 'layers-outline',
    when: ({ rights }) => rights.hasPermissionFamilies(),
  },
];

/**
 * Shared by the heading and the till entries, so that they come and go together, logout included.
 */
const hasTills = ({ settings, isWeb }: MenuContext) => isWeb || settings.terminalPosForceDesktopView;

export type OtherAction =
  | 'consult-sales'
  | 'consult-purchase-orders'
  | 'till-movements'
  | 'consult-transport-guides'
  | 'consult-laundries'
  | 'consult-reservations'
  | 'open-last-sale'
  | 'emit-receipt'
  | 'emit-credit-note'
  | 'consult-till'
  | 'consult-daily-tills'
  | 'logout';

/**
 * The last sale has no condition, so this menu is never empty: without rights and outside a
 * browser it holds just that entry, with no heading above it. Till movements do not count for
 * "Consultas" either, as `seesDocuments` does not ask about them.
 */
export const OTHER_ACTIONS_MENU: readonly MenuEntry<OtherAction>[] = [
  header('Consultas', seesDocuments),
  DOCUMENT_ENTRIES.sales,
  DOCUMENT_ENTRIES.orders,
  {
    value: 'till-movements',
    text: 'Movimentos de Caixa',
    icon: 'file-tray-stacked-outline',
    // The orders layout hides till movements even from those who hold the right.
    when: ({ rights, settings }) =>
      !settings.terminalPosUseLayoutOrders && rights.hasPermissionTillMovements(),
  },
  {
    ...DOCUMENT_ENTRIES.guides,
    // `when` has to follow the spread to replace the shared one. It adds a setting and then asks
    // the shared condition, so the right is still checked; the functions menu uses the entry
    // without this setting.
    when: (context) => context.settings.usePosShipmentGuides && DOCUMENT_ENTRIES.guides.when(context),
  },
  DOCUMENT_ENTRIES.laundries,
  DOCUMENT_ENTRIES.reservations,
  { ...DOCUMENT_ENTRIES.lastSale, text: 'Última Venda' },

  header(
    'Emitir / Converter',
    ({ rights }) => rights.hasPermissionNewReceipt() || rights.hasPermissionNewCreditNote(),
  ),
  DOCUMENT_ENTRIES.receipt,
  { ...DOCUMENT_ENTRIES.creditNote, text: 'Devolução / Troca' },

  header('Caixas e Sessões', hasTills),
  { value: 'consult-till', text: 'Consulta de Caixa', icon: 'file-tray-outline', when: hasTills },
  {
    value: 'consult-daily-tills',
    text: 'Consulta de Dia',
    icon: 'file-tray-stacked-outline',
    // Either day right is enough, but only where the tills are offered at all.
    when: (context) =>
      hasTills(context) &&
      (context.rights.hasPermissionCloseDay() || context.rights.hasPermissionViewDayTotals()),
  },
  { value: 'logout', text: 'Sair', icon: 'power-outline', iconColor: 'danger', when: hasTills },
];
