import { aLine, aTableSale } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import { hasLostLines, soundSale } from './sound-sale.rules';

const sale = aTableSale({ details: [aLine()], total_amount: 0.8 });

it.each<[string, unknown, object | null, boolean]>([
  ['null lists', { ...sale, payments: null, orders_kds: null }, { payments: [], details: [aLine()] }, false],
  ['no total', { ...sale, total_amount: null }, { total_amount: 0.8 }, false],
  ['a line that is none', { ...sale, details: [null, aLine()] }, { details: [{ code: 'COFFEE' }] }, true],
  ['no lines', { ...sale, details: null }, { details: [], total_amount: 0.8 }, true],
  ['neither lines nor total', { ...sale, details: null, total_amount: null }, null, true],
  ['no number', { ...sale, number: null }, null, true],
  ['nothing', null, null, true],
])('a stored sale with %s', (_what, stored, expected, isToBeEnteredAgain) => {
  const read = soundSale(stored, saleSettings);
  if (expected) expect(read).toMatchObject(expected);
  else expect(read).toBeNull();
  expect(hasLostLines(stored, read)).toBe(isToBeEnteredAgain);
});
