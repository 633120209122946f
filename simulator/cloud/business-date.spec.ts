/*
 * Checks at which moment `businessDate` moves on to the next day, with fixed UTC instants read in
 * the company's zone.
 */
import { businessDate } from './business-date.ts';

// 05:00Z in July is 06:00 in Lisbon; 00:30Z in January is still 23:30 of the day before in the
// Azores.
it.each([
  [
    'before the change time it is still yesterday',
    '2025-01-15T05:59:59Z',
    'Europe/Lisbon',
    '06:00:00',
    '2025-01-14',
  ],
  ['the day begins at the change time', '2025-01-15T06:00:00Z', 'Europe/Lisbon', '06:00:00', '2025-01-15'],
  ['summer time counts', '2025-07-15T05:00:00Z', 'Europe/Lisbon', '06:00:00', '2025-07-15'],
  ['the company’s zone decides', '2025-01-15T00:30:00Z', 'Atlantic/Azores', '00:00:00', '2025-01-14'],
  ['a change time without seconds', '2025-01-15T06:00:00Z', 'Europe/Lisbon', '06:00', '2025-01-15'],
])('%s', (_rule, now, zone, changeTime, day) => {
  expect(businessDate(new Date(now), zone, changeTime)).toBe(day);
});
