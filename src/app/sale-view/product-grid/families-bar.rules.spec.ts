/*
 * Checks how the bars of families and sub-families choose what is open, what is offered and which
 * page is in sight. The helper builds tabs whose texts equal their values, so a case needs nothing
 * but numbers. Positive values are real families; -2 plays the favourites and -1 the entry for all
 * products.
 */
import type { FamilyTab } from '../../sale/library/families.rules';
import { barPage, keysPerPage, offsetOf, openFamily, subFamiliesToChoose } from './families-bar.rules';

const ALL = -1;
const family = (value: number, ...subFamilies: number[]): FamilyTab => ({
  text: `${value}`,
  value,
  sub_families: subFamilies.map((id) => ({ text: `${id}`, value: id })),
  has_subfamilies: subFamilies.length > 0,
});
const tabs = [family(-2, ALL), family(1, 11, 12, ALL), family(2, ALL)];

it.each([
  ['the first family at the start', null, true, -2, ALL],
  ['its first sub-family, not all of them', { family: 1 }, true, 1, 11],
  ['the touched sub-family', { family: 1, subFamily: ALL }, true, 1, ALL],
  ['no sub-family where the library has none', { family: 1 }, false, 1, undefined],
  ['the first family when the open one has gone', { family: 9, subFamily: 11 }, true, -2, ALL],
])('opens %s', (_title, chosen, useSubFamilies, tab, subFamily) => {
  // Family 9 is not among the tabs, so the first one opens; its entries lack 11 as well, which
  // leads to their first, -1.
  const open = openFamily(tabs, chosen, useSubFamilies);
  expect([open.tab.value, open.subFamily?.value]).toEqual([tab, subFamily]);
});

it.each([
  ['several', family(1, 11, ALL), false, 2],
  ['no choice', family(1, ALL), false, 0],
  ['the only one, where all are not offered', family(1, 11), true, 1],
  ['those of the favourites', family(-2, 11, 12), false, 0],
])('%s: shows so many sub-families', (_title, tab, hidesAll, shown) => {
  // "All" counts as an entry where it is offered: 11 with -1 makes two to choose from, -1 alone
  // makes none. Where it is hidden, a single entry is enough.
  expect(subFamiliesToChoose({ tab, subFamily: null }, hidesAll)).toHaveLength(shown);
});

it('squeezes in a single key more, and pages through two', () => {
  // Five entries on four columns widen the page to five; six keep it at four and need a second
  // page.
  const page = (count: number) => barPage(Array.from({ length: count }), 0, keysPerPage(4, count));
  expect(page(5)).toMatchObject({ places: 5, isPaged: false, canGoOn: false });
  expect(page(6)).toMatchObject({ places: 4, isPaged: true, canGoOn: true });
});

it.each([
  ['the page in sight, as long as the open key is on it', 6, 4, 4],
  ['the first one, when its first key has been opened again', 1, 4, 0],
  ['the one of a key that was opened elsewhere', 7, 0, 4],
  ['the first one, when the open key has gone', 99, 4, 0],
])('a bar shows %s', (_title, open, inSight, offset) => {
  const entries = [1, 2, 3, 4, 5, 6, 7].map((value) => family(value));
  // With four keys a page, 7 has index 6 and its page begins at 6 - 6 % 4 = 4. A missing key
  // counts as index 0.
  expect(offsetOf(open, entries, 4, inSight)).toBe(offset);
});
