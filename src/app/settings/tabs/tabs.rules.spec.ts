/*
 * Checks the settings tabs as data, without drawing a page. Each test makes a context from a few
 * raw record fields, calls one tab function and compares what comes back. Two helpers flatten the
 * result into short strings: read gives the rows with an arrow where they can be changed, keys
 * gives the actions with their width. A wrong right, label or width therefore shows up as a
 * readable difference between lists.
 */
import { PosDeviceType } from '../../core/enums';
import type { Hardware } from '../../core/records/hardware.model';
import type { TicketCard, TicketUser } from '../../core/records/ticket.model';
import { RightsTable } from '../../core/rights/rights.rules';
import { rightsTo } from '../../../testing/rights-to';
import { settingsOf } from '../../../testing/settings-of';
import { COMPANY_TABS } from './company-tabs.rules';
import { DEVICE_TABS } from './device-tabs.rules';
import { hardwareTab } from './hardware-tab.rules';
import { salesmenTab } from './salesmen-tab.rules';
import type { SettingsTab, TabContext } from './settings-tab.rules';
import { multiStationTab, offlineTab, workstationTab } from './station-tabs.rules';
import { TERMINAL_TABS } from './terminal-tabs.rules';
import { ticketCardsTab, ticketUsersTab } from './ticket-tabs.rules';

const KEYS = ['config_system', 'locations', 'terminals', 'config_pos_hardware', 'salesmen'];
/**
 * Every pair of key and kind, 5 times 4, so 20 rights such as 'locations:change'. Tests start from
 * all of them and take away what they are about.
 */
const ALL = KEYS.flatMap((key) => ['view', 'add', 'change', 'delete'].map((kind) => `${key}:${kind}`));

/**
 * By default the user holds all rights and sits at the master station in a browser, but is staff
 * only if the record says so. The day is fixed because the ticket cards are compared with it.
 */
function context(record: object, { rights = ALL, isMaster = true } = {}): TabContext {
  // The record is spread last, so a test can also replace the permissions.
  const settings = settingsOf({ permissions: rightsTo(...rights), ...record });
  // The rights are read from the same settings object, so the two cannot contradict each other.
  return { settings, rights: new RightsTable(settings), isWeb: true, isMaster, today: '2025-03-14' };
}

/** As it reads: "Modo POS: Touch ›", where the arrow says that it can be changed. */
const read = ({ rows }: SettingsTab) =>
  rows.map(({ title, value, badge, id }) =>
    [title, value || badge ? `: ${value || badge}` : '', id ? ' ›' : ''].join(''),
  );
/** With the twelfths of the width that each takes. */
const keys = ({ actions = [] }: SettingsTab) => actions.map(({ title, size }) => `${title} ${size}`);

const TABLES = { config_system__pos_billing_system: 'tables', config_system__pos_use_orders: true };
/**
 * Tables alone add the restaurant options; the kitchen display and the digital table accounts also
 * need this layout mode.
 */
const RESTAURANT = { ...TABLES, terminal__pos_layout_mode: 'restaurant' };

it.each([
  [
    'a restaurant, whose way to work follows from its tables',
    RESTAURANT,
    [
      'Modo POS: COMMON.LAYOUT_MODE.REST',
      'Usar como Terminal de Pedidos: Não ›',
      'Usar como Monitor de Cozinha (KDS): Não ›',
    ],
  ],
  [
    'a kitchen display, which can be nothing else at the same time',
    { ...RESTAURANT, terminal__pos_use_layout_kds: true },
    [
      'Usar como Terminal de Pedidos: Não',
      'Comportamento ao Finalizar Pedido: Comportamento por Defeito',
      'Usar como Monitor de Cozinha (KDS): Sim ›',
    ],
  ],
  [
    'a company that works with the simple version everywhere',
    { config_system__pos_use_lite_version: true },
    ['Utilizar Versão Simplificada POS: Sim'],
  ],
])('shows the terminal of %s', (_what, record, expected) => {
  // Only the named rows must be there, in any order; other rows do not matter. A missing arrow
  // counts as a difference, which is how the locked rows are checked.
  expect(read(TERMINAL_TABS.layout(context(record)))).toEqual(expect.arrayContaining(expected));
});

// The patterns are anchored at the end, so they check the arrow too: on the right the row reads
// 'Não' and can be changed, at the bottom it reads 'Sim' and is locked.
it.each([
  ['right', /: Não ›$/],
  ['bottom', /: Sim$/],
])('lets nobody change what follows from the lines being on the %s', (terminal__pos_menu_layout, shown) => {
  const rows = read(TERMINAL_TABS.layout_options(context({ terminal__pos_menu_layout })));
  // If no row contains the word, find gives undefined and the match fails, so a renamed row cannot
  // slip through.
  expect(rows.find((row) => row.includes('TODOS'))).toMatch(shown);
});

it('leaves the payment methods to the cash machine where there is one', () => {
  const rows = read(COMPANY_TABS.point_of_sale(context({ config_system__use_alice_payment_system: true })));
  expect(rows).toContain('Métodos de Pagamento em POS: Ver Sistema de Pagamentos - ALICE');
  // Joined into one string, so that the label is found in whatever row it might stand and whatever
  // value follows it.
  expect(rows.join()).not.toContain('Método de Pagamento Automático');
});

/**
 * Both modes are on and the user is staff, which is the case with the most actions; the rows below
 * remove one condition at a time.
 */
const SHARED = {
  is_staff: true,
  location__pos_use_multi_station: true,
  location__pos_use_multi_station_offline: true,
  offline_info: { can_use_offline: true },
};
// The widths are part of what is expected. The restore action takes 6 beside the unlock button and
// 12 when that one is missing, as with the agent that does not answer.
it.each([
  ['a station alone', multiStationTab(context({ is_staff: true })), ['Activar Multi-Posto 12']],
  [
    'the master station',
    multiStationTab(context(SHARED)),
    [
      'Actualizar IP do Posto Principal 6',
      'Ver Histórico de Actividade 6',
      'Desactivar Multi-Posto 6',
      'Restaurar BD de Dados 6',
    ],
  ],
  [
    'another station',
    multiStationTab(context(SHARED, { isMaster: false })),
    ['Actualizar IP do Posto Principal 6'],
  ],
  [
    'a series that somebody holds',
    offlineTab(context(SHARED), true),
    [
      'Desactivar Modo Offline 6',
      'Enviar Logs Offline 6',
      'Restaurar Dados Offline 6',
      'Desbloquear Série 6',
    ],
  ],
  [
    'an agent that does not answer',
    offlineTab(context(SHARED), 'unreadable'),
    ['Desactivar Modo Offline 6', 'Enviar Logs Offline 6', 'Restaurar Dados Offline 12'],
  ],
  ['others than staff', offlineTab(context({ ...SHARED, is_staff: false }), true), []],
])('offers %s what can be done there', (_where, tab, expected) => {
  expect(keys(tab)).toEqual(expected);
});

/**
 * The station's id differs from its own id, but hasCustomId is false, so nothing can be restored
 * until a case sets it.
 */
const HERE = { id: 'AA:01', ip: '', ownId: 'ADDR:WEB:DESKTOP', hasCustomId: false };
// The columns are the state, the id that the terminal is bound to, the station, the expected badge
// and the expected actions. One action fills 12, two share the width with 6 each.
it.each([
  ['is free', '', HERE, undefined, ['Associar ao Posto de Trabalho 12']],
  ['is fixed here', 'AA:01', HERE, 'Terminal Fixo', ['Remover do Posto de Trabalho 12']],
  ['is fixed elsewhere', 'BB:02', HERE, undefined, ['Remover do Posto de Trabalho 12']],
  ['is free, where nobody knows the station', '', { ...HERE, id: '' }, undefined, []],
  [
    'is free, at a station with a name of its own',
    '',
    { ...HERE, hasCustomId: true },
    undefined,
    ['Associar ao Posto de Trabalho 6', 'Repor Id do Posto de Trabalho 6'],
  ],
])('binds a terminal that %s', (_state, boundTo, station, badge, expected) => {
  const tab = workstationTab(context({ is_staff: true, terminal__terminal_mac_address: boundTo }), station);
  // Badge and actions are compared together; undefined means that the card has no badge at all.
  expect([tab.card.badgeTitle, keys(tab)]).toEqual([badge, expected]);
});

it('marks the printers that the terminal uses, and shows names from outside as they are', () => {
  // Receipt and stub printing point to the same printer, id 1, so its one badge has to name both
  // uses.
  const record = {
    terminal__use_receipt_printer: true,
    terminal__receipt_printer: 'Bar',
    terminal__receipt_printer_id: 1,
    terminal__use_stub_printer: true,
    terminal__stub_printer_id: 1,
  };
  // Only the fields that matter here are filled in, hence the cast. The second printer has markup
  // in its name and no address.
  const printers = [
    { id: 1, description: 'Bar', port_address: 'COM1' },
    { id: 2, description: '<b>Cozinha</b>' },
  ] as Hardware[];
  const tab = hardwareTab(context(record), PosDeviceType.pos_printer, printers);
  expect(tab.card).toMatchObject({ badgeTitle: 'Impressora Activa: Bar', badgeColor: 'primary' });
  // The first row is skipped, as it is not a printer. The name must come out escaped, so that it
  // reads as text and is not taken as markup.
  expect(tab.rows.slice(1)).toMatchObject([
    { badge: 'Activa / Stub', badgeColor: 'warning', subTitle: 'Endereço: COM1' },
    { title: '&lt;b&gt;Cozinha&lt;/b&gt;', badge: '', subTitle: '' },
  ]);
});

// The address is what is missing here. The card then says that there is no printer, yet editing,
// searching and deleting stay available.
it('has no printer before both its name and its address are known', () => {
  const tab = DEVICE_TABS.mobile_printer(context({ terminal__mobile_printer_name: 'BT-58' }));
  expect(tab.card.badgeTitle).toBe('Sem Impressora');
  expect(keys(tab)).toEqual(['Editar Impressora 6', 'Procurar Impressoras 6', 'Apagar Impressora 12']);
});

it('never shows the password of the cash machine', () => {
  // The cash machine's settings are stored as a JSON string inside the terminal's record. The
  // password has one character and the mask has eight, so its length does not show either.
  const settings = { cash_drawer_model: 'alice', api_auth_username: 'caixa', api_auth_password: '1' };
  const tab = DEVICE_TABS.alice(
    context({
      constants: { ALICE_PAYMENT_METHOD_FINTECH_CODE: 'alice' },
      terminal__cash_drawer_settings: JSON.stringify(settings),
    }),
  );
  expect(read(tab)).toEqual(expect.arrayContaining(['Username: caixa', 'Password: ********']));
});

it('lists administrators before staff before the rest, and no PIN in the page', () => {
  // Given in the reverse of the expected order. The ranks are 0 for Rui, 1 for Eva and 2 for Ana,
  // who comes first although she is disabled: that changes her badge, not her place.
  const users = [
    { pin: '1111', name: 'Rui' },
    { pin: '2222', name: 'Eva', is_staff: true },
    { pin: '3333', name: 'Ana', is_admin: true, is_disabled: true },
  ] as TicketUser[];
  const tab = ticketUsersTab(context({}), users);
  expect(read(tab).slice(1)).toEqual(['Ana: Inactivo ›', 'Eva: Staff ›', 'Rui: Utilizador ›']);
  // The heading has no id, and the users are numbered from 1 in the order shown. The PIN must not
  // serve as the id, as it would then be in the page.
  expect(tab.rows.map(({ id }) => id)).toEqual([undefined, 1, 2, 3]);
});

// Today is 2025-03-14 in the context, so a card is still valid on its last day, and one without a
// date does not expire.
it.each([
  ['2025-03-13', 'Expirado'],
  ['2025-03-14', 'Válido'],
  [null, 'Válido'],
])('a card until %s is "%s"', (expires, badge) => {
  // The first row is the heading, hence the gap.
  const [, card] = ticketCardsTab(context({}), [{ id: 1, ticket_number: '7', expires } as TicketCard]).rows;
  expect(card!.badge).toBe(badge);
});

it.each([
  ['loading' as const, []],
  ['unreadable' as const, ['Não foi possível carregar a Lista de Empregados']],
  [[], ['-- Não foram encontrados registos --']],
])('has its settings also while the list of salesmen is %j', (salesmen, expected) => {
  const rows = read(salesmenTab(context(RESTAURANT), salesmen));
  expect(rows[1]).toBe('Indicar Empregado por Documento: Não ›');
  // Compares what follows the heading of the list: nothing while loading, a notice after a
  // failure, and another text for an empty list. Without the heading, indexOf gives -1 and all
  // rows are compared, so the test fails as well.
  expect(rows.slice(rows.indexOf('Lista de Empregados:') + 1)).toEqual(expected);
});
