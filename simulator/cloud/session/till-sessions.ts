/*
 * Opens, resumes and closes till sessions by business date, which follows the company's time zone
 * and workday change time. Closed sessions stay in the company's list.
 */
import { businessDate } from '../business-date.ts';
import { nextId, type Company, type TillSession } from '../company.ts';
import type { Seat, World } from '../world.ts';

export const today = (world: World, company: Company): string =>
  businessDate(world.now(), company.timeZone, company.config.workday_change_time);

/** Signing in resumes the till's session of the day, or closes a forgotten one and opens the next. */
export function enterSession(world: World, seat: Seat): TillSession {
  const date = today(world, seat.company);
  const open = world.openSession(seat);
  // Without an open session the date is undefined and cannot match, so this returns a real
  // session.
  if (open?.date === date) return open;
  if (open) closeSession(world, open);
  const session: TillSession = {
    id: nextId(seat.company.sessions),
    tillId: seat.till.id,
    userId: seat.user.id,
    date,
    isOpen: true,
    workingCapital: seat.terminal.defaultWorkingCapital,
    asksOpenValue: true,
    openedAt: world.now().toISOString(),
    closedAt: null,
  };
  // The default serves one session and must be cleared after the copy above: 50 goes to this
  // session, and the next starts at 0 unless it is set again.
  seat.terminal.defaultWorkingCapital = 0;
  seat.company.sessions.push(session);
  return session;
}

export function closeSession(world: World, session: TillSession): void {
  session.isOpen = false;
  session.closedAt = world.now().toISOString();
}
