/*
 * Checks which sections the settings menu offers in typical places, from the counter to the
 * kitchen. Each case builds settings, rights and station facts, runs the real menu through
 * `offeredItems` and compares the ids as one string, so their order is checked too.
 */
import type { MenuContext } from '../components/menus/menu.rules';
import { offeredItems } from '../components/section/section.rules';
import { RightsTable } from '../core/rights/rights.rules';
import { rightsTo } from '../../testing/rights-to';
import { settingsOf } from '../../testing/settings-of';
import { SETTINGS_MENU } from './settings-menu.rules';

/**
 * Gives a view and a change right for each key, such as 'locations:view' and 'locations:change'.
 */
const MANAGER = ['config_system', 'locations', 'terminals', 'config_pos_hardware'].flatMap((key) => [
  `${key}:view`,
  `${key}:change`,
]);

/**
 * Without options this is a manager at a web till that is the master. The record is spread last,
 * so its keys win.
 */
function offered(record: object, { isWeb = true, rights = MANAGER, isMaster = true } = {}): string {
  const settings = settingsOf({ permissions: rightsTo(...rights), ...record });
  const context: MenuContext = { rights: new RightsTable(settings), settings, isWeb };
  const station = { isMaster, useSync: true, useBranding: true };
  // Headings have no id; the empty array makes `flatMap` leave them out.
  return offeredItems(SETTINGS_MENU, context, station)
    .flatMap(({ id }) => id ?? [])
    .join(' ');
}

const OWN = 'layout layout_options terminal';
// The menus are worked out while the table is built. On the phone 'printer' is missing because it
// is neither web nor at a location with several stations. The hidden ticket sections still appear
// among the ids.
it.each([
  [
    'at the counter',
    offered({}),
    `point_of_sale salesmen tills multi_station offline ticket saft point_of_sale_others ${OWN} printer display weight_scale`,
  ],
  [
    'at a terminal that only takes orders',
    offered({ terminal__pos_use_layout_orders: true }),
    `point_of_sale offline ${OWN} printer`,
  ],
  [
    'on a phone that only takes orders',
    offered({ terminal__pos_use_layout_orders: true }, { isWeb: false }),
    `${OWN} mobile_printer`,
  ],
  [
    'on the kitchen’s display',
    offered({ terminal__pos_use_layout_kds: true }),
    'offline layout layout_options printer',
  ],
  [
    'on a tablet that shares the tables of others',
    offered({ location__pos_use_multi_station: true }, { isWeb: false, isMaster: false }),
    `point_of_sale salesmen tills multi_station ticket saft point_of_sale_others ${OWN} printer mobile_printer display weight_scale`,
  ],
  [
    'to staff without any right, at a venue with turnstiles',
    offered({ is_staff: true, config_system__use_tickets: true }, { rights: [] }),
    'company branding ticket_config ticket_user ticket_door ticket_card',
  ],
  ['to a waiter', offered({}, { rights: [] }), ''],
])('offers %s what can be changed there', (_where, menu, expected) => {
  expect(menu).toBe(expected);
});
