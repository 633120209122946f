import { section } from '../../components/section/section';
import { REPORT_TABS } from './report-tabs';
import { ReportsPosDetailsPage } from './reports-pos-details.page';

/** The reports that the cloud service makes as PDFs. */
export const reportsRoutes = section({
  name: 'reports',
  title: 'Relatórios',
  menu: REPORT_TABS,
  page: ReportsPosDetailsPage,
  offersApp: true,
});
