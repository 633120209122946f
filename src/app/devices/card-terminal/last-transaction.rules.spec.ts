/*
 * Checks how `findingOf` judges a terminal's last transaction after a payment's answer was lost.
 * Each row lays what is known of that payment over a fixed amount of 12.50 and a fixed `since`,
 * and names the expected finding. `found` and `undated` build the transaction, with or without its
 * date and time.
 */
import { findingOf, type LostPayment } from './last-transaction.rules';

/**
 * `findingOf` compares this as text with the transaction's date and time joined by a space, so
 * both need the same year-first, zero-padded form.
 */
const since = '2025-03-14 18:05:00';
const found = (value: string, time: string, number = '7/345') => ({
  transaction_number: number,
  transaction_date: '2025-03-14',
  transaction_time: time,
  transaction_value: value,
});
const previous = found('12.50', '18:01:00', '7/344');
/**
 * Has to stay equal to `transactionKey(previous)`: number, date and time joined by spaces. If the
 * two differed, the row with the same amount would end in "unsure" instead of "none".
 */
const before = '7/344 2025-03-14 18:01:00';
/** Look-ups may name a transaction by its number only. */
const undated = (value: string, number?: string) => ({
  ...found(value, '', number),
  transaction_date: '',
});

// `before` is matched first, then `latest`, and only then amount and time count. So "7/000344" and
// a bare "344" still match "7/344" and give "none", though their amount is right and their time is
// missing.
it.each<[string, Partial<LostPayment>, ReturnType<typeof found>, string]>([
  ['the payment itself', { before, isAlone: true }, found('12.50', '18:05:20'), 'this'],
  ["the previous customer's, over the same amount", { before }, previous, 'none'],
  ["another till's from before, over another amount", {}, found('9.00', '18:04:00'), 'none'],
  [
    "perhaps another till's customer's, where they share it",
    { before },
    found('12.50', '18:05:20'),
    'unsure',
  ],
  ["perhaps another till's, when only the amount is right", {}, previous, 'unsure'],
  ['a later one, behind which ours may stand', { before }, found('3.00', '18:07:00'), 'unsure'],
  [
    "a later sale's over the same amount",
    { before, isAlone: true, latest: '7/345 2025-03-14 18:09:00' },
    found('12.50', '18:09:00'),
    'unsure',
  ],
  [
    'perhaps one that was made at the terminal itself just before',
    { before, isAlone: true },
    found('12.50', '18:04:00'),
    'unsure',
  ],
  ["the previous customer's, without its time", { before, isAlone: true }, undated('12.50', '7/344'), 'none'],
  [
    "the previous customer's, with other zeros",
    { before, isAlone: true },
    undated('12.50', '7/000344'),
    'none',
  ],
  ["the previous customer's, without its period", { before, isAlone: true }, undated('12.50', '344'), 'none'],
  ['likely to be the payment, without its time', { before, isAlone: true }, undated('12.50'), 'likely'],
  ['a transaction without its time', {}, undated('12.50'), 'unsure'],
  ['nothing that has a name', { before, isAlone: true }, undated('', ''), 'unsure'],
])('after a lost answer, the last transaction at the terminal is %s', (_, known, last, finding) => {
  expect(findingOf(last, { amount: 12.5, since, ...known })).toBe(finding);
});
