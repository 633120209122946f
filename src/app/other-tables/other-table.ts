import type { Signal } from '@angular/core';
import type { ListOptions } from '../components/lists/list-options';
import type { ListItemEvent, ListRow } from '../components/lists/rows/list-item';
import type { ChangedRecords } from '../core/session/record-changes.service';

/** One of the other tables: what its page shows, and what a touch there does. Works end in `Cancelled` where nothing was done. */
export interface OtherTable<Row extends object = ListRow> {
  /** What it is told of by `RecordChanges`. */
  readonly records: ChangedRecords;
  /** Null until there is something to show. */
  readonly view: Signal<ListOptions<Row> | null>;
  /** Behind the keys above the list, by their ids. */
  readonly newOnes: Readonly<Record<string, () => Promise<unknown>>>;
  open(event: ListItemEvent<Row>): Promise<unknown>;
  /** Behind the key at the end of a row. */
  openItems?(event: ListItemEvent<Row>): Promise<unknown>;
  /** Where the rows are in memory; a list endpoint is asked by the list itself. */
  load?(): Promise<void>;
}
