/*
 * Feeds damaged records to `soundSale` and checks what is left to work with, and whether
 * `hasLostLines` wants lines entered again. The second test takes well-formed records whose line
 * hash or open charge has to be put right.
 */
import { aLine, anOpenCharge, aTableSale } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import { hasLostLines, soundSale } from './sound-sale.rules';

const sale = aTableSale({ details: [aLine()], total_amount: 0.8 });

it.each<[string, unknown, object | null, boolean]>([
  [
    'null lists',
    { ...sale, payments: null, orders_kds: null },
    { payments: [], details: [{ code: 'COFFEE' }] },
    false,
  ],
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
  // With `details: null` there are no lines to count, so the total of 0.8, being above 0, tells
  // that some are lost. A null sale counts as lost at once.
  expect(hasLostLines(stored, read)).toBe(isToBeEnteredAgain);
});

it('reads what another version has written', () => {
  const bill = aLine({
    in_table_consults: true,
    hash: 'hash-t0|COFFEE|0.8|0|0|0|0|0|0|0|false|bar|0||true:161',
  });
  // This charge names another guid than the sale that holds it, so it is dropped; under the sale's
  // own guid it stays.
  const charge = anOpenCharge({ sale_guid: 'the whole table' });
  const read = soundSale({ ...sale, details: [bill], open_charge: charge }, saleSettings)!;
  expect(read.details[0]!.hash).toMatch(/\|true$/);
  expect(read.open_charge).toBeNull();
  const own = { ...charge, sale_guid: sale.guid };
  expect(soundSale({ ...sale, open_charge: own }, saleSettings)!.open_charge).toEqual(own);
});
