/*
 * Checks the query text that `addQuery` appends: null, undefined and the text 'null' vanish, while
 * 0, false and an empty text stay, and a comma inside a list entry is encoded.
 */
import { addQuery } from './query.rules';

it.each([
  ['https://c/v2/customers', {}, 'https://c/v2/customers/?'],
  ['https://c/v2/customers/?', { limit: 15 }, 'https://c/v2/customers/?&limit=15'],
  [
    'https://c/a',
    { a: null, b: 'null', c: undefined, d: 0, e: false, f: '' },
    'https://c/a/?&d=0&e=false&f=',
  ],
  ['https://c/a', { search: 'Chá & Café #1' }, 'https://c/a/?&search=Ch%C3%A1%20%26%20Caf%C3%A9%20%231'],
  ['https://c/a', { order_by: ['name', 'id,code'] }, 'https://c/a/?&order_by=name&order_by=id%2Ccode'],
])('%s with %o', (url, values, expected) => {
  expect(addQuery(url, values)).toBe(expected);
});
