import { ConsultDocsType, DashboardItem, ReportType, SaleDocumentKind, ServiceStatus } from '../enums';
import { CloudRequests, Id, path, QueryValues, ServerForm, Values } from './cloud-requests';
import { fileNameOf, saveFile } from './save-file';

/** Sales and what is done with their documents, tax export files, reports and the dashboard. */
export const documentsRoutes = (cloud: CloudRequests) => ({
  newSale: (payload: object) => cloud.post('sale/new', payload),
  getDocument: (kind: SaleDocumentKind, id: Id, includeDetails = false, includePayments = false) =>
    cloud.get(path`${viewedAs(kind)}/${id}`, {
      include_details: includeDetails || null,
      include_payments: includePayments || null,
    }),
  getDocumentByKey: (key: string) => cloud.post<{ id?: number }>('document/seek', { doc_key: key }),
  getConsultUrl: (type: ConsultDocsType, filters?: QueryValues) => cloud.url(type, filters),
  getTpaTicket: (id: Id) => cloud.get(path`tpa_tickets/${id}`),
  updateLaundryDetailStatus: (saleId: Id, lineId: Id, status: ServiceStatus) =>
    cloud.post(path`sale/${saleId}/set-service-status`, {
      target_detail_status: status,
      details: [{ id: lineId }],
    }),
  cancelSaleInPreparation: (id: Id) => cloud.post(path`sale/${id}/cancel`),
  cancelReceiptInPreparation: (id: Id) => cloud.post(path`receipt/${id}/cancel`),
  bulkCommunicatePosDocs: () =>
    cloud.get<{ total_selected: number; total_communicated: number }>('bulk-communicate-pos-docs'),

  getEmitCreditNotes: (saleId: Id) => cloud.get(path`sale/${saleId}/emit-credit-note`),
  emitCreditNote: (saleId: Id, values?: Values) => cloud.post(path`sale/${saleId}/emit-credit-note`, values),
  getEmitReceipts: (saleId: Id) => cloud.get(path`sale/${saleId}/emit-receipt`),
  emitReceipt: (saleId: Id, values?: Values) => cloud.post(path`sale/${saleId}/emit-receipt`, values),
  getEmitSales: (guideId: Id) => cloud.get(path`guide/${guideId}/emit-sale`),
  emitSale: (guideId: Id, values?: Values) => cloud.post(path`guide/${guideId}/emit-sale`, values),

  /** The fields themselves, not wrapped in `form` as everywhere else. */
  getAnnulSale: (kind: SaleDocumentKind, id: Id) => cloud.get(path`${changedAs(kind)}/${id}/annul`),
  /**
   * May answer with `error_code` "confirmation_required", `title`, `message` and `code`: the same
   * values are then sent again with `confirm` set to that code.
   */
  annulSale: (kind: SaleDocumentKind, id: Id, values: Values) =>
    cloud.post(path`${changedAs(kind)}/${id}/annul`, values),
  addTipSale: (kind: SaleDocumentKind, id: Id, values: { amount_tip: number }) =>
    cloud.post(path`${changedAs(kind)}/${id}/add-tip`, values),
  printSale: (kind: SaleDocumentKind, id: Id, options: PrintTicketFlags & Values) =>
    cloud.post(path`${changedAs(kind)}/${id}/print`, options, {
      is_gift_ticket: options.is_gift_ticket || null,
      is_stub_ticket: options.is_stub_ticket || null,
      is_stub_printer: options.is_stub_ticket || null,
      is_accessory_ticket: options.is_accessory_ticket || null,
    }),

  getSaftsUrl: () => cloud.url('safts'),
  getEmitSaft: () => cloud.get<ServerForm>('emit-saft'),
  emitSaft: (values: Values) => cloud.post<{ task_id?: string }>('emit-saft', values),
  checkSaft: (taskId: Id, values: QueryValues) =>
    cloud.get<{ saft_status: 'running' | 'completed' | 'failed'; saft_error_message?: string }>(
      path`check-saft/${taskId}`,
      values,
    ),
  downloadSaft: async (id: Id) => {
    const { file, disposition } = await cloud.download(path`download-saft/${id}`, { compressed: false });
    saveFile(file, fileNameOf(disposition) ?? `saft-${id}.xml`);
  },
  emailSaft: (id: Id, values: Values) => cloud.post(path`email-saft/${id}`, values),
  getCancelSaft: (id: Id) => cloud.get<ServerForm>(path`cancel-saft/${id}`),
  cancelSaft: (id: Id, values: Values) => cloud.post(path`cancel-saft/${id}`, values),

  getReportPrefixUrl: reportPath,
  getReport: (type: ReportType, prefill?: QueryValues) => cloud.get<ServerForm>(reportPath(type), prefill),
  postReportTicket: (parameters?: Values, isHtml?: boolean) =>
    cloud.post('report-ticket', parameters, { is_html: isHtml }),

  getDailyResume: (mode?: DashboardItem) => cloud.get('dashboard/daily-resume', { mode }),
  getWeeklyResume: () => cloud.get('dashboard/weekly-resume'),
  getMonthlyInvoicing: (mode?: DashboardItem) => cloud.get('dashboard/monthly-invoicing', { mode }),
  getTopSellingProducts: (mode?: DashboardItem) => cloud.get('dashboard/top-selling-products', { mode }),
  getTopCustDebtors: (mode?: DashboardItem) => cloud.get('dashboard/top-cust-debtors', { mode }),
});

interface PrintTicketFlags {
  is_gift_ticket?: boolean;
  is_stub_ticket?: boolean;
  is_accessory_ticket?: boolean;
}

const viewedAs = (kind: SaleDocumentKind) => (kind === SaleDocumentKind.pos ? SaleDocumentKind.sale : kind);
// Sales made in advance and by machines are shown under resources of their own, yet changed as sales.
const changedAs = (kind: SaleDocumentKind) => (kind === SaleDocumentKind.receipt ? 'receipt' : 'sale');

/** The path of a report's form and of its request: "sales-vat-map-report". */
const reportPath = (type: ReportType) => `${ReportType[type].replaceAll('_', '-')}-report`;
