import { DateTime, Settings as Clock } from 'luxon';
import { isTillSessionExpired, knownZone } from './till-session.rules';

function isExpiredAt(now: string, date: string, changeTime = '06:00:00', zone = 'Europe/Lisbon'): boolean {
  return isTillSessionExpired({ date, changeTime, zone, now: DateTime.fromISO(now, { zone }) });
}

describe("a till's session", () => {
  afterEach(() => (Clock.defaultZone = 'system'));

  it.each([
    ['from its hour of change', '2024-05-10T06:00', '2024-05-10', false],
    ['not before it', '2024-05-10T05:59:59.999', '2024-05-10', true],
    ['past midnight', '2024-05-11T01:30', '2024-05-10', false],
    ['for the 23 hours of a spring day', '2024-03-31T05:59:59.999', '2024-03-30', false],
    ['no longer than them', '2024-03-31T06:00', '2024-03-30', true],
    ['for the 25 hours of an autumn day', '2024-10-27T05:59:59.999', '2024-10-26', false],
    ['no longer than these', '2024-10-27T06:00', '2024-10-26', true],
  ])('lasts one day of the calendar: %s', (_when, now, date, expired) => {
    expect(isExpiredAt(now, date)).toBe(expired);
  });

  it("goes by the company's clock, whatever zone the device is in", () => {
    Clock.defaultZone = 'America/New_York';
    expect(isExpiredAt('2024-05-10T06:30', '2024-05-10')).toBe(false);
    expect(isExpiredAt('2024-05-10T05:30', '2024-05-10')).toBe(true);
  });

  it('takes an hour of change without seconds, and counts as expired without a sound day or hour', () => {
    expect(isExpiredAt('2024-05-10T12:00', '2024-05-10', '06:00')).toBe(false);
    for (const [date, changeTime] of [
      ['', '06:00'],
      ['2024-05-10', ''],
      ['2024-05-10', '6h'],
      ['2024-13-45', '06:00'],
    ] as const)
      expect(isExpiredAt('2024-05-10T12:00', date, changeTime)).toBe(true);
  });

  it("falls back to the device's zone when the company's is unknown", () => {
    expect([knownZone('Europe/Lisbon'), knownZone('Lisboa'), knownZone('')]).toEqual([
      'Europe/Lisbon',
      'local',
      'local',
    ]);
  });
});
