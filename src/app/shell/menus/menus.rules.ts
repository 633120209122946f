import type { MenuContext, MenuEntry } from '../../components/menus/menu.rules';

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

const hasReservations = ({ rights, settings }: MenuContext) =>
  settings.useProductReservations && rights.hasPermissionInternalDocuments();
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

export const OTHER_ACTIONS_MENU: readonly MenuEntry<OtherAction>[] = [
  header(
    'Consultas',
    (context) =>
      context.rights.hasPermissionSales() ||
      context.settings.useLaundryOptions ||
      hasReservations(context) ||
      context.rights.hasPermissionPurchaseOrders() ||
      context.rights.hasPermissionTransportGuides(),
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
    when: (context) => !context.settings.terminalPosLayoutModeIsRestaurant && hasReservations(context),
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
    when: (context) =>
      hasTills(context) &&
      (context.rights.hasPermissionCloseDay() || context.rights.hasPermissionViewDayTotals()),
  },
  { value: 'logout', text: 'Sair', icon: 'power-outline', iconColor: 'danger', when: hasTills },
];
