import { DateTime } from 'luxon';
import { html } from './markup.rules';

/**
 * A moment, or a text of one. A date alone is a day of the calendar, and a time without a zone is the
 * company's: neither moves with the zone it is read in.
 */
export type Moment = Date | string;

export function momentIn(zone: string, moment: Moment): DateTime {
  return typeof moment === 'string'
    ? DateTime.fromISO(moment.trim().replace(' ', 'T'), { zone })
    : DateTime.fromJSDate(moment, { zone });
}

/** Days of the calendar from one moment to the other; NaN when one of them is none. */
export function calendarDays(from: DateTime, to: DateTime): number {
  return Math.round(to.startOf('day').diff(from.startOf('day'), 'days').days) + 0;
}

/**
 * "01:05" for minutes and seconds. From an hour on nothing more is left out, "01:30:00": an order of 90 minutes must not
 * look like one of 90 seconds.
 */
export function elapsedTime(milliseconds: number, withSeconds: boolean): string {
  if (Number.isNaN(milliseconds)) return '--';
  const seconds = Math.floor(Math.abs(milliseconds) / 1000);
  const days = Math.floor(seconds / 86_400);
  const hours = Math.floor(seconds / 3600) % 24;
  const text =
    (days ? `${twoDigits(days)}D:` : '') +
    (days || hours ? `${twoDigits(hours)}:` : '') +
    twoDigits(Math.floor(seconds / 60) % 60) +
    (withSeconds && (days || hours || seconds % 60) ? `:${twoDigits(seconds % 60)}` : '');
  return text === '00' ? '0' : text;
}

function twoDigits(number: number): string {
  return String(number).padStart(2, '0');
}

/** "Hoje", "Há 2 Dias", "Daqui a 3 Dias". */
export function dayLabel(days: number, future = 'Daqui a'): string {
  if (Number.isNaN(days)) return '--';
  const near: Record<number, string> = { [-1]: 'Ontem', 0: 'Hoje', 1: 'Amanhã' };
  return near[days] ?? (days < 0 ? `Há ${-days} Dias` : `${future} ${days} Dias`);
}

/** The date as a list shows it: red when it has passed, with its distance from today. */
export function dayMarkup(date: string, days: number, withLabel: boolean): string {
  if (Number.isNaN(days)) return html`<span class="text-regular">${date}</span>`;
  const colour = days < 0 ? 'text-danger' : 'text-secondary';
  if (!withLabel) return html`<span class="text-regular ${colour}">${date}</span>`;
  return html`<span class="text-regular ${colour}">${date} <span>[ ${dayLabel(days, 'Em')} ]</span></span>`;
}
