import { isPlainObject } from '../../core/utils/values.rules';
import type { IngenicoReply } from './ingenico-reply.model';
import { OCCUPIED } from './result-codes.rules';

/**
 * What an answer of the card terminal says of the money that it was asked to move. `half-done`: taken from the card, but
 * never completed. `doubtful`: refused, in words that speak of a receipt. `forgotten`: the terminal itself doesn't know.
 * `lost`: it says nothing of this money.
 */
export type Verdict = 'moved' | 'not-moved' | 'half-done' | 'doubtful' | 'forgotten' | 'lost';

const VERDICTS: Record<number, Verdict> = {
  0: 'moved',
  // A payment made twice, goods to be delivered, a receipt to wait for.
  17: 'doubtful',
  20: 'doubtful',
  24: 'doubtful',
  25: 'doubtful',
  26: 'doubtful',
  97: 'half-done',
  98: 'forgotten',
  99: 'forgotten',
  // With nobody else at it. A browser sends a request again when the connection breaks under it: the first one is on.
  [OCCUPIED]: 'lost',
};

/** Without a code it is a success, also when the answer is empty. */
export function verdictOf(answer: IngenicoReply | null): Verdict {
  if (!answer) return 'lost';
  const { result = 0 } = answer;
  return typeof result === 'number' ? (VERDICTS[result] ?? 'not-moved') : 'lost';
}

/** Codes may come as texts, and what is missing as null. What is no record counts as an empty one. */
export function readReply<T>(reply: unknown): Partial<T> {
  if (!isPlainObject(reply)) return {};
  const isCode = (key: string, value: unknown) =>
    ['result', 'posState'].includes(key) && /^-?\d+$/.test(String(value));
  const fields = Object.entries(reply)
    .filter(([, value]) => value !== null)
    .map(([key, value]) => [key, isCode(key, value) ? Number(value) : value]);
  return Object.fromEntries(fields) as Partial<T>;
}
