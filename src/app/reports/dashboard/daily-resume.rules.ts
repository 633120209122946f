/*
 * Shapes the daily and the weekly reply of the dashboard into sections of figures, ready to be
 * drawn. Metrics are built by putting together names of keys in stats, which reader then looks up:
 * the two functions for a day share the helper day for this, and weekSales has one of its own.
 * Nothing is stored, so the same reply and settings give the same sections.
 */
import type { MenuContext } from '../../components/menus/menu.rules';
import type { DailyResume, WeeklyResume } from '../../core/records/dashboard.model';
import { type FiguresSection, type Metric, reader, WITH_TAX } from './figures.rules';
import { ALL_LOCATIONS, companyTills, companyWeek, locationDay } from './shortcuts.rules';

/**
 * Takes what follows daily_ in the keys of stats and leaves out names that end in _raw:
 * daily_receipts_company gives receipts_company, daily_receipts_company_raw gives nothing. A
 * mistyped name then fails to compile.
 */
type DayFigure = keyof DailyResume['stats'] extends infer Name
  ? Name extends `daily_${infer Rest}`
    ? Exclude<Rest, `${string}_raw`>
    : never
  : never;

/** Today beside yesterday. */
const day =
  ({ stats }: DailyResume) =>
  (title: string, name: DayFigure): Metric => {
    const figure = reader(stats);
    // One name is read under two prefixes: receipts_company gives daily_receipts_company and then
    // yesterday_receipts_company.
    return {
      title,
      figures: [figure(`daily_${name}`, 'Hoje'), figure(`yesterday_${name}`, 'Ontem')],
      isCompared: true,
    };
  };

export function dayTotals(resume: DailyResume): FiguresSection[] {
  const metric = day(resume);
  return [
    {
      title: 'Totais do Dia',
      metrics: [
        metric('Vendas a Pronto', 'cash_sales_company'),
        metric('Vendas a Crédito', 'credit_sales_company'),
        metric('Recibos', 'receipts_company'),
        metric('Total em Caixa', 'till_amount_company'),
      ],
    },
  ];
}

export function dayTills(resume: DailyResume): FiguresSection[] {
  const metric = day(resume);
  const { locations } = resume;
  // A single location gives one row, named as the total. Two give three rows, the last being the
  // sum of the company, and none gives a section without rows.
  const isOnly = locations.length === 1;
  return [
    {
      title: 'Caixas da Empresa',
      subTitle: WITH_TAX,
      shortcuts: companyTills,
      metrics: [
        ...locations.map(({ value, text, is_open_day }) => ({
          ...metric(isOnly ? 'Totais do Dia' : text, `till_amount_location_${value}`),
          isOpen: !!is_open_day,
          shortcuts: locationDay(resume, value),
        })),
        ...(locations.length > 1
          ? [
              {
                ...metric('Totais do Dia', 'till_amount_company'),
                shortcuts: locationDay(resume, ALL_LOCATIONS),
              },
            ]
          : []),
      ],
    },
  ];
}

/** This week beside the two before it. */
export function weekSales({ days, days_label, stats }: WeeklyResume, context: MenuContext): FiguresSection[] {
  const word = context.settings.hasFeatureAccounts ? 'Vendas' : 'Facturação';
  const figure = reader(stats);
  // The suffix picks the day: _day_3 reads current_week_daily_company_sales_day_3 and its two
  // forerunners, and no suffix reads the whole week.
  const metric = (title: string, ofDay: '' | `_day_${number}`): Metric => ({
    title,
    figures: [
      figure(`current_week_daily_company_sales${ofDay}`, 'Actual'),
      figure(`last_week_daily_company_sales${ofDay}`, 'Passada'),
      figure(`last_2weeks_daily_company_sales${ofDay}`, 'Há 2 Semanas'),
    ],
  });
  // Only the totals are marked as compared. The days keep the order of the reply, and one without
  // a label gets a blank title and is not left out.
  return [
    {
      title: `${word} por Semana`,
      subTitle: WITH_TAX,
      shortcuts: companyWeek,
      metrics: [{ ...metric('Totais', ''), isCompared: true }],
    },
    {
      title: `${word} por Dia`,
      subTitle: WITH_TAX,
      metrics: days.map((id) => metric(days_label[id] ?? '', `_day_${id}`)),
    },
  ];
}
