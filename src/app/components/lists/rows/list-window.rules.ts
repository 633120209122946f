interface RowWindow {
  /** The first row that is drawn, and the one after the last. */
  start: number;
  end: number;
  /** The space that the rows before and after the window take. */
  before: number;
  after: number;
}

/** Which rows of a long list have to be drawn while the operator sees it from `top` to `bottom` (pixels from its beginning). */
export function rowWindow(heights: readonly number[], top: number, bottom: number): RowWindow {
  const total = heights.reduce((sum, height) => sum + height, 0);
  // A search has just made the list shorter, and the browser has not scrolled back yet: show its last rows.
  const first = Math.min(top, total - (bottom - top));
  const last = first + (bottom - top);

  let start = 0;
  let before = 0;
  while (start < heights.length && before + heights[start]! <= first) before += heights[start++]!;
  let end = start;
  let reached = before;
  while (end < heights.length && reached < last) reached += heights[end++]!;
  return { start, end, before, after: total - reached };
}
