/*
 * Checks where headings fall among the lines of a sale: each run of lines has its heading on the
 * first one, and lines that were all never ordered get none.
 */
import { aLine } from '../../../testing/a-sale';
import { shownLines } from './shown-lines.rules';

it('puts dishes that the kitchen has not heard of under a heading of their own', () => {
  const drink = { order_group_description: 'Bebidas' };
  const lines = [
    aLine({ hash: '1', ...drink, order: true }),
    aLine({ hash: '2', ...drink, order: true }),
    aLine({ hash: '3', ...drink }),
  ];
  expect(shownLines(lines, true).map(({ group }) => group)).toEqual(['Bebidas', null, 'Por Pedir']);
  expect(shownLines(lines.slice(2), true).map(({ group }) => group)).toEqual([null]);
});
