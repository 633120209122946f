import { dayLabel } from '../../../core/formats/dates.rules';
import { escapeHtml } from '../../../core/formats/markup.rules';
import { searchable } from '../../../core/utils/texts.rules';
import type { EndpointRow } from '../sources/endpoint-row.rules';
import type { ListItem, ListOrderBy } from './list-item';
import { orderKeys } from '../sources/list-query.rules';

interface ListGrouping {
  /** On, or the one key by which the list is grouped when it is ordered by it. */
  groupBy?: boolean | string;
  orderBy?: readonly ListOrderBy[];
  groupByLetter?: boolean;
}

/** Dates as the company's calendar sees them. */
export interface GroupDates {
  daysFromToday: (date: string) => number;
  longDate: (date: string) => string;
}

const FIRST_TEN_CHARACTERS = ['required_delivery_date', 'load_date'];

/** The key that a list is grouped by, or none. */
function groupKey({ groupBy, orderBy = [] }: ListGrouping): string | null {
  const [first] = orderBy;
  const key = first ? orderKeys(first).split(',')[0]! : '';
  return key && (groupBy === true || groupBy === key) ? key : null;
}

/** The rows with a header before each group. They come in the order of their groups. */
export function withGroupHeaders(
  rows: readonly EndpointRow<object>[],
  grouping: ListGrouping,
  dates: GroupDates,
): ListItem[] {
  const key = groupKey(grouping);
  if (!key) return rows.map(({ item }) => item);

  let previous = '';
  return rows.flatMap(({ record, item }) => {
    const group = groupOf(record as Record<string, unknown>, key, !!grouping.groupByLetter, dates);
    if (!group || group.value === previous) return [item];
    previous = group.value;
    return [groupHeader(group), item];
  });
}

function groupOf(
  record: Record<string, unknown>,
  key: string,
  byLetter: boolean,
  dates: GroupDates,
): { value: string; day: string } | null {
  const reference = key.endsWith('_id') ? record[key.slice(0, -3)] : undefined;
  const raw = String(record[`${key}_tz`] || reference || record[key] || '');
  if (!raw) return null;

  const date = FIRST_TEN_CHARACTERS.includes(key) ? raw.slice(0, 10) : raw;
  const isDate = key.includes('date');
  const value = isDate ? dates.longDate(date) : raw;
  return {
    // The cloud service sorts "Álvaro" among the names with A.
    value: byLetter ? searchable(value).charAt(0).toUpperCase() : value,
    day: isDate ? dayLabel(dates.daysFromToday(date), 'Em') : '',
  };
}

function groupHeader({ value, day }: { value: string; day: string }): ListItem {
  return { type: 'header', title: escapeHtml(day || value), subTitle: day && value };
}
