import { DashboardItem, ReportType } from '../enums';
import type {
  AnnualInvoicing,
  CustomerDebts,
  DailyResume,
  MonthlyInvoicing,
  ProductSales,
  WeeklyResume,
} from '../records/dashboard.model';
import type { PrintReply } from '../records/print-reply.model';
import type { ReportTask, ReportTicketParameters } from '../records/report.model';
import type { SaftFile, SaftTask } from '../records/saft-file.model';
import type { ServerForm } from '../records/server-form.model';
import { CloudRequests, type Id, path, type QueryValues, type Values } from './cloud-requests';
import { fetchFile } from './save-file';

/** Export files for the tax authority, reports and the dashboard. */
export const reportsRoutes = (cloud: CloudRequests) => ({
  /** A list of `SaftFile`. */
  getSaftsUrl: () => cloud.url('safts'),
  getEmitSaft: () => cloud.get<ServerForm>('emit-saft'),
  emitSaft: (values: Values) => cloud.post<{ task_id?: string }>('emit-saft', values),
  checkSaft: (taskId: Id, values: QueryValues) =>
    cloud.get<SaftTask>(path`check-saft/${taskId}`, values, { quiet: 'asked-again' }),
  /** The browser fetches it by itself: the file may lie with a store that no request of ours may read. */
  downloadSaft: (id: Id) => fetchFile(cloud.url(path`download-saft/${id}`, { compressed: false })),
  emailSaft: (id: Id, values: Values) => cloud.post(path`email-saft/${id}`, values),
  getCancelSaft: (id: Id) => cloud.get<ServerForm>(path`cancel-saft/${id}`),
  cancelSaft: (id: Id, values: Values) => cloud.post<SaftFile>(path`cancel-saft/${id}`, values),

  getReportPrefixUrl: reportPath,
  getReport: (type: ReportType, prefill?: QueryValues) => cloud.get<ServerForm>(reportPath(type), prefill),
  /** `endpoint`: the path of a report; its values go into the query or the body. */
  postReport: (endpoint: string, query?: QueryValues, body?: Values) =>
    cloud.post<ReportTask>(endpoint, body, query),
  getReportStatus: (taskId: Id) =>
    cloud.get<ReportTask>(path`report-status/${taskId}`, {}, { quiet: 'asked-again' }),
  postReportTicket: (parameters: ReportTicketParameters, isHtml?: boolean) =>
    cloud.post<PrintReply>('report-ticket', parameters, { is_html: isHtml }),

  getDailyResume: (mode?: DashboardItem) => cloud.get<DailyResume>('dashboard/daily-resume', { mode }),
  getWeeklyResume: () => cloud.get<WeeklyResume>('dashboard/weekly-resume'),
  getMonthlyInvoicing: <Mode extends DashboardItem | undefined = undefined>(mode?: Mode) =>
    cloud.get<Mode extends DashboardItem.annual_invoicing ? AnnualInvoicing : MonthlyInvoicing>(
      'dashboard/monthly-invoicing',
      { mode },
    ),
  getTopSellingProducts: (mode?: DashboardItem) =>
    cloud.get<ProductSales>('dashboard/top-selling-products', { mode }),
  getTopCustDebtors: (mode?: DashboardItem) =>
    cloud.get<CustomerDebts>('dashboard/top-cust-debtors', { mode }),
});

/** The path of a report's form and of its request: "sales-vat-map-report". */
const reportPath = (type: ReportType) => `${ReportType[type].replaceAll('_', '-')}-report`;
