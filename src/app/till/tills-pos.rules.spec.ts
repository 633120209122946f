/*
 * Checks the plain rules of the tills with tables of cases, without a test bed: whose day and
 * session it is, typed amounts, dates, and which menu entries the rights leave.
 */
import { rightsTo } from '../../testing/rights-to';
import { settingsOf } from '../../testing/settings-of';
import { entriesFor } from '../components/menus/menu.rules';
import { readNumber } from '../core/formats/numbers.rules';
import { RightsTable } from '../core/rights/rights.rules';
import {
  closeDayMenu,
  dateProblem,
  isOwnDay,
  isOwnSession,
  isTooMuchMoney,
  tillMenu,
  typedAmount,
} from './tills-pos.rules';

/**
 * The session's day lies one day before `todayStr`, so the cases can show that both count as this
 * till's own.
 */
const till = { appSessionId: 7, appSessionSessionDate: '2025-03-14', locationId: 1, todayStr: '2025-03-15' };

it.each([
  ['the day of a session that runs past midnight', 1, '2025-03-14', true],
  ["today's day, its location given as a text", '1', '2025-03-15', true],
  ['an older day', 1, '2025-03-13', false],
  ["another location's day", 2, '2025-03-14', false],
])('closing %s ends the session here: %s, %s', (_day, location, date, isOwn) => {
  expect(isOwnDay(till, location, date)).toBe(isOwn);
});

it('knows its own session by a text too', () => {
  expect([isOwnSession(till, '7'), isOwnSession(till, 8)]).toEqual([true, false]);
});

it.each([
  [12.5, 12.5],
  ['0', 0],
  ['12.50', 12.5],
  ['12,5', 12.5],
  ['.5', 0.5],
  ['-3', -3],
  ['', null],
  ['1.2.3', null],
  ['.', null],
  ['12€', null],
  [NaN, null],
])('reads the typed amount %j as %j', (typed, amount) => {
  // The point separates thousands here, and still "12.50" has to come out as 12.5 and not as 1250.
  const read = (text: string) => readNumber(text, { decimal: ',', thousands: '.' });
  expect(typedAmount(typed, read)).toBe(amount);
});

// The limit is 1e9 in the smallest coins: 250 000 with two decimals is 25 000 000 and passes,
// while the scanned code becomes about 5.6e14. Without decimals the amount counts as it stands.
it.each([
  ['a large float', 250_000, 2, false],
  ['a scanned code', 5_600_000_010_001, 2, true],
  ['a float in a currency without decimals', 25_000_000, 0, false],
])('knows whether %s can be in a till', (_what, amount, decimals, isTooMuch) => {
  expect(isTooMuchMoney(amount, decimals)).toBe(isTooMuch);
});

// `/^$/` matches only the empty text, which means that nothing is wrong.
it.each([
  ['2025-03-14', '2025-03-14', /^$/],
  ['2025-03-14', '2025-04-02', /^$/],
  [undefined, '2025-03-14', /início/],
  ['2025-03-14', '', /fim/],
  ['2025-03-14', '2025-03-13', /anterior/],
])('says what is missing between %j and %j', (first, last, problem) => {
  expect(dateProblem(first, last)).toMatch(problem);
});

// Entries that close and print need the right to view as well, so the second case, with rights to
// close only, gets just the plain ones.
it.each([
  [['pos_view_session_totals', 'pos_view_day_totals'], ['view-till']],
  [
    ['pos_close_session', 'pos_close_day'],
    ['close-till', 'close-location'],
  ],
])('offers whoever has only the rights %j no more than %j', (keys, offered) => {
  const settings = settingsOf({ permissions: rightsTo(...keys.map((key) => `${key}:view`)) });
  const context = { rights: new RightsTable(settings), settings, isWeb: true };
  const entries = [...entriesFor(tillMenu, context), ...entriesFor(closeDayMenu, context)];
  expect(entries.map(({ value }) => value)).toEqual(offered);
});
