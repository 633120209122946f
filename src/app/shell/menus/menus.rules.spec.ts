import { RIGHTS, RightsQuestions } from '../../core/rights/rights.rules';
import {
  entriesFor,
  MenuEntry,
  MenuFacts,
  OTHER_ACTIONS_MENU,
  OTHER_TABLES_MENU,
  REPORTS_MENU,
  SAFTS_MENU,
} from './menus.rules';

type Granted = (keyof typeof RIGHTS)[];

function facts(granted: Granted, settings: Partial<MenuFacts['settings']> = {}, isWeb = false): MenuFacts {
  const rights = Object.fromEntries(
    Object.keys(RIGHTS).map((name) => [name, () => granted.includes(name as keyof typeof RIGHTS)]),
  ) as RightsQuestions;
  const none = {
    isStaff: false,
    useLaundryOptions: false,
    useProductReservations: false,
    usePosShipmentGuides: false,
    terminalPosLayoutModeIsRestaurant: false,
    terminalPosUseLayoutOrders: false,
    terminalPosForceDesktopView: false,
  };
  return { rights, settings: { ...none, ...settings }, isWeb };
}

const shown = (menu: readonly MenuEntry[], where: MenuFacts) =>
  entriesFor(menu, where).map(({ value, text }) => value ?? text);

describe('a menu offers', () => {
  const consult: Granted = [
    'hasPermissionSales',
    'hasPermissionPurchaseOrders',
    'hasPermissionInternalDocuments',
    'hasPermissionTillMovements',
  ];
  const shop = { useLaundryOptions: true, useProductReservations: true };

  it.each<[string, readonly MenuEntry[], MenuFacts, string[]]>([
    ['only the explanation without export rights', SAFTS_MENU, facts([]), ['info-saft']],
    ['the list of exports to staff alone', SAFTS_MENU, facts(['hasPermissionSafts']), ['info-saft']],
    [
      'every export entry to staff with the rights',
      SAFTS_MENU,
      facts(['hasPermissionSafts', 'hasAddPermissionSafts'], { isStaff: true }),
      ['add-saft', 'view-safts', 'info-saft'],
    ],
    ['no reports to others than staff', REPORTS_MENU, facts(['hasPermissionDashboard']), []],
    ['the reports to staff without the dashboard', REPORTS_MENU, facts([], { isStaff: true }), ['reports']],
    [
      'the tables that may be seen',
      OTHER_TABLES_MENU,
      facts(['hasPermissionProducts']),
      ['consult-products'],
    ],
    ['the last sale to anybody', OTHER_ACTIONS_MENU, facts([]), ['open-last-sale']],
    [
      'a shop its orders, jobs and reservations',
      OTHER_ACTIONS_MENU,
      facts(consult, shop),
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
      facts(consult, { ...shop, terminalPosLayoutModeIsRestaurant: true, terminalPosUseLayoutOrders: true }),
      ['Consultas', 'consult-sales', 'open-last-sale'],
    ],
    [
      'the tills in a browser',
      OTHER_ACTIONS_MENU,
      facts(['hasPermissionViewDayTotals'], {}, true),
      ['open-last-sale', 'Caixas e Sessões', 'consult-till', 'consult-daily-tills', 'logout'],
    ],
    [
      'the tills on a tablet with the desktop look',
      OTHER_ACTIONS_MENU,
      facts(['hasPermissionNewReceipt'], { terminalPosForceDesktopView: true }),
      ['open-last-sale', 'Emitir / Converter', 'emit-receipt', 'Caixas e Sessões', 'consult-till', 'logout'],
    ],
  ])('%s', (_rule, menu, where, entries) => {
    expect(shown(menu, where)).toEqual(entries);
  });
});
