import { inject, Injectable } from '@angular/core';
import type { ListItemEvent, ListRow } from '../components/lists/list-item';
import { ListItemsModalComponent } from '../components/lists/list-items-modal.component';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { ConsultDocsType } from '../core/enums';
import { html } from '../core/formats/markup.rules';
import { dialogAnswer } from '../core/overlays/dialog-answer';
import { Dialogs } from '../core/overlays/dialogs.service';

/** The document that the operator picked, and its row. */
export interface DocumentPick {
  item: number;
  _item: ListRow;
}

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

/** Finds documents of the company. */
@Injectable({ providedIn: 'root' })
export class ConsultDocsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly dialogs = inject(Dialogs);

  /** Resolves with the document that is picked first; the list closes. */
  openConsultDocsModal(type: ConsultDocsType): Promise<DocumentPick> {
    const title = TITLES[type] ?? 'Consulta de Documentos';
    return dialogAnswer<DocumentPick>(
      (pick) => {
        const dialog = this.dialogs.open(ListItemsModalComponent, {
          label: title,
          inputs: {
            title,
            useButton: true,
            buttonIcon: 'refresh-outline',
            useSearch: true,
            searchUrl: this.apiRoutes.getConsultUrl(type),
            searchPlaceholder: 'Pesquise por Nº de Doc, Cliente...',
            searchItemsTitleKey: documentTitle,
            searchItemsSubTitleKey: documentSubTitle,
            searchItemsValueKey: 'total_amount_currency',
            searchItemsOrderDirection: 'desc',
          },
          on: {
            itemClick: ({ item, _item }: ListItemEvent) => pick({ item: Number(item), _item }),
            dismiss: () => void dialog.close(),
          },
          cssClass: 'modal-large',
          backdropDismiss: false,
        });
        return dialog;
      },
      { atOnce: true },
    );
  }
}

const documentTitle = (row: Record<string, unknown>) =>
  html`${row['document_name'] ?? 'Talão'} ${row['doc_key'] ?? row['transaction_number'] ?? ''}`;
const documentSubTitle = (row: Record<string, unknown>) =>
  html`${row['party_name'] || 'Cons. Final'} · ${row['document_date_tz'] ?? row['transaction_date'] ?? ''}`;
