/*
 * Ties menu entries to the rights they depend on, for the functions, reports and other-tables
 * menus. Each `offers` call takes a menu's label, a map from entry value to the name of a right,
 * and a function that reads the entry values out of a till. Those readers go through the same menu
 * rules and the till's own `MenusService` context, so no screen is rendered.
 */
import { entriesFor, type MenuEntry } from '../components/menus/menu.rules';
import { MenusService } from '../components/menus/menus.service';
import { tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import type { Till } from '../../../simulator/tills/till.ts';
import { functionsMenu } from './menus/functions-menu.rules';
import { OTHER_TABLES_MENU, REPORTS_MENU } from './menus/menus.rules';

const { offers } = tillsWithoutRights();
const context = (till: Till) => till.get(MenusService).context;
/**
 * Takes the menu first and the till second, so that a call such as `inMenu(REPORTS_MENU)` yields a
 * reader of the shape `offers` is given.
 */
const inMenu = (menu: readonly MenuEntry[]) => (till: Till) =>
  entriesFor(menu, context(till)).map(({ value }) => value);
/**
 * `hasLastSale` comes after the spread and so is true whatever the till's context says. The groups
 * are flattened into one list of values.
 */
const functions = (till: Till) =>
  functionsMenu({ ...context(till), hasLastSale: true }).flatMap(({ entries }) =>
    entries.map(({ value }) => value),
  );

offers(
  'functions',
  {
    'consult-sales': 'hasPermissionSales',
    'consult-purchase-orders': 'hasPermissionPurchaseOrders',
    'consult-transport-guides': 'hasPermissionTransportGuides',
    'consult-reservations': 'hasPermissionInternalDocuments',
    'emit-credit-note': 'hasPermissionNewCreditNote',
    'emit-receipt': 'hasPermissionNewReceipt',
    'till-movements': 'hasPermissionTillMovements',
    'add-till-inbound': 'hasPermissionAddTillInbound',
    'add-till-outbound': 'hasPermissionAddTillOutbound',
    'reports-tickets': 'hasPermissionSalesInvoicingReportLogs',
  },
  functions,
);
// A separate call, because 'add-till-inbound' depends on a second right and an object cannot hold
// the same key twice.
offers('functions', { 'add-till-inbound': 'hasPermissionPosCreateEntryExitTillDocs' }, functions);
offers('summaries', { dashboard: 'hasPermissionDashboard' }, inMenu(REPORTS_MENU));
offers(
  'tables',
  {
    'consult-customers': 'hasPermissionCustomers',
    'consult-products': 'hasPermissionProducts',
    'consult-families': 'hasPermissionFamilies',
  },
  inMenu(OTHER_TABLES_MENU),
);
