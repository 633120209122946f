/*
 * Checks which entries of the shell's menus, and of the SAF-T menu, are left for given rights,
 * settings and platform. Each case names a rule, builds a context and lists the expected entries
 * in order. The real `RightsTable` and `entriesFor` are used, so a case covers the conditions
 * together with the filtering.
 */
import { entriesFor, type MenuContext, type MenuEntry } from '../../components/menus/menu.rules';
import { PosLayoutMode } from '../../core/enums';
import { RightsTable } from '../../core/rights/rights.rules';
import type { AuthUser } from '../../core/session/user-record.rules';
import { SAFTS_MENU } from '../../documents/tax-files/safts-menu.rules';
import { rightsTo } from '../../../testing/rights-to';
import { settingsOf } from '../../../testing/settings-of';
import { OTHER_ACTIONS_MENU, OTHER_TABLES_MENU, REPORTS_MENU } from './menus.rules';

/**
 * Settings and rights come from the same record, so they can not contradict each other.
 * `permissions` is spread last and wins over one given in `record`. The platform is not a browser
 * unless a case says so.
 */
function context(granted: string[], record: Partial<AuthUser> = {}, isWeb = false): MenuContext {
  const settings = settingsOf({ ...record, permissions: rightsTo(...granted) });
  return { rights: new RightsTable(settings), settings, isWeb };
}

/**
 * Headers have no value, so they appear under their text and are checked along with the entries.
 */
const shown = (menu: readonly MenuEntry[], where: MenuContext) =>
  entriesFor(menu, where).map(({ value, text }) => value ?? text);

describe('a menu offers', () => {
  const consult = [
    '_SALES_INVOICING:view',
    'purchase_orders:view',
    'internal_documents:view',
    '_ACCOUNTS_TILLS:view',
    'till_movements:view',
  ];
  // Turns on jobs and reservations; the restaurant case spreads it too, to show that the layout
  // outweighs these options.
  const shop = {
    has_feature_accounts: true,
    config_system__use_laundry_options: true,
    config_system__use_product_reservations: true,
  };

  // In the restaurant case the layout removes orders, jobs and reservations, and the orders
  // setting removes till movements, which leaves the heading, the sales and the last sale. On the
  // tablet the desktop look opens the till entries although `isWeb` is false, but without a right
  // to the day "consult-daily-tills" is absent.
  it.each<[string, readonly MenuEntry[], MenuContext, string[]]>([
    ['only the explanation without export rights', SAFTS_MENU, context([]), ['info-saft']],
    ['the list of exports to staff alone', SAFTS_MENU, context(['saft_logs:view']), ['info-saft']],
    [
      'every export entry to staff with the rights',
      SAFTS_MENU,
      context(['saft_logs:view', 'saft_logs:add'], { is_staff: true }),
      ['add-saft', 'view-safts', 'info-saft'],
    ],
    ['no reports to others than staff', REPORTS_MENU, context(['_DASHBOARD:view']), []],
    [
      'the reports to staff without the dashboard',
      REPORTS_MENU,
      context([], { is_staff: true }),
      ['reports'],
    ],
    ['the tables that may be seen', OTHER_TABLES_MENU, context(['products:view']), ['consult-products']],
    ['the last sale to anybody', OTHER_ACTIONS_MENU, context([]), ['open-last-sale']],
    [
      'a shop its orders, jobs and reservations',
      OTHER_ACTIONS_MENU,
      context(consult, shop),
      [
        'Consultas',
        'consult-sales',
        'consult-purchase-orders',
        'till-movements',
        'consult-laundries',
        'consult-reservations',
        'open-last-sale',
      ],
    ],
    [
      'a restaurant none of them',
      OTHER_ACTIONS_MENU,
      context(consult, {
        ...shop,
        terminal__pos_layout_mode: PosLayoutMode.restaurant,
        terminal__pos_use_layout_orders: true,
      }),
      ['Consultas', 'consult-sales', 'open-last-sale'],
    ],
    [
      'the tills in a browser',
      OTHER_ACTIONS_MENU,
      context(['pos_view_day_totals:view'], {}, true),
      ['open-last-sale', 'Caixas e Sessões', 'consult-till', 'consult-daily-tills', 'logout'],
    ],
    [
      'the tills on a tablet with the desktop look',
      OTHER_ACTIONS_MENU,
      context(['receipts:add', 'pos_emit_receipts:view'], {
        terminal__pos_terminal_force_desktop_view: true,
      }),
      ['open-last-sale', 'Emitir / Converter', 'emit-receipt', 'Caixas e Sessões', 'consult-till', 'logout'],
    ],
  ])('%s', (_rule, menu, where, entries) => {
    // `toEqual` compares the order as well, so moving an entry in a menu breaks its case.
    expect(shown(menu, where)).toEqual(entries);
  });
});
