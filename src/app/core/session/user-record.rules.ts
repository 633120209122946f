import { isPlainObject, isSameData } from '../utils/values.rules';
import { ROWS, UNNAMED } from './settings/subjects.rules';

type Rows = typeof ROWS;

/** All that the cloud service hands over at sign-in. Keys that the till doesn't know are kept beside these. */
export type AuthUser = {
  [Name in keyof Rows as Rows[Name]['key']]: Rows[Name]['initial'];
} & typeof UNNAMED & {
    api_version_num: string;
    api_version_date: string;
  };

/** Every key of the record that the till knows. */
const KEYS = new Map<string, { initial: unknown; neverEmpty?: boolean }>([
  ...Object.values(ROWS).map((row) => [row.key, row] as const),
  ...Object.entries(UNNAMED).map(([key, initial]) => [key, { initial }] as const),
]);

export const AUTH_USER_DEFAULTS = {
  ...Object.fromEntries([...KEYS].map(([key, { initial }]) => [key, initial])),
  api_version_num: '--',
  api_version_date: '',
} as AuthUser;

/** The record of a whole reply: what the reply lacks has its default. */
export function userRecordFrom(reply: unknown): AuthUser {
  const record = withReply(structuredClone(AUTH_USER_DEFAULTS), reply);
  return { ...record, api_version_num: record.version || '--', api_version_date: record.version_date };
}

/** The record of a whole reply after another one, of which it keeps what still says the same. */
export function wholeRecord(last: AuthUser, reply: unknown): AuthUser {
  const held: Record<string, unknown> = last;
  const next = userRecordFrom(reply);
  for (const [key, value] of Object.entries(next))
    if (isSameData(held[key], value)) Object.assign(next, { [key]: held[key] });
  return next;
}

/**
 * The record with the keys of a reply replaced. What still says the same stays the same object, so that nothing is drawn
 * or arranged anew which has not changed.
 */
export function withReply(record: AuthUser, reply: unknown): AuthUser {
  if (!isPlainObject(reply)) return record;
  const held: Record<string, unknown> = record;
  const values = Object.entries(reply)
    .filter(([key]) => key !== '__proto__')
    .map(([key, value]) => [key, recordValue(key, value)] as const)
    .filter(([key, value]) => !isSameData(held[key], value));
  return values.length ? { ...record, ...Object.fromEntries(values) } : record;
}

const IDENTITY = ['id', 'company_code', 'location_id', 'terminal_id', 'till_id'] as const;

/** Whether the same person goes on working at the same till; the first record of a run goes on with what has begun. */
export function isSameSession(last: AuthUser, next: AuthUser): boolean {
  return !last.company_code || IDENTITY.every((key) => last[key] === next[key]);
}

// The cloud service writes "0" into texts where nothing is set. These may really be made of zeros, or be a blank.
const MAY_BE_ZEROS = /(code|number(_pt)?|pin|separator)$/;

/** The value in the type that the key's default declares; the default where it can't be read as that. */
export function recordValue(key: string, value: unknown): unknown {
  const known = KEYS.get(key);
  if (!known) return value;
  const { initial, neverEmpty } = known;
  const read = readAs(initial, key, value);
  return neverEmpty ? read || initial : read;
}

function readAs(fallback: unknown, key: string, value: unknown): unknown {
  if (value === null || value === undefined) return structuredClone(fallback);
  switch (typeof fallback) {
    case 'boolean':
      return isFlagSet(value);
    case 'number':
      return asNumber(value) ?? fallback;
    case 'string': {
      const text = asText(value) ?? fallback;
      return Number(text) === 0 && !MAY_BE_ZEROS.test(key) ? '' : text;
    }
    default:
      dropNulls(value);
      if (Array.isArray(fallback)) return Array.isArray(value) && !isBlankList(value) ? value : [];
      return isPlainObject(value) ? value : structuredClone(fallback);
  }
}

/** The lists within products, families and zones. */
const LISTS_WITHIN = ['sub_families', 'tables', 'messages', 'options', 'menu_levels', 'items'] as const;

/**
 * Where there is none of something, the cloud service may write null: a list of null is absent here, as its type says,
 * and no list holds any. In place, and only where lists are known to stand: a library is large.
 */
function dropNulls(value: unknown): void {
  if (isPlainObject(value)) return dropNullsOf(value, Object.keys(value));
  if (!Array.isArray(value)) return;
  const list: unknown[] = value;
  if (list.includes(null)) {
    // The lines of a receipt have their places: an empty one stays.
    const hasTexts = list.some((one) => typeof one === 'string');
    const without = hasTexts ? list.map((one) => one ?? '') : list.filter((one) => one !== null);
    list.splice(0, Infinity, ...without);
  }
  for (const one of list) if (isPlainObject(one)) dropNullsOf(one, LISTS_WITHIN);
}

function dropNullsOf(record: Record<string, unknown>, keys: readonly string[]): void {
  for (const key of keys) {
    if (record[key] === null) record[key] = undefined;
    else if (Array.isArray(record[key])) dropNulls(record[key]);
  }
}

function isFlagSet(value: unknown): boolean {
  if (typeof value !== 'string') return Boolean(value);
  return value.trim().toLowerCase() !== 'false' && Number(value) !== 0;
}

function asNumber(value: unknown): number | null {
  if (typeof value === 'boolean') return Number(value);
  if (typeof value === 'string' ? !value.trim() : typeof value !== 'number') return null;
  const number = Number(value);
  return Number.isFinite(number) ? number : null;
}

function asText(value: unknown): string | null {
  if (typeof value === 'string') return value;
  if (typeof value === 'number') return value ? String(value) : '';
  return value === false ? '' : null;
}

/** `[0]`, `[""]` and `[null]` are how an emptied choice comes back. */
function isBlankList(list: unknown[]): boolean {
  return list.length === 0 || (list.length === 1 && !isPlainObject(list[0]) && Number(list[0]) === 0);
}
