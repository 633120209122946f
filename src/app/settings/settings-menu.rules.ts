/*
 * Lists the entries of the settings menu and says when each of them applies. Small conditions on
 * rights, settings and station are combined with `all` and `any` into the `when` of an entry.
 * Nothing is decided while the list is built: whoever shows the menu passes in the context and the
 * facts, and the conditions read them then. Entries without an id are headings, and the order of
 * the list is the order of the menu.
 */
import type { MenuContext } from '../components/menus/menu.rules';
import type { SectionItem } from '../components/section/section.rules';
import { SettingsSection } from '../core/enums';
import { salesmanWords } from '../salesman/salesman.rules';

/** What the menu depends on besides rights and settings, asked of the device agent. */
export interface StationFacts {
  /**
   * Needed for both the offline and the branding section, each time together with the matching
   * `use` flag.
   */
  isMaster: boolean;
  /** The agent keeps what was sold offline. */
  useSync: boolean;
  useBranding: boolean;
}

/**
 * Both arguments are handed to every condition; one that needs only the context leaves out the
 * second.
 */
type When = (context: MenuContext, facts: StationFacts) => boolean;

/**
 * Stops at the first condition that fails. Without conditions it would hold.
 */
const all =
  (...conditions: When[]): When =>
  (context, facts) =>
    conditions.every((holds) => holds(context, facts));
/**
 * Stops at the first condition that holds. Without conditions it would fail, the opposite of
 * `all`.
 */
const any =
  (...conditions: When[]): When =>
  (context, facts) =>
    conditions.some((holds) => holds(context, facts));

const isWeb: When = (context) => context.isWeb;
const isStaff: When = ({ settings }) => settings.isStaff;
const takesOrders: When = ({ settings }) => settings.terminalPosUseLayoutOrders;
const isNoKitchenDisplay: When = ({ settings }) => !settings.terminalPosUseLayoutKds;
/**
 * True only for a terminal that neither just takes orders nor serves as a kitchen display. The
 * arguments are passed on whole, since `takesOrders` has to see the same context.
 */
const sells: When = all((...given) => !takesOrders(...given), isNoKitchenDisplay);
/**
 * Holds for web at once. Elsewhere the location must use several stations: a tablet there is
 * offered the receipt printer, a phone at a location without them is not.
 */
const isShared: When = any(isWeb, ({ settings }) => settings.locationPosUseMultiStation);
const changesCompany: When = ({ rights }) => rights.hasPermissionChangeConfigSystem();
/**
 * Viewing and changing are separate rights. Sections that ask for this one open to users who may
 * not change the company's settings.
 */
const viewsCompany: When = ({ rights }) => rights.hasPermissionConfigSystem();
const changesLocation: When = ({ rights }) => rights.hasPermissionChangeLocation();
const changesTerminal: When = ({ rights }) => rights.hasPermissionChangeTerminal();
const viewsTerminal: When = ({ rights }) => rights.hasPermissionTerminals();
const viewsHardware: When = ({ rights }) => rights.hasPermissionConfigPosHardware();
/**
 * Asks for no right from the table: a staff user with none at all still gets the ticket sections
 * once tickets are in use.
 */
const usesTickets: When = all(isStaff, ({ settings }) => settings.useTickets);

/**
 * A heading is not derived from the entries below it, so a changed condition on an entry may call
 * for the same change on its heading. 'point_of_sale' also opens on a web terminal that only takes
 * orders, through `any(sells, isWeb)`. The kitchen display is web as well at times, which is why
 * `isNoKitchenDisplay` stands beside it and is not left to `sells`. The hidden ticket entries keep
 * their `when`, as they are still among the items offered.
 */
export const SETTINGS_MENU: readonly SectionItem<StationFacts>[] = [
  { title: 'Empresa', when: all(changesCompany, sells) },
  {
    id: SettingsSection.point_of_sale,
    title: 'Empresa',
    icon: 'business-outline',
    when: all(changesCompany, isNoKitchenDisplay, any(sells, isWeb)),
  },
  {
    id: SettingsSection.salesmen,
    // A function, because the word for salesmen depends on whether the terminal has the restaurant
    // layout; the other titles are fixed.
    title: ({ settings }) => salesmanWords(settings.terminalPosLayoutModeIsRestaurant).many,
    icon: 'people-outline',
    when: all(changesCompany, sells),
  },
  {
    id: SettingsSection.tills,
    title: 'Caixas',
    icon: 'file-tray-outline',
    when: all(changesCompany, sells),
  },
  {
    id: SettingsSection.multi_station,
    title: 'Modo Multi-Posto',
    icon: 'git-network-outline',
    when: all(changesLocation, sells),
  },
  {
    id: SettingsSection.offline,
    title: 'Modo Offline',
    icon: 'cloud-offline-outline',
    when: all(isWeb, (_, { useSync, isMaster }) => useSync && isMaster, changesLocation),
  },
  {
    id: SettingsSection.ticket,
    title: 'Talões',
    icon: 'receipt-outline',
    when: all(changesLocation, sells),
  },
  {
    id: SettingsSection.company,
    title: 'Dados da Empresa',
    icon: 'id-card-outline',
    when: all(isStaff, sells),
  },
  {
    id: SettingsSection.branding,
    title: 'Branding',
    icon: 'brush-outline',
    when: all((_, { useBranding, isMaster }) => useBranding && isMaster, isStaff, sells),
  },
  {
    id: SettingsSection.laundries,
    title: 'Opções de Lavandaria',
    icon: 'shirt-outline',
    when: all(({ settings }) => settings.useLaundryOptions, viewsCompany, sells),
  },
  {
    id: SettingsSection.saft,
    title: 'SAF-T',
    icon: 'document-text-outline',
    when: all(changesCompany, sells),
  },
  {
    id: SettingsSection.point_of_sale_others,
    title: 'Outras Opções',
    icon: 'options-outline',
    when: all(changesCompany, sells),
  },

  { title: 'Terminal', when: changesTerminal },
  { id: SettingsSection.layout, title: 'Terminal', icon: 'desktop-outline', when: changesTerminal },
  {
    id: SettingsSection.layout_options,
    title: 'Layout',
    icon: 'color-palette-outline',
    when: changesTerminal,
  },
  {
    id: SettingsSection.terminal,
    title: 'Posto de Trabalho',
    icon: 'hardware-chip-outline',
    when: all(changesTerminal, isNoKitchenDisplay),
  },

  { title: 'Gestão de Tickets', when: usesTickets },
  { id: SettingsSection.ticket_config, title: 'Configurações', isHidden: true, when: usesTickets },
  { id: SettingsSection.ticket_user, title: 'Utilizadores', isHidden: true, when: usesTickets },
  { id: SettingsSection.ticket_door, title: 'Torniquetes', icon: 'enter-outline', when: usesTickets },
  { id: SettingsSection.ticket_card, title: 'Cartões', icon: 'card-outline', when: usesTickets },

  { title: 'Impressoras e Hardware', when: viewsHardware },
  {
    id: SettingsSection.printer,
    title: 'Impressora de Talões',
    icon: 'print-outline',
    when: all(viewsHardware, isShared),
  },
  {
    id: SettingsSection.mobile_printer,
    title: 'Impressora Bluetooth',
    icon: 'bluetooth-outline',
    when: all(viewsHardware, (context) => !context.isWeb),
  },
  {
    id: SettingsSection.display,
    title: 'Display de Cliente',
    icon: 'tv-outline',
    when: all(viewsHardware, sells, isShared),
  },
  {
    id: SettingsSection.weight_scale,
    title: 'Balança',
    icon: 'scale-outline',
    when: all(viewsHardware, sells, isShared),
  },
  {
    id: SettingsSection.tpa,
    title: 'Terminais de Pagamentos',
    icon: 'card-outline',
    when: all(viewsHardware, ({ settings }) => settings.useTpaPaymentSystem, sells, isWeb),
  },
  {
    id: SettingsSection.smart_pos,
    title: 'Terminal SmartPOS - SIBS',
    icon: 'phone-portrait-outline',
    when: all(({ settings }) => settings.useSibsPaymentSystem, changesTerminal, isNoKitchenDisplay),
  },
  {
    id: SettingsSection.alice,
    title: 'Sistema de Pagamentos - ALICE',
    icon: 'cash-outline',
    when: all(
      ({ settings }) => settings.useAlicePaymentSystem,
      isNoKitchenDisplay,
      any(viewsCompany, viewsHardware),
      isWeb,
    ),
  },

  { title: 'Precisa de Ajuda?', when: viewsTerminal },
];
