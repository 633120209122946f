import { ConsultDocsType, SaleDocumentKind, ServiceStatus } from '../enums';
import { recordWith } from '../http/failure.rules';
import type { Manner } from '../http/manner';
import type { ConsultRow } from '../records/consult-row.model';
import type { AnnulReply, AnnulValues, DocumentResponse, NewDocument } from '../records/document.model';
import type {
  CreditNoteEmission,
  CreditNoteValues,
  ReceiptEmission,
  ReceiptValues,
  SaleEmission,
  SaleValues,
} from '../records/emission.model';
import type { ListPage } from '../records/list-page.model';
import type { PrintOptions } from '../records/print-options.model';
import type { PrintReply } from '../records/print-reply.model';
import type { SalePayload } from '../records/sale-payload.model';
import type { FormMetadata } from '../records/server-form.model';
import type { TpaTicket } from '../records/tpa-ticket.model';
import { CloudRequests, type Id, path, type QueryValues } from './cloud-requests';

/**
 * The reply to a new sale. One that has a document's key and no id at all is a broken reply, and no refusal: the till looks
 * for that document before it has another one made.
 */
function namedById(reply: NewDocument): NewDocument {
  return recordWith(reply).instance?.document_key ? recordWith(reply, 'id') : reply;
}

/** Sales, and what is done with their documents. */
export const documentsRoutes = (cloud: CloudRequests) => ({
  newSale: async (payload: SalePayload) => namedById(await cloud.post<NewDocument>('sale/new', payload)),
  getDocument: (
    kind: SaleDocumentKind,
    id: Id,
    includeDetails = false,
    includePayments = false,
    manner?: Manner,
  ) =>
    cloud.get<DocumentResponse>(
      path`${viewedAs(kind)}/${id}`,
      { include_details: includeDetails || null, include_payments: includePayments || null },
      manner,
    ),
  /** Answers no id, or one that is not above 0, for a key that it doesn't know. */
  getDocumentByKey: (key: string, manner?: Manner) =>
    cloud.post<{ id?: number }>('document/seek', { doc_key: key }, {}, manner),
  /** The newest first, a hundred at a time. */
  getLastSales: (offset: number, manner?: Manner) =>
    cloud.get<ListPage<ConsultRow>>(
      'sales',
      {
        limit: 100,
        offset: offset || null,
        order_by: 'document_date,document_time',
        order_direction: 'desc',
      },
      manner,
    ),
  /** As an operator finds them who types a document's key or a customer's name. */
  findDocuments: (type: ConsultDocsType, search: string) =>
    cloud.get<ListPage<ConsultRow>>(type, { search }, { quiet: true }),
  /** A list of `ConsultRow`. */
  getConsultUrl: (type: ConsultDocsType, filters?: QueryValues) => cloud.url(type, filters),
  getTpaTicket: (id: Id) => cloud.get<TpaTicket>(path`tpa_tickets/${id}`),
  updateLaundryDetailStatus: (saleId: Id, lineId: Id, status: ServiceStatus) =>
    cloud.post(path`sale/${saleId}/set-service-status`, {
      target_detail_status: status,
      details: [{ id: lineId }],
    }),
  cancelSaleInPreparation: (id: Id) => cloud.post(path`sale/${id}/cancel`),
  cancelReceiptInPreparation: (id: Id) => cloud.post(path`receipt/${id}/cancel`),
  bulkCommunicatePosDocs: () =>
    cloud.get<{ total_selected: number; total_communicated: number }>(
      'bulk-communicate-pos-docs',
      undefined,
      {
        // The tax authority has its say on each document.
        within: 300_000,
      },
    ),

  getEmitCreditNotes: (saleId: Id) => cloud.get<CreditNoteEmission>(path`sale/${saleId}/emit-credit-note`),
  emitCreditNote: (saleId: Id, values: CreditNoteValues) =>
    cloud.post<{ id?: number }>(path`sale/${saleId}/emit-credit-note`, values),
  getEmitReceipts: (saleId: Id) => cloud.get<ReceiptEmission>(path`sale/${saleId}/emit-receipt`),
  emitReceipt: (saleId: Id, values: ReceiptValues) =>
    cloud.post<{ id?: number }>(path`sale/${saleId}/emit-receipt`, values),
  getEmitSales: (guideId: Id) => cloud.get<SaleEmission>(path`guide/${guideId}/emit-sale`),
  emitSale: (guideId: Id, values: SaleValues) =>
    cloud.post<{ id?: number }>(path`guide/${guideId}/emit-sale`, values),

  /** The fields `change_reason` and `status_reason` themselves, not wrapped in `form` as everywhere else. */
  getAnnulSale: (kind: SaleDocumentKind, id: Id, manner?: Manner) =>
    cloud.get<FormMetadata>(path`${changedAs(kind)}/${id}/annul`, {}, manner),
  annulSale: (kind: SaleDocumentKind, id: Id, values: AnnulValues, manner?: Manner) =>
    cloud.post<AnnulReply>(path`${changedAs(kind)}/${id}/annul`, values, {}, manner),
  addTipSale: (kind: SaleDocumentKind, id: Id, values: { amount_tip: number }) =>
    cloud.post(path`${changedAs(kind)}/${id}/add-tip`, values),
  printSale: (kind: SaleDocumentKind, id: Id, options: PrintOptions) =>
    cloud.post<PrintReply>(path`${changedAs(kind)}/${id}/print`, options, {
      is_gift_ticket: options.is_gift_ticket || null,
      is_stub_ticket: options.is_stub_ticket || null,
      is_stub_printer: options.is_stub_ticket || null,
      is_accessory_ticket: options.is_accessory_ticket || null,
    }),
});

const viewedAs = (kind: SaleDocumentKind) => (kind === SaleDocumentKind.pos ? SaleDocumentKind.sale : kind);
// Sales made in advance and by machines are shown under resources of their own, yet changed as sales.
const changedAs = (kind: SaleDocumentKind) => (kind === SaleDocumentKind.receipt ? 'receipt' : 'sale');
