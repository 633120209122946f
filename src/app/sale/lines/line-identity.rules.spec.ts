/*
 * Pins the text of lineIdentity from both sides: its exact wording for a nearly empty and a filled
 * line, and changes that must leave it alone.
 */
import type { SaleDetail } from '../../core/records/sale.model';
import { aLine } from '../../../testing/a-sale';
import { lineIdentity } from './line-identity.rules';

const line = aLine({ code: 'abc', line_unit_value: 2.5, order_printer_type: '' });

it('is the text that stored sales and other terminals already hold', () => {
  // Fields without a value keep their place as 0 or false, and the empty printer type reads 0 too;
  // only the messages leave theirs empty.
  expect(lineIdentity(line)).toBe('hash-t0|ABC|2.5|0|0|0|0|0|0|0|false|0|0||false');
  const everything = aLine({
    timestamp: 7,
    code: 'x',
    line_unit_value: 0.1,
    salesman: 2,
    line_discount1: 12.5,
    measure_unit: 3,
    lot_number: 'L1',
    size: 4,
    color: 5,
    serial_number: 'S1,S2',
    order: true,
    order_printer_type: 'bar',
    order_number: '0001',
    order_messages: [
      { id: 8, description: '' },
      { id: 9, option_id: 90, description: '' },
    ],
    in_table_consults: true,
  });
  expect(lineIdentity(everything)).toBe('hash-t7|X|0.1|2|12.5|3|L1|4|5|S1,S2|true|bar|0001|8:0__9:90|true');
});

// Codes are compared in capitals, and a salesman of null reads 0, like none.
it.each<Partial<SaleDetail>>([
  { code: 'ABC' },
  { base_qty: 5 },
  { long_description: 'Outra' },
  { hanger_description: '12' },
  { order_group_id: 3 },
  { salesman: null },
])('stays the same with %o', (change) => {
  expect(lineIdentity({ ...line, ...change })).toBe(lineIdentity(line));
});
