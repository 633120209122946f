/*
 * Lists the tabs of the reports section, each with a test that passes when `headingsOf` finds at
 * least one heading for that tab in the given context.
 */
import type { SectionItem } from '../../components/section/section.rules';
import { ReportsGroup } from '../../core/enums';
import { headingsOf } from './reports.rules';

const tab = (id: ReportsGroup, title: string, icon: string) => ({
  id,
  title,
  icon,
  when: ((context) => headingsOf(id, context).length > 0) satisfies SectionItem['when'],
});

export const REPORT_TABS = [
  tab(ReportsGroup.sales, 'Vendas', 'receipt-outline'),
  tab(ReportsGroup.customers, 'Clientes', 'people-outline'),
  tab(ReportsGroup.manager, 'Gestão', 'briefcase-outline'),
  tab(ReportsGroup.stocks, 'Stocks', 'cube-outline'),
];
