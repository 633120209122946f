/*
 * Checks when a till's session expires and which clock decides it. Each case turns an instant into
 * the wall clock of a zone with `wallClock` and hands that text to `isTillSessionExpired`, so both
 * functions are tested together.
 */
import { isTillSessionExpired, wallClock } from './till-session.rules';

function isExpiredAt(
  instant: string,
  date: string,
  changeTime = '06:00:00',
  zone = 'Europe/Lisbon',
): boolean {
  return isTillSessionExpired({ date, changeTime, now: wallClock(zone, new Date(instant)) });
}

describe("a till's session", () => {
  it.each([
    ['from its hour of change', '2024-05-10T06:00+01:00', '2024-05-10', false],
    ['not before it', '2024-05-10T05:59:59.999+01:00', '2024-05-10', true],
    ['past midnight', '2024-05-11T01:30+01:00', '2024-05-10', false],
    ['for the 23 hours of a spring day', '2024-03-31T05:59:59.999+01:00', '2024-03-30', false],
    ['no longer than them', '2024-03-31T06:00+01:00', '2024-03-30', true],
    ['for the 25 hours of an autumn day', '2024-10-27T05:59:59.999Z', '2024-10-26', false],
    ['no longer than these', '2024-10-27T06:00Z', '2024-10-26', true],
  ])('lasts one day of the calendar: %s', (_when, instant, date, expired) => {
    expect(isExpiredAt(instant, date)).toBe(expired);
  });

  it("goes by the company's clock", () => {
    // In May this instant reads 06:30 in the Azores, after the change at 06:00, but 02:30 in New
    // York, before the session begins.
    const sameInstant = '2024-05-10T06:30Z';
    expect(isExpiredAt(sameInstant, '2024-05-10', '06:00', 'Atlantic/Azores')).toBe(false);
    expect(isExpiredAt(sameInstant, '2024-05-10', '06:00', 'America/New_York')).toBe(true);
  });

  it('takes an hour of change without seconds, and counts as expired without a sound day or hour', () => {
    expect(isExpiredAt('2024-05-10T12:00Z', '2024-05-10', '06:00')).toBe(false);
    // "99:00" comes with the day before on purpose: compared merely as text, 13:00 on the 10th
    // would lie within that session, so only the check of the hour makes it expired.
    for (const [date, changeTime] of [
      ['', '06:00'],
      ['2024-05-10', ''],
      ['2024-05-10', '6h'],
      ['2024-05-09', '99:00'],
      ['2024-13-45', '06:00'],
    ] as const)
      expect(isExpiredAt('2024-05-10T12:00Z', date, changeTime)).toBe(true);
  });

  it("falls back to the device's zone when the company's is unknown", () => {
    // Built from local parts, with months counted from 0, so it is noon on 10 May wherever the
    // test runs.
    const noon = new Date(2024, 4, 10, 12);
    expect([wallClock('Lisboa', noon), wallClock('', noon)]).toEqual(Array(2).fill('2024-05-10 12:00:00'));
  });
});
