/*
 * Checks when the take-away card shows the hour and when the day, which depends on the day the
 * order was taken and not on the day it is for.
 */
import { aTableSale } from '../../../testing/a-sale';
import { otherCards } from './sale-cards.rules';

// With today fixed below, the second case was ordered today for tomorrow and still shows the hour.
it.each([
  ['2026-03-02', '2026-03-02', 'às 12:30'],
  ['2026-03-02', '2026-03-03', 'às 12:30'],
  ['2026-03-01', '2026-03-02', 'dia 2026-03-02'],
])('a take-away ordered on %s for %s says "%s"', (take_away_call_date, take_away_date, expected) => {
  const times = { take_away_call_hour: '10:00', take_away_hour: '12:30' };
  const sale = aTableSale({ is_take_away: true, take_away_call_date, take_away_date, ...times });
  const list = { title: '', part: 'all', isSimple: false, extended: true } as const;
  const [card] = otherCards(sale, list, {
    finalCustomerId: 1,
    finalFiscalNumber: '999999990',
    today: '2026-03-02',
    dayLabel: (day) => `dia ${day}`,
    renderFormatCurrency: String,
  });
  expect(card).toMatchObject({ id: 'open-take-away-actions', value: expected });
});
