/*
 * Checks the rules on plain sales, without a till: what counts as a bill on a telephone, whose it
 * is, and how bills add up.
 */
import { aSale } from '../../../testing/a-sale';
import {
  getDigitalTableConsultInProgress,
  hasDigitalTableConsult,
  withTableConsult,
} from './table-consults.rules';

// Null counts as 0, while '$offline' is no number at all and is told by its first character.
it.each([
  [null, false],
  [12, true],
  ['$offline', true],
])('a bill on a telephone (%s) keeps the sale closed: %s', (digital_table_consult_id, expected) => {
  expect(hasDigitalTableConsult(aSale({ digital_table_consult_id }))).toBe(expected);
});

it("shows a terminal its own customer's bill, not that of another terminal's", () => {
  const billAt = (terminal: number) =>
    aSale({ digital_table_consult_id: 12, digital_table_consult_by_terminal_id: terminal });
  // The other terminal's sale comes first, so a search that ignored the terminal would return the
  // wrong one.
  const [others, own] = [billAt(1), billAt(2)];
  expect(getDigitalTableConsultInProgress([others, own], 2)).toBe(own);
});

it('keeps every bill that a table was shown, for its document to name them all', () => {
  const once = withTableConsult(aSale(), { consult: 5 });
  expect(withTableConsult(once, { consult: 7 }).table_consults).toEqual([5, 7]);
});
