import type { ListItem } from '../../components/lists/rows/list-item';
import { NO_RECORDS, unreadable } from './settings-tab.rules';

/** What a list has to show: its records once they are there, or that they could not be read. */
export type Records<Row> = readonly Row[] | 'loading' | 'unreadable';

/** A row that carries the record it shows, for whoever opens or deletes it. */
interface RecordRow<Row = unknown> extends ListItem {
  record: Row;
}

/**
 * Rows are known by their place in the list: what names a record for the cloud service may be somebody's PIN, which
 * has no business in the page.
 */
export function recordRows<Row>(
  records: Records<Row>,
  failure: string,
  draw: (record: Row) => ListItem,
  mayOpen = true,
): (ListItem | RecordRow<Row>)[] {
  if (records === 'loading') return [];
  if (records === 'unreadable') return [unreadable(failure)];
  if (!records.length) return [NO_RECORDS];
  return records.map((record, index) => ({
    low: true,
    ...draw(record),
    id: index + 1,
    isClosed: !mayOpen,
    record,
  }));
}
