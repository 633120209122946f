/*
 * Builds the grouped functions menu of the till from one constant table. `functionsMenu` first
 * drops groups whose own condition fails, then lets `entriesFor` pick the entries of the rest, and
 * at last drops groups left empty unless they are marked to stay. Conditions are pure functions of
 * the context, so the same context gives the same menu. The `value` of an entry is a
 * `ShellAction`, the key under which `ShellActionsService` finds what to do.
 */
import { entriesFor, type MenuContext, type MenuEntry } from '../../components/menus/menu.rules';
import type { SelectOption } from '../../components/pickers/select-option';
import {
  hasCashMachine,
  isForOrders,
  mayChangeSettings,
  mayReadReports,
  seesDashboard,
  seesSafts,
} from './menu-conditions.rules';
import { DOCUMENT_ENTRIES, seesDocuments } from './document-entries.rules';
import type { ShellAction } from './shell-action';

interface FunctionsContext extends MenuContext {
  /** This terminal remembers the document that it made last. */
  readonly hasLastSale: boolean;
}

/**
 * Replaces the `when` of `MenuEntry` with one that also sees `hasLastSale`. That makes it a
 * narrower function type, hence the cast in `functionsMenu`.
 */
interface Entry extends Omit<MenuEntry<ShellAction>, 'when'> {
  when?: (context: FunctionsContext) => boolean;
}

interface Group {
  text: string;
  color: string;
  /**
   * Asked before the entries: when it refuses, they are not offered, whatever their own conditions
   * say.
   */
  when?: (context: MenuContext) => boolean;
  /** Its band stands also when none of its functions is offered. */
  staysEmpty?: boolean;
  entries: readonly Entry[];
}

interface FunctionsGroup {
  text: string;
  color: string;
  entries: SelectOption<ShellAction>[];
}

/**
 * Being staff does not help here: a salesman who is staff may see the dashboard entry but neither
 * kind of report.
 */
const seesReports = (context: MenuContext) =>
  !isForOrders(context) && !context.settings.isSalesman && mayReadReports(context);
/**
 * Both settings must be on, and only in a browser.
 */
const hasCardTerminal = ({ settings, isWeb }: MenuContext) =>
  isWeb && settings.useTpaPaymentSystem && settings.terminalUseTpaPaymentSystem;
const seesCompany = (context: MenuContext) =>
  context.settings.terminalPosLayoutModeIsCheckout && mayChangeSettings(context);

/**
 * Groups and entries appear in the order written here. A group without `when` is always
 * considered, and "Caixas" never comes out empty, as two of its entries have no condition. The
 * last sale sits inside "Consultas", so a remembered sale is not offered where `seesDocuments`
 * refuses the group.
 */
const GROUPS: readonly Group[] = [
  {
    text: 'Consultas',
    color: 'primary',
    staysEmpty: true,
    when: seesDocuments,
    entries: [
      DOCUMENT_ENTRIES.sales,
      DOCUMENT_ENTRIES.orders,
      DOCUMENT_ENTRIES.guides,
      DOCUMENT_ENTRIES.laundries,
      DOCUMENT_ENTRIES.reservations,
      { ...DOCUMENT_ENTRIES.lastSale, when: ({ hasLastSale }) => hasLastSale },
    ],
  },
  {
    text: 'Emissões',
    color: 'tertiary',
    entries: [
      DOCUMENT_ENTRIES.creditNote,
      DOCUMENT_ENTRIES.receipt,
      { value: 'safts', text: 'SAF-T(PT)', icon: 'today-outline', when: seesSafts },
    ],
  },
  {
    text: 'Resumos',
    color: 'success',
    // The app invitation below hangs on this too: staff at an orders terminal fail both conditions
    // and do not get it.
    when: (context) => seesDashboard(context) || seesReports(context),
    entries: [
      { value: 'dashboard', text: 'Resumos & Totais', icon: 'bar-chart-outline', when: seesDashboard },
      {
        value: 'reports-tickets',
        text: 'Relatórios em Talão',
        icon: 'receipt-outline',
        // `seesReports` is content with one of five report rights; the ticket reports want the
        // invoicing one in particular.
        when: (context) => seesReports(context) && context.rights.hasPermissionSalesInvoicingReportLogs(),
      },
      { value: 'reports', text: 'Relatórios em A4', icon: 'document-text-outline', when: seesReports },
      {
        value: 'download-app',
        text: 'Descarregue a APP...',
        icon: 'phone-portrait-outline',
        when: ({ settings }) => settings.isStaff && !settings.terminalPosUseLayoutTabs,
      },
    ],
  },
  {
    text: 'Transações',
    color: 'warning',
    // Wider than the entries. With only the right to create entry and exit documents the group
    // passes, but inbound and outbound each want a second right, so no entry remains and the empty
    // band is dropped in `functionsMenu`.
    when: (context) =>
      !isForOrders(context) &&
      (context.rights.hasPermissionPosCreateEntryExitTillDocs() ||
        context.rights.hasPermissionTillMovements() ||
        hasCardTerminal(context) ||
        hasCashMachine(context)),
    entries: [
      {
        value: 'till-movements',
        text: 'Movimentos de Caixa',
        icon: 'cash-outline',
        when: ({ rights }) => rights.hasPermissionTillMovements(),
      },
      {
        value: 'add-till-inbound',
        text: 'Entrada de Caixa',
        icon: 'return-down-forward-outline',
        when: ({ rights }) =>
          rights.hasPermissionAddTillInbound() && rights.hasPermissionPosCreateEntryExitTillDocs(),
      },
      {
        value: 'add-till-outbound',
        text: 'Saída de Caixa',
        icon: 'return-down-back-outline',
        when: ({ rights }) =>
          rights.hasPermissionAddTillOutbound() && rights.hasPermissionPosCreateEntryExitTillDocs(),
      },
      { value: 'tpa-actions', text: 'Gerir TPA', icon: 'card-outline', when: hasCardTerminal },
      {
        value: 'alice4cash-actions',
        text: 'Gerir Moedeiro',
        icon: 'file-tray-full-outline',
        when: hasCashMachine,
      },
    ],
  },
  {
    text: 'Tabelas',
    color: 'info',
    // The tabs layout opens this group as well, but "Empresa" still needs the checkout layout
    // through `seesCompany`.
    when: ({ settings }) => settings.terminalPosUseLayoutTabs || settings.terminalPosLayoutModeIsCheckout,
    entries: [
      {
        value: 'customers',
        text: 'Clientes',
        icon: 'people-outline',
        when: ({ rights }) => rights.hasPermissionCustomers(),
      },
      {
        value: 'families',
        text: 'Famílias',
        icon: 'layers-outline',
        when: ({ rights }) => rights.hasPermissionFamilies(),
      },
      {
        value: 'products',
        text: 'Produtos',
        icon: 'pricetags-outline',
        when: ({ rights }) => rights.hasPermissionProducts(),
      },
      { value: 'settings', text: 'Empresa', icon: 'cog-outline', when: seesCompany },
    ],
  },
  {
    text: 'Caixas',
    color: 'dark',
    entries: [
      { value: 'till', text: 'Caixa', icon: 'file-tray-outline' },
      {
        value: 'till-daily',
        text: 'Caixas Dia - Todas',
        icon: 'file-tray-stacked-outline',
        // Either right is enough: closing the day or seeing its totals.
        when: ({ rights }) => rights.hasPermissionCloseDay() || rights.hasPermissionViewDayTotals(),
      },
      { value: 'till-history', text: 'Histórico de Caixas', icon: 'calendar-outline' },
      {
        value: 'logout',
        text: 'Sair',
        icon: 'power-outline',
        iconColor: 'danger',
        when: ({ settings }) => !settings.terminalPosUseLayoutTabs,
      },
    ],
  },
];

/** Everything that the till does beside selling, as far as it is offered here. */
export function functionsMenu(context: FunctionsContext): FunctionsGroup[] {
  // The order of steps matters: emptiness can only be judged after `entriesFor` has picked the
  // entries. For example, a restaurant terminal with just the purchase orders right passes
  // `seesDocuments`, but loses the orders entry to its layout. Without a last sale "Consultas" is
  // then empty and stays only because of `staysEmpty`. The last step takes that flag off, as it is
  // no part of `FunctionsGroup`.
  return GROUPS.filter(({ when }) => !when || when(context))
    .map(({ text, color, staysEmpty, entries }) => ({
      text,
      color,
      staysEmpty,
      entries: entriesFor(entries as readonly MenuEntry<ShellAction>[], context),
    }))
    .filter(({ entries, staysEmpty }) => staysEmpty || entries.length > 0)
    .map(({ text, color, entries }) => ({ text, color, entries }));
}
