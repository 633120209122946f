/*
 * Draws the tabs of the access control: users, turnstiles and cards as lists of records, and its
 * general configuration as rows of values. The three lists share one builder, ticketTab, which is
 * given a description of each kind and returns the function that draws its tab. Records may also
 * arrive as a string that tells their state, which is passed on to recordRows instead of being
 * sorted. Names from the records are escaped in the list titles, so that markup in them reads as
 * text.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { TicketCard, TicketConfig, TicketDoor, TicketUser } from '../../core/records/ticket.model';
import { type Records, recordRows } from './record-rows.rules';
import {
  heading,
  row,
  type SettingAction,
  type SettingsTab,
  type TabContext,
  yesNo,
} from './settings-tab.rules';

/** One kind of record of the access control. */
interface TicketRecords<Row> {
  title: string;
  subTitle: string;
  icon: string;
  /**
   * Used twice: as the heading of the list, and in the notice that it could not be loaded.
   */
  list: string;
  add: SettingAction;
  /**
   * Gets today as a parameter rather than reading the clock, so that the result depends on its
   * input alone.
   */
  draw: (record: Row, today: string) => ListItem;
  /**
   * Left out where the records keep the order in which they came.
   */
  order?: (records: readonly Row[]) => readonly Row[];
}

/**
 * Administrators weigh 2 and staff 1, so the ranks run from 0 to 3 and somebody who is both comes
 * before an administrator who is not staff.
 */
const rank = ({ is_admin, is_staff }: TicketUser) => (is_admin ? 2 : 0) + (is_staff ? 1 : 0);

/**
 * The first match wins: being disabled hides the role, and staff is tested before administrator.
 */
function userBadge({ is_disabled, is_staff, is_admin }: TicketUser): Pick<ListItem, 'badge' | 'badgeColor'> {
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
  // Highest rank first. toSorted gives a new array, as the records are readonly, and it is stable,
  // so users of equal rank keep their order.
  order: (users) => users.toSorted((a, b) => rank(b) - rank(a)),
  draw: (user) => ({ title: escapeHtml(user.name), ...userBadge(user) }),
};

const DOORS: TicketRecords<TicketDoor> = {
  title: 'Gestão de Torniquetes (Tickets)',
  subTitle: 'Configurações relativas aos Torniquetes do Módulo Tickets',
  icon: 'enter-outline',
  list: 'Lista de Torniquetes',
  add: { id: 'new-tickets-door', title: 'Novo Torniquete' },
  // The address stands alone when there is no description, and in brackets behind it otherwise.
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
  // The dates are compared as text, which works for year-month-day. Expiring on 2025-03-13 is over
  // on 2025-03-14, while the same day is still valid; a card without a date is valid.
  draw: ({ ticket_number, ticket_description, expires }, today) => ({
    title: escapeHtml(ticket_description ? `${ticket_number} - ${ticket_description}` : ticket_number),
    ...(expires && expires < today
      ? { badge: 'Expirado', badgeColor: 'danger' }
      : { badge: 'Válido', badgeColor: 'success' }),
  }),
};

/**
 * Row ties the records to the draw and order of the same kind, so a list of cards cannot be drawn
 * as users.
 */
function ticketTab<Row extends object>(kind: TicketRecords<Row>) {
  const { title, subTitle, icon, list, add, order, draw } = kind;
  // Only staff get the button to add a record, at full width. Every drawn record is marked as one
  // that can be deleted.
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
 * A text in _value goes before what would be derived from the type, so the badge and the yes or no
 * are used only where it is undefined.
 */
function ticketConfigRow({ name, type, value, _value: text }: TicketConfig): ListItem {
  if (type === 'permission' && text === undefined)
    return {
      title: escapeHtml(name),
      ...(PERMITTED[String(value)] ?? { badge: 'Todos', badgeColor: 'tertiary' }),
    };
  // Where neither the text nor the value is there, the row shows an empty value instead of the
  // word 'undefined' or 'null'.
  const shown =
    type === 'flag' && text === undefined
      ? yesNo(value)
      : { value: String(text ?? value ?? ''), valueColor: null };
  // As strong as the other settings that a touch changes.
  return { ...row(name, shown), valueBold: true };
}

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
