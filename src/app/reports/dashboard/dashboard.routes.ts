/*
 * Builds the dashboard's routes around a single page class, with the list of tabs as their menu.
 */
import { section } from '../../components/section/section';
import { DashboardPosDetailsPage } from './dashboard-pos-details.page';
import { DASHBOARD_TABS } from './dashboard-tabs';

export const dashboardRoutes = section({
  name: 'dashboard',
  title: 'Resumos',
  page: DashboardPosDetailsPage,
  offersApp: true,
  menu: DASHBOARD_TABS,
});
