import { isPlainObject } from '../../core/utils/values.rules';
import type { IngenicoReply } from './ingenico-reply.model';
import { transactionKey, transactionOf } from './last-transaction.rules';
import { OCCUPIED } from './result-codes.rules';

/**
 * What an answer of the card terminal says of the money that it was asked to move. `half-done`: taken from the card, but
 * never completed. `doubtful`: refused, in words that speak of a receipt. `lost`: it says nothing of this money.
 */
export type Verdict = 'moved' | 'not-moved' | 'half-done' | 'doubtful' | 'lost';

const VERDICTS: Record<number, Verdict> = {
  0: 'moved',
  // A payment made twice, goods to be delivered, a receipt to wait for.
  17: 'doubtful',
  20: 'doubtful',
  24: 'doubtful',
  25: 'doubtful',
  26: 'doubtful',
  97: 'half-done',
  98: 'lost',
  99: 'lost',
  // It was free when it was asked. A browser sends a request again when the connection breaks under it: the first one is on.
  [OCCUPIED]: 'lost',
};

/** `before`: the transaction that the terminal had made last when it was asked. */
export function verdictOf(answer: IngenicoReply | null, before?: string): Verdict {
  const { result, ticket, data } = answer ?? {};
  // Something between till and terminal has answered in its place.
  if (result == null ? !ticket && !data : typeof result !== 'number') return 'lost';
  const verdict = VERDICTS[result ?? 0] ?? 'not-moved';
  const isAboutEarlier = Boolean(before) && transactionKey(transactionOf(data)) === before;
  return verdict === 'moved' && isAboutEarlier ? 'lost' : verdict;
}

/** Codes may come as texts, and what is missing as null. What is no record says nothing. */
export function readReply<T>(reply: unknown): Partial<T> {
  if (!isPlainObject(reply)) return {};
  const isCode = (key: string, value: unknown) =>
    ['result', 'posState'].includes(key) && /^-?\d+$/.test(String(value));
  const fields = Object.entries(reply)
    .filter(([, value]) => value !== null)
    .map(([key, value]) => [key, isCode(key, value) ? Number(value) : value]);
  return Object.fromEntries(fields) as Partial<T>;
}
