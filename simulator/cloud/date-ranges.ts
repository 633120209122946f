import { DateTime } from 'luxon';

type Span = [from: DateTime, to: DateTime];

const SPANS: Record<string, (today: DateTime) => Span> = {
  __today__: (today) => [today, today],
  __yesterday__: (today) => [today.minus({ days: 1 }), today.minus({ days: 1 })],
  __last_2_days__: (today) => [today.minus({ days: 1 }), today],
  __last_7_days__: (today) => [today.minus({ days: 6 }), today],
  __last_15_days__: (today) => [today.minus({ days: 14 }), today],
  __last_30_days__: (today) => [today.minus({ days: 29 }), today],
  __current_week__: (today) => [today.startOf('week'), today.endOf('week')],
  __last_week__: (today) => [
    today.minus({ weeks: 1 }).startOf('week'),
    today.minus({ weeks: 1 }).endOf('week'),
  ],
  __current_month__: (today) => [today.startOf('month'), today],
  __current_month_full__: (today) => [today.startOf('month'), today.endOf('month')],
  __last_month__: (today) => [
    today.minus({ months: 1 }).startOf('month'),
    today.minus({ months: 1 }).endOf('month'),
  ],
  __last_2_months__: (today) => [today.minus({ months: 2 }), today],
  __last_3_months__: (today) => [today.minus({ months: 3 }), today],
  __last_6_months__: (today) => [today.minus({ months: 6 }), today],
  __current_quarter__: (today) => [today.startOf('quarter'), today.endOf('quarter')],
  __last_quarter__: (today) => [
    today.minus({ quarters: 1 }).startOf('quarter'),
    today.minus({ quarters: 1 }).endOf('quarter'),
  ],
  __current_year__: (today) => [today.startOf('year'), today.endOf('year')],
  __last_year__: (today) => [
    today.minus({ years: 1 }).startOf('year'),
    today.minus({ years: 1 }).endOf('year'),
  ],
  __tomorrow__: (today) => [today.plus({ days: 1 }), today.plus({ days: 1 })],
  __current_week_from_today__: (today) => [today, today.endOf('week')],
  __next_week__: (today) => [
    today.plus({ weeks: 1 }).startOf('week'),
    today.plus({ weeks: 1 }).endOf('week'),
  ],
  __in_7_days__: (today) => [today, today.plus({ days: 7 })],
  __in_15_days__: (today) => [today, today.plus({ days: 15 })],
  __next_month__: (today) => [
    today.plus({ months: 1 }).startOf('month'),
    today.plus({ months: 1 }).endOf('month'),
  ],
};

export const RANGE_CHOICES: [value: string, text: string][] = [
  ['', 'Todas as Datas'],
  ['__today__', 'Hoje'],
  ['__yesterday__', 'Ontem'],
  ['__last_7_days__', 'Últimos 7 Dias'],
  ['__last_30_days__', 'Últimos 30 Dias'],
  ['__current_month__', 'Este Mês'],
  ['__last_month__', 'Mês Passado'],
  ['__current_year__', 'Este Ano'],
];

/** Both ends of a relative key, or of two dates joined by a double underscore, or of one date. */
export function datesOf(range: string, today: string): [from: string, to: string] {
  const span = SPANS[range]?.(DateTime.fromISO(today));
  if (span) return [span[0].toISODate() ?? '', span[1].toISODate() ?? ''];
  const [from = '', to = from] = range.split('__');
  return [from, to];
}

export const rangeHelpers = (today: string): Record<string, string> =>
  Object.fromEntries(Object.keys(SPANS).map((range) => [range, datesOf(range, today).join('__')]));
