/*
 * Holds the document entries from which both the functions menu and "Outras Funções" are put
 * together, so that values, icons and rights are written once. An entry's `when` decides on that
 * entry alone, while `seesDocuments` decides on the heading or group around them. `as const` keeps
 * each `value` a literal type, which lets the typed menus accept it as one of their actions.
 */
import type { MenuContext } from '../../components/menus/menu.rules';

const isRestaurant = ({ settings }: MenuContext) => settings.terminalPosLayoutModeIsRestaurant;
const hasReservations = ({ rights, settings }: MenuContext) =>
  settings.useProductReservations && rights.hasPermissionInternalDocuments();

/**
 * Wider than the entries themselves: the laundry option alone is enough here, yet the laundries
 * entry also wants the sales right and no restaurant layout. A group can therefore pass with
 * nothing to offer.
 */
export const seesDocuments = (context: MenuContext) =>
  context.rights.hasPermissionSales() ||
  context.settings.useLaundryOptions ||
  hasReservations(context) ||
  context.rights.hasPermissionPurchaseOrders() ||
  context.rights.hasPermissionTransportGuides();

/** The lists of documents, and what is made from them, as both the functions and "Outras Funções" offer them. */
export const DOCUMENT_ENTRIES = {
  sales: {
    value: 'consult-sales',
    text: 'Vendas',
    icon: 'documents-outline',
    when: ({ rights }: MenuContext) => rights.hasPermissionSales(),
  },
  orders: {
    value: 'consult-purchase-orders',
    text: 'Encomendas',
    icon: 'document-attach-outline',
    // The restaurant layout hides orders, jobs and reservations whatever the rights are; sales and
    // guides do not ask for the layout.
    when: (context: MenuContext) => !isRestaurant(context) && context.rights.hasPermissionPurchaseOrders(),
  },
  guides: {
    value: 'consult-transport-guides',
    text: 'Guias',
    icon: 'car-outline',
    when: ({ rights }: MenuContext) => rights.hasPermissionTransportGuides(),
  },
  laundries: {
    value: 'consult-laundries',
    text: 'Trabalhos',
    icon: 'shirt-outline',
    when: (context: MenuContext) =>
      !isRestaurant(context) && context.settings.useLaundryOptions && context.rights.hasPermissionSales(),
  },
  reservations: {
    value: 'consult-reservations',
    text: 'Reservas',
    icon: 'call-outline',
    when: (context: MenuContext) => !isRestaurant(context) && hasReservations(context),
  },
  lastSale: { value: 'open-last-sale', text: 'Última', icon: 'arrow-undo-outline' },
  receipt: {
    value: 'emit-receipt',
    text: 'Emitir Recibo',
    icon: 'receipt-outline',
    when: ({ rights }: MenuContext) => rights.hasPermissionNewReceipt(),
  },
  creditNote: {
    value: 'emit-credit-note',
    text: 'Devoluções / Trocas',
    icon: 'swap-horizontal-outline',
    when: ({ rights }: MenuContext) => rights.hasPermissionNewCreditNote(),
  },
} as const;
