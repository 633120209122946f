import { inject, Injectable } from '@angular/core';
import type { FormChangeEndpoint, FormSection, FormTab, FormValues } from '../../components/forms/form.model';
import { FormsService } from '../../components/forms/forms.service';
import type { ListItem } from '../../components/lists/rows/list-item';
import { ListsService } from '../../components/lists/lists.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { HandlersService } from '../../core/events/handlers.service';
import { dialogAnswer } from '../../core/overlays/dialog-answer';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ServerForm } from '../../core/records/server-form.model';

interface RecordList<Row extends { id: number }> {
  title: string;
  /** Names the failure of reading the records. */
  reading: string;
  read: () => Promise<readonly Row[]>;
  items: (records: readonly Row[]) => ListItem[];
  remove: (id: number) => Promise<unknown>;
}

/** Rows under one header, or the sentence that stands where there are none. */
export const listedUnder =
  <Row extends { id: number }>(header: ListItem, empty: string, row: (record: Row) => ListItem) =>
  (records: readonly Row[]): ListItem[] => [
    { type: 'header', ...header },
    ...records.map((record) => ({ delete: true, ...row(record), id: record.id })),
    ...(records.length ? [] : [{ title: empty, align: 'center' }]),
  ];

export interface RecordForm<T> {
  /** Without one, the record is new. */
  pk?: Id;
  title: string;
  /** Name both the wait and the failure. */
  preparing: string;
  saving: string;
  get: () => Promise<ServerForm>;
  post: (values: FormValues) => Promise<T>;
  sections: (instance: FormValues) => FormSection[];
  /** Where the cloud service is asked when one of these fields changes. */
  watched?: Record<string, FormChangeEndpoint>;
  tabs?: readonly FormTab[];
  /** A key that closes the form and shows what belongs to the record. */
  leadsTo?: { text: string; when?: (instance: FormValues) => boolean; open: () => Promise<void> };
}

interface RecordRemoval {
  /** "a Secção de Pedidos": what will be gone. */
  what: string;
  /** "Apagar Secção de Pedido" */
  removing: string;
  remove: () => Promise<unknown>;
}

/**
 * The dialogs that all records of the restaurant's set-up share: a list to choose from, a form, a question before one
 * is deleted. Each rejects with `Cancelled` when it is left or fails, which the operator has read; the tables screen
 * hears of every change, and of every one that failed.
 */
@Injectable({ providedIn: 'root' })
export class RecordDialogsService {
  private readonly forms = inject(FormsService);
  private readonly handlers = inject(HandlersService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);

  async choose<Row extends { id: number }>(list: RecordList<Row>): Promise<number> {
    const { title, items, reading, read, remove } = list;
    const records = await read().catch(this.loaders.explain(reading));
    const chosen = await dialogAnswer<{ id: number; isRemoved: boolean }>(
      (answer) =>
        this.lists.open({
          title,
          tappable: true,
          items: items(records),
          itemClick: ({ item }) => answer({ id: Number(item), isRemoved: false }),
          itemDelete: ({ item }) => answer({ id: Number(item), isRemoved: true }),
        }),
      { atOnce: true },
    );
    if (!chosen.isRemoved) return chosen.id;
    await remove(chosen.id).catch(dropCancelled);
    throw new Cancelled();
  }

  async edit<T>({ watched = {}, post, leadsTo, ...form }: RecordForm<T>): Promise<T> {
    let isLeftForMore = false;
    try {
      return await this.forms.openServerForm({
        ...form,
        onChange: Object.keys(watched),
        onChangeEndpoints: watched,
        onChangeSingle: true,
        post: (values) => this.telling(() => post(values)),
        extraKeys: (instance) =>
          leadsTo && (leadsTo.when?.(instance) ?? true)
            ? { extraButton: { text: leadsTo.text, color: 'primary' } }
            : {},
        extraButtonClick: (_form, dialog) => {
          isLeftForMore = true;
          void dialog.close();
        },
      });
    } catch (error) {
      if (isLeftForMore) await leadsTo?.open();
      throw error;
    }
  }

  confirmRemoval({ what, removing, remove }: RecordRemoval): Promise<true> {
    const text = `Ao confirmar, ${what} será removido de forma permanente.`;
    return this.confirm('Confirma Remover?', text, removing, remove);
  }

  async confirm(title: string, text: string, action: string, change: () => Promise<unknown>): Promise<true> {
    if (!(await this.loaders.confirmActionAlert(title, text))) throw new Cancelled();
    return this.change(action, change);
  }

  /** `action` names both the wait and the failure: "Apagar Zona". */
  async change(action: string, change: () => Promise<unknown>): Promise<true> {
    await this.loaders
      .showWhile(`A ${action}...<br>Por Favor Aguarde`, () => this.telling(change), { noDismiss: true })
      .catch(this.loaders.explain(action));
    return true;
  }

  private async telling<T>(change: () => Promise<T>): Promise<T> {
    try {
      const reply = await change();
      this.handlers.restSubject.next(true);
      return reply;
    } catch (error) {
      this.handlers.restSubject.next(false);
      throw error;
    }
  }
}
