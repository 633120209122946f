/*
 * Checks how many products a page of the grid holds, which of them it shows and how many rows are
 * drawn. The size is worked out first and then handed to the paging, as the cases in the middle
 * do. Products are their own indexes, so the expected offsets and contents can be read directly.
 */
import { pageSize, type PagingSettings, productPage, withoutEmptyRows } from './product-page.rules';

const plain: PagingSettings = { scrolls: false, hasArrows: false, autoSize: false };
const withArrows = { ...plain, hasArrows: true };
const list = (count: number) => Array.from({ length: count }, (_, index) => index);
const grid = { rows: 4, cols: 4 };
/**
 * Zero means that the terminal sets no size, and the dimensions passed in apply.
 */
const noSettings = { terminalPosLayoutProductNumRows: 0, terminalPosLayoutProductNumCols: 0 };
const sixBySix = { rows: 6, cols: 6 };
const twoByThree = { terminalPosLayoutProductNumRows: 2, terminalPosLayoutProductNumCols: 3 };

it.each([
  ['gives a row to the search bar', sixBySix, noSettings, true, plain, 30],
  ['keeps its rows where there are few', grid, noSettings, true, plain, 16],
  ['is as large as the terminal says', sixBySix, twoByThree, false, plain, 6],
  ['keeps two places for its arrows', grid, noSettings, false, withArrows, 14],
])('a page %s', (_title, dimensions, settings, usesSearchBar, paging, limit) => {
  // The search bar costs a row of six, 36 - 6 = 30, but a grid of four rows keeps all 16. Two
  // arrows turn 16 into 14.
  expect(pageSize(dimensions, settings, usesSearchBar, paging).limit).toBe(limit);
});

it.each<[string, number, number, PagingSettings, object]>([
  ['all fit', 14, 0, withArrows, { offset: 0, canGoBack: false, canGoOn: false }],
  ['one is left for the next page', 15, 0, withArrows, { offset: 0, canGoOn: true }],
  ['the last page', 15, 14, withArrows, { products: [14], canGoBack: true, canGoOn: false, rows: 4 }],
  ['the page has gone with its products', 15, 28, withArrows, { offset: 14, products: [14] }],
  ['there are none', 0, 0, { ...plain, autoSize: true }, { offset: 0, products: [], rows: 0 }],
  ['a few get larger tiles', 5, 0, { ...plain, autoSize: true }, { rows: 2, cols: 3 }],
  ['the arrows need room beside them', 18, 14, { ...withArrows, autoSize: true }, { rows: 2, cols: 3 }],
])('%s', (_title, count, offset, paging, expected) => {
  const size = pageSize(grid, noSettings, false, paging);
  // Offset 28 lies beyond 15 products and falls back to 14, the start of the last page. With 18
  // products that page holds four; the two arrows make six places, hence 2 by 3.
  expect(productPage(list(count), offset, size, paging)).toMatchObject(expected);
});

it.each([
  ['four of five', 24, 4],
  ['all', 30, 5],
  ['one, whose tiles keep a good size', 3, 4],
  ['more than one page', 31, 5],
])('draws the rows that are filled: %s', (_title, count, rows) => {
  // Three products would fill one row of six, yet four rows stay, so the tiles don't grow too
  // large. 31 exceed the limit of 30 and keep all five.
  expect(withoutEmptyRows({ rows: 5, cols: 6, limit: 30 }, count).rows).toBe(rows);
});
