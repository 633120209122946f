/*
 * Checks which dashboard tabs and which reports a till offers, by giving `offers` a table of
 * entries with the right each goes by, and a function that lists what the till shows. Both lists
 * come from the application's own rules, asked with the context of that till's MenusService.
 */
import { MenusService } from '../components/menus/menus.service';
import { DashboardSection, ReportsGroup, ReportType } from '../core/enums';
import { tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import { headingsOf } from './catalogue/reports.rules';
import { DASHBOARD_TABS } from './dashboard/dashboard-tabs';

const { offers } = tillsWithoutRights();

// The tabs' own `when` is asked directly, so no page has to be opened.
offers(
  'dashboard',
  {
    [DashboardSection.daily_resume]: 'hasPermissionDashboardMain',
    [DashboardSection.top_cust_debtors]: 'hasPermissionDashboardSales',
  },
  (till) => DASHBOARD_TABS.filter(({ when }) => when(till.get(MenusService).context)).map(({ id }) => id),
);
// The groups are flattened to report types, so it does not matter under which tab a report stands.
offers(
  'reports',
  {
    [ReportType.sales_vat_map]: 'hasPermissionSalesInvoicingReportLogs',
    [ReportType.customers_balance_summary]: 'hasPermissionSalesCheckingAccountsReportLogs',
    [ReportType.entities_info]: 'hasPermissionTablesEntitiesReportLogs',
    [ReportType.salesman_sales_per_month]: 'hasPermissionSalesManagementReportLogs',
    [ReportType.stock_exit_product_list]: 'hasPermissionStockMovementsReportLogs',
  },
  (till) =>
    Object.values(ReportsGroup)
      .flatMap((tab) => headingsOf(tab, till.get(MenusService).context))
      .flatMap(({ reports }) => reports.map(({ type }) => type)),
);
