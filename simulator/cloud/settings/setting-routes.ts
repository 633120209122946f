/*
 * Serves the settings of terminals, locations, the company and its configuration without a
 * hand-written form for each. `store` makes a GET and a POST for any settings object, and derives
 * the fields from the names and present values in it, with labels, choices and dependencies from
 * the data tables. The POST handlers write into the live objects, so the next GET shows the
 * result. While a form is open, `onChange` answers for single switches, using the same `isOn` and
 * the same dependants as the full form, so that both agree on what is closed.
 */
import { CHOICES, CHOICE_TABLES, DEPENDANTS, LABELS, REQUIRED } from '../../data/setting-forms.ts';
import type { ConfigSettings } from '../../data/settings.ts';
import type { FormMetadata } from '../../../src/app/core/records/server-form.model.ts';
import type { Call, Routes } from '../call.ts';
import type { Terminal } from '../company.ts';
import { choicesOf, metadata, readForm, type Field, type Fields, type ServerForm } from '../forms.ts';
import { notFound, refuse } from '../refusal.ts';
import { referenceOf } from './settings.ts';

/** The kind of a field follows from the value that the setting starts with. */
function fieldOf(name: string, value: unknown): Field {
  // Two sources can name a table: the list for choices and the references of the user record. The
  // reference wins for `refersTo`, but only the first one offers rows to choose from.
  const rows = CHOICE_TABLES[name];
  const table = referenceOf(name) ?? rows;
  // A null value has no kind, since `typeof null` is `object`.
  return {
    label: LABELS[name] ?? name,
    required: REQUIRED.includes(name),
    is: Array.isArray(value)
      ? 'list'
      : typeof value === 'boolean'
        ? 'flag'
        : typeof value === 'number'
          ? 'number'
          : undefined,
    ...(table && { refersTo: table }),
    ...(rows && {
      // Tables without an `is_offline` column pass whole; of those that have it, such as `series`,
      // only the offline rows are offered.
      choices: (company) =>
        choicesOf(company.tables[rows].filter((row) => !('is_offline' in row) || row.is_offline)),
    }),
    ...(CHOICES[name] && {
      // Comes after the rows of a table and so replaces them if a setting has both.
      choices: () => CHOICES[name]!.map(([choice, text]) => ({ value: choice, text })),
    }),
  };
}

const fieldsOf = <Settings extends object>(settings: Settings): Fields<Settings> =>
  Object.fromEntries(
    Object.entries(settings).map(([name, value]) => [name, fieldOf(name, value)]),
  ) as Fields<Settings>;

/**
 * Settings are of several types, so they are compared as text: 0, null, an empty list and `none`
 * are off, while 3 and `staff` are on. `all` counts as off because it restricts nothing.
 */
const isOn = (value: unknown): boolean =>
  !['', 'false', '0', 'all', 'none', 'null'].includes(String(value ?? ''));

/** Settings are dead while the one before them is off. */
function withDeadFields(form: FormMetadata, settings: object): FormMetadata {
  // Looks at every setting that is off, so a field that depends on two switches is closed if
  // either is off.
  const dead = Object.entries(settings).flatMap(([name, value]) =>
    isOn(value) ? [] : (DEPENDANTS[name] ?? []),
  );
  // Put after the form's own entries to override them; the rest of each entry is kept. Dead fields
  // stay visible and are only disabled.
  return {
    ...form,
    ...Object.fromEntries(dead.map((name) => [name, { ...form[name], disabled: true, visible: true }])),
  };
}

/** GET and POST of one store of settings. The till may post any part of it. */
function store<Settings extends object>(
  path: string,
  settingsOf: (call: Call) => Settings,
  check?: (values: Partial<Settings>) => void,
): Routes {
  return {
    [`GET ${path}`]: (call): ServerForm => {
      const settings = settingsOf(call);
      const fields = fieldsOf(settings);
      // The tills know the values from the user record.
      return { form: withDeadFields(metadata(call.company, fields), settings) };
    },
    [`POST ${path}`]: (call) => {
      // Must be the live object and not a copy, since the values are written into it at the end.
      const settings = settingsOf(call);
      // Lists arrive under their name or, from older forms, with brackets.
      const body = Object.fromEntries(
        Object.entries(call.body).map(([name, value]) => [name.replace(/\[\]$/, ''), value]),
      );
      // The fields are derived again from the values held now, so a setting has to keep its type
      // for its field to keep its kind.
      const values = readForm(fieldsOf(settings), body, false);
      // Runs before anything is assigned: when it throws, the settings stay as they were.
      check?.(values);
      Object.assign(settings, values);
    },
  };
}

/**
 * Takes hours and minutes with optional seconds: 07:30 and 23:59:59 pass, 7:30 and 24:00 don't.
 * Empty or absent times are not checked, as a post may carry only some of the settings.
 */
function checkConfig(values: Partial<ConfigSettings>): void {
  for (const time of [values.workday_change_time, values.pos_rest_period_change_time]) {
    if (time && !/^([01]\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/.test(time))
      throw refuse(`A hora "${time}" não é válida.`);
  }
}

/**
 * The id in the path is text and has to be made a number before the strict comparison.
 */
const terminalOf = ({ company, params }: Call): Terminal => {
  const terminal = company.terminals.find((candidate) => candidate.id === Number(params.id));
  if (!terminal) throw notFound();
  return terminal;
};

/** The receipt's lines are edited one by one and kept as two lists. */
const TICKET_LINES = /^pos_ticket_(footer_)?line(\d)$/;

function locationRoutes(): Routes {
  // The two handlers below call these by their keys, so the path has to be the same in all of
  // them.
  const routes = store('location/update', ({ location }) => location.settings);
  const lines = Object.fromEntries(
    [...Array(6).keys()]
      .flatMap((index) => [`pos_ticket_line${index}`, `pos_ticket_footer_line${index}`])
      .map((name) => [name, { label: name, required: false }]),
  );
  return {
    'GET location/update': (call) => {
      // The common form knows the receipt's lines only as lists, so the single fields are added to
      // its reply.
      const reply = routes['GET location/update']!(call) as { form: object };
      return { ...reply, form: { ...reply.form, ...lines } };
    },
    'POST location/update': (call) => {
      for (const [name, value] of Object.entries(call.body)) {
        // A name that doesn't match leaves `digit` undefined and is skipped. The digit is still
        // text here, so line "0" is truthy and goes through.
        const [, footer, digit] = TICKET_LINES.exec(name) ?? [];
        if (!digit) continue;
        const list = call.location.settings[footer ? 'pos_ticket_footer_lines' : 'pos_ticket_lines'];
        // Header lines keep their digit as the index, while a footer's is one higher than its
        // place: `pos_ticket_line2` goes to index 2 and `pos_ticket_footer_line2` to index 1.
        list[Number(digit) - (footer ? 1 : 0)] = String(value ?? '');
      }
      // The whole body goes on to the common handler, which takes care of the other settings.
      return routes['POST location/update']!(call);
    },
  };
}

/** `terminal-onposuselayoutkds-changed` and its kind: the dependent settings live and die with the switch. */
const ON_CHANGE_NAMES: Record<string, string[]> = {
  terminal: [
    'onpriceline',
    'onposuselayoutorders',
    'onposorderprintoption',
    'onposuselayoutaccounts',
    'onposuselayoutkds',
    'onusealiceprinter',
    'onaliceprinter',
    'onusesibspayments',
    'posterminalforceportraitview',
    'posterminalforcelandscapeview',
    'posterminalforcedesktopview',
    'posterminalforcemobileview',
    'posallowquickfinalize',
  ],
  location: ['onposusemultistationoffline'],
  config: [
    'posallowemittableconsultation',
    'posuseorders',
    'posuseordernumbers',
    'posuseorderskds',
    'posenablezoneslayout',
    'posusetips',
    'posusemenus',
    'posmenusprintitems',
    'ondayprintreststats',
    'onuseproductreservations',
    'onlimitproductreservationbydays',
    'onusetpapaymentsystem',
    'onusetickets',
    'onposcanclosetillswithpendingsales',
  ],
};

/** Only one of each pair may be forced: the other one is switched off in the form, and closed. */
const OPPOSITES: Record<string, string> = {
  pos_terminal_force_portrait_view: 'pos_terminal_force_landscape_view',
  pos_terminal_force_landscape_view: 'pos_terminal_force_portrait_view',
  pos_terminal_force_desktop_view: 'pos_terminal_force_mobile_view',
  pos_terminal_force_mobile_view: 'pos_terminal_force_desktop_view',
};

function onChange({ query }: Call): unknown {
  // The first pair of the query is the changed field and its value; further pairs are ignored.
  // With no query the name matches nothing and the form comes back empty.
  const [field = '', value = ''] = [...query][0] ?? [];
  const opposite = OPPOSITES[field];
  // Portrait switched on closes landscape and sets it to false. Switched off, it only opens
  // landscape again and leaves its value alone.
  if (opposite)
    return { form: { [opposite]: isOn(value) ? { disabled: true, value: false } : { disabled: false } } };
  return {
    form: Object.fromEntries(
      (DEPENDANTS[field] ?? []).map((name) => [name, { disabled: !isOn(value), visible: true }]),
    ),
  };
}

/**
 * All the change routes share one handler, because the field is told by the query and not by the
 * path.
 */
export const settingRoutes: Routes = {
  ...store('terminal/:id/update', (call) => terminalOf(call).settings),
  ...store('config', ({ company }) => company.config, checkConfig),
  ...store('company', ({ company }) => company.identity),
  ...locationRoutes(),
  ...Object.fromEntries(
    Object.entries(ON_CHANGE_NAMES).flatMap(([entity, names]) =>
      names.map((name) => [`GET ${entity}-${name}-changed`, onChange]),
    ),
  ),
  'POST terminal/:id/set_to_mac_address': (call) => {
    const device = String(call.body.terminal_mac_address ?? '');
    if (!device) throw refuse('O dispositivo não tem identificação.');
    // A device is one terminal, whichever it was before.
    for (const { terminals } of call.world.companies) {
      // Goes through every company, since a device may move from one to another. This has to come
      // before the assignment below, or it would wipe the value just set.
      for (const { settings } of terminals)
        if (settings.terminal_mac_address === device) settings.terminal_mac_address = '';
    }
    terminalOf(call).settings.terminal_mac_address = device;
  },
  'POST terminal/:id/remove_from_mac_address': (call) => {
    terminalOf(call).settings.terminal_mac_address = '';
  },
  'POST config/set_offline_path': ({ location, body }) => {
    // Both are kept as text, and what is absent from the body becomes empty.
    Object.assign(location.offline, {
      db_path: String(body.path ?? ''),
      db_created: String(body.created ?? ''),
    });
  },
};
