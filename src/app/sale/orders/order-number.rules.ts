/**
 * "2026-12-21 06:00|41|7": when the numbers may start anew, the last one handed out and, where several count together,
 * to which terminal.
 */
interface LastOrderNumber {
  boundary: string;
  number: number;
  terminal: string;
}

const HIGHEST = 9999;

export function readOrderNumber(text: string | null): LastOrderNumber | null {
  if (!text?.includes('|')) return null;
  const [boundary = '', number = '', terminal = ''] = text.split('|');
  return { boundary, number: parseInt(number, 10) || 0, terminal };
}

export function orderNumberText({ boundary, number, terminal }: LastOrderNumber): string {
  return `${boundary}|${number}${terminal && `|${terminal}`}`;
}

interface Day {
  /** "YYYY-MM-DD HH:MM:SS" */
  now: string;
  /** "YYYY-MM-DD HH:MM" of the next time that the working day changes. */
  nextBoundary: string;
  startsAnewDaily: boolean;
}

/** From 1 to 9999 and then 1 again; where the company wants it so, also with the first order of a working day. */
export function nextOrderNumber(
  last: LastOrderNumber | null,
  { now, nextBoundary, startsAnewDaily }: Day,
): Omit<LastOrderNumber, 'terminal'> {
  if (!last || (startsAnewDaily && last.boundary < now)) return { boundary: nextBoundary, number: 1 };
  return { boundary: last.boundary, number: last.number < HIGHEST ? last.number + 1 : 1 };
}
