import { DateTime } from 'luxon';

/** The working day begins at the company's change time: until then, sales belong to the day before. */
export function businessDate(now: Date, timeZone: string, changeTime: string): string {
  const local = DateTime.fromJSDate(now, { zone: timeZone });
  const day = local.toFormat('HH:mm:ss') < changeTime.padEnd(8, ':00') ? local.minus({ days: 1 }) : local;
  return day.toISODate() ?? '';
}
