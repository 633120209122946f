/*
 * Checks where withGroupHeaders puts headers among rows that are already in order: by day, by the
 * name that belongs to an id, and by first letter. The date functions are handed in with a fixed
 * today, so the results don't depend on the clock. Most tests compare only the headers' titles and
 * subtitles.
 */
import { GroupDates, withGroupHeaders } from './list-groups.rules';
import type { ListItem } from './list-item';

const today = Date.parse('2026-07-24');
const dates: GroupDates = {
  // Date-only strings are parsed as midnight UTC, so the division gives whole days: 2026-07-21
  // gives -3. The slice drops a time, which would make the result a fraction.
  daysFromToday: (date) => (Date.parse(date.slice(0, 10)) - today) / 86_400_000,
  longDate: (date) => `dia ${date.slice(0, 10)}`,
};
/**
 * Only the key before the comma, document_date, forms the groups.
 */
const byDate = { groupBy: true, orderBy: [{ model: 'document_date,document_time' }], groupByLetter: false };
const rows = (records: object[]) => records.map((record) => ({ record, item: { title: 'Registo' } }));
const sale = (document_date: string) => ({ document_date });
const headers = (rows: readonly ListItem[]) =>
  rows.filter((row) => row.type === 'header').map((row) => [row.title, row.subTitle]);

it('names near days, with the date beside them', () => {
  // Six rows but five headers, as the two of 2026-07-24 share one.
  const days = ['2026-07-27', '2026-07-25', '2026-07-24', '2026-07-24', '2026-07-23', '2026-07-21'];
  expect(headers(withGroupHeaders(rows(days.map(sale)), byDate, dates))).toEqual([
    ['Em 3 Dias', 'dia 2026-07-27'],
    ['Amanhã', 'dia 2026-07-25'],
    ['Hoje', 'dia 2026-07-24'],
    ['Ontem', 'dia 2026-07-23'],
    ['Há 3 Dias', 'dia 2026-07-21'],
  ]);
});

it('goes on with a group over the edge of a page', () => {
  const firstPage = [sale('2026-07-24'), sale('2026-07-23')];
  // 2026-07-23 ends one page and begins the next; grouped in one call, it gets a single header.
  const secondPage = [sale('2026-07-23'), sale('2026-07-22')];
  expect(
    headers(withGroupHeaders(rows([...firstPage, ...secondPage]), byDate, dates)).map(([title]) => title),
  ).toEqual(['Hoje', 'Ontem', 'Há 2 Dias']);
});

it('leaves rows without a group under the one before', () => {
  // The empty date doesn't reset the remembered group, so the third row gets no second header.
  const days = ['2026-07-24', '', '2026-07-24'];
  expect(withGroupHeaders(rows(days.map(sale)), byDate, dates).map((row) => row.type ?? 'row')).toEqual([
    'header',
    'row',
    'row',
    'row',
  ]);
});

it('takes the date in the company zone when the row has it', () => {
  // By document_date alone this row would stand under "Hoje".
  const late = { ...sale('2026-07-24'), document_date_tz: '2026-07-23T23:30:00' };
  expect(headers(withGroupHeaders(rows([late]), byDate, dates))).toEqual([['Ontem', 'dia 2026-07-23']]);
});

describe('a product list that groups by family', () => {
  // The title comes from family, the key without its "_id" ending.
  const products = rows([
    { family_id: 7, family: 'Bebidas' },
    { family_id: 7, family: 'Bebidas' },
    { family_id: 8, family: 'Bolos <caseiros>' },
  ]);
  const byFamily = { groupBy: 'family_id', orderBy: ['family_id'], groupByLetter: false };

  it('shows the name of each family once, as text', () => {
    expect(headers(withGroupHeaders(products, byFamily, dates)).map(([title]) => title)).toEqual([
      'Bebidas',
      'Bolos &lt;caseiros&gt;',
    ]);
  });
  it('has no groups while ordered by something else', () => {
    expect(withGroupHeaders(products, { ...byFamily, orderBy: ['code'] }, dates)).toHaveLength(3);
  });
});

it('puts names with an accent under the plain letter', () => {
  // Each letter is compared only with the one before, so this relies on the accented names
  // standing among the plain ones.
  const names = rows(['Adriana', 'Álvaro', 'ana', 'Érica'].map((name) => ({ name })));
  const byLetter = { groupBy: true, orderBy: ['name'], groupByLetter: true };
  expect(headers(withGroupHeaders(names, byLetter, dates)).map(([title]) => title)).toEqual(['A', 'E']);
});
