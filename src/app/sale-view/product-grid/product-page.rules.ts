import type { Settings } from '../../core/session/settings';
import { touchAutoDimensions } from '../../sale/library/touch-dimensions.rules';

/** How the terminal pages through its products. */
export interface PagingSettings {
  /** One long list instead of pages. */
  scrolls: boolean;
  /** The arrows take the last two places of each page, instead of standing in a bar below. */
  hasArrows: boolean;
  /** A page that is not full gets larger tiles. */
  autoSize: boolean;
}

export interface PageSize {
  rows: number;
  cols: number;
  /** How many products a page holds. */
  limit: number;
}

export function pageSize(
  grid: { rows: number; cols: number },
  {
    terminalPosLayoutProductNumRows: ownRows,
    terminalPosLayoutProductNumCols: ownCols,
  }: Pick<Settings, 'terminalPosLayoutProductNumRows' | 'terminalPosLayoutProductNumCols'>,
  usesSearchBar: boolean,
  { scrolls, hasArrows }: PagingSettings,
): PageSize {
  const besideSearchBar = usesSearchBar && grid.rows >= 5 ? grid.rows - 1 : grid.rows;
  const rows = ownRows > 0 ? ownRows : besideSearchBar;
  const cols = ownCols > 0 ? ownCols : scrolls && grid.cols === 5 ? 6 : grid.cols;
  return { rows, cols, limit: Math.max(1, rows * cols - (hasArrows ? 2 : 0)) };
}

/** Below that, tiles would be larger than anybody needs. */
const FEWEST_ROWS = 4;

/** The rows that a list of one page leaves empty go to its tiles. */
export function withoutEmptyRows(size: PageSize, count: number): PageSize {
  const filled = Math.max(FEWEST_ROWS, Math.ceil(count / size.cols));
  return { ...size, rows: Math.min(size.rows, filled) };
}

interface ProductPage<T> {
  products: readonly T[];
  rows: number;
  cols: number;
  /** Where in the list the page begins. */
  offset: number;
  canGoBack: boolean;
  canGoOn: boolean;
}

export function productPage<T>(
  list: readonly T[],
  wanted: number,
  { rows, cols, limit }: PageSize,
  { scrolls, hasArrows, autoSize }: PagingSettings,
): ProductPage<T> {
  if (scrolls) return { products: list, rows, cols, offset: 0, canGoBack: false, canGoOn: false };
  // The list may have become shorter since the page was turned.
  const offset = wanted < list.length ? wanted : Math.max(0, Math.ceil(list.length / limit) - 1) * limit;
  const products = list.slice(offset, offset + limit);
  const canGoBack = offset > 0;
  const canGoOn = offset + limit < list.length;
  const arrows = hasArrows && canGoBack ? 2 : 0;
  const larger = autoSize && products.length < limit ? touchAutoDimensions(products.length + arrows) : null;
  return { products, rows, cols, ...larger, offset, canGoBack, canGoOn };
}
