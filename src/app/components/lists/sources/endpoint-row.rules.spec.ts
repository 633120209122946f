/*
 * Checks how a page is read, and when a reply counts as broken.
 */
import { readPage } from './endpoint-row.rules';

it.each([
  [
    { results: [{ id: 1 }], count_total: 40 },
    { rows: [{ id: 1 }], total: 40 },
  ],
  [{ results: [{ id: 1 }] }, { rows: [{ id: 1 }], total: 1 }],
  [{ count_total: 0 }, { rows: [], total: 0 }],
])('reads %j', (reply, page) => {
  expect(readPage(reply)).toEqual(page);
});

// None of these has a list of rows or a total of exactly 0, so each must throw.
it.each([null, {}, [], { detail: 'Em manutenção' }, { results: null, count_total: 3 }])(
  'takes %j for no answer, not for an empty list',
  (reply) => {
    expect(() => readPage(reply)).toThrowError();
  },
);
