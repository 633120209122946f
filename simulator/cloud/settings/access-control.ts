/*
 * Answers the requests about people, doors, cards and settings of the entrance control. Lists are
 * read from the company's tables, while the three kinds of record get their form and editing
 * routes from `entityRoutes`, driven by the field descriptions declared first and by small hooks
 * for new, checked and removed rows. Settings go another way: they are found by key, never created
 * here, and their form is rebuilt whenever another key is picked. Passage logs are taken in by a
 * task, whose progress is then asked for by its id.
 */
import type { Call, Routes } from '../call.ts';
import {
  entityRoutes,
  instance,
  metadata,
  type FieldChoice,
  type Fields,
  type ServerForm,
} from '../forms.ts';
import { told } from '../lists.ts';
import { notFound, refuse } from '../refusal.ts';
import type { RowOf, Stored } from '../tables.ts';
import { pollTask, startTask } from '../tasks.ts';

/**
 * Values count from 1 in the order of the texts, so `choices('Entrada', 'Saída', 'Ambos')` gives
 * 1, 2 and 3. Rows keep only the number: putting a text in the middle would change what the stored
 * rows after it mean.
 */
const choices =
  (...texts: string[]) =>
  (): FieldChoice[] =>
    texts.map((text, index) => ({ value: index + 1, text }));

/**
 * The row type binds the names: a field that `ticket_users` doesn't have won't compile.
 */
const USER: Fields<RowOf<'ticket_users'>> = {
  pin: { label: 'PIN', required: true },
  name: { label: 'Nome', required: true },
  is_staff: { label: 'Gerência', is: 'flag' },
  is_admin: { label: 'Administrador', is: 'flag' },
  is_disabled: { label: 'Desactivado', is: 'flag' },
};
const DOOR: Fields<RowOf<'ticket_doors'>> = {
  ip_address: { label: 'Endereço IP', required: true },
  ip_port: { label: 'Porta' },
  ip_server: { label: 'IP do Servidor' },
  ip_gateway: { label: 'Gateway' },
  ip_netmask: { label: 'Máscara de Rede' },
  ticket_relay: { label: 'Relé', is: 'number', choices: choices('Nenhum', 'Relé 1', 'Relé 2') },
  description: { label: 'Descrição', required: true },
  ticket_type: {
    label: 'Tipo de Bilhete',
    is: 'number',
    choices: choices('Normal', 'Reduzido', 'Livre-Trânsito'),
  },
  ticket_direction: { label: 'Sentido', is: 'number', choices: choices('Entrada', 'Saída', 'Ambos') },
  time_to_lock: { label: 'Tempo até Bloquear (s)', is: 'number' },
};
/**
 * The ticket types are those of the doors, shared as one object, so that a number means the same
 * on a card and on a door.
 */
const CARD: Fields<RowOf<'ticket_cards'>> = {
  ticket_number: { label: 'Número', required: true },
  ticket_description: { label: 'Descrição' },
  ticket_type: DOOR.ticket_type,
  ticket_control_antipassback: { label: 'Controlar Passagens Repetidas', is: 'flag' },
  ticket_pass_per_hour: { label: 'Passagens por Hora', is: 'number' },
  expires: { label: 'Válido até', is: 'date' },
  created: { label: 'Criado', disabled: true },
  updated: { label: 'Actualizado', disabled: true },
};

const settingOf = ({ company }: Call, key = ''): RowOf<'ticket_configs'> => {
  // The live row is returned and not a copy, which is what lets the POST route below change the
  // setting through it.
  const setting = company.tables.ticket_configs.find((row) => row.key === key);
  if (!setting) throw notFound();
  return setting;
};

/** Of the three editors of a setting's value only the one for its type is enabled. */
function settingForm(call: Call, key?: string): ServerForm {
  // Looked up before the fields are made, since its type decides which editors are closed; an
  // unknown key ends here with `notFound`.
  const setting = settingOf(call, key);
  const fields: Fields = {
    key: {
      label: 'Configuração',
      // Every setting is offered, so that the form can move from one to another through
      // `tickets-config-onkey-changed`.
      choices: ({ tables }) => tables.ticket_configs.map((row) => ({ value: row.key, text: row.name })),
    },
    value: { label: 'Valor' },
    value_flag: { label: 'Activo', is: 'flag', disabled: setting.type !== 'flag' },
    value_choices: {
      label: 'Permitido a',
      disabled: setting.type !== 'permission',
      choices: () => [
        { value: 'all', text: 'Todos' },
        { value: 'staff', text: 'Gerência' },
        { value: 'admin', text: 'Administradores' },
      ],
    },
  };
  // All three editors stay in the form. For a setting of type `flag`, `value_flag` is open and
  // `value_choices` is disabled.
  return { form: metadata(call.company, fields), instance: instance(call.company, fields, setting) };
}

export const accessControlRoutes: Routes = {
  'GET tickets/users': ({ company }) =>
    company.tables.ticket_users.map((user) =>
      told(user, ['pin', 'name', 'is_admin', 'is_staff', 'is_disabled']),
    ),
  'GET tickets/doors': ({ company }) =>
    company.tables.ticket_doors.map((door) => told(door, ['id', 'description', 'ip_address'])),
  'GET tickets/cards': ({ company }) =>
    company.tables.ticket_cards.map((card) =>
      told(card, ['id', 'ticket_number', 'ticket_description', 'expires']),
    ),
  ...entityRoutes({
    path: 'tickets/user',
    rows: ({ company }) => company.tables.ticket_users,
    keyField: 'pin',
    fields: USER,
    // The row being edited is left out by identity, so a user can be saved again with the PIN that
    // he already has.
    check: ({ company }, { pin }, row) => {
      if (company.tables.ticket_users.some((other) => other !== row && other.pin === pin))
        throw refuse('Este PIN já está em uso.');
    },
    // A text is the reason for refusal and `undefined` means that there is none.
    usedBy: (_company, { is_admin }) => (is_admin ? 'Um administrador só pode ser desactivado.' : undefined),
  }),
  ...entityRoutes({
    path: 'tickets/door',
    rows: ({ company }) => company.tables.ticket_doors,
    fields: DOOR,
  }),
  ...entityRoutes({
    path: 'tickets/card',
    rows: ({ company }) => company.tables.ticket_cards,
    fields: CARD,
    // The day is cut from the ISO text, which is in UTC: 2030-05-01T23:30:00.000Z gives
    // 2030-05-01. The world's clock is used so that simulated time holds here too.
    fresh: ({ world }) => ({ created: world.now().toISOString().slice(0, 10) }),
    // Refuses nothing: the hook is used to stamp the day of the change into the values themselves,
    // as the form shows `updated` disabled.
    check: ({ world }, values) => {
      values.updated = world.now().toISOString().slice(0, 10);
    },
  }),
  'GET tickets/config/:key/update': (call) => settingForm(call, call.params.key),
  'GET tickets-config-onkey-changed': (call) => settingForm(call, call.query.get('key') ?? ''),
  'POST tickets/config/:key/update': (call) => {
    // The first editor that sent something wins. `??` passes over null and undefined only, so a
    // flag that is switched off is stored as `false` and doesn't fall through to the next one.
    const { value_flag, value_choices, value } = call.body;
    Object.assign(settingOf(call, call.params.key), { value: value_flag ?? value_choices ?? value ?? '' });
  },
  'POST tickets/logs/sync': ({ world, company, body }) => {
    // Checked before the task starts, so that a wrong body is refused in the reply to this very
    // request.
    if (!Array.isArray(body)) throw refuse('O histórico de passagens deve ser uma lista.');
    return startTask(world, () => {
      company.tables.ticket_logs.push(...(body as Stored[]));
      return {};
    });
  },
  'GET tasks/:id/status': ({ world, params }) => ({ status: pollTask(world, params.id).status }),
};
