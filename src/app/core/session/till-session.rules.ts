import { DateTime, IANAZone } from 'luxon';

/** The company's time zone; the device's own where the company has none that is known. */
export function knownZone(name: string): string {
  return name && IANAZone.isValidZone(name) ? name : 'local';
}

/**
 * A till's session lasts one calendar day from the hour at which the company's working day changes: 23 or 25
 * hours when the clocks change. A session whose day can't be told counts as expired.
 */
export function isTillSessionExpired(session: {
  date: string;
  changeTime: string;
  zone: string;
  now: DateTime;
}): boolean {
  const { date, changeTime, zone, now } = session;
  if (!/^\d{4}-\d\d-\d\d$/.test(date) || !/^\d\d:\d\d(:\d\d)?$/.test(changeTime)) return true;
  const start = DateTime.fromISO(`${date}T${changeTime}`, { zone });
  return !(start <= now && now < start.plus({ days: 1 }));
}
