import { section } from '../../components/section/section';
import { ReportTicketType } from '../../core/enums';
import { ReportsTicketsPosDetailsPage } from './reports-tickets-pos-details.page';
import { TICKET_MENU } from './ticket-menu';

/** The reports in the format of a receipt. */
export const reportsTicketsRoutes = section({
  name: 'reports-tickets',
  title: 'Relatórios em Talão',
  menu: TICKET_MENU,
  page: ReportsTicketsPosDetailsPage,
  start: [String(ReportTicketType.sales_per_salesman)],
  offersApp: true,
});
