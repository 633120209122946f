import { section } from '../components/section/section';
import { TILL_TABS } from './till-tabs.rules';
import { TillsPosDetailsPage } from './tills-pos-details.page';

/** The tills: the open one, the day, what was put in and taken out, and the sessions before. */
export const tillsRoutes = section({
  name: 'tills',
  title: 'Caixa',
  menu: TILL_TABS,
  page: TillsPosDetailsPage,
});
