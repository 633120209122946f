/*
 * Checks where `withGroupHeaders` puts header rows among rows that are already in order: by day,
 * by family and by first letter. The date functions are passed in with a fixed today, so the
 * results don't depend on the clock. `headers` cuts a result down to the title and subtitle of its
 * header rows.
 */
import { GroupDates, withGroupHeaders } from './list-groups.rules';
import type { ListRow } from './list-item';

const today = Date.parse('2026-07-24');
const dates: GroupDates = {
  // Both sides are midnight in UTC, so the division gives whole days: 2026-07-27 gives 3 and
  // 2026-07-21 gives -3.
  daysFromToday: (date) => (Date.parse(date.slice(0, 10)) - today) / 86_400_000,
  longDate: (date) => `dia ${date.slice(0, 10)}`,
};
const byDate = { groupBy: true, orderBy: [{ model: 'document_date,document_time' }], byLetter: false };
const sale = (document_date: string): ListRow => ({ id: 1, title: 'Venda', document_date });
const headers = (rows: readonly ListRow[]) =>
  rows.filter((row) => row.type === 'header').map((row) => [row.title, row.subTitle]);

it('names near days, with the date beside them', () => {
  // Six rows but five headers, as the two rows of the 24th share one.
  const rows = ['2026-07-27', '2026-07-25', '2026-07-24', '2026-07-24', '2026-07-23', '2026-07-21'].map(sale);
  expect(headers(withGroupHeaders(rows, byDate, dates))).toEqual([
    ['Em 3 Dias', 'dia 2026-07-27'],
    ['Amanhã', 'dia 2026-07-25'],
    ['Hoje', 'dia 2026-07-24'],
    ['Ontem', 'dia 2026-07-23'],
    ['Há 3 Dias', 'dia 2026-07-21'],
  ]);
});

it('goes on with a group over the edge of a page', () => {
  const firstPage = [sale('2026-07-24'), sale('2026-07-23')];
  // The 23rd ends the first page and begins the second; joined in one array, both rows must stand
  // under a single 'Ontem'.
  const secondPage = [sale('2026-07-23'), sale('2026-07-22')];
  expect(
    headers(withGroupHeaders([...firstPage, ...secondPage], byDate, dates)).map(([title]) => title),
  ).toEqual(['Hoje', 'Ontem', 'Há 2 Dias']);
});

it('leaves rows without a group under the one before', () => {
  // The row without a date neither gets a header nor ends the group, so the third row doesn't open
  // 'Hoje' again.
  const rows = withGroupHeaders([sale('2026-07-24'), sale(''), sale('2026-07-24')], byDate, dates);
  expect(rows.map((row) => row.type ?? 'row')).toEqual(['header', 'row', 'row', 'row']);
});

it('takes the date in the company zone when the row has it', () => {
  // The two fields disagree on the day, which shows that the one with the zone wins: 23:30 on the
  // 23rd is 'Ontem'.
  const late = { ...sale('2026-07-24'), document_date_tz: '2026-07-23T23:30:00' };
  expect(headers(withGroupHeaders([late], byDate, dates))).toEqual([['Ontem', 'dia 2026-07-23']]);
});

describe('a product list that groups by family', () => {
  const products: ListRow[] = [
    { title: 'Café', code: '1', family_id: 7, family: 'Bebidas' },
    { title: 'Chá', code: '2', family_id: 7, family: 'Bebidas' },
    { title: 'Bola', code: '3', family_id: 8, family: 'Bolos <caseiros>' },
  ];
  const byFamily = { groupBy: 'family_id', orderBy: ['family_id'], byLetter: false };

  it('shows the name of each family once, as text', () => {
    // Header titles are drawn as markup, so the angle brackets of a family name have to come out
    // escaped.
    expect(headers(withGroupHeaders(products, byFamily, dates)).map(([title]) => title)).toEqual([
      'Bebidas',
      'Bolos &lt;caseiros&gt;',
    ]);
  });
  it('has no groups while ordered by something else', () => {
    expect(withGroupHeaders(products, { ...byFamily, orderBy: ['code'] }, dates)).toEqual(products);
  });
});

it('puts names with an accent under the plain letter', () => {
  // 'ana' also shows that small and capital letters share a header.
  const names = ['Adriana', 'Álvaro', 'ana', 'Érica'].map((name): ListRow => ({ title: name, name }));
  const byLetter = { groupBy: true, orderBy: ['name'], byLetter: true };
  expect(headers(withGroupHeaders(names, byLetter, dates)).map(([title]) => title)).toEqual(['A', 'E']);
});
