import { html } from '../../core/formats/markup.rules';
import type { TpaTicket } from '../../core/records/tpa-ticket.model';
import type { IngenicoReply } from './ingenico-reply.model';

/** What is known of a payment whose answer was lost. */
export interface LostPayment {
  amount: number;
  /** When the terminal was asked, by the clock on its wall: "YYYY-MM-DD HH:MM:SS". */
  since: string;
  /** No other till charges with this terminal: whatever it has done since is ours. */
  isAlone?: boolean;
  /** The terminal's last transaction at that time, and the last that has reached this till by now. */
  before?: string;
  latest?: string;
}

/**
 * Whether the terminal's last transaction is the lost payment. `likely`: only its time is missing. `none`: it is from
 * before, so nothing was charged. `unsure`: somebody has to look at the terminal's receipts.
 */
export type Finding = 'this' | 'likely' | 'none' | 'unsure';

export type Transaction = Pick<
  TpaTicket,
  'transaction_number' | 'transaction_date' | 'transaction_time' | 'transaction_value'
>;

/** Numbers start anew with each period: only with its time does one name a transaction. */
export const transactionKey = (ticket: Transaction): string =>
  [ticket.transaction_number, ticket.transaction_date, ticket.transaction_time].filter(Boolean).join(' ');

/** Whether two keys name the same transaction: one may leave out its time or period, or write leading zeros. */
function isSameTransaction(one: string, other = ''): boolean {
  if (!one || !other) return false;
  const [few, many] = [one, other]
    .map((key) => key.replace(/(^|\/)0+(?=\d)/g, '$1').split(' '))
    .sort((a, b) => a.length - b.length) as [string[], string[]];
  return few.every((part) =>
    many.some((its) => `/${its}`.endsWith(`/${part}`) || `/${part}`.endsWith(`/${its}`)),
  );
}

/** What the fields of an answer name; absent where the terminal leaves them out. */
export function transactionOf(data: IngenicoReply['data'] = {}): Transaction {
  const [batch, number, amount, date, time] = ['A031', 'A032', 'A061', 'E181', 'E188'].map((field) =>
    String(data[field] ?? ''),
  ) as [string, string, string, string, string];
  return {
    ...(number && { transaction_number: batch ? `${batch}/${number}` : number }),
    ...(date && { transaction_date: `20${pairs(date).join('-')}` }),
    ...(time && { transaction_time: pairs(time).join(':') }),
    ...(amount && { transaction_value: `${Number(amount.slice(0, 6))}.${amount.slice(6)}` }),
  };
}

/** For whoever has to find out what the terminal did; empty where its answer names no amount. */
export function describeTransaction(transaction: Transaction): string {
  const { transaction_value: value, transaction_date: date = '', transaction_time: time = '' } = transaction;
  const when = date && ` em ${date} ${time}`;
  return value ? html`Última transacção no TPA: ${value}${when}.` : '';
}

/** As a number, "080509" has lost its first digit. */
const pairs = (digits: string): string[] => digits.padStart(6, '0').match(/../g)!;

export function findingOf(
  last: Transaction,
  { amount, since, isAlone, before, latest }: LostPayment,
): Finding {
  const key = transactionKey(last);
  if (isSameTransaction(key, before)) return 'none';
  // It belongs to a later sale, and hides what came before it.
  if (isSameTransaction(key, latest)) return 'unsure';
  const { transaction_date: day, transaction_time: time } = last;
  const isSince = day && time ? `${day} ${time}` >= since : undefined;
  const isAmount = Math.abs(Number(last.transaction_value) - amount) < 0.005;
  if (!isAmount) return isSince === false ? 'none' : 'unsure';
  // One from before may have been made at the terminal itself, or be late by its clock, and one at a terminal that
  // several tills share may have paid another's sale: the receipts tell.
  if (!isAlone || isSince === false) return 'unsure';
  if (isSince) return 'this';
  return before && key ? 'likely' : 'unsure';
}
