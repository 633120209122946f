/*
 * Builds the two rows of keys that surround the tables, purely from the facts handed in and with
 * no state of its own. One row holds the zones; the other is picked from three lists, depending on
 * whether zones are being set up and on what the till bills by. Each list names its possible keys
 * in display order, with a `when` condition on each, and hands them to `offered`. Keys that switch
 * a mode on get their colours from the current mode, so the row also shows what the next touch on
 * a table will do.
 */
import type { ActionButton } from '../../components/actions/action-button';
import { TablesAction } from '../../core/enums/tables';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { RestZone } from '../../core/records/restaurant.model';
import type { Settings } from '../../core/session/settings';
import { offered } from '../../components/menus/menu.rules';
import type { TableMode } from './table-mode';

/** What decides which keys stand around the tables. */
export interface BarFacts {
  /**
   * Narrowed to the fields used below, so a small plain object is enough to try out the rules. The
   * service passes the live `Settings` object, whose fields are then read while a row is being
   * built.
   */
  settings: Pick<
    Settings,
    | 'activeSalesman'
    | 'isPosBillingSystemCards'
    | 'isPosBillingSystemTables'
    | 'locationPosUseMultiStation'
    | 'posAllowEmitTableConsultation'
    | 'posUseSalesmanAuthentication'
    | 'terminalPosTakesPayments'
    | 'terminalPosUseLayoutOrders'
    | 'terminalPosUseLayoutTabs'
  >;
  isWeb: boolean;
  /**
   * The service sets this only where tables are billed as well, so it is narrower than the setting
   * for orders alone.
   */
  usesOrders: boolean;
  showsKds: boolean;
  isMaster: boolean;
  zones: readonly RestZone[];
  zone: RestZone | null;
  isConsumption: boolean;
  isConfiguring: boolean;
  mode: TableMode;
  mayConfigure: boolean;
  mayViewConsumption: boolean;
  mayViewConsumptionOfOthers: boolean;
  hasDrawer: boolean;
}

/**
 * A zone's key carries the zone in its own id: zone 12 becomes `zone_12`, so a single string tells
 * both that a zone was touched and which one.
 */
export type BarAction = TablesAction | 'kds' | `zone_${number}`;
type Key = ActionButton<BarAction>;

/**
 * Empty unless tables are billed. The zones come first in their given order, and the shown one is
 * marked by comparing ids; with no zone shown, `zone?.id` is undefined and none is active. Without
 * any zones, the "Nenhuma Zona" key stands in their place.
 */
export function zonesBar(facts: BarFacts): Key[] {
  if (!facts.settings.isPosBillingSystemTables) return [];
  const { zones, zone, isConfiguring } = facts;
  // Descriptions are escaped before they become key texts, so a zone called `Bar & Grill` cannot
  // be read as markup. The configuration key keeps its place but swaps its id, so the same key
  // enters the configuration and leaves it.
  return [
    ...zones.map(({ id, description }): Key => ({
      id: `zone_${id}`,
      text: escapeHtml(description),
      active: id === zone?.id,
    })),
    ...offered<Key>([
      {
        id: 'kds',
        text: 'Monitor KDS',
        icon: 'desktop-outline',
        when: zones.length > 0 && facts.showsKds && !isConfiguring,
      },
      { id: TablesAction.no_zone, text: 'Nenhuma Zona', when: !zones.length },
      {
        id: TablesAction.new_zone,
        text: 'Nova Zona',
        icon: 'add-outline',
        iconColor: 'success',
        when: isConfiguring,
      },
      {
        id: isConfiguring ? TablesAction.disable_config_zone : TablesAction.enable_config_zone,
        label: 'Configuração',
        icon: 'cog-outline',
        size: 'small',
        marginLeft: true,
        color: isConfiguring ? 'secondary' : undefined,
        when:
          facts.isWeb && facts.mayConfigure && facts.isMaster && !facts.settings.terminalPosUseLayoutOrders,
      },
    ]),
  ];
}

export function actionsBar(facts: BarFacts): Key[] {
  // Where cards are billed nothing stands here that the keys could be meant for.
  if (facts.settings.isPosBillingSystemCards) return [];
  // Asked before the billing system, because the configuration keys replace the selling keys
  // completely instead of joining them.
  if (facts.isConfiguring) return configurationBar(facts);
  return facts.settings.isPosBillingSystemTables ? tablesBar(facts) : salesBar(facts);
}

/**
 * In internal consumption the keys for subtotal, splitting, transfer and unlocking go away, and
 * the key for viewing consumptions takes their place if the user may see their own or those of
 * others. A delivery zone loses just the transfer.
 */
function tablesBar(facts: BarFacts): Key[] {
  const { isConsumption, settings, zone, isWeb } = facts;
  // Worked out once because two keys depend on it. The left margin pushes the last keys apart from
  // the rest, and one key should carry it: the drawer when it is shown, otherwise the unlock key.
  const showsDrawer = isWeb && facts.hasDrawer;
  return offered<Key>([
    { ...FUNCTIONS, when: !settings.terminalPosUseLayoutTabs },
    {
      ...salesmanKey(facts, 'Empregado ?'),
      when: settings.posUseSalesmanAuthentication && !settings.terminalPosUseLayoutTabs,
    },
    { ...modeKey(facts, TablesAction.emit_table_consult), when: !isConsumption },
    {
      ...modeKey(facts, TablesAction.table_split),
      when: !isConsumption && settings.terminalPosTakesPayments,
    },
    { ...modeKey(facts, TablesAction.table_transfer), when: !isConsumption && !zone?.is_delivery },
    {
      id: TablesAction.table_view_internal_consumptions,
      text: 'Ver Consumos Internos',
      icon: facts.mayViewConsumptionOfOthers ? 'people-outline' : 'person-outline',
      when: isConsumption && (facts.mayViewConsumption || facts.mayViewConsumptionOfOthers),
    },
    { ...DRAWER, when: showsDrawer },
    {
      ...modeKey(facts, TablesAction.table_unlock),
      marginLeft: !showsDrawer,
      when: !isConsumption && settings.locationPosUseMultiStation && isWeb,
    },
  ]);
}

/**
 * Phones drop the functions and the running sales here but keep the salesman, whereas `tablesBar`
 * drops the salesman there too. Subtotal needs its own setting, and cancelling is offered without
 * condition.
 */
function salesBar(facts: BarFacts): Key[] {
  const isPhone = facts.settings.terminalPosUseLayoutTabs;
  return offered<Key>([
    { ...FUNCTIONS, when: !isPhone },
    { ...salesmanKey(facts, 'Vendedor ?'), when: facts.settings.posUseSalesmanAuthentication },
    { id: TablesAction.table_status, text: 'Em Curso', icon: 'time-outline', when: !isPhone },
    {
      ...modeKey(facts, TablesAction.emit_table_consult),
      when: facts.settings.posAllowEmitTableConsultation,
    },
    { ...modeKey(facts, TablesAction.table_delete), when: true },
    { ...DRAWER, when: facts.isWeb && facts.hasDrawer },
  ]);
}

/**
 * The first key is there without condition; the other four concern orders and disappear together
 * where none are used.
 */
function configurationBar({ usesOrders }: BarFacts): Key[] {
  return offered<Key>([
    { id: TablesAction.current_tables, text: 'Mesas', icon: 'grid-outline', when: true },
    {
      id: TablesAction.current_order_groups,
      text: 'Grupos de Pedidos',
      icon: 'layers-outline',
      when: usesOrders,
    },
    {
      id: TablesAction.current_zone_order_printer_types,
      text: 'Secções de Pedidos',
      icon: 'restaurant-outline',
      when: usesOrders,
    },
    {
      id: TablesAction.current_zone_printers,
      text: 'Impressoras de Pedidos',
      icon: 'print-outline',
      when: usesOrders,
    },
    {
      id: TablesAction.current_order_messages,
      text: 'Mensagens de Pedidos',
      icon: 'document-text-outline',
      when: usesOrders,
    },
  ]);
}

/**
 * These constants stand below the functions that use them. That works because they are read when a
 * row is built, after the module has been evaluated; a call at module level further up would fail.
 */
const FUNCTIONS: Key = { id: TablesAction.actions, text: 'Funções', icon: 'menu-outline' };
const DRAWER: Key = {
  id: TablesAction.open_cash_drawer,
  text: 'Gaveta',
  icon: 'file-tray-full-outline',
  marginLeft: true,
};

/**
 * The type demands a key for each mode except `table_register`, so a mode added to `TableMode`
 * does not compile until it has a look here.
 */
const MODES: Record<Exclude<TableMode['is'], 'table_register'>, Key> = {
  [TablesAction.emit_table_consult]: { text: 'SubTotal', icon: 'print-outline' },
  [TablesAction.table_split]: { text: 'Dividir', icon: 'git-branch-outline', iconColor: 'warning' },
  [TablesAction.table_transfer]: {
    text: 'Transferir',
    icon: 'swap-horizontal-outline',
    iconColor: 'success',
  },
  [TablesAction.table_delete]: { text: 'Cancelar', icon: 'trash-outline', iconColor: 'danger' },
  [TablesAction.table_unlock]: { label: 'Desbloquear Mesa', icon: 'lock-open-outline', size: 'small' },
};

/**
 * Gives the plain key, or a highlighted one if its mode is the current one. With `table_split` on,
 * "Dividir" loses its yellow icon and the whole key turns `warning`; `table_unlock` turns `danger`
 * instead.
 */
function modeKey({ mode }: BarFacts, id: keyof typeof MODES): Key {
  const key = { id, ...MODES[id] };
  if (mode.is !== id) return key;
  // The overrides must follow the spread, otherwise the icon colour from `MODES` would win over
  // the cleared one.
  return { ...key, iconColor: undefined, color: id === TablesAction.table_unlock ? 'danger' : 'warning' };
}

/**
 * An empty name counts as nobody because of `||`: the key then shows the caller's placeholder with
 * a red icon. The name is escaped, as it becomes key text.
 */
function salesmanKey({ settings: { activeSalesman: salesman } }: BarFacts, nobody: string): Key {
  return {
    id: TablesAction.table_salesman,
    text: escapeHtml(salesman || nobody),
    icon: 'person-circle-outline',
    iconColor: salesman ? 'success' : 'danger',
  };
}
