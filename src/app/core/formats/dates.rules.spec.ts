/*
 * Pins down the pure date rules with fixed inputs, so neither the clock nor the device's zone
 * decides a result. The tables cover the edges where formats change: zero, full minutes, full
 * hours and days.
 */
import { calendarDays, dayLabel, dayMarkup, elapsedTime, momentIn } from './dates.rules';

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

describe('dates', () => {
  // 60 seconds give "01" because zero seconds are dropped below an hour; from an hour on they
  // stay, as in "01:05:00".
  it.each([
    [0, '0'],
    [45_000, '00:45'],
    [minute, '01'],
    [61_000, '01:01'],
    [65 * minute, '01:05:00'],
    [90 * minute, '01:30:00'],
    [2 * day + 5 * minute, '02D:00:05:00'],
    [day + hour + minute, '01D:01:01:00'],
  ])('writes the time since an order, %d ms, as %s', (milliseconds, text) => {
    expect(elapsedTime(milliseconds, true)).toBe(text);
  });

  it('leaves the seconds out when nobody wants them', () => {
    expect(elapsedTime(45_000, false)).toBe('0');
  });

  // Read as UTC, this date would fall on 14 January in the Azores, which are an hour behind in
  // winter.
  it('keeps a date alone on its day in every zone', () => {
    for (const zone of ['Atlantic/Azores', 'Europe/Lisbon', 'Asia/Tokyo'])
      expect(momentIn(zone, '2025-01-15').toISODate()).toBe('2025-01-15');
  });

  // The second row is one hour apart yet a day back. The third crosses Lisbon's change to summer
  // time: 47 hours, but two days.
  it.each([
    ['2025-03-14T10:00', '2025-03-15T09:00', 1],
    ['2025-03-15T00:30', '2025-03-14T23:30', -1],
    ['2025-03-29T12:00', '2025-03-31T12:00', 2],
    ['2025-03-14T00:00', '2025-03-14T23:59', 0],
  ])('counts days of the calendar from %s to %s', (from, to, days) => {
    expect(calendarDays(momentIn('Europe/Lisbon', from), momentIn('Europe/Lisbon', to))).toBe(days);
  });

  it.each([
    [0, 'Hoje'],
    [-1, 'Ontem'],
    [1, 'Amanhã'],
    [-3, 'Há 3 Dias'],
    [3, 'Daqui a 3 Dias'],
    [NaN, '--'],
  ])('calls a distance of %d days %s', (days, label) => {
    expect(dayLabel(days)).toBe(label);
  });

  it('shows a past date in red, and a text that is no date as it stands', () => {
    expect(dayMarkup('2025-03-10', -4, true)).toBe(
      '<span class="text-regular text-danger">2025-03-10 <span>[ Há 4 Dias ]</span></span>',
    );
    expect(dayMarkup('<em breve>', NaN, true)).toBe('<span class="text-regular">&lt;em breve&gt;</span>');
  });
});
