import { inject, Injectable } from '@angular/core';
import type { ListItem, ListItemEvent } from '../components/lists/list-item';
import { ListsService } from '../components/lists/lists.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { ConsultDocsType } from '../core/enums';
import { html } from '../core/formats/markup.rules';
import type { ConsultRow } from '../core/records/consult-row.model';

export type DocumentPick = ListItemEvent<ConsultRow>;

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
  private readonly lists = inject(ListsService);

  /** Resolves with the document that is picked first; the list closes. */
  gotoConsultDocs(type: ConsultDocsType): Promise<DocumentPick> {
    const title = TITLES[type] ?? 'Consulta de Documentos';
    return this.lists.pick<ConsultRow>({
      title,
      button: { icon: 'refresh-outline' },
      searchPlaceholder: 'Pesquise por Nº de Doc, Cliente...',
      endpoint: { url: this.apiRoutes.getConsultUrl(type), row: documentRow },
    });
  }
}

const documentRow = (row: ConsultRow): ListItem => ({
  id: row.id,
  title: html`${row.document_name ?? 'Talão'} ${row.doc_key ?? row.transaction_number ?? ''}`,
  subTitle: html`${row.party_name || 'Cons. Final'} · ${row.document_date_tz ?? row.transaction_date ?? ''}`,
  value: row.total_amount_currency,
});
