/*
 * Describes the dashboard as data: its tabs, who may see them, and the source from which each
 * segment is drawn. The page asks the source, evaluates `when`, and calls `draw` with the reply,
 * the context and a function that reads numbers from texts. A source is known by its identity, so
 * segments that are to share a reply must name the same object. The same list is the menu of the
 * section.
 */
import type { MenuContext } from '../../components/menus/menu.rules';
import type { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import {
  DashboardAnnualTab,
  DashboardDailyTab,
  DashboardItem,
  DashboardMonthlyTab,
  DashboardSection,
} from '../../core/enums';
import type { MonthlyInvoicing } from '../../core/records/dashboard.model';
import { dayTills, dayTotals, weekSales } from './daily-resume.rules';
import type { FiguresSection } from './figures.rules';
import {
  monthPerLocation,
  monthProfits,
  monthTotals,
  yearPerMonth,
  yearProfits,
  yearTotals,
} from './invoicing.rules';
import { customerDebts, productStatistics } from './statistics.rules';

/** One reply of the cloud service, from which one view or several are drawn. */
export interface Source {
  /** As an alert names it, after "Erro ao". */
  action: string;
  /**
   * Is handed the service at each call, so this list can be a plain constant that injects nothing.
   */
  ask: (api: ApiRoutesService) => Promise<object>;
  /** Without these beside its figures, nothing can be drawn of a reply. */
  needs?: readonly string[];
}

export interface Segment {
  /**
   * Has to be unique within its tab only, where the page looks a chosen segment up by it.
   */
  value: string;
  text: string;
  source: Source;
  /** What its source has answered before will do: choosing it asks nothing. */
  isQuick?: boolean;
  /**
   * May be called before any reply has come, so a condition that reads the reply must cope with
   * undefined.
   */
  when?: (context: MenuContext, reply?: never) => boolean;
  /**
   * `never` lets functions for different replies stand in one list. The price is that the compiler
   * does not check whether a function suits the source beside it.
   */
  draw: (reply: never, context: MenuContext, read: (text: string) => number) => FiguresSection[];
}

interface DashboardTab {
  /**
   * The page finds its tab by comparing this with the `tab` parameter of the route.
   */
  id: DashboardSection;
  title: string;
  icon: string;
  when: (context: MenuContext) => boolean;
  /** The first is shown to begin with. Keys for them are drawn where there are several. */
  segments: readonly Segment[];
}

/**
 * The three conditions build on each other: invoicing asks for all that statistics asks for, and
 * statistics for all that the day does. Without the main right, therefore, no tab is left.
 */
const seesDay = ({ settings, rights }: MenuContext) =>
  settings.isStaff && rights.hasPermissionDashboardMain();
const seesStatistics = (context: MenuContext) =>
  seesDay(context) && context.rights.hasPermissionDashboardSales();
const seesInvoicing = (context: MenuContext) =>
  seesStatistics(context) && context.rights.hasPermissionSales();

/**
 * One object for both Totais and Caixas. Replies are found by the object itself, so a second one
 * with the same content would be asked separately.
 */
const day: Source = {
  action: 'Resumo Diário',
  ask: (api) => api.getDailyResume(),
  needs: ['locations'],
};
const week: Source = {
  action: 'Vendas da Semana',
  ask: (api) => api.getWeeklyResume(),
  needs: ['days', 'days_label'],
};
/**
 * Its segments are not quick: choosing one asks again, while the last reply stays on show.
 */
const month: Source = {
  action: 'Vendas do Mês',
  ask: (api) => api.getMonthlyInvoicing(),
  needs: ['locations'],
};
/**
 * The same call as for the month, told apart by its argument. Two of the yearly segments loop over
 * `months_ids`, hence the need for it.
 */
const year: Source = {
  action: 'Facturação Anual',
  ask: (api) => api.getMonthlyInvoicing(DashboardItem.annual_invoicing),
  needs: ['months_ids'],
};
/**
 * Names no `needs`, so the page requires only `stats` in the reply.
 */
const debts: Source = { action: 'Estatísticas de Clientes', ask: (api) => api.getTopCustDebtors() };
const products: Source = { action: 'Estatísticas de Produtos', ask: (api) => api.getTopSellingProducts() };

/**
 * The first segment of a tab carries no condition, and has to stay so: the page shows it before
 * any reply and without looking at `when`.
 */
export const DASHBOARD_TABS: readonly DashboardTab[] = [
  {
    id: DashboardSection.daily_resume,
    title: 'Resumo Diário',
    icon: 'today-outline',
    when: seesDay,
    segments: [
      { value: DashboardDailyTab.totals, text: 'Totais', source: day, isQuick: true, draw: dayTotals },
      {
        value: DashboardDailyTab.tills,
        text: 'Caixas',
        source: day,
        isQuick: true,
        // Rests on the settings alone, so this key can be there before the first reply.
        when: ({ settings }) => settings.hasFeatureAccounts,
        draw: dayTills,
      },
      { value: DashboardDailyTab.weekly_sales, text: 'Vendas Semana', source: week, draw: weekSales },
    ],
  },
  {
    id: DashboardSection.monthly_invoicing,
    title: 'Vendas do Mês',
    icon: 'calendar-outline',
    when: seesInvoicing,
    segments: [
      { value: DashboardMonthlyTab.totals, text: 'Resumo', source: month, draw: monthTotals },
      { value: DashboardMonthlyTab.profits, text: 'Lucros', source: month, draw: monthProfits },
      {
        value: DashboardMonthlyTab.per_location,
        text: 'Por Loja',
        source: month,
        // Without a reply the count is 0, and 0 > 1 hides the key. It stays hidden for one
        // location, whose figures would only repeat the totals, and appears from two on.
        when: (_context, reply?: MonthlyInvoicing) => (reply?.locations.length ?? 0) > 1,
        draw: monthPerLocation,
      },
    ],
  },
  {
    id: DashboardSection.annual_invoicing,
    title: 'Facturação Anual',
    icon: 'bar-chart-outline',
    when: seesInvoicing,
    segments: [
      { value: DashboardAnnualTab.totals, text: 'Resumo', source: year, draw: yearTotals },
      { value: DashboardAnnualTab.profits, text: 'Lucros e Impostos', source: year, draw: yearProfits },
      { value: DashboardAnnualTab.per_month, text: 'Por Mês', source: year, draw: yearPerMonth },
    ],
  },
  {
    id: DashboardSection.top_cust_debtors,
    title: 'Estatísticas de Clientes',
    icon: 'people-outline',
    when: seesStatistics,
    segments: [{ value: '', text: '', source: debts, draw: customerDebts }],
  },
  {
    id: DashboardSection.top_selling_products,
    title: 'Estatísticas de Produtos',
    icon: 'cube-outline',
    when: seesStatistics,
    segments: [
      {
        value: '',
        text: '',
        source: products,
        // Wrapped because `productStatistics` takes `read` as its second argument, where `draw`
        // passes the context.
        draw: (reply, _context, read) => productStatistics(reply, read),
      },
    ],
  },
];
