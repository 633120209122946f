/*
 * Checks which keys home offers and which groups the functions menu offers, for operators and
 * terminals of different kinds. Each row builds a MenuContext from a partial user record and a
 * list of granted rights, passes it to homeActions or functionsMenu, and compares the values that
 * come back. Order counts, as the lists are compared whole. The pictures and colours of the
 * entries are not looked at.
 */
import type { MenuContext } from '../../components/menus/menu.rules';
import { PosLayoutMode } from '../../core/enums';
import { RightsTable } from '../../core/rights/rights.rules';
import type { AuthUser } from '../../core/session/user-record.rules';
import { rightsTo } from '../../../testing/rights-to';
import { settingsOf } from '../../../testing/settings-of';
import { functionsMenu } from '../menus/functions-menu.rules';
import { homeActions } from './home-actions.rules';

/**
 * The granted rights are put into the record, and the table of rights reads the same settings, so
 * both halves of the context agree. It is a web context throughout, without which the row with the
 * card terminal would lack 'tpa-actions'.
 */
function context(record: Partial<AuthUser>, ...granted: string[]): MenuContext {
  const settings = settingsOf({ ...record, permissions: rightsTo(...granted) });
  return { rights: new RightsTable(settings), settings, isWeb: true };
}

const saft = ['saft_logs:view', 'saft_logs:add'];
const restaurant = { terminal__pos_layout_mode: PosLayoutMode.restaurant };

describe('home offers', () => {
  // Each row adds to or takes from the first one, the plain operator with 'till' and
  // 'other-functions'. The kitchen display is given a salesman and the rights to the exports on
  // purpose: the layout has to win over both.
  it.each<[string, MenuContext, string[]]>([
    ['everybody the till and the functions', context({}), ['till', 'other-functions']],
    [
      'staff the dashboard and the settings',
      context({ is_staff: true }),
      ['till', 'other-functions', 'dashboard-reports', 'settings'],
    ],
    [
      'a salesman his reports without a further right',
      context({ is_salesman: true }),
      ['till', 'other-functions', 'dashboard-reports'],
    ],
    [
      'what the shop has: card terminal, cash machine, tables, exports',
      context(
        { config_system__use_tpa_payment_system: true, config_system__use_alice_payment_system: true },
        'products:view',
        ...saft,
      ),
      ['till', 'other-functions', 'tpa-actions', 'alice4cash-actions', 'other-tables', 'safts'],
    ],
    [
      'a kitchen display neither functions nor exports',
      context({ terminal__pos_use_layout_kds: true, is_salesman: true }, ...saft),
      ['till'],
    ],
    [
      'a waiter the functions where he may look at documents',
      context({
        terminal__pos_use_layout_orders: true,
        terminal__pos_layout_orders_allow_docs_consult: true,
      }),
      ['till', 'other-functions'],
    ],
  ])('%s', (_rule, where, actions) => {
    expect(homeActions(where).map(({ value }) => value)).toEqual(actions);
  });
});

describe('the functions menu offers', () => {
  // Flattens each group to its heading followed by the values of its entries, as in ['Consultas',
  // 'consult-sales', 'open-last-sale']. A group without entries stays visible as its heading
  // alone, which the row about laundries relies on.
  const offered = (where: MenuContext, hasLastSale = false) =>
    functionsMenu({ ...where, hasLastSale }).map(({ text, entries }) => [
      text,
      ...entries.map(({ value }) => value),
    ]);
  // The group that ends the menu in each row below.
  const tills = ['Caixas', 'till', 'till-history', 'logout'];

  // The third column says whether there is a last sale. Rows that grant a right and still expect
  // only the tills show that the right alone is not enough.
  it.each<[string, MenuContext, boolean, unknown[][]]>([
    ['everybody the tills and the way out', context({}), false, [tills]],
    [
      'a salesman no reports, whatever his rights',
      context({ is_salesman: true }, 'sales_invoicing_report_logs:view'),
      false,
      [tills],
    ],
    [
      'a restaurant no purchase orders, and the last sale while there is one',
      context(restaurant, '_SALES_INVOICING:view', 'purchase_orders:view'),
      true,
      [['Consultas', 'consult-sales', 'open-last-sale'], tills],
    ],
    [
      'no cash-in to who may not make its document',
      context({}, 'till_inbounds:add', 'pos_create_entry_exit_till_docs:add'),
      false,
      [tills],
    ],
    [
      'laundries the band of consultations also without one',
      context({ config_system__use_laundry_options: true }),
      false,
      [['Consultas'], tills],
    ],
  ])('%s', (_rule, where, hasLastSale, groups) => {
    expect(offered(where, hasLastSale)).toEqual(groups);
  });
});
