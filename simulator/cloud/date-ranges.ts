/*
 * Turns the key of a date range into its first and last day, as ISO dates. `SPANS` holds a
 * function of today for each relative key, `datesOf` applies it or reads dates written out in the
 * text, and `rangeHelpers` does so for all relative keys at once. Today is always passed in, so
 * results do not depend on the machine's clock.
 */
import { DateTime } from 'luxon';
import { DateRange } from '../../src/app/core/enums/reports.ts';

type Span = [from: DateTime, to: DateTime];

/**
 * Both ends belong to the span. Keys without an entry are left to `datesOf`.
 */
const SPANS: Partial<Record<DateRange, (today: DateTime) => Span>> = {
  [DateRange.today]: (today) => [today, today],
  [DateRange.yesterday]: (today) => [today.minus({ days: 1 }), today.minus({ days: 1 })],
  [DateRange.last_2_days]: (today) => [today.minus({ days: 1 }), today],
  // Today is one of the seven days, so only six are subtracted: 10 March gives 4 to 10 March.
  [DateRange.last_7_days]: (today) => [today.minus({ days: 6 }), today],
  [DateRange.last_15_days]: (today) => [today.minus({ days: 14 }), today],
  [DateRange.last_30_days]: (today) => [today.minus({ days: 29 }), today],
  // Weeks run from Monday to Sunday in Luxon, and this one includes the days still to come.
  [DateRange.current_week]: (today) => [today.startOf('week'), today.endOf('week')],
  [DateRange.last_week]: (today) => [
    today.minus({ weeks: 1 }).startOf('week'),
    today.minus({ weeks: 1 }).endOf('week'),
  ],
  // Ends today, unlike the full month below.
  [DateRange.current_month]: (today) => [today.startOf('month'), today],
  [DateRange.current_month_full]: (today) => [today.startOf('month'), today.endOf('month')],
  // Luxon shortens the day when the month before lacks it: 31 March becomes the last day of
  // February, so the month is still the right one.
  [DateRange.last_month]: (today) => [
    today.minus({ months: 1 }).startOf('month'),
    today.minus({ months: 1 }).endOf('month'),
  ],
  // Counts back from today rather than in whole calendar months: 15 May gives 15 March to 15 May.
  [DateRange.last_2_months]: (today) => [today.minus({ months: 2 }), today],
  [DateRange.last_3_months]: (today) => [today.minus({ months: 3 }), today],
  [DateRange.last_6_months]: (today) => [today.minus({ months: 6 }), today],
  [DateRange.current_quarter]: (today) => [today.startOf('quarter'), today.endOf('quarter')],
  [DateRange.last_quarter]: (today) => [
    today.minus({ quarters: 1 }).startOf('quarter'),
    today.minus({ quarters: 1 }).endOf('quarter'),
  ],
  [DateRange.current_year]: (today) => [today.startOf('year'), today.endOf('year')],
  [DateRange.last_year]: (today) => [
    today.minus({ years: 1 }).startOf('year'),
    today.minus({ years: 1 }).endOf('year'),
  ],
  [DateRange.tomorrow]: (today) => [today.plus({ days: 1 }), today.plus({ days: 1 })],
  [DateRange.current_week_from_today]: (today) => [today, today.endOf('week')],
  [DateRange.next_week]: (today) => [
    today.plus({ weeks: 1 }).startOf('week'),
    today.plus({ weeks: 1 }).endOf('week'),
  ],
  // Today comes on top of the seven days, so the span covers eight.
  [DateRange.in_7_days]: (today) => [today, today.plus({ days: 7 })],
  [DateRange.in_15_days]: (today) => [today, today.plus({ days: 15 })],
  [DateRange.next_month]: (today) => [
    today.plus({ months: 1 }).startOf('month'),
    today.plus({ months: 1 }).endOf('month'),
  ],
};

export const RANGE_CHOICES: [value: DateRange | '', text: string][] = [
  ['', 'Todas as Datas'],
  [DateRange.today, 'Hoje'],
  [DateRange.yesterday, 'Ontem'],
  [DateRange.last_7_days, 'Últimos 7 Dias'],
  [DateRange.last_30_days, 'Últimos 30 Dias'],
  [DateRange.current_month, 'Este Mês'],
  [DateRange.last_month, 'Mês Passado'],
  [DateRange.current_quarter, 'Este Trimestre'],
  [DateRange.last_quarter, 'Trimestre Passado'],
  [DateRange.current_year, 'Este Ano'],
];

/** Both ends of a relative key, or of two dates joined by a double underscore, or of one date. `__range__` has its dates beside it. */
export function datesOf(range: string, today: string): [from: string, to: string] {
  const span = SPANS[range as DateRange]?.(DateTime.fromISO(today));
  if (span) return [span[0].toISODate() ?? '', span[1].toISODate() ?? ''];
  // Must come before the split, which would cut `__range__` at its underscores and take `range`
  // for a date.
  if (range === DateRange.range) return ['', ''];
  // A single date serves as both ends, and an empty text gives two empty ends.
  const [from = '', to = from] = range.split('__');
  return [from, to];
}

/**
 * The values have the form that `datesOf` reads back: on 15 May 2024, today becomes
 * `2024-05-15__2024-05-15`.
 */
export const rangeHelpers = (today: string): Record<string, string> =>
  Object.fromEntries(Object.keys(SPANS).map((range) => [range, datesOf(range, today).join('__')]));
