/*
 * Runs `listPage` over a few rows with query texts as a till would send them, and checks the codes
 * on the page together with the count over all pages.
 */
import { listPage } from './lists.ts';

/**
 * Deliberately in no sorted order, so a query without `order_by` shows that the given order is
 * kept.
 */
const rows = [
  { code: '10', name: 'Água com Gás', family: 'Bebidas', family_id: 1, price: 2 },
  { code: '9', name: 'Agua-Pé', family: 'Bebidas', family_id: 1, price: 10 },
  { code: '7', name: 'Éclair', family: 'Bolos', family_id: 2, price: 1.5 },
  { code: '8', name: 'Bolo de Água', family: 'Bolos', family_id: 2, price: 1.5 },
];
const ask = (query: string) => {
  const page = listPage(rows, new URLSearchParams(query), { searched: ['code', 'name'] });
  return [page.results.map((row) => row.code), page.count_total];
};

// Descending order applies to every key: 8 and 7 share the price 1.5, so code 8 comes first. Codes
// compare as numbers, which puts 10 after 9 when ascending.
it.each([
  ['accents and case don’t matter to a search', '&search=AGUA', [['10', '9', '8'], 3]],
  ['every word must be found', '&search=agua bolo', [['8'], 1]],
  ['a filter compares ids', '&family=2', [['7', '8'], 2]],
  ['an empty filter filters nothing', '&family=&limit=1', [['10'], 4]],
  ['the total counts all pages', '&limit=2&offset=2', [['7', '8'], 4]],
  ['several keys in one text', '&order_by=price,code&order_direction=desc', [['9', '10', '8', '7'], 4]],
  ['several keys, repeated', '&order_by=family_id&order_by=name', [['10', '9', '8', '7'], 4]],
])('%s', (_rule, query, expected) => {
  expect(ask(query)).toEqual(expected);
});
