/*
 * Turns dashboard records and fixed tables of periods into lists of shortcuts, as plain data that
 * carries nothing out itself. A list pairs an access check with its entries, and an entry holds
 * one kind of payload: a report endpoint with parameters, a day to print, a day to close, or
 * figures to show. ShortcutsService asks the check, lets the operator pick by `id` and then goes
 * by the payload key it finds. Lists that need nothing from a record are constants; those that
 * depend on months, a location or the limits of debts are functions.
 */
import type { MenuContext } from '../../components/menus/menu.rules';
import { DateRange } from '../../core/enums';
import type { QueryValues } from '../../core/http/query.rules';
import type { CustomerDebts, DailyResume, MonthlyInvoicing } from '../../core/records/dashboard.model';
import { isSameId } from '../../core/utils/values.rules';
import type { FiguresDialog } from './figures.rules';

/** A location's day; -1 stands for all locations together. */
interface Day {
  location: number;
  name: string;
  date: string;
}

/**
 * On closing, `location` and `date` go along as arguments of their own, and the rest, `name` and
 * `isOwn`, as one object.
 */
interface ClosableDay extends Day {
  /** The till in front of the operator closes with it. */
  isOwn: boolean;
}

/** What a key or a row of the dashboard offers, most of it reports that are made at once, without their forms. */
export type Shortcut = {
  /**
   * Must be unique within its list, since the picker answers with an id and the entry is found
   * again by it. Different lists may share ids: 'sales-today' stands in both `salesReports` and
   * `productSales`.
   */
  id: string;
  text: string;
  icon?: string;
  /**
   * Narrows a single entry after its list has been let through. Without it, the entry is offered
   * to whoever gets the list.
   */
  when?: (context: MenuContext) => boolean;
} & (
  | { endpoint: string; params?: QueryValues }
  | { print: Day }
  | { close: ClosableDay }
  | { show: FiguresDialog }
);

export interface Shortcuts {
  title?: string;
  /**
   * Decides for the whole list: on false no picker opens, and the entries' own `when` is not
   * asked.
   */
  when: (context: MenuContext) => boolean;
  entries: readonly Shortcut[];
}

/**
 * Id and text become those of the shortcut, while the range goes into `params` under the key given
 * to `forPeriods`.
 */
type Period = readonly [id: string, text: string, range: DateRange];

/** The same report for several periods, which it knows as `key`. */
const forPeriods = (
  endpoint: string,
  key: 'document_date_range' | 'movement_range',
  periods: readonly Period[],
  params: QueryValues = {},
): Shortcut[] =>
  periods.map(([id, text, range]) => ({ id, text, endpoint, params: { ...params, [key]: range } }));

/**
 * Makes copies, so the entries passed in stay as they were. An icon that an entry already had
 * would be replaced.
 */
const withPrinter = (entries: readonly Shortcut[]) =>
  entries.map((entry) => ({ ...entry, icon: 'print-outline' }));

/**
 * These checks are handed over uncalled. They read rights and settings at the moment of choosing,
 * so the constants below, built once on loading, hold no answer of their own.
 */
const keepsTills = ({ settings }: MenuContext) => settings.isStaff && settings.hasFeatureAccounts;
const seesSales = ({ rights }: MenuContext) => rights.hasPermissionSalesInvoicingReportLogs();
const seesProfits = ({ rights }: MenuContext) => rights.hasPermissionSalesManagementReportLogs();
const seesAccounts = ({ rights }: MenuContext) => rights.hasPermissionSalesCheckingAccountsReportLogs();
const seesStocks = ({ rights }: MenuContext) => rights.hasPermissionStockMovementsReportLogs();

/**
 * Kept apart from `LATELY` because `companyTills` asks another endpoint for single days than for
 * longer periods. `companyWeek` joins both to six entries, today first.
 */
const TODAY: readonly Period[] = [
  ['today', 'Hoje', DateRange.today],
  ['yesterday', 'Ontem', DateRange.yesterday],
];
const LATELY: readonly Period[] = [
  ['last-7days', 'Últimos 7 dias', DateRange.last_7_days],
  ['last-30days', 'Últimos 30 dias', DateRange.last_30_days],
  ['current-month', 'Mês Corrente', DateRange.current_month],
  ['last-month', 'Mês Anterior', DateRange.last_month],
];
/**
 * In the parameters of a report, all locations are the text 'all', whereas a day to print carries
 * -1 for them.
 */
const EVERYWHERE = { user: 'all', location: 'all' };

/**
 * Two endpoints share this list, which works because `TODAY` and `LATELY` have no id in common.
 * The first entry asks with { user: 'all', location: 'all', movement_range: DateRange.today }.
 */
export const companyTills: Shortcuts = {
  when: keepsTills,
  entries: withPrinter([
    ...forPeriods('daily-till-movements-report', 'movement_range', TODAY, EVERYWHERE),
    ...forPeriods('till-movements-report', 'movement_range', LATELY, EVERYWHERE),
  ]),
};

export const companyWeek: Shortcuts = {
  // Being staff is enough here; the accounts feature that `keepsTills` also demands is not asked
  // for.
  when: ({ settings }) => settings.isStaff,
  entries: withPrinter(
    forPeriods('sales-invoices-extract-report', 'document_date_range', [...TODAY, ...LATELY], {
      ...EVERYWHERE,
      party_id: 0,
    }),
  ),
};

/** Stands for all locations together. */
export const ALL_LOCATIONS = -1;

/**
 * Builds the entries for one row of the day's tills. An `id` that is not among the locations, such
 * as `ALL_LOCATIONS`, leaves `place` undefined: the reports then ask for 'all', the tickets carry
 * the id with an empty name, and neither closing entry is made.
 */
export function locationDay(resume: DailyResume, id: number): Shortcuts {
  const { location_id, locations, today_str: today, yesterday_str: yesterday } = resume;
  // The comparison is strict, so an id given as text would miss its location and be treated like
  // all of them.
  const place = locations.find(({ value }) => value === id);
  // With locations 4 and 5, id 4 gives 4 and id -1 gives 'all'. With location 4 alone, id 4 gives
  // 'all' too, though tickets and closing still carry the 4.
  const location = !place || locations.length === 1 ? 'all' : id;
  const report = (movement_range: DateRange) => ({
    icon: 'print-outline',
    endpoint: 'daily-till-movements-report',
    params: { user: 'all', location, movement_range },
  });
  // The date is passed on as the service wrote it, without being parsed, so ticket and closing
  // name the same day as the resume.
  const day = (date: string) => ({ location: id, name: place?.text ?? '', date });
  const print = (date: string) => ({ icon: 'receipt-outline', print: day(date) });
  const close = (date: string) => ({
    icon: 'checkmark-done-outline',
    // Asked for this entry alone: an operator who keeps tills but may not close days still gets
    // the reports and tickets.
    when: ({ rights }: MenuContext) => rights.hasPermissionCloseDay(),
    // The service may write its dates here as people read them, so that only it can say which one is today's.
    close: { ...day(date), isOwn: isSameId(id, location_id) && date === today },
  });
  // Closing is offered day by day: where today is closed and yesterday is still open,
  // 'close-yesterday' comes alone. Which days are open is settled when the list is built, while
  // the right to close is asked on choosing.
  return {
    when: keepsTills,
    entries: [
      { id: 'today', text: 'Relatório de Hoje', ...report(DateRange.today) },
      { id: 'yesterday', text: 'Relatório de Ontem', ...report(DateRange.yesterday) },
      { id: 'today-ticket', text: 'Imprimir Hoje em Talão', ...print(today) },
      { id: 'yesterday-ticket', text: 'Imprimir Ontem em Talão', ...print(yesterday) },
      ...(place?.is_open_day ? [{ id: 'close-today', text: 'Fechar Dia de Hoje', ...close(today) }] : []),
      ...(place?.is_open_yesterday
        ? [{ id: 'close-yesterday', text: 'Fechar Dia de Ontem', ...close(yesterday) }]
        : []),
    ],
  };
}

/**
 * Sends nothing but `document_date_range`, unlike `companyWeek`, which asks the same endpoint with
 * user, location and party as well.
 */
export const salesReports: Shortcuts = {
  when: seesSales,
  entries: forPeriods('sales-invoices-extract-report', 'document_date_range', [
    ['sales-today', 'Vendas de Hoje', DateRange.today],
    ['sales-yesterday', 'Vendas de Ontem', DateRange.yesterday],
    ['sales-last-7days', 'Vendas dos Últimos 7 dias', DateRange.last_7_days],
    ['sales-last-15days', 'Vendas dos Últimos 15 dias', DateRange.last_15_days],
    ['sales-last-30days', 'Vendas dos Últimos 30 dias', DateRange.last_30_days],
    ['sales-current-month', 'Vendas do Mês Corrente', DateRange.current_month],
    ['sales-last-month', 'Vendas do Mês Anterior', DateRange.last_month],
  ]),
};

/**
 * Goes by the same right as the sales reports, so whoever is offered one list is offered the
 * other.
 */
export const vatReports: Shortcuts = {
  when: seesSales,
  entries: forPeriods('sales-vat-map-report', 'document_date_range', [
    ['vat-today', 'Mapa IVA de Hoje', DateRange.today],
    ['vat-yesterday', 'Mapa IVA de Ontem', DateRange.yesterday],
    ['vat-current-month', 'Mapa IVA do Mês Corrente', DateRange.current_month],
    ['vat-last-month', 'Mapa IVA do Mês Anterior', DateRange.last_month],
    ['vat-current-trimestre', 'Mapa IVA do Trimestre Corrente', DateRange.current_quarter],
    ['vat-last-trimestre', 'Mapa IVA do Trimestre Anterior', DateRange.last_quarter],
    ['vat-current-year', 'Mapa IVA do Ano Corrente', DateRange.current_year],
    ['vat-last-year', 'Mapa IVA do Ano Anterior', DateRange.last_year],
  ]),
};

/**
 * Any record with these four fields will do, not just the monthly one.
 */
type Months = Pick<MonthlyInvoicing, 'month' | 'last_month' | 'year' | 'last_year'>;

/** In January, the month before is December of last year. */
const monthBefore = ({ month, last_month, year, last_year }: Months) =>
  month === 1 ? { year: last_year, month: 12 } : { year, month: last_month };

/**
 * Serves months and years alike: the parameters name a `month` for a single month and leave it out
 * for a whole year.
 */
const PROFITS = 'salesman-sales-per-month-report';

/** `params`: the location, or that all are meant. */
const profitsOfMonths = (months: Months, params: QueryValues = {}): Shortcut[] => [
  {
    id: 'profits-current-month',
    text: 'Lucros do Mês Corrente',
    endpoint: PROFITS,
    params: { year: months.year, month: months.month, ...params },
  },
  {
    id: 'profits-last-month',
    text: 'Lucros do Mês Anterior',
    endpoint: PROFITS,
    params: { ...monthBefore(months), ...params },
  },
];

/**
 * Names 'all' as the location, where `annualProfitReports` sends no location.
 */
export const profitReports = (months: Months): Shortcuts => ({
  when: seesProfits,
  entries: profitsOfMonths(months, { location: 'all' }),
});

/**
 * Each entry's `year` is taken out again and put into `params`, so the finished shortcut has no
 * stray key. With 2025 and 2024 the two entries ask for { year: 2025 } and { year: 2024 }.
 */
export const annualInvoicingReports = ({ year, last_year }: Months): Shortcuts => ({
  when: seesSales,
  entries: [
    { id: 'invoicing-current-year', text: 'Facturação do Ano Corrente', year },
    { id: 'invoicing-last-year', text: 'Facturação do Ano Anterior', year: last_year },
  ].map(({ year, ...entry }) => ({
    ...entry,
    endpoint: 'monthly-invoicing-totals-report',
    params: { year },
  })),
});

/**
 * In May 2025 the five entries ask in turn for 5/2025, 4/2025, the year 2025, the year 2024 and
 * 5/2024. In January 2025 the second one asks for 12/2024.
 */
export const annualProfitReports = (months: Months): Shortcuts => ({
  when: seesProfits,
  entries: [
    ...profitsOfMonths(months),
    {
      id: 'profits-current-year',
      text: 'Lucros do Ano Corrente',
      endpoint: PROFITS,
      params: { year: months.year },
    },
    {
      id: 'profits-last-year',
      text: 'Lucros do Ano Anterior',
      endpoint: PROFITS,
      params: { year: months.last_year },
    },
    {
      id: 'profits-last-year-month',
      text: 'Lucros do Ano Anterior - Mês Homólogo',
      endpoint: PROFITS,
      params: { year: months.last_year, month: months.month },
    },
  ],
});

export const salesOfLocation = (location: number): Shortcuts => {
  // The texts are endings here, not whole labels: 'Vendas' and 'do Mês Corrente' make 'Vendas do
  // Mês Corrente', just as 'sales' and 'current-month' make 'sales-current-month'.
  const months: readonly Period[] = [
    ['current-month', 'do Mês Corrente', DateRange.current_month],
    ['last-month', 'do Mês Anterior', DateRange.last_month],
  ];
  // Both reports run over the same two months in one list, so the id needs its prefix. Without it,
  // choosing the VAT map would find the sales entry, which stands first.
  const reports = (name: string, id: string, endpoint: string) =>
    forPeriods(
      endpoint,
      'document_date_range',
      months.map(([month, text, range]) => [`${id}-${month}`, `${name} ${text}`, range]),
      { location },
    );
  return {
    title: 'Relatórios de Vendas/IVA',
    when: seesSales,
    entries: [
      ...reports('Vendas', 'sales', 'sales-invoices-extract-report'),
      ...reports('Mapa IVA', 'vat', 'sales-vat-map-report'),
    ],
  };
};

/**
 * Puts the location where `profitReports` puts 'all'; the months are worked out in the same way,
 * January included.
 */
export const profitsOfLocation = (months: Months, location: number): Shortcuts => ({
  title: 'Relatórios de Lucros',
  when: seesProfits,
  entries: profitsOfMonths(months, { location }),
});

/** Those that fall due within the limits of the debts' ages go by the names of the limits, not by their days. */
export const pendingInvoices = (debts: CustomerDebts): Shortcuts => ({
  when: seesAccounts,
  entries: [
    { id: 'pending-today', text: 'Pendentes até Hoje' },
    { id: 'pending-tomorrow', text: 'Pendentes até Amanhã', until: DateRange.tomorrow },
    { id: 'pending-limit-7days', text: 'Pendentes com Limite: Em 7 Dias', until: DateRange.in_7_days },
    { id: 'pending-limit-15days', text: 'Pendentes com Limite: Em 15 Dias', until: DateRange.in_15_days },
    ...([DateRange.balance1, DateRange.balance2, DateRange.balance3] as const).map((until) => ({
      id: `pending-limit-${until.replaceAll('_', '-')}`,
      text: `Pendentes com Limite: Em ${debts[until]} Dias`,
      until,
    })),
  ].map(({ until, ...entry }) => ({
    ...entry,
    endpoint: 'customers-pending-invoices-report',
    ...(until && { params: { due_date_helper: until } }),
  })),
});

/**
 * Goes by the right to stock movements, not by the one to sales, though its texts read like those
 * of `salesReports`.
 */
export const productSales: Shortcuts = {
  when: seesStocks,
  entries: forPeriods('stock-exit-product-list-report', 'document_date_range', [
    ['sales-today', 'Vendas de Hoje', DateRange.today],
    ['sales-yesterday', 'Vendas de Ontem', DateRange.yesterday],
    ['sales-current-month', 'Vendas do Mês Corrente', DateRange.current_month],
    ['sales-last-month', 'Vendas do Mês Anterior', DateRange.last_month],
    ['sales-current-trimestre', 'Vendas do Trimestre Corrente', DateRange.current_quarter],
    ['sales-last-trimestre', 'Vendas do Trimestre Anterior', DateRange.last_quarter],
    ['sales-current-year', 'Vendas do Ano Corrente', DateRange.current_year],
    ['sales-last-year', 'Vendas do Ano Anterior', DateRange.last_year],
  ]),
};

/**
 * These reports have no period, so the entries carry no `params` and the download is asked for
 * without them.
 */
export const productStocks: Shortcuts = {
  when: seesStocks,
  entries: [
    { id: 'with-stock', text: 'Em Stock', endpoint: 'avail-stck-prods-avrg-price-report' },
    { id: 'no-stock', text: 'Sem Stock', endpoint: 'negative-stck-prods-avrg-price-report' },
  ],
};
