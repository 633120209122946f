import type { Call, Routes } from './call.ts';
import { find, nextId, type Company, type Row, type TableName } from './company.ts';
import { notFound, refuse } from './refusal.ts';
import { nameOf } from './settings/settings.ts';

export interface Choice {
  value: string | number;
  text: string;
}

export interface Field {
  label: string;
  is?: 'text' | 'number' | 'flag' | 'list';
  /** The value is a record of this table: stored as its id, shown as name and id. */
  refersTo?: TableName;
  choices?: (company: Company) => Choice[];
  required?: boolean;
  disabled?: boolean;
}
export type Fields = Record<string, Field>;

export interface FieldMetadata {
  label?: string;
  choices?: Choice[];
  required?: boolean;
  disabled?: boolean;
  visible?: boolean;
}
export interface ServerForm {
  form: Record<string, FieldMetadata | string[]>;
  instance: Record<string, unknown>;
}

export const choicesOf = (rows: readonly Row[]): Choice[] =>
  rows.filter((row) => !row.is_disabled).map((row) => ({ value: row.id, text: nameOf(row) }));

const choicesFor = (company: Company, field: Field): Choice[] | undefined =>
  field.choices?.(company) ?? (field.refersTo && choicesOf(company.tables[field.refersTo]));

export function metadata(company: Company, fields: Fields): ServerForm['form'] {
  return Object.fromEntries(
    Object.entries(fields).map(([name, field]) => {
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

/** References go out twice: under their name as text, and with `_id`. */
export function instance(
  company: Company,
  fields: Fields,
  values: Record<string, any>,
): Record<string, unknown> {
  const shown: Record<string, unknown> = {};
  for (const [name, field] of Object.entries(fields)) {
    const value = values[name] ?? null;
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
  return isEmpty ? '' : value;
}

/** The posted values that belong to the form. An update may bring only some of them. */
export function readForm(fields: Fields, body: Record<string, unknown>, isNew: boolean): Record<string, any> {
  const values: Record<string, unknown> = {};
  for (const [name, field] of Object.entries(fields))
    if (name in body) values[name] = read(field, body[name]);
  const missing = Object.entries(fields).filter(([name, field]) => {
    const value = values[name];
    return (
      field.required && (isNew || name in values) && (value === undefined || value === null || value === '')
    );
  });
  if (missing.length)
    throw refuse(`Preencha os campos obrigatórios: ${missing.map(([, field]) => field.label).join(', ')}.`);
  return values;
}

/** Query values that prefill a form or tell what the operator has chosen so far. */
export const readQuery = (fields: Fields, query: URLSearchParams): Record<string, any> =>
  readForm(onlyOptional(fields), Object.fromEntries(query), false);

const onlyOptional = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, { ...field, required: false }]));

const emptyValues = (fields: Fields): Record<string, unknown> =>
  Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, read(field, undefined)]));

export interface Entity {
  /** Start of its addresses: `customer` gives `customer/new`, `customer/7/update` … */
  path: string;
  /** Its table, or the list inside another record. */
  rows: TableName | ((call: Call) => Row[]);
  /** Name of its id in the path, where the path holds others already. */
  key?: string;
  /** Field that stands in the path instead of the id. */
  keyField?: string;
  fields: Fields;
  /** Values of a new record that the form doesn't bring, and the form's first values. */
  fresh?: (call: Call) => Record<string, unknown>;
  /** Refuses values that don't fit together, or completes them. */
  check?: (call: Call, values: Record<string, any>, row: Row | undefined) => void;
  /** The reply to a save and more of the form's `instance`. */
  show?: (company: Company, row: Row) => Record<string, unknown>;
  /** Why the record can't be deleted. */
  usedBy?: (company: Company, row: Row) => string | undefined;
}

function existing(rows: readonly Row[], value: unknown, field = 'id'): Row {
  const row = rows.find((candidate) => String(candidate[field]) === String(value));
  if (!row) throw notFound();
  return row;
}

export const rowOf = (company: Company, table: TableName, id: unknown): Row =>
  existing(company.tables[table], id);

/** The pair of addresses that every entity has, and its delete. */
export function entityRoutes({
  path,
  rows,
  key = 'id',
  keyField,
  fields,
  fresh = () => ({}),
  check,
  show = (_company, row) => row,
  usedBy,
}: Entity): Routes {
  const rowsOf = typeof rows === 'string' ? (call: Call) => call.company.tables[rows] : rows;
  return {
    [`GET ${path}/new`]: (call) => ({
      form: metadata(call.company, fields),
      instance: instance(call.company, fields, {
        ...emptyValues(fields),
        ...fresh(call),
        ...readQuery(fields, call.query),
      }),
    }),
    [`POST ${path}/new`]: (call) => {
      const values = readForm(fields, call.body, true);
      check?.(call, values, undefined);
      const all = rowsOf(call);
      const row: Row = { ...emptyValues(fields), ...fresh(call), ...values, id: nextId(all) };
      all.push(row);
      return show(call.company, row);
    },
    [`GET ${path}/:${key}/update`]: (call) => {
      const row = existing(rowsOf(call), call.params[key], keyField);
      const shown = show(call.company, row);
      return {
        form: metadata(call.company, fields),
        instance: { ...shown, ...instance(call.company, fields, { ...shown, ...row }) },
      };
    },
    [`POST ${path}/:${key}/update`]: (call) => {
      const row = existing(rowsOf(call), call.params[key], keyField);
      const values = readForm(fields, call.body, false);
      check?.(call, values, row);
      return show(call.company, Object.assign(row, values));
    },
    [`POST ${path}/:${key}/delete`]: (call) => {
      const all = rowsOf(call);
      const row = existing(all, call.params[key], keyField);
      if (call.body.is_disabled) {
        Object.assign(row, { is_disabled: true, disabled_reason: call.body.disabled_reason ?? '' });
        return {};
      }
      const reason = usedBy?.(call.company, row);
      if (reason) throw refuse(reason);
      all.splice(all.indexOf(row), 1);
      return {};
    },
  };
}

/** On-change requests carry flags as the texts `true` and `false`. */
export function flag(query: URLSearchParams, name: string): boolean {
  const value = query.get(name);
  if (value !== 'true' && value !== 'false') throw refuse(`O pedido deve trazer ${name} com true ou false.`);
  return value === 'true';
}
