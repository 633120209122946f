/*
 * Checks the search, the sorting and the letter headers on a few rows, with markup, entities and
 * accents in their texts.
 */
import type { ListItem } from '../rows/list-item';
import { searchOver, sortedBy, withLetterHeaders } from './list-search.rules';

const items: ListItem[] = [
  { type: 'header', title: 'Clientes' },
  { id: 12, title: '<span class="text-primary">12</span>: Ana Conceição', subTitle: 'NIF: 245 118 306' },
  { id: 13, title: 'Silva &amp; Filhos', value: '7,35 €' },
];
const search = searchOver(items);
/**
 * Headers have no id and are left out here, since they come with every search.
 */
const found = (term: string) =>
  search(term)
    .filter((item) => item.id)
    .map((item) => item.id);

it.each([
  ['', [12, 13]],
  ['ana', [12]],
  ['12: Ana', [12]],
  ['conceicao', [12]],
  ['CONCEIÇÃO', [12]],
  ['silva & f', [13]],
  ['7,35', [13]],
  ['245', [12]],
  ['span', []],
  ['text-primary', []],
  ['amp', []],
])('"%s" finds %o', (term, ids) => {
  expect(found(term)).toEqual(ids);
});

it('keeps headers while searching', () => {
  // The header has no text prepared for the search, and the missing text counts as a hit.
  expect(search('nobody')).toEqual([items[0]]);
});

it('orders by character code and starts a section at each new first letter', () => {
  const names = ['Bruno', 'anabela', 'Ana', ''].map((name) => ({ title: name, name }));
  // 'a' comes after 'B' by character code and gets a section of its own; the empty name has no
  // first letter and so no header.
  const shown = withLetterHeaders(sortedBy(names, 'name', 'asc'), 'name');
  expect(shown.map((item) => (item.type ? `[${item.title}]` : item.title))).toEqual([
    '',
    '[A]',
    'Ana',
    '[B]',
    'Bruno',
    '[a]',
    'anabela',
  ]);
});
