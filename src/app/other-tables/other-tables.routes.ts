/*
 * Builds the section from `OTHER_TABLES`, which the page also searches, so each menu entry finds
 * its table.
 */
import { section } from '../components/section/section';
import { OTHER_TABLES } from './other-tables';
import { OtherTablesPosDetailsPage } from './other-tables-pos-details.page';

export const otherTablesRoutes = section({
  name: 'other-tables',
  title: 'Outras Tabelas',
  page: OtherTablesPosDetailsPage,
  start: ['customers'],
  menu: OTHER_TABLES,
});
