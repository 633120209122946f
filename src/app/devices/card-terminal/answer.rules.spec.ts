/*
 * Sends raw answers through `readReply` and then `verdictOf`, as the verdict depends on both: "11"
 * has to become a number before it can count as a refusal.
 */
import { readReply, type Verdict, verdictOf } from './answer.rules';
import type { IngenicoReply } from './ingenico-reply.model';

const data = { A031: 12, A032: 345, E181: '250314', E188: '180509' };

it.each<[Verdict, string, unknown]>([
  ['moved', 'a success', { result: 0, ticket: 'EUR 0,90', data }],
  ['moved', 'a success whose code is a text', { result: '0' }],
  ['moved', 'a receipt without a code', { ticket: 'EUR 0,90' }],
  ['moved', 'a success without a receipt', { result: 0, ticket: null, data: null }],
  ['moved', 'an empty record', {}],
  ['moved', 'nothing', null],
  ['not-moved', 'a refusal whose code is a text', { result: '11' }],
  ['lost', 'a code that is no number', { result: 'OK' }],
  ['lost', 'another operation, at a terminal that was free', { result: 100 }],
])('counts as %s when the terminal answers %s', (verdict, _what, reply) => {
  // Null counts as moved here because `readReply` makes an empty record of it; `verdictOf` alone
  // would call null lost.
  expect(verdictOf(readReply<IngenicoReply>(reply))).toBe(verdict);
});
