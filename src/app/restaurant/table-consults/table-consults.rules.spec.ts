import { aSale } from '../../../testing/a-sale';
import { hasDigitalTableConsult } from './table-consults.rules';

it.each([
  [null, false],
  [12, true],
  ['$offline', true],
])('a bill on a telephone (%s) keeps the sale closed: %s', (digital_table_consult_id, expected) => {
  expect(hasDigitalTableConsult(aSale({ digital_table_consult_id }))).toBe(expected);
});
