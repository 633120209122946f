const MINUTE = 60_000;
/** Whoever comes finds a record that is not older. Salesmen come and go a hundred times a day. */
const FRESH_FOR = 5 * MINUTE;
const OLD_AFTER = 30 * MINUTE;
const UNTOUCHED_AFTER = MINUTE;
const PAUSE = 3000;

/** What has happened at a till, each with its moment. */
export interface TillMoments {
  now: number;
  /** The cloud service was asked for the whole user record. */
  readAt: number;
  /** Somebody came: the computer woke up, or a salesman opened the lock. */
  cameAt: number;
  touchedAt: number;
}

/**
 * Whether the till has to read its user record anew. `dayAt` names the company's days so that they can be compared.
 * `share`: each till draws its own, from 0 to 1, so that not all of them ask at once.
 */
export function isRecordOutdated(
  { now, readAt, cameAt, touchedAt }: TillMoments,
  dayAt: (moment: number) => string,
  share: number,
): boolean {
  const isUntouched = now - touchedAt > UNTOUCHED_AFTER;
  return (
    readAt < cameAt - FRESH_FOR ||
    dayAt(readAt) < dayAt(now - share * MINUTE) ||
    (isUntouched && now - readAt > (1 + share) * OLD_AFTER)
  );
}

/**
 * Whether what was read may take effect: never over a payment, and nowhere under somebody's finger. Whoever sells pauses
 * now and then; at a dialog he may only be thinking.
 */
export function mayRecordChange(
  { now, touchedAt }: Pick<TillMoments, 'now' | 'touchedAt'>,
  { isCustomerBusy, isAtDialog }: { isCustomerBusy: boolean; isAtDialog: boolean },
): boolean {
  return !isCustomerBusy && now - touchedAt > (isAtDialog ? UNTOUCHED_AFTER : PAUSE);
}

/**
 * The company's days as texts. Each has two parts: at midnight a new tax rate holds, and at the hour at which the working
 * day changes a new till session begins.
 */
export function companyDay(wallClock: string, workdayChangeTime: string): string {
  const [date = '', time = ''] = wallClock.split(' ');
  return time < workdayChangeTime ? date : `${date}, working day`;
}
