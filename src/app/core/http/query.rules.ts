type QueryValue = string | number | boolean | null | undefined;
/** A list writes its key once for each entry. */
export type QueryValues = Record<string, QueryValue | readonly QueryValue[]>;

/** The cloud service and the agent want "/?" before the query, also when nothing follows. */
export function addQuery(url: string, values: QueryValues = {}): string {
  const start = url.includes('?') ? url : `${url}${url.endsWith('/') ? '' : '/'}?`;
  const query = Object.entries(values)
    .flatMap(([key, value]) => [value].flat().map((one) => [key, one] as const))
    .filter(([, value]) => value !== null && value !== undefined && value !== 'null' && value !== 'undefined')
    .map(([key, value]) => `&${key}=${encodeURIComponent(String(value))}`);
  return start + query.join('');
}
