/*
 * Holds the rules around a change of settings: which fields make an open form ask the cloud
 * service, which changes restart the till, and which touch offline sales. `SettingsStoresService`
 * uses them in that order. While a form is open, `watchedFields` gives it an address for each
 * field that others depend on. On sending, `decidesOnOfflineSales` looks at the names of the
 * changed fields, whatever their values, and picks the path for series. Once stored, `startsAnew`
 * chooses between a restart and merely telling the rest of the program.
 */
import type { FormChangeEndpoint } from '../../components/forms/form.model';
import { SettingsSection } from '../../core/enums';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import type { SettingsStore } from '../../core/session/settings/setting';

/** The cloud service's addresses say "-on…-changed" for most fields, and leave the "on" out for some. */
const asked = <Field extends string>(addresses: Record<Field, string>): Record<string, FormChangeEndpoint> =>
  Object.fromEntries(
    Object.entries<string>(addresses).map(([field, address]) => [field, { url: `${address}-changed` }]),
  );

/** The fields of each store whose change decides on others, and who is asked then. */
export const watchedFields = (
  settings: SettingsValues,
): Record<SettingsStore, Record<string, FormChangeEndpoint>> => ({
  terminal: {
    ...asked({
      price_line: 'terminal-onpriceline',
      pos_order_print_option: 'terminal-onposorderprintoption',
      pos_use_layout_accounts: 'terminal-onposuselayoutaccounts',
      pos_use_layout_kds: 'terminal-onposuselayoutkds',
      use_alice_printer: 'terminal-onusealiceprinter',
      alice_printer: 'terminal-onaliceprinter',
      use_sibs_payments: 'terminal-onusesibspayments',
      pos_terminal_force_portrait_view: 'terminal-posterminalforceportraitview',
      pos_terminal_force_landscape_view: 'terminal-posterminalforcelandscapeview',
      pos_terminal_force_desktop_view: 'terminal-posterminalforcedesktopview',
      pos_terminal_force_mobile_view: 'terminal-posterminalforcemobileview',
      pos_allow_quick_finalize: 'terminal-posallowquickfinalize',
    }),
    pos_use_layout_orders: {
      url: 'terminal-onposuselayoutorders-changed',
      dependencies: [{ field: 'pos_layout_mode', value: settings.terminalPosLayoutMode }],
    },
  },
  location: asked({ pos_use_multi_station_offline: 'location-onposusemultistationoffline' }),
  config: asked({
    pos_allow_emit_table_consultation: 'config-posallowemittableconsultation',
    pos_use_orders: 'config-posuseorders',
    pos_use_order_numbers: 'config-posuseordernumbers',
    pos_use_orders_kds: 'config-posuseorderskds',
    pos_enable_zones_layout: 'config-posenablezoneslayout',
    pos_use_tips: 'config-posusetips',
    pos_use_menus: 'config-posusemenus',
    pos_menus_print_items: 'config-posmenusprintitems',
    day_print_rest_stats: 'config-ondayprintreststats',
    use_product_reservations: 'config-onuseproductreservations',
    limit_product_reservation_by_days: 'config-onlimitproductreservationbydays',
    use_tpa_payment_system: 'config-onusetpapaymentsystem',
    use_tickets: 'config-onusetickets',
    pos_can_close_tills_with_pending_sales: 'config-onposcanclosetillswithpendingsales',
  }),
  company: {},
});

/** What changes how the whole till works, so that it has to start anew. */
const STARTS_ANEW: ReadonlySet<string> = new Set([
  'pos-billing-system',
  'pos-use-orders',
  'pos-default-sale',
  'pos-layout-mode',
  'pos-menu-layout',
  'use-tpa-system',
  'pos-use-lite-version',
  'terminal-pos-use-lite-version',
  'toggle-pos-master-station',
  'reset-pos-master-station-ip-address',
  'set-pos-master-station',
  'pos-use-layout-orders',
  'pos-use-layout-accounts',
  'pos-use-layout-kds',
  'pos-terminal-screen-orientation',
  'pos-layout-skin-color',
  'pos-layout-skin-square',
  'pos-font-size',
]);

/** `tab` is the one that the operator saves from. */
export function startsAnew(store: SettingsStore, id: string, tab: SettingsSection): boolean {
  // Comes first so that neither a listed id nor the tab can cause a restart: a company setting
  // saved from the salesmen tab still gives false.
  if (store === 'company') return false;
  // One match is enough, the id or the tab. `pos-font-size` on the terminal restarts from
  // whichever tab it is saved. `pos-ticket-lines` on the location isn't listed, so it restarts
  // from the offline tab but not from the salesmen tab; for terminal and config it is the other
  // way round. A new setting placed on such a tab therefore restarts the till without being added
  // to the list.
  return (
    STARTS_ANEW.has(id) || tab === (store === 'location' ? SettingsSection.offline : SettingsSection.salesmen)
  );
}

/** Whether the location sells offline, with which series, and which station keeps and sends those documents. */
export const decidesOnOfflineSales = (values: object): boolean =>
  ['pos_use_multi_station_offline', 'pos_multi_station_offline_serie', 'pos_use_multi_station'].some(
    (field) => field in values,
  );
