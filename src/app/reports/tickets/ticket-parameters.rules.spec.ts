/*
 * Checks the rules for report parameters without any service: how a range fills the two dates,
 * which rows react to a touch, how a filter is set and taken back, and what becomes of the dates
 * on another day. The cases start from one set of fresh parameters and derive new ones from it,
 * which works because the rules return copies.
 */
import { DateRange } from '../../core/enums';
import { freshParameters, onDay, parameterRows, withFilter, withRange } from './ticket-parameters.rules';

const fresh = freshParameters('1001', '2025-03-15');
/**
 * A row without an id cannot be touched, so the ids that remain tell what the operator may change.
 * Headers drop out in the same way.
 */
const touchable = (parameters = fresh) =>
  parameterRows(parameters, 'Vendedor', (date) => date)
    .filter(({ id }) => id)
    .map(({ id }) => id);

it('takes the dates of a range from the cloud service, and leaves those of an own one to the operator', () => {
  const helpers = { [DateRange.last_week]: '2025-03-03__2025-03-09' };
  const lastWeek = withRange(fresh, DateRange.last_week, helpers);
  expect(lastWeek).toMatchObject({
    _date_range: 'Semana Passada',
    initial_date: '2025-03-03',
    end_date: '2025-03-09',
  });
  expect(touchable(lastWeek)).toEqual(['date_range', 'salesman', 'product', 'customer']);

  // The helpers hold no entry for an own range, so the dates of last week stay as a starting point
  // and merely become editable.
  const own = withRange(lastWeek, DateRange.range, helpers);
  expect(own).toMatchObject({ initial_date: '2025-03-03', end_date: '2025-03-09' });
  expect(touchable(own)).toEqual([
    'date_range',
    'initial_date',
    'end_date',
    'salesman',
    'product',
    'customer',
  ]);
});

it('offers to take back only what was chosen, and shows names as they are', () => {
  const chosen = withFilter(fresh, 'customer', 7, 'Silva <Lda>');
  const rows = parameterRows(chosen, 'Vendedor', (date) => date);
  // The name is escaped when the rows are made, not when it is stored, which is why the chosen
  // parameters hold the plain text.
  expect(rows.filter(({ canDelete }) => canDelete).map(({ value }) => value)).toEqual(['Silva &lt;Lda&gt;']);
  expect(withFilter(chosen, 'customer')).toEqual(fresh);
});

it.each([
  ['today', DateRange.today, '2025-04-01', '2025-04-01'],
  ['the month before', DateRange.last_month, '2025-03-01', '2025-03-31'],
  ['dates of his own', DateRange.range, '2025-02-01', '2025-02-28'],
])('asks on the next day for %s', (_what, range, initial_date, end_date) => {
  // Starts from February so that a date left over from the day before would show up in each case.
  const yesterday = withRange(fresh, DateRange.last_month, {
    [DateRange.last_month]: '2025-02-01__2025-02-28',
  });
  const helpers = { [DateRange.last_month]: '2025-03-01__2025-03-31' };
  // `withRange` gets no helpers here, so the range changes but February's dates stay. `onDay` then
  // has to replace them for today and the last month, and keep them for an own range.
  expect(onDay(withRange(yesterday, range, {}), '2025-04-01', helpers)).toMatchObject({
    initial_date,
    end_date,
  });
});
