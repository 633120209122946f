import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { ListItem, ListItemEvent, ListReset } from '../components/lists/list-item';
import { type ListRequest, ListsService } from '../components/lists/lists.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { ConsultDocsType } from '../core/enums';
import { html } from '../core/formats/markup.rules';
import { Dialogs } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { later } from '../core/later';
import type { ConsultRow } from '../core/records/consult-row.model';
import { injectSync } from '../offline/fetch-sync';

const fetchView = later(() =>
  import('./view/consult-doc-modal.component').then((file) => file.ConsultDocModalComponent),
);

type DocumentPick = ListItemEvent<ConsultRow>;

const TITLES: Partial<Record<ConsultDocsType, string>> = {
  [ConsultDocsType.sales]: 'Consulta de Vendas',
  [ConsultDocsType.orders]: 'Consulta de Encomendas',
  [ConsultDocsType.guides]: 'Consulta de Guias',
  [ConsultDocsType.laundries]: 'Consulta de Trabalhos',
  [ConsultDocsType.reservations]: 'Consulta de Reservas',
  [ConsultDocsType.tpa_tickets]: 'Consulta de Talões TPA',
  [ConsultDocsType.emit_receipts]: 'Emitir Recibo',
  [ConsultDocsType.emit_creditnotes]: 'Emitir Nota de Crédito',
};

/** The fields that say which document of a list is the newest, where it isn't the document's date. */
const ORDERS: Partial<Record<ConsultDocsType, string>> = {
  [ConsultDocsType.orders]: 'required_delivery_date,doc_key',
  [ConsultDocsType.laundries]: 'required_delivery_date,doc_key',
  [ConsultDocsType.reservations]: 'required_delivery_date,doc_key',
  [ConsultDocsType.guides]: 'load_date',
  [ConsultDocsType.tpa_tickets]: 'transaction_date,transaction_time',
};

/** Finds documents of the company, and shows them. */
@Injectable({ providedIn: 'root' })
export class ConsultDocsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly dialogs = inject(Dialogs);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly sync = injectSync();

  /** Opens a list of documents; a touch shows one above it. Ends when the operator leaves the list. */
  async consultDocs(type: ConsultDocsType): Promise<void> {
    await this.sync((engine) => engine.syncAllUntilCompleted());
    const onReset = new Subject<ListReset>();
    const list = this.lists.open<ConsultRow>({
      ...this.listOf(type),
      onReset,
      itemClick: ({ item }) =>
        // It may have been annulled meanwhile.
        void this.openConsultDocModal(type, item!).then(() => onReset.next({ reset: true })),
    });
    await list.closed;
  }

  /** Ends when the operator has closed the document. */
  async openConsultDocModal(type: ConsultDocsType, document: number | string): Promise<void> {
    const id = Number(document);
    // Those that a terminal made without the cloud service have a key in place of a number.
    if (!(id > 0)) return this.loaders.showNotYet();
    const dialog = this.dialogs.open(fetchView(), {
      label: 'Documento',
      cssClass: 'modal-printable',
      inputs: { type, id },
      on: {
        originClick: (origin) => void this.openConsultDocModal(ConsultDocsType.sales, origin),
        dismiss: () => void dialog.close(),
      },
    });
    await dialog.closed;
  }

  /** Resolves with the document that is picked first; the list closes. */
  gotoConsultDocs(type: ConsultDocsType): Promise<DocumentPick> {
    return this.lists.pick<ConsultRow>(this.listOf(type));
  }

  private listOf(type: ConsultDocsType): ListRequest<ConsultRow> {
    const title = TITLES[type] ?? 'Consulta de Documentos';
    return {
      title,
      button: { icon: 'refresh-outline' },
      searchPlaceholder: 'Pesquise por Nº de Doc, Cliente...',
      endpoint: {
        url: this.apiRoutes.getConsultUrl(type),
        row: documentRow,
        orderBy: [ORDERS[type] ?? 'document_date,document_time'],
        orderDirection: 'desc',
        groupBy: true,
      },
    };
  }
}

const documentRow = (row: ConsultRow): ListItem => ({
  id: row.id,
  title: html`${row.document_name ?? 'Talão'} ${row.doc_key ?? row.transaction_number ?? ''}`,
  subTitle: html`${row.party_name || 'Cons. Final'} · ${row.document_date_tz ?? row.transaction_date ?? ''}`,
  value: row.total_amount_currency,
});
