import type {
  FieldChoice,
  FormMetadata,
  FormValues,
  ServerForm,
} from '../../src/app/core/records/server-form.model.ts';
import { isSameId } from '../../src/app/core/utils/values.rules.ts';
import type { Call, Routes } from './call.ts';
import { find, nextId, type Company } from './company.ts';
import { notFound, refuse } from './refusal.ts';
import { nameOf, type Named } from './settings/settings.ts';
import type { RowOf, Stored, TableName } from './tables.ts';

export type { FieldChoice, ServerForm };

export interface Field {
  label: string;
  /** A text when it says nothing. */
  is?: 'number' | 'flag' | 'date' | 'list';
  /** The value is a record of this table: stored as its id, shown as name and id. */
  refersTo?: TableName;
  choices?: (company: Company) => FieldChoice[];
  required?: boolean;
  disabled?: boolean;
}
/** The fields of a form, by the keys of the record that it edits. */
export type Fields<Row = FormValues> = { [Key in keyof Row]?: Field };

const entriesOf = <Row>(fields: Fields<Row>): [string, Field][] => Object.entries(fields);

export const choicesOf = (rows: readonly Named[]): FieldChoice[] =>
  rows.filter((row) => !row.is_disabled).map((row) => ({ value: row.id ?? null, text: nameOf(row) }));

const choicesFor = (company: Company, field: Field): FieldChoice[] | undefined =>
  field.choices?.(company) ?? (field.refersTo && choicesOf(company.tables[field.refersTo]));

export function metadata<Row>(company: Company, fields: Fields<Row>): FormMetadata {
  return Object.fromEntries(
    entriesOf(fields).map(([name, field]) => {
      const choices = choicesFor(company, field);
      return [
        name,
        {
          label: field.label,
          required: field.required ?? false,
          disabled: field.disabled ?? false,
          ...(choices && { choices }),
        },
      ];
    }),
  );
}

/** Nothing is null, whatever it would be made of; a day has its time. */
function given({ is }: Field, value: unknown): unknown {
  if (value === undefined || value === '' || (is === 'number' && value === 0)) return null;
  return is === 'date' && value ? `${value}T00:00:00` : value;
}

/** References go out twice: under their name as text, and with `_id`. */
export function instance<Row>(company: Company, fields: Fields<Row>, values: object): FormValues {
  const shown: FormValues = {};
  for (const [name, field] of entriesOf(fields)) {
    const value = given(field, (values as FormValues)[name]);
    if (field.refersTo && field.is !== 'list') {
      shown[name] = value === null ? null : nameOf(find(company, field.refersTo, value));
      shown[`${name}_id`] = value;
    } else shown[name] = value;
  }
  return shown;
}

function read(field: Field, value: unknown): unknown {
  const isEmpty = value === null || value === undefined || value === '';
  if (field.is === 'list')
    return (Array.isArray(value) ? value : isEmpty ? [] : [value]).map((entry) =>
      field.refersTo ? Number(entry) : entry,
    );
  if (field.refersTo) return isEmpty || value === 0 ? null : Number(value);
  if (field.is === 'flag') return value === true || value === 'true' || value === 1;
  if (field.is === 'number') {
    const number = isEmpty ? 0 : Number(String(value).replace(',', '.'));
    if (Number.isNaN(number)) throw refuse(`O campo "${field.label}" não é um número.`);
    return number;
  }
  if (isEmpty) return '';
  return typeof value === 'string' ? value.trim() : value;
}

const PLAIN_NUMBER = /^-?\d+(\.\d+)?$/;

export const isPlainNumber = (value: unknown): boolean =>
  typeof value === 'number' ? Number.isFinite(value) : typeof value === 'string' && PLAIN_NUMBER.test(value);

/** Only a choice can be none, and only as null does it say so; the rest comes as what it is. */
function fits(field: Field, value: unknown): boolean {
  if (field.choices || field.refersTo) return value !== undefined;
  switch (field.is) {
    case 'number':
      return isPlainNumber(value);
    case 'flag':
      return typeof value === 'boolean';
    case 'date':
      return !value || /^\d{4}-\d\d-\d\d$/.test(String(value));
    case 'list':
      return Array.isArray(value);
    default:
      return typeof value === 'string' || typeof value === 'number';
  }
}

/** The posted values that belong to the form. An update may bring only some of them. */
export function readForm<Row>(fields: Fields<Row>, body: FormValues, isNew: boolean): Partial<Row> {
  for (const [name, field] of entriesOf(fields))
    if (name in body && !fits(field, body[name]))
      throw refuse(`O campo "${field.label}" não pode ser ${JSON.stringify(body[name])}.`);
  return readValues(fields, body, isNew);
}

function readValues<Row>(fields: Fields<Row>, body: FormValues, isNew: boolean): Partial<Row> {
  const values: FormValues = {};
  for (const [name, field] of entriesOf(fields)) if (name in body) values[name] = read(field, body[name]);
  const missing = entriesOf(fields).filter(([name, field]) => {
    const value = values[name];
    return (
      field.required && (isNew || name in values) && (value === undefined || value === null || value === '')
    );
  });
  if (missing.length)
    throw refuse(`Preencha os campos obrigatórios: ${missing.map(([, field]) => field.label).join(', ')}.`);
  return values as Partial<Row>;
}

/** Query values that prefill a form or tell what the operator has chosen so far. */
export const readQuery = <Row>(fields: Fields<Row>, query: URLSearchParams): Partial<Row> =>
  readValues(onlyOptional(fields), Object.fromEntries(query), false);

const onlyOptional = <Row>(fields: Fields<Row>): Fields<Row> =>
  Object.fromEntries(
    entriesOf(fields).map(([name, field]) => [name, { ...field, required: false }]),
  ) as Fields<Row>;

const emptyValues = <Row>(fields: Fields<Row>): FormValues =>
  Object.fromEntries(entriesOf(fields).map(([name, field]) => [name, read(field, undefined)]));

/** A record that is read, created, changed and deleted through its form. */
interface Entity<Row extends Stored> {
  /** Start of its addresses: `customer` gives `customer/new`, `customer/7/update` … */
  path: string;
  /** Its table, or the list inside another record. */
  rows: (call: Call) => Row[];
  /** Name of its id in the path, where the path holds others already. */
  key?: string;
  /** Field that stands in the path instead of the id. */
  keyField?: keyof Row;
  fields: Fields<Row>;
  /** Values of a new record that the form doesn't bring, and the form's first values. */
  fresh?: (call: Call) => Partial<Row>;
  /** Refuses values that don't fit together, or completes them. */
  check?: (call: Call, values: Partial<Row>, row: Row | undefined) => void;
  /** What the form shows besides the row's own values. */
  show?: (company: Company, row: Row) => object;
  /** What tills read of the reply to a save. Mostly nothing: then it has no body. */
  saved?: (company: Company, row: Row) => unknown;
  /** Why the record can't be deleted. */
  usedBy?: (company: Company, row: Row) => string | undefined;
}

function existing<Row extends Stored>(rows: readonly Row[], value: unknown, field: keyof Row = 'id'): Row {
  const row = rows.find((candidate) => isSameId(candidate[field], value));
  if (!row) throw notFound();
  return row;
}

export function rowOf<Name extends TableName>(company: Company, table: Name, id: unknown): RowOf<Name> {
  const row = find(company, table, id);
  if (!row) throw notFound();
  return row;
}

/** The pair of addresses that every entity has, and its delete. */
export function entityRoutes<Row extends Stored>({
  path,
  rows,
  key = 'id',
  keyField,
  fields,
  fresh = () => ({}),
  check,
  show = () => ({}),
  saved = () => undefined,
  usedBy,
}: Entity<Row>): Routes {
  return {
    [`GET ${path}/new`]: (call): ServerForm => ({
      form: metadata(call.company, fields),
      // What has no value yet is left out.
      instance: Object.fromEntries(
        Object.entries(
          instance(call.company, fields, { ...fresh(call), ...readQuery(fields, call.query) }),
        ).filter(([, value]) => value !== null),
      ),
    }),
    [`POST ${path}/new`]: (call) => {
      const values = readForm(fields, call.body, true);
      check?.(call, values, undefined);
      const all = rows(call);
      // What neither the form nor `fresh` brings has no place in the record.
      const row = {
        ...emptyValues(fields),
        ...fresh(call),
        ...values,
        id: nextId(all),
      } as Partial<Row> as Row;
      all.push(row);
      return saved(call.company, row);
    },
    [`GET ${path}/:${key}/update`]: (call): ServerForm => {
      const row = existing(rows(call), call.params[key], keyField);
      const shown = show(call.company, row);
      return {
        form: metadata(call.company, fields),
        instance: { ...shown, ...instance(call.company, fields, { ...row, ...shown }) },
      };
    },
    [`POST ${path}/:${key}/update`]: (call) => {
      const row = existing(rows(call), call.params[key], keyField);
      const values = readForm(fields, call.body, false);
      check?.(call, values, row);
      return saved(call.company, Object.assign(row, values));
    },
    [`POST ${path}/:${key}/delete`]: (call) => {
      const all = rows(call);
      const row = existing(all, call.params[key], keyField);
      if (call.body.is_disabled) {
        Object.assign(row, { is_disabled: true, disabled_reason: call.body.disabled_reason ?? '' });
        return;
      }
      const reason = usedBy?.(call.company, row);
      if (reason) throw refuse(reason);
      all.splice(all.indexOf(row), 1);
    },
  };
}

/** A reply to "this field changed" that has nothing to say. */
export const nothing: ServerForm = {};

/** Fields that the till must ask about next. They travel among the descriptions of fields. */
export const askNext = (...names: string[]): FormMetadata =>
  ({ __triggers__: names }) as unknown as FormMetadata;

/** On-change requests carry flags as the texts `true` and `false`. */
export function flag(query: URLSearchParams, name: string): boolean {
  const value = query.get(name);
  if (value !== 'true' && value !== 'false') throw refuse(`O pedido deve trazer ${name} com true ou false.`);
  return value === 'true';
}
