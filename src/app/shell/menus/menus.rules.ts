import type { SelectOption } from '../../components/pickers/select-option';
import type { RightsQuestions } from '../../core/rights/rights.rules';

/** What decides which entries a menu has. */
export interface MenuFacts {
  rights: RightsQuestions;
  settings: {
    readonly isStaff: boolean;
    readonly useLaundryOptions: boolean;
    readonly useProductReservations: boolean;
    readonly usePosShipmentGuides: boolean;
    readonly terminalPosLayoutModeIsRestaurant: boolean;
    readonly terminalPosUseLayoutOrders: boolean;
    readonly terminalPosForceDesktopView: boolean;
  };
  isWeb: boolean;
}

export interface MenuEntry<Id extends string = string> extends SelectOption<Id> {
  when?: (facts: MenuFacts) => boolean;
}

export function entriesFor<Id extends string>(
  menu: readonly MenuEntry<Id>[],
  facts: MenuFacts,
): SelectOption<Id>[] {
  return menu.filter(({ when }) => !when || when(facts)).map(({ when: _, ...entry }) => entry);
}

const header = (text: string, when?: MenuEntry['when']) => ({ type: 'header', text, when });

export type SaftsEntry = 'add-saft' | 'view-safts' | 'info-saft';

export const SAFTS_MENU: readonly MenuEntry<SaftsEntry>[] = [
  {
    value: 'add-saft',
    text: 'Emitir SAF-T(PT)',
    icon: 'today-outline',
    iconColor: 'success',
    when: ({ rights }) => rights.hasAddPermissionSafts(),
  },
  {
    value: 'view-safts',
    text: 'Lista de SAF-T(PT)',
    icon: 'list-outline',
    when: ({ rights, settings }) => rights.hasPermissionSafts() && settings.isStaff,
  },
  { value: 'info-saft', text: 'Sabia Que...', icon: 'information-circle-outline' },
];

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

const hasReservations = ({ rights, settings }: MenuFacts) =>
  settings.useProductReservations && rights.hasPermissionInternalDocuments();
const hasTills = ({ settings, isWeb }: MenuFacts) => isWeb || settings.terminalPosForceDesktopView;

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

export const OTHER_ACTIONS_MENU: readonly MenuEntry<OtherAction>[] = [
  header(
    'Consultas',
    (facts) =>
      facts.rights.hasPermissionSales() ||
      facts.settings.useLaundryOptions ||
      hasReservations(facts) ||
      facts.rights.hasPermissionPurchaseOrders() ||
      facts.rights.hasPermissionTransportGuides(),
  ),
  {
    value: 'consult-sales',
    text: 'Vendas',
    icon: 'documents-outline',
    when: ({ rights }) => rights.hasPermissionSales(),
  },
  {
    value: 'consult-purchase-orders',
    text: 'Encomendas',
    icon: 'document-attach-outline',
    when: ({ rights, settings }) =>
      !settings.terminalPosLayoutModeIsRestaurant && rights.hasPermissionPurchaseOrders(),
  },
  {
    value: 'till-movements',
    text: 'Movimentos de Caixa',
    icon: 'file-tray-stacked-outline',
    when: ({ rights, settings }) =>
      !settings.terminalPosUseLayoutOrders && rights.hasPermissionTillMovements(),
  },
  {
    value: 'consult-transport-guides',
    text: 'Guias',
    icon: 'car-outline',
    when: ({ rights, settings }) => settings.usePosShipmentGuides && rights.hasPermissionTransportGuides(),
  },
  {
    value: 'consult-laundries',
    text: 'Trabalhos',
    icon: 'shirt-outline',
    when: ({ rights, settings }) =>
      !settings.terminalPosLayoutModeIsRestaurant &&
      settings.useLaundryOptions &&
      rights.hasPermissionSales(),
  },
  {
    value: 'consult-reservations',
    text: 'Reservas',
    icon: 'call-outline',
    when: (facts) => !facts.settings.terminalPosLayoutModeIsRestaurant && hasReservations(facts),
  },
  { value: 'open-last-sale', text: 'Última Venda', icon: 'arrow-undo-outline' },

  header(
    'Emitir / Converter',
    ({ rights }) => rights.hasPermissionNewReceipt() || rights.hasPermissionNewCreditNote(),
  ),
  {
    value: 'emit-receipt',
    text: 'Emitir Recibo',
    icon: 'receipt-outline',
    when: ({ rights }) => rights.hasPermissionNewReceipt(),
  },
  {
    value: 'emit-credit-note',
    text: 'Devolução / Troca',
    icon: 'swap-horizontal-outline',
    when: ({ rights }) => rights.hasPermissionNewCreditNote(),
  },

  header('Caixas e Sessões', hasTills),
  { value: 'consult-till', text: 'Consulta de Caixa', icon: 'file-tray-outline', when: hasTills },
  {
    value: 'consult-daily-tills',
    text: 'Consulta de Dia',
    icon: 'file-tray-stacked-outline',
    when: (facts) =>
      hasTills(facts) && (facts.rights.hasPermissionCloseDay() || facts.rights.hasPermissionViewDayTotals()),
  },
  { value: 'logout', text: 'Sair', icon: 'power-outline', iconColor: 'danger', when: hasTills },
];
