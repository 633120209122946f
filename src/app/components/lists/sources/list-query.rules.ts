/*
 * Writes the search, page, filters and order of a list into the address of its endpoint.
 * Parameters are gathered in a fixed order, those without a value are dropped, and the rest are
 * encoded and appended.
 */
import type { ListFilter, ListOrderBy } from '../rows/list-item';

export interface ListQuery {
  search: string;
  limit: number;
  offset: number;
  filters: readonly ListFilter[];
  orderBy?: readonly ListOrderBy[];
  orderDirection?: string;
}

export const orderKeys = (order: ListOrderBy): string => (typeof order === 'string' ? order : order.model);

/** The address of one page of a list endpoint, which takes a "?" directly followed by "&". */
export function listAddress(endpoint: string, query: ListQuery): string {
  const { orderBy = [], orderDirection = 'asc' } = query;
  const parameters: [key: string, value: string | number | boolean | null | undefined][] = [
    ['search', query.search],
    ['limit', query.limit],
    ['offset', query.offset],
    ...query.filters.map((filter) => [filter.id, filter.model] as [string, typeof filter.model]),
    ...orderBy.map((order) => ['order_by', orderKeys(order)] as [string, string]),
    ['order_direction', orderBy.length ? orderDirection : ''],
  ];
  // Falsy values are dropped: null and '', but also 0 and false. Thus the first page carries no
  // offset, and a filter whose model is 0 isn't sent.
  const written = parameters
    .filter(([, value]) => value)
    .map(([key, value]) => `&${key}=${encodeURIComponent(value!)}`);
  return (endpoint.includes('?') ? endpoint : `${endpoint}?`) + written.join('');
}
