import type { ListPage } from '../../src/app/core/records/list-page.model.ts';
import { searchable } from '../../src/app/core/utils/texts.rules.ts';

/** Query of a list: what is neither of these names is a filter. */
const RESERVED = ['search', 'limit', 'offset', 'order_by', 'order_direction'];

/** What tills read of a record; what is empty is left out. */
export const told = <Row extends object>(row: Row, keys: readonly (keyof Row)[]): Row =>
  Object.fromEntries(
    keys
      .map((key) => [key, row[key]])
      .filter(([, value]) => value !== undefined && value !== null && value !== ''),
  ) as Row;

export interface ListRules<Row> {
  /** Keys that tills read. */
  told?: readonly (keyof Row)[];
  /** Keys that a search text is looked for in. */
  searched: (keyof Row)[];
  /** Filters that are more than "this key has this value"; `null` ignores a query value. */
  filters?: Record<string, ((row: Row, value: string) => boolean) | null>;
  /** Keys to order by in place of those that hold display texts. */
  orderKeys?: Record<string, keyof Row & string>;
}

const plain = (value: unknown): string => searchable(String(value ?? ''));

const { compare: compareTexts } = new Intl.Collator('pt', { numeric: true });

function compare(a: unknown, b: unknown): number {
  if (typeof a === 'number' && typeof b === 'number') return a - b;
  return compareTexts(String(a ?? ''), String(b ?? ''));
}

/** The till names the key. */
const valueOf = (row: object, key: string): unknown => (row as Record<string, unknown>)[key];

export function listPage<Row extends object>(
  rows: readonly Row[],
  query: URLSearchParams,
  { told: keysTold, searched, filters = {}, orderKeys = {} }: ListRules<Row>,
): Required<ListPage<Row>> {
  const words = plain(query.get('search')).split(/\s+/).filter(Boolean);
  const isSearched = (row: Row): boolean => {
    const text = searched.map((key) => plain(row[key])).join('\n');
    return words.every((word) => text.includes(word));
  };
  let found = words.length ? rows.filter(isSearched) : rows;
  for (const [name, value] of query) {
    if (RESERVED.includes(name) || value === '') continue;
    const filter = filters[name];
    if (filter) found = found.filter((row) => filter(row, value));
    else if (filter === undefined)
      found = found.filter((row) => String(valueOf(row, `${name}_id`) ?? valueOf(row, name)) === value);
  }
  const keys = query
    .getAll('order_by')
    .flatMap((names) => names.split(','))
    .filter(Boolean)
    .map((key) => orderKeys[key] ?? key);
  const direction = query.get('order_direction') === 'desc' ? -1 : 1;
  const sorted = [...found].sort(
    (a, b) =>
      direction *
      (keys.map((key) => compare(valueOf(a, key), valueOf(b, key))).find((order) => order !== 0) ?? 0),
  );
  const offset = Number(query.get('offset') ?? 0);
  const page = sorted.slice(offset, offset + Number(query.get('limit') ?? 15));
  return {
    results: keysTold ? page.map((row) => told(row, keysTold)) : page,
    count_total: found.length,
  };
}
