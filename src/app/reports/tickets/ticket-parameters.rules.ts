/*
 * Holds the parameters of a receipt report as an immutable value and turns them into rows for a
 * list. Fresh parameters cover today without filters; changing a range, a filter or the day
 * returns a copy. Next to each chosen value lies its readable text under the same key with an
 * underscore, and the two are always set together. The rows are derived from that state alone, so
 * they have to be built again after a change.
 */
import type { ListRow } from '../../components/lists/rows/list-item';
import { DateRange } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { ReportTicketParameters } from '../../core/records/report.model';

/**
 * Partial, since a range without a title here is not offered for choice; `withRange` falls back to
 * an empty text for it.
 */
const RANGE_TITLES: Partial<Record<DateRange, string>> = {
  [DateRange.today]: 'Hoje',
  [DateRange.yesterday]: 'Ontem',
  [DateRange.current_week]: 'Esta Semana',
  [DateRange.last_week]: 'Semana Passada',
  [DateRange.current_month]: 'Este Mês',
  [DateRange.last_month]: 'Mês Passado',
  [DateRange.range]: 'Intervalo Personalizado',
};
export const RANGES = Object.entries(RANGE_TITLES).map(([id, text]) => ({ id: id as DateRange, text }));

/** What a report can be narrowed down to; 0 takes all. */
export type TicketFilter = 'salesman' | 'product' | 'customer';
/**
 * These names are keys of the parameters as well as ids of rows, so a touched row tells directly
 * which field to change.
 */
export type TicketDate = 'initial_date' | 'end_date';
export const DATE_TITLES: Record<TicketDate, string> = {
  initial_date: 'Data Inicial',
  end_date: 'Data Final',
};

/**
 * Both dates are the same day, so the report covers today alone. The filters start at 0, which
 * takes all, with empty names.
 */
export const freshParameters = (report: string, today: string): ReportTicketParameters => ({
  report,
  date_range: DateRange.today,
  _date_range: RANGE_TITLES[DateRange.today]!,
  initial_date: today,
  end_date: today,
  salesman: 0,
  _salesman: '',
  product: 0,
  _product: '',
  customer: 0,
  _customer: '',
});

/** `helpers`: the two dates of each range, as the cloud service counts them. One without dates keeps those before. */
export function withRange(
  parameters: ReportTicketParameters,
  range: DateRange,
  helpers: Readonly<Partial<Record<string, string>>>,
): ReportTicketParameters {
  // '2025-03-03__2025-03-09' splits into the first and the last day. Without an entry both stay
  // undefined, the spread below adds nothing, and the earlier dates remain.
  const [initial_date, end_date] = helpers[range]?.split('__') ?? [];
  return {
    ...parameters,
    date_range: range,
    _date_range: RANGE_TITLES[range] ?? '',
    ...(initial_date && end_date && { initial_date, end_date }),
  };
}

/** The same on another day. Dates that the operator has chosen himself stay. */
export const onDay = (
  parameters: ReportTicketParameters,
  today: string,
  helpers: Readonly<Partial<Record<string, string>>>,
): ReportTicketParameters =>
  withRange(parameters, parameters.date_range, { [DateRange.today]: `${today}__${today}`, ...helpers });

/**
 * Called without id and name it takes the filter back, as the defaults equal the fresh values. The
 * name is kept as given; escaping is left to `parameterRows`.
 */
export const withFilter = (
  parameters: ReportTicketParameters,
  filter: TicketFilter,
  id = 0,
  name = '',
): ReportTicketParameters => ({ ...parameters, [filter]: id, [`_${filter}`]: name });

export function parameterRows(
  parameters: ReportTicketParameters,
  salesmanWord: string,
  shortDate: (date: string) => string,
): ListRow[] {
  // Dates can be touched only in an own range. In the others the rows get no id, because the dates
  // follow from the range.
  const isOwnRange = parameters.date_range === DateRange.range;
  const date = (id: TicketDate): ListRow => ({
    ...(isOwnRange && { id }),
    title: DATE_TITLES[id],
    value: shortDate(parameters[id]),
    valueColor: 'primary',
  });
  const filter = (id: TicketFilter, title: string): ListRow => {
    const isChosen = parameters[id] > 0;
    return {
      id,
      title,
      value: isChosen ? escapeHtml(parameters[`_${id}`]) : '-- Todos --',
      ...(isChosen && { valueColor: 'primary', canDelete: true }),
    };
  };
  const rows: ListRow[] = [
    { type: 'header', title: 'Preencha os Parâmetros do Relatório:' },
    { id: 'date_range', title: 'Intervalo de Datas:', value: parameters._date_range, valueColor: 'primary' },
    date('initial_date'),
    date('end_date'),
    { type: 'header', title: 'Filtrar por:' },
    filter('salesman', salesmanWord),
    filter('product', 'Produto'),
    filter('customer', 'Cliente'),
  ];
  // Applied at the end so that headers, dates and filters alike get the low form.
  return rows.map((row) => ({ ...row, low: true }));
}
