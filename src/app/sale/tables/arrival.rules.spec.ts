/*
 * Checks which fields guests bring along when all of them move to a free table, and which stay
 * with that table.
 */
import { aPayment, aTableSale } from '../../../testing/a-sale';
import { awaitingLines } from './arrival.rules';

const free = aTableSale({ guid: 'free', price_line: 1, party_id: 1 });

it.each([
  ['keep their own price line in the same zone', {}, { price_line: 3, party_id: 9 }],
  ['get the prices of another zone', { table_zone: 2 }, { price_line: 1, party_id: 9 }],
])('guests who all move to a free table %s', (_what, change, expected) => {
  const origin = aTableSale({ guid: 'origin', price_line: 3, party_id: 9, ...change });
  expect(awaitingLines(free, origin, [], true)).toMatchObject({ guid: 'free', ...expected });
});

// The origin is spread over the free sale, but `payments` is then restored from the free one,
// whose list is empty.
it('no payment comes along that was begun at the other table', () => {
  const origin = aTableSale({ guid: 'origin', payments: [aPayment()] });
  expect(awaitingLines(free, origin, [], true).payments).toEqual([]);
});
