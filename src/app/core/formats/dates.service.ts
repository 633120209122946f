/*
 * Puts the company's zone between the till and the date rules. Methods that calculate turn their
 * input into a zoned moment through `moment`, then leave the work to the pure functions of the
 * rules. `getDatetime`, `getDate` and `getTime` only cut text and convert no zone. Missing or
 * unreadable dates mostly come out as "--", an empty text or null instead of an exception.
 */
import { inject, Injectable } from '@angular/core';
import { DateTime } from 'luxon';
import { Settings } from '../session/settings';
import { capitalized } from '../utils/texts.rules';
import { datePart, timePart } from './date-texts.rules';
import { calendarDays, dayLabel, dayMarkup, elapsedTime, type Moment, momentIn } from './dates.rules';

/** Dates and times as texts, in the company's time zone. */
@Injectable({ providedIn: 'root' })
export class DatesService {
  private readonly settings = inject(Settings);

  /** Worked out anew at each reading, because a till runs past midnight. */
  get todayStr(): string {
    return this.getLocalDateStr();
  }

  /** "YYYY-MM-DD HH:MM" of the cloud service's text. */
  getDatetime(text: string | null | undefined): string | null {
    // "2025-03-14T10:05:30" becomes "2025-03-14 10:05". A text without a "T" comes back whole,
    // whatever its length.
    return text ? datePart(text, 16) : null;
  }
  getDate(text: string | null | undefined): string | null {
    return text ? datePart(text, 10) : null;
  }
  getTime(text: string | null | undefined, withSeconds = false): string | null {
    return text ? timePart(text, withSeconds) : null;
  }

  /**
   * The three examples show the current time in UTC, as `toISOString` writes it, not in the
   * company's zone.
   */
  getDatetimeExample(): string {
    return datePart(new Date().toISOString(), 16);
  }
  getDateExample(): string {
    return datePart(new Date().toISOString(), 10);
  }
  getTimeExample(withSeconds = false): string {
    return timePart(new Date().toISOString(), withSeconds);
  }

  /**
   * Adds calendar days in the company's zone, so the local hour stays the same across a clock
   * change.
   */
  getDateAddDays(days: number, subtract = false): Date {
    return this.moment(new Date())
      .plus({ days: subtract ? -days : days })
      .toJSDate();
  }

  getLocalFormat(moment: Moment): string {
    return this.getLocalDateTimeStr(false, moment);
  }
  getLocalDateStr(moment: Moment = new Date()): string {
    return this.format(moment, 'yyyy-MM-dd');
  }
  getLocalTimeStr(withSeconds = false, moment: Moment = new Date()): string {
    return this.format(moment, withSeconds ? 'HH:mm:ss' : 'HH:mm');
  }
  /**
   * The default moment is taken once and serves both halves, so date and time cannot fall on
   * different sides of midnight. An unreadable moment gives "-- --".
   */
  getLocalDateTimeStr(withSeconds = false, moment: Moment = new Date()): string {
    return `${this.getLocalDateStr(moment)} ${this.getLocalTimeStr(withSeconds, moment)}`;
  }

  /**
   * The order of the two does not matter, and halves round up: 89 seconds give 1, 90 seconds give
   * 2.
   */
  getMinDiff(from: Moment, to: Moment): number {
    return Math.round(Math.abs(this.milliseconds(from, to)) / 60_000);
  }
  /**
   * The flag is turned round, as `elapsedTime` asks whether seconds are wanted.
   */
  getTimeElapsed(start: Moment, end: Moment, noSeconds = false): string {
    return elapsedTime(this.milliseconds(start, end), !noSeconds);
  }
  /** Days of the calendar; "--" when a date is missing. */
  inDays(from: Moment | null | undefined, to: Moment | null | undefined): number | '--' {
    // Positive when `to` is the later day. A text that is there but unreadable gives NaN, not
    // "--".
    return from && to ? calendarDays(this.moment(from), this.moment(to)) : '--';
  }

  /** "Amanhã", or with the date: "2024-05-02 [ Amanhã ]". */
  getInDays(date: string | null | undefined, labelOnly = false): string {
    if (!date) return '';
    const label = dayLabel(this.daysFromToday(date));
    return labelOnly ? label : `${date} [ ${label} ]`;
  }
  /** Markup for lists. */
  getInDaysLabel(date: string | null | undefined, noLabel = false): string {
    // Says "Em 3 Dias" for a coming date, where `getInDays` says "Daqui a 3 Dias".
    return date ? dayMarkup(date, this.daysFromToday(date), !noLabel) : '';
  }
  /** "15 de janeiro de 2025", or as `format` says. */
  getLocaleDateString(
    date: string | null | undefined,
    format: Intl.DateTimeFormatOptions = { day: '2-digit', month: 'long', year: 'numeric' },
  ): string {
    const day = date ? this.moment(date) : null;
    if (!day?.isValid) return '--';
    const text = day.setLocale('pt-PT').toLocaleString(format);
    return capitalized(text);
  }

  private format(moment: Moment, format: string): string {
    const local = this.moment(moment);
    return local.isValid ? local.toFormat(format) : '--';
  }
  /**
   * Today comes first, so coming days count as positive and past days as negative.
   */
  private daysFromToday(date: string): number {
    return calendarDays(this.moment(new Date()), this.moment(date));
  }
  /**
   * NaN when either moment is unreadable; `elapsedTime` then writes "--", while `getMinDiff`
   * passes the NaN on.
   */
  private milliseconds(from: Moment, to: Moment): number {
    return this.moment(to).toMillis() - this.moment(from).toMillis();
  }
  /**
   * The zone is read at each call, so a change of company applies from the next one.
   */
  private moment(moment: Moment): DateTime {
    return momentIn(this.settings.companyZone, moment);
  }
}
