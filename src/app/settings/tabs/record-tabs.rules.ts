/*
 * Draws the settings pages that are mostly lists: salesmen, devices of a terminal, the records of
 * the tickets module and its configuration, and the support contacts. The list pages receive their
 * records, or a word for their state, from the caller, and a shared helper turns them into rows
 * with a place number and the record attached. Devices and ticket records are described in tables,
 * so that one function can draw several kinds. Rights and settings decide which keys, editors and
 * delete marks are offered. The functions only compute a page from their arguments and keep no
 * state.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { PosDeviceType } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { Hardware } from '../../core/records/hardware.model';
import type { Salesman } from '../../core/records/salesman.model';
import type { TicketCard, TicketConfig, TicketDoor, TicketUser } from '../../core/records/ticket.model';
import { isSameId } from '../../core/utils/values.rules';
import { salesmanWords } from '../../salesman/salesman.rules';
import { syncInterval } from './company-tabs.rules';
import {
  heading,
  NO_RECORDS,
  present,
  row,
  type SettingAction,
  type SettingsTab,
  sideBySide,
  type TabContext,
  unreadable,
  yesNo,
} from './settings-tab.rules';

/** What a list has to show: its records once they are there, or that they could not be read. */
export type Records<Row> = readonly Row[] | 'loading' | 'unreadable';

/** A row that carries the record it shows, for whoever opens or deletes it. */
export interface RecordRow<Row = unknown> extends ListItem {
  /**
   * The record itself travels with the row, since the row's id is just a position and says nothing
   * about which record it is.
   */
  record: Row;
}

/**
 * Rows are known by their place in the list: what names a record for the cloud service may be somebody's PIN, which
 * has no business in the page. `isReadOnly`: nobody here may open or delete them.
 */
function recordRows<Row>(
  records: Records<Row>,
  failure: string,
  draw: (record: Row) => ListItem,
  isReadOnly = false,
): (ListItem | RecordRow<Row>)[] {
  // No row at all, not even the one for an empty list: while loading it isn't known yet whether
  // there are records.
  if (records === 'loading') return [];
  if (records === 'unreadable') return [unreadable(failure)];
  // Must come after the two checks above, because the state words are strings and have a length of
  // their own.
  if (!records.length) return [NO_RECORDS];
  // The id and the record are set after the drawn row, so they win over an id that `draw`
  // returned. Places count from 1, which keeps every id truthy: the first of three records gets 1,
  // the last 3. In a read-only list all ids are null.
  return records.map((record, index) => ({ ...draw(record), id: isReadOnly ? null : index + 1, record }));
}

/**
 * The upper rows are settings, the lower ones the salesmen. Both parts go through `present`
 * together, which is harmless for the list because its rows are objects.
 */
export function salesmenTab(
  { settings, rights, isWeb, isMaster }: TabContext,
  salesmen: Records<Salesman>,
): SettingsTab {
  // The words for one and many salesmen depend on the layout mode, and titles, keys and the
  // failure text are all built from them, so the page speaks of them in one way.
  const { one, many } = salesmanWords(settings.terminalPosLayoutModeIsRestaurant);
  // Covers the settings rows only; the salesmen below depend on the two rights that follow.
  const mayChange = rights.hasPermissionChangeConfigSystem();
  // Also stands in front of the keys: without it there are none, even if the right to create a
  // salesman is given.
  const mayOpen = rights.hasPermissionChangeSalesman();
  // The list becomes read-only when both this and `mayOpen` are missing. Somebody who may delete
  // but not open still gets rows with an id.
  const mayDelete = rights.hasPermissionDeleteSalesman();
  // Without web and multi-station the row for saving actions is missing, and so is the one for
  // their interval, which also needs the saving to be switched on.
  const keepsActions = isWeb || settings.locationPosUseMultiStation;
  // The three rows that refine the authentication are spread in as a group, so they come and go
  // together. For staff, `is_staff && {…}` adds the badge; for others it spreads `false`, which
  // adds nothing.
  return {
    title: `Gestão de ${many}`,
    card: {
      title: `Gestão de ${many}`,
      subTitle: `Configurações relativas aos ${many} POS`,
      icon: 'people-outline',
    },
    actions: mayOpen
      ? sideBySide([
          rights.hasPermissionNewSalesman() && { id: 'new-salesman', title: `Novo ${one}`, color: 'success' },
          settings.isStaff &&
            isMaster && { id: 'db-sync-init', title: 'Restaurar BD de Dados', color: 'danger' },
        ])
      : [],
    rows: present([
      heading(`Gestão de ${many}:`),
      row(
        `Indicar ${one} por Documento`,
        yesNo(settings.askSalesmanInPos),
        mayChange && 'ask-salesman-in-pos',
      ),
      row(
        `Gestão de Acessos por ${one}`,
        yesNo(settings.posUseSalesmanAuthentication),
        mayChange && 'pos-use-salesman-authentication',
      ),
      ...(settings.posUseSalesmanAuthentication
        ? [
            row(
              `Actualizar ${one} da Venda ao Finalizar`,
              yesNo(settings.posUpdateSalesmanOnFinalize),
              mayChange && 'pos-update-salesman-on-finalize',
            ),
            row(
              `Pedir ${one} após cada Venda`,
              yesNo(settings.posUnbindSalesmanAfterSale),
              mayChange && 'pos-unbind-salesman-after-sale',
            ),
            row(
              `Pedir ${one} após Timeout`,
              `${settings.posUnbindSalesmanAfterTimeout}s`,
              mayChange && 'pos-unbind-salesman-after-timeout',
            ),
          ]
        : []),
      keepsActions &&
        row(
          'Gravar Acções do Empregado',
          yesNo(settings.posSaveSalesmanActions),
          mayChange && 'pos-save-salesman-actions',
        ),
      keepsActions &&
        settings.posSaveSalesmanActions &&
        row('Intervalo entre Sincronização das Acções do Empregado', syncInterval(settings), 'pos-sync-time'),
      heading(`Lista de ${many}:`),
      ...recordRows(
        salesmen,
        `Não foi possível carregar a Lista de ${many}`,
        (salesman) => ({
          title: escapeHtml(salesman.salesman_name),
          ...(salesman.is_staff && { badge: 'Staff', badgeColor: 'primary' }),
          delete: mayDelete,
        }),
        !mayOpen && !mayDelete,
      ),
    ]),
  };
}

/** What the settings call a kind of device, and which of them this terminal uses. */
interface DeviceKind {
  many: string;
  one: string;
  /** As in "Novo Display" and "Nova Balança". */
  ending: 'o' | 'a';
  /**
   * The label in front of a device's port address, as in 'ID: …' for payment terminals.
   */
  address: string;
  icon: string;
  /**
   * A function and not a value, because the table is built once while the settings are passed in
   * at each drawing.
   */
  used: (settings: TabContext['settings']) => { isUsed: boolean; id: number; name: string };
}

/**
 * `satisfies` checks each entry against `DeviceKind` but keeps the exact keys, which the type
 * derived from this table relies on. An annotation with the partial record would let every device
 * type through as a key.
 */
const DEVICES = {
  [PosDeviceType.pos_printer]: {
    many: 'Impressoras',
    one: 'Impressora',
    ending: 'a',
    address: 'Endereço',
    icon: 'print-outline',
    used: (settings) => ({
      isUsed: settings.terminalHasReceiptPrinter,
      id: settings.terminalReceiptPrinterId,
      name: settings.terminalReceiptPrinter,
    }),
  },
  [PosDeviceType.customer_display]: {
    many: 'Displays de Cliente',
    one: 'Display',
    ending: 'o',
    address: 'Endereço',
    icon: 'tv-outline',
    used: (settings) => ({
      isUsed: settings.terminalHasCustomerDisplay,
      id: settings.terminalCustomerDisplayId,
      name: settings.terminalCustomerDisplay,
    }),
  },
  [PosDeviceType.weight_scale]: {
    many: 'Balanças',
    one: 'Balança',
    ending: 'a',
    address: 'Endereço',
    icon: 'scale-outline',
    used: (settings) => ({
      isUsed: settings.terminalHasWeightScale,
      id: settings.terminalWeightScaleId,
      name: settings.terminalWeightScale,
    }),
  },
  [PosDeviceType.tpa]: {
    many: 'Terminais de Pagamento Automático',
    one: 'Terminal de Pagamento Automático',
    ending: 'o',
    address: 'ID',
    icon: 'card-outline',
    used: (settings) => ({
      isUsed: settings.terminalHasTpaPaymentSystem,
      id: settings.terminalTpaPaymentSystemId,
      name: settings.terminalTpaPaymentSystem,
    }),
  },
} satisfies Partial<Record<PosDeviceType, DeviceKind>>;

/**
 * Follows the table: a kind added there can be passed to `hardwareTab` at once, and a kind that
 * isn't there is refused when compiling.
 */
export type ListedDevice = keyof typeof DEVICES;

/**
 * Works for all listed kinds; the one difference it makes by type is the stub mark, which belongs
 * to printers.
 */
export function hardwareTab(
  { settings, rights }: TabContext,
  type: ListedDevice,
  devices: Records<Hardware>,
): SettingsTab {
  // The annotation widens the exact type of the entry to the common one, so that `used` can be
  // called the same way whichever kind was picked.
  const { many, one, ending, address, icon, used }: DeviceKind = DEVICES[type];
  // The card's badge and the test key depend on `isUsed`, and so does the mark of the active
  // device in the list. `sideBySide` gives the new and test keys 6 each, or 12 to one that stands
  // alone.
  const { isUsed, id: usedId, name } = used(settings);
  const mayChange = rights.hasPermissionChangeConfigPosHardware();
  const mayDelete = rights.hasPermissionDeleteConfigPosHardware();
  const isPrinter = type === PosDeviceType.pos_printer;
  return {
    title: many,
    card: {
      title: `Lista de ${many}`,
      subTitle: `Crie, edite e indique qual a ${one} que pretende utilizar no terminal.`,
      icon,
      badgeTitle: isUsed ? `${one} Activa: ${name}` : `Sem ${one}`,
      badgeColor: isUsed ? 'primary' : 'danger',
    },
    actions: mayChange
      ? sideBySide([
          rights.hasPermissionNewConfigPosHardware() && {
            id: 'new-hardware',
            title: `Nov${ending} ${one}`,
            color: 'success',
          },
          isUsed && { id: 'test-hardware', title: `Testar ${one}`, color: 'primary' },
        ])
      : [],
    rows: [
      heading(`Lista de ${many}:`),
      ...recordRows(
        devices,
        `Não foi possível carregar a Lista de ${many}`,
        (device) => {
          // A matching id isn't enough: while the terminal has this kind switched off, no device
          // is marked, whatever id the settings still hold.
          const isActive = isUsed && isSameId(usedId, device.id);
          // Independent of `isActive`, so one printer can be both.
          const isStub =
            isPrinter &&
            settings.terminalHasStubPrinter &&
            isSameId(settings.terminalStubPrinterId, device.id);
          // The marks are joined in a fixed order: a printer that is active and stub reads 'Activa
          // / Stub' in the warning colour, an active scale reads 'Activa' in the primary one. With
          // neither mark the badge is an empty text.
          return {
            title: escapeHtml(device.description),
            subTitle: device.port_address ? `${address}: ${escapeHtml(device.port_address)}` : '',
            badge: present([isActive && { text: `Activ${ending}` }, isStub && { text: 'Stub' }])
              .map(({ text }) => text)
              .join(' / '),
            badgeColor: isStub ? 'warning' : 'primary',
            delete: mayDelete,
          };
        },
        !mayChange && !mayDelete,
      ),
    ],
  };
}

/** One kind of record of the access control. */
interface TicketRecords<Row> {
  title: string;
  subTitle: string;
  icon: string;
  /**
   * Used twice, as the heading and inside the failure text after 'carregar a', so it has to be a
   * feminine name that fits that sentence.
   */
  list: string;
  add: SettingAction;
  /**
   * Gets the date as an argument, so that a drawing depends on nothing but what it is given.
   */
  draw: (record: Row, today: string) => ListItem;
  /**
   * Left out where the records stay in the order they came in. It must return an array and leave
   * the given one alone, which is readonly.
   */
  order?: (records: readonly Row[]) => readonly Row[];
}

/**
 * Both flags give 3, admin alone 2, staff alone 1, neither 0. Admin weighs more than staff, so no
 * staff user without it can come before an admin.
 */
const rank = ({ is_admin, is_staff }: TicketUser) => (is_admin ? 2 : 0) + (is_staff ? 1 : 0);

/**
 * The first match wins, and the order differs from `rank`: an admin who is also staff is sorted at
 * the very top but labelled 'Staff'.
 */
function userBadge({ is_disabled, is_staff, is_admin }: TicketUser): Pick<ListItem, 'badge' | 'badgeColor'> {
  // Being disabled hides the role in the badge, while the place in the list still follows the
  // role.
  if (is_disabled) return { badge: 'Inactivo', badgeColor: 'danger' };
  if (is_staff) return { badge: 'Staff', badgeColor: 'success' };
  return is_admin
    ? { badge: 'Administrador', badgeColor: 'primary' }
    : { badge: 'Utilizador', badgeColor: 'warning' };
}

const USERS: TicketRecords<TicketUser> = {
  title: 'Gestão de Utilizadores (Tickets)',
  subTitle: 'Configurações relativas aos Utilizadores e Acessos do Módulo Tickets',
  icon: 'people-outline',
  list: 'Lista de Utilizadores',
  add: { id: 'new-tickets-user', title: 'Novo Utilizador' },
  // `b` before `a` puts the highest rank first. `toSorted` makes a new array, and being stable it
  // keeps users of equal rank in the order they arrived.
  order: (users) => users.toSorted((a, b) => rank(b) - rank(a)),
  draw: (user) => ({ title: escapeHtml(user.name), ...userBadge(user) }),
};

const DOORS: TicketRecords<TicketDoor> = {
  title: 'Gestão de Torniquetes (Tickets)',
  subTitle: 'Configurações relativas aos Torniquetes do Módulo Tickets',
  icon: 'enter-outline',
  list: 'Lista de Torniquetes',
  add: { id: 'new-tickets-door', title: 'Novo Torniquete' },
  // Joined first and escaped as a whole, so both parts are covered. Without a description the
  // address alone is the title.
  draw: ({ description, ip_address }) => ({
    title: escapeHtml(description ? `${description} (${ip_address})` : ip_address),
  }),
};

const CARDS: TicketRecords<TicketCard> = {
  title: 'Gestão de Cartões (Tickets)',
  subTitle: 'Configurações relativas aos Cartões de Utilizadores do Módulo Tickets',
  icon: 'card-outline',
  list: 'Lista de Cartões',
  add: { id: 'new-tickets-card', title: 'Novo Cartão' },
  // Compares texts, which gives the order of dates as long as `expires` starts like `today`, year
  // first. A card that expires today is still 'Válido', and so is one without an expiry.
  draw: ({ ticket_number, ticket_description, expires }, today) => ({
    title: escapeHtml(ticket_description ? `${ticket_number} - ${ticket_description}` : ticket_number),
    ...(expires && expires < today
      ? { badge: 'Expirado', badgeColor: 'danger' }
      : { badge: 'Válido', badgeColor: 'success' }),
  }),
};

/**
 * Takes the description of a kind and returns the function that draws its page, so the row type of
 * the records and of `draw` stay tied together.
 */
function ticketTab<Row extends object>(kind: TicketRecords<Row>) {
  const { title, subTitle, icon, list, add, order, draw } = kind;
  // A state word goes on to `recordRows` untouched, since only an array can be ordered. The add
  // key is offered to staff alone and takes the full width of 12; the rows are marked for deletion
  // without asking a right here.
  return ({ settings, today }: TabContext, records: Records<Row>): SettingsTab => ({
    title,
    card: { title, subTitle, icon },
    actions: settings.isStaff ? [{ ...add, color: 'success', size: 12 }] : [],
    rows: [
      heading(`${list}:`),
      ...recordRows(
        typeof records === 'string' ? records : (order?.(records) ?? records),
        `Não foi possível carregar a ${list}`,
        (record) => ({ ...draw(record, today), delete: true }),
      ),
    ],
  });
}

export const ticketUsersTab = ticketTab(USERS);
export const ticketDoorsTab = ticketTab(DOORS);
export const ticketCardsTab = ticketTab(CARDS);

const PERMITTED: Record<string, Pick<ListItem, 'badge' | 'badgeColor'>> = {
  admin: { badge: 'Administradores', badgeColor: 'danger' },
  staff: { badge: 'Staff', badgeColor: 'primary' },
};

/**
 * The checks run from the most specific to the most general, and the first that fits draws the
 * row.
 */
function ticketConfigRow(config: TicketConfig): ListItem {
  const { name, type, value, _value } = config;
  // A `_value` goes before the type: a flag that has one shows that text and not 'Sim' or 'Não'.
  // Only undefined counts as absent.
  if (_value !== undefined) return row(name, _value);
  if (type === 'flag') return row(name, yesNo(value));
  // Shown as a badge, which `row` doesn't offer, so the name has to be escaped here; the other
  // branches leave that to `row`.
  if (type === 'permission')
    return {
      title: escapeHtml(name),
      ...(PERMITTED[String(value)] ?? { badge: 'Todos', badgeColor: 'tertiary' }),
    };
  // Null and undefined become an empty text, while 0 and false are kept as '0' and 'false'.
  return row(name, String(value ?? ''));
}

/**
 * The configuration is part of the settings already, so the page needs no records from its caller.
 */
export function ticketConfigTab({ settings }: TabContext): SettingsTab {
  const { ticketsConfigs } = settings;
  const title = 'Configurações (Tickets)';
  return {
    title,
    card: { title, subTitle: 'Configurações Gerais do Módulo Tickets', icon: 'ticket-outline' },
    rows: [
      { ...heading('Descrição:'), subTitle: 'Valor' },
      ...recordRows(ticketsConfigs, '', ticketConfigRow),
    ],
  };
}

/** How the makers of the till can be reached: settings of the installation. */
export interface SupportContacts {
  email?: string;
  phone?: string;
  address?: string;
}

/**
 * A contact that is missing or empty shows '--' and keeps its row. Only the mail row can be
 * touched, and only with an address: `!!email` makes a real `false` of an empty text, which is
 * what `row` expects for no editor. The icons are added after `row`, which has no argument for
 * them.
 */
export function supportTab({ email, phone, address }: SupportContacts): SettingsTab {
  return {
    title: 'Suporte',
    card: {
      title: 'Suporte Técnico',
      subTitle: 'Fale Connosco e esclareça todas as suas dúvidas. Estamos aqui para o ajudar!',
      icon: 'help-buoy-outline',
    },
    actions: [{ id: 'contact-us', title: 'Contacte-nos através do nosso Site', color: 'primary', size: 12 }],
    help: [
      'Horário de Expediente:',
      'Segunda a Sexta: 09:00 - 19:00',
      'Sábados: 09:00 - 19:00',
      'Domingos e Feriados: Encerrado',
    ],
    rows: [
      { ...row('Envie-nos um E-Mail', email || '--', !!email && 'mail-us'), icon: 'mail-outline' },
      { ...row('Contacte-nos', phone || '--'), icon: 'call-outline' },
      { ...row('Morada', address || '--'), icon: 'location-outline' },
    ],
  };
}
