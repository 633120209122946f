/** Those already made, by time zone, with "" for the device's own: a browser takes 10 ms to make one. */
const clocks = new Map<string, Intl.DateTimeFormat | null>();

/** As much as we need of the calendar that newer browsers have; TypeScript doesn't describe it yet. */
interface Calendar {
  Instant: {
    fromEpochMilliseconds(time: number): {
      toZonedDateTimeISO(zone: string): {
        toPlainDateTime(): { toString(options: { smallestUnit: 'second' }): string };
      };
    };
  };
}

/** What the clocks of a time zone show: "2024-05-10 06:00:00". The device's own zone where the name is unknown. */
export function wallClock(zone: string, instant: Date): string {
  const { Temporal: calendar } = globalThis as { Temporal?: Calendar };
  // At the start the home screen would wait 25 ms for the first formatter.
  if (calendar && zone) {
    try {
      const there = calendar.Instant.fromEpochMilliseconds(instant.getTime()).toZonedDateTimeISO(zone);
      return there.toPlainDateTime().toString({ smallestUnit: 'second' }).replace('T', ' ');
    } catch {
      // The name is unknown.
    }
  }
  return (clockOf(zone) ?? clockOf(''))!.format(instant);
}

export function isKnownZone(name: string): boolean {
  return name !== '' && clockOf(name) !== null;
}

function clockOf(zone: string): Intl.DateTimeFormat | null {
  if (!clocks.has(zone)) clocks.set(zone, makeClock(zone || undefined));
  return clocks.get(zone)!;
}

function makeClock(timeZone: string | undefined): Intl.DateTimeFormat | null {
  try {
    // Swedish dates read "2024-05-10 06:00:00": as texts they can be compared.
    return new Intl.DateTimeFormat('sv-SE', { timeZone, dateStyle: 'short', timeStyle: 'medium' });
  } catch {
    return null;
  }
}

/**
 * A till's session lasts one calendar day from the hour at which the company's working day changes: 23 or 25
 * hours when the clocks change. A session whose day can't be told counts as expired.
 */
export function isTillSessionExpired(session: { date: string; changeTime: string; now: string }): boolean {
  const { date, changeTime, now } = session;
  const nextDay = dayAfter(date);
  if (!nextDay || !/^([01]\d|2[0-3])(:[0-5]\d){1,2}$/.test(changeTime)) return true;
  return now < `${date} ${changeTime}` || now >= `${nextDay} ${changeTime}`;
}

function dayAfter(date: string): string | null {
  const day = new Date(`${date}T00:00:00Z`);
  if (Number.isNaN(day.getTime()) || !/^\d{4}-\d\d-\d\d$/.test(date)) return null;
  day.setUTCDate(day.getUTCDate() + 1);
  return day.toISOString().slice(0, 10);
}
