import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { ListItemEvent, ListReset } from '../components/lists/rows/list-item';
import { type ListRequest, ListsService } from '../components/lists/lists.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { ConsultDocsType } from '../core/enums';
import { dropCancelled } from '../core/cancelled';
import { DatesService } from '../core/formats/dates.service';
import { RendersService } from '../core/formats/renders.service';
import { Dialogs } from '../core/overlays/dialogs.service';
import { later } from '../core/later';
import type { ConsultRow } from '../core/records/consult-row.model';
import { Settings } from '../core/session/settings';
import { isSameId } from '../core/utils/values.rules';
import { CompleteFiguresService } from '../offline/complete-figures.service';
import { DOCUMENT_LISTS } from './lists/document-lists';
import { LaundryJobsService } from './lists/laundry-jobs.service';
import type { RowFacts } from './lists/list-row.rules';

const fetchView = later(() =>
  import('./view/consult-doc-modal.component').then((file) => file.ConsultDocModalComponent),
);

type DocumentPick = ListItemEvent<ConsultRow>;

/** Finds documents of the company, and shows them. */
@Injectable({ providedIn: 'root' })
export class ConsultDocsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly dialogs = inject(Dialogs);
  private readonly lists = inject(ListsService);
  private readonly dates = inject(DatesService);
  private readonly figures = inject(CompleteFiguresService);
  private readonly laundryJobs = inject(LaundryJobsService);
  private readonly renders = inject(RendersService);
  private readonly settings = inject(Settings);

  private readonly facts: RowFacts = {
    settings: this.settings,
    today: () => this.dates.todayStr,
    day: (date, isBare) => this.dates.getInDaysLabel(date, isBare),
    quantity: (value) => this.renders.renderFormatQuantity(value),
    money: (value) => this.renders.renderFormatCurrency(value),
  };

  /** Opens a list of documents; a touch shows one above it. Ends when the operator leaves the list. */
  async consultDocs(type: ConsultDocsType): Promise<void> {
    await this.sendSold();
    const onReset = new Subject<ListReset>();
    const open = async (row: ConsultRow): Promise<ListReset | null> => {
      if (type === ConsultDocsType.laundries)
        return { touched: row, changed: await this.laundryJobs.changeStatus(row) };
      // Who has only looked at a document finds the list where he left it.
      return (await this.show(type, row.id)) ? this.readAgain(type, row) : null;
    };
    const list = this.lists.open<ConsultRow>({
      ...this.listOf(type),
      onReset,
      itemClick: ({ _item: row }) =>
        void open(row)
          .then((reset) => reset && onReset.next(reset))
          .catch(dropCancelled),
    });
    await list.closed;
  }

  /**
   * Ends when the operator has closed the document. One that a terminal made without the cloud service goes by "$" and
   * its key.
   */
  async openConsultDocModal(type: ConsultDocsType, id: number | string): Promise<void> {
    await this.show(type, id);
  }

  /** The one row by its document's key, whatever the list is filtered by; all of them where that doesn't find it. */
  private async readAgain(type: ConsultDocsType, touched: ConsultRow): Promise<ListReset> {
    const { id, doc_key } = touched;
    const found = doc_key ? await this.apiRoutes.findDocuments(type, doc_key).catch(() => null) : null;
    const changed = found?.results?.find((row) => isSameId(row.id, id));
    return changed ? { touched, changed } : { reset: true };
  }

  /** Resolves with true when something was done with it. */
  private async show(type: ConsultDocsType, id: number | string): Promise<boolean> {
    let isChanged = false;
    const dialog = this.dialogs.open(fetchView(), {
      label: 'Documento',
      cssClass: 'modal-printable',
      inputs: { type, id },
      on: {
        originClick: (origin) => void this.openConsultDocModal(ConsultDocsType.sales, origin),
        changed: () => (isChanged = true),
        dismiss: () => void dialog.close(),
      },
    });
    await dialog.closed;
    return isChanged;
  }

  /** Resolves with the document that is picked first; the list closes. */
  async gotoConsultDocs(type: ConsultDocsType): Promise<DocumentPick> {
    await this.sendSold();
    return this.lists.pick<ConsultRow>(this.listOf(type));
  }

  /** A customer may come back with what he has just bought, while there was no connection. */
  private sendSold(): Promise<void> {
    return this.figures.sendFirst();
  }

  private listOf(type: ConsultDocsType): ListRequest<ConsultRow> {
    const { title, placeholder, filters, order, row } = DOCUMENT_LISTS[type];
    return {
      title,
      button: { icon: 'refresh-outline' },
      searchPlaceholder: placeholder ?? 'Pesquise por Nº de Doc, Cliente...',
      endpoint: {
        url: this.apiRoutes.getConsultUrl(type),
        row: (record) => row(record, this.facts),
        filters: filters?.(this.settings),
        orderBy: [order ?? 'document_date,document_time'],
        orderDirection: 'desc',
        groupBy: true,
      },
    };
  }
}
