import { DateRange } from '../../core/enums';
import { freshParameters, parameterRows, withFilter, withRange } from './ticket-parameters.rules';

const fresh = freshParameters('1001', '2025-03-15');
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
  expect(rows.filter(({ canDelete }) => canDelete).map(({ value }) => value)).toEqual(['Silva &lt;Lda&gt;']);
  expect(withFilter(chosen, 'customer')).toEqual(fresh);
});
