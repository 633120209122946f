const MINUTE = 60_000;
const OLD_AFTER = 30 * MINUTE;
const UNTOUCHED_AFTER = MINUTE;
const PAUSE = 3000;
/** So many characters take so long to read in that a slow computer stands still meanwhile. */
const LARGE = 1_000_000;
/** All tills find the new day, or a connection that is back, in the same moment: they ask one after the other. */
export const SPREAD = 10 * MINUTE;

/** What has happened at a till, each with its moment. */
export interface TillMoments {
  now: number;
  /** The cloud service was asked for the whole user record. */
  readAt: number;
  /** Somebody came: the computer woke up, or the lock was touched or opened. */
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
  // Nobody was here since: whoever comes next has it read.
  if (readAt > Math.max(cameAt, touchedAt)) return false;
  const isUntouched = now - touchedAt > UNTOUCHED_AFTER;
  return (
    readAt < cameAt - OLD_AFTER ||
    dayAt(readAt) < dayAt(now - share * SPREAD) ||
    (isUntouched && now - readAt > (1 + share) * OLD_AFTER)
  );
}

interface TillWork {
  isCustomerBusy: boolean;
  isLocked: boolean;
  isAtDialog: boolean;
  /** Of the record that was read, in characters. */
  length: number;
}

/**
 * Whether what was read may take effect: never over a payment, and nowhere under somebody's finger. Whoever sells pauses
 * now and then; at a dialog he may only be thinking. A large record holds up the next touch. At the lock nobody works yet,
 * and who comes there needs it to get in.
 */
export function mayRecordChange(
  { now, touchedAt }: Pick<TillMoments, 'now' | 'touchedAt'>,
  { isCustomerBusy, isLocked, isAtDialog, length }: TillWork,
): boolean {
  const needsMinute = isAtDialog || length > LARGE;
  return !isCustomerBusy && (isLocked || now - touchedAt > (needsMinute ? UNTOUCHED_AFTER : PAUSE));
}

/**
 * The company's days as texts. Each has two parts: at midnight a new tax rate holds, and at the hour at which the working
 * day changes a new till session begins.
 */
export function companyDay(wallClock: string, workdayChangeTime: string): string {
  const [date = '', time = ''] = wallClock.split(' ');
  return time < workdayChangeTime ? date : `${date}, working day`;
}
