import { inject, Injectable } from '@angular/core';
import type { ListItem } from '../components/lists/rows/list-item';
import { ListsService } from '../components/lists/lists.service';
import { dialogAnswer } from '../core/overlays/dialog-answer';
import { LoadersService } from '../core/overlays/loaders.service';
import { dropCancelled } from '../core/cancelled';

type Step = () => Promise<unknown>;

/** Records that belong to another one, each with a form of its own: the levels of a menu, the messages of a product. */
interface RecordList<Row extends { id: number }> {
  title: string;
  /** Names the failure of `read`. */
  reading: string;
  read: () => Promise<{ results: readonly Row[] }>;
  header: { title: string; subTitle: string };
  /** Stands where there are no records. */
  empty: string;
  row: (record: Row) => ListItem;
  cssClass?: string;
  addText: string;
  /** Stands beside that key. */
  addHelp?: readonly string[];
  add: Step;
  /** Without it, a touch on a row does nothing. */
  open?: (record: Row) => Promise<unknown>;
  /** Rejects when the record stays: then the list stays closed, too. */
  remove: (record: Row) => Promise<unknown>;
}

/** Shows such records. A form takes the place of the list; after it the list is read and shown again. */
@Injectable({ providedIn: 'root' })
export class RecordListsService {
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);

  /** Ends when the operator leaves the list. */
  async edit<Row extends { id: number }>(list: RecordList<Row>): Promise<void> {
    for (;;) {
      const next = await this.ask(list, await this.read(list)).catch(dropCancelled);
      if (!next) return;
      await next();
    }
  }

  private async read<Row extends { id: number }>({ read, reading }: RecordList<Row>) {
    try {
      return (await read()).results;
    } catch (error) {
      this.loaders.handleLoadingMessageError(reading, error);
      throw error;
    }
  }

  private ask<Row extends { id: number }>(list: RecordList<Row>, records: readonly Row[]): Promise<Step> {
    const { title, header, empty, row, cssClass, addText, addHelp, add, open, remove } = list;
    const recordOf = (id: unknown) => records.find((record) => record.id === id)!;
    return dialogAnswer<Step>((answer) =>
      this.lists.open({
        title,
        cssClass,
        hideSearch: true,
        tappable: !!open,
        extraButton: { text: addText, color: 'primary', helpTexts: addHelp },
        items: [
          { type: 'header', ...header },
          ...records.map((record) => ({ ...row(record), id: record.id })),
          ...(records.length ? [] : [{ title: empty, align: 'center' }]),
        ],
        extraButtonClick: () => answer(add),
        itemClick: ({ item }) => open && answer(() => open(recordOf(item))),
        itemDelete: ({ item }) => answer(() => remove(recordOf(item))),
      }),
    );
  }
}
