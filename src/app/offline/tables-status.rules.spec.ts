/*
 * Checks the counts and the snapshot that tablesStatusRecord makes from a mix of sales, of which a
 * single one occupies a table.
 */
import { aLine, aSale } from '../../testing/a-sale';
import { tablesStatusRecord } from './tables-status.rules';

it('counts the tables that hold a sale still to be paid, and tells what stands on them', () => {
  const tables = [4, 5, 6, 30].map((table_number) => ({ id: table_number, table_number }));
  const zones = [
    { id: 1, description: 'Sala', table_number_range_max: 20, tables },
    { id: 2, description: 'Pessoal', is_internal_consumption: true, tables },
  ];
  const at = (table_number: number, change = {}) =>
    aSale({ table_zone: 1, table_number, details: [aLine()], ...change });
  // Only at(4) counts. The others have no lines, are partial, have an id, stand in the internal
  // zone, name a table that zone 1 lacks (7) or exceed its maximum of 20 (30). Zone 1 has 4
  // tables, so 4 - 1 = 3 are free.
  const sales = [
    at(4),
    at(5, { details: [] }),
    at(5, { is_partial: true }),
    at(6, { id: 71 }),
    at(6, { table_zone: 2 }),
    at(7),
    at(30),
  ];
  const facts = { syncKey: 'CAFE-1', locationId: 1, terminalId: 2, userId: 3, moment: '2025-03-14 12:00:00' };
  const { value2: free, value3: occupied, value4, value5 } = tablesStatusRecord(zones, sales, facts);
  expect([free, occupied, value4]).toEqual(['3', '1', '1;2;3']);
  expect(JSON.parse(value5)).toMatchObject([
    { table_number: 4, table_consults: [], details: [{ code: aLine().code }] },
  ]);
});
