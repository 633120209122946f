/*
 * Checks how picker entries become list rows: their identity, the marked choice, the value shown
 * and the group headers. The date labels are fixed functions, so results don't depend on today.
 */
import { pickerRows } from './item-list.rules';
import type { SelectItem } from './select-option';

const dates = {
  dayLabel: (date: string) => (date === '2026-07-24' ? 'Hoje' : 'Ontem'),
  shortDate: (date: string) => date,
};
const rows = (items: readonly SelectItem[], current: string | number | null = null, dialog = {}) =>
  pickerRows(items, current, dialog, dates);

it('opens the same constant choices a second time with all their identities', () => {
  // Frozen entries make a write to them throw, so the rows must be new objects. Here the value
  // serves as id and is therefore blanked.
  const choices = Object.freeze([
    Object.freeze({ value: 'a', text: 'A' }),
    Object.freeze({ value: 'b', text: 'B' }),
  ]);
  rows(choices);
  expect(rows(choices, 'b').map(({ id, active, value }) => [id, active, value])).toEqual([
    ['a', false, ''],
    ['b', true, ''],
  ]);
});

it('shows the value of an entry that has an identity of its own', () => {
  expect(rows([{ id: 7, value: '12,00 €', text: 'Mesa 7' }])[0]).toMatchObject({ id: 7, value: '12,00 €' });
});

// A header appears when the group differs from the last one named, so 'Hoje' comes twice. Entry 4
// has no day: it gets no header and doesn't reset the group.
it('starts a group with each new day, also when the days come in no order', () => {
  const days = ['2026-07-24', '2026-07-24', '2026-07-23', '', '2026-07-24'].map((day, at) => ({
    id: at + 1,
    text: `Venda ${at}`,
    day,
  }));
  expect(
    rows(days, null, { groupBy: 'day', groupByType: 'date' }).map((row) =>
      row.type ? `[${row.title}]` : row.id,
    ),
  ).toEqual(['[Hoje]', 1, 2, '[Ontem]', 3, 4, '[Hoje]', 5]);
});
