type Collection<T> = readonly T[] | Record<string, T>;

/**
 * Whether two identifiers name the same record or choice. They travel as numbers and as texts, so 7 is "7"; but
 * "07" is neither, because series and documents have such codes. Nothing, as null, undefined or "", equals nothing.
 */
export function isSameId(one: unknown, other: unknown): boolean {
  return String(one ?? '') === String(other ?? '');
}

export function isPlainObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date);
}

/** Whether two values out of replies say the same. */
export function isSameData(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (Array.isArray(one))
    return (
      Array.isArray(other) &&
      one.length === other.length &&
      one.every((value, index) => isSameData(value, other[index]))
    );
  if (!isPlainObject(one) || !isPlainObject(other)) return false;
  const keys = Object.keys(one);
  return (
    keys.length === Object.keys(other).length &&
    keys.every((key) => Object.hasOwn(other, key) && isSameData(one[key], other[key]))
  );
}

/** The record with these keys alone. */
export function only<T extends object, K extends keyof T>(record: T, keys: readonly K[]): Pick<T, K> {
  return Object.fromEntries(keys.map((key) => [key, record[key]])) as Pick<T, K>;
}

/** Nothing is never found, not even in a record that lacks the field. */
export function findByField<T extends object>(
  collection: Collection<T> | null | undefined,
  field: keyof T,
  value: unknown,
): T | null {
  if (!collection || !field || isSameId(value, null)) return null;
  const found = Object.values<T>(collection).find((element) => isSameId(element[field], value));
  return found ?? null;
}

export function uniqueByField<T extends object>(list: readonly T[], field: keyof T): T[] {
  const seen = new Set<unknown>();
  return list.filter((element) => !seen.has(element[field]) && seen.add(element[field]));
}

/** Compares by the first field that differs; a "-" before a name turns its order around. */
export function multiFieldComparator<T extends object>(fields: readonly string[]): (a: T, b: T) => number {
  const keys = fields.map((field) =>
    field.startsWith('-')
      ? { name: field.slice(1) as keyof T, sign: -1 }
      : { name: field as keyof T, sign: 1 },
  );
  return (a, b) => {
    const key = keys.find(({ name }) => a[name] < b[name] || a[name] > b[name]);
    return key ? (a[key.name] < b[key.name] ? -key.sign : key.sign) : 0;
  };
}
