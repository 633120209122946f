import type { ActionButton } from './action-button';

interface GridShape {
  rows: number;
  cols: number;
  /** Rows up to this index are drawn even when they are empty. */
  minRows: number;
}

/** Fills the cells row by row. A row that has begun is completed, so that its keys keep their width. */
export function gridRows<Id extends string | number>(
  actions: readonly ActionButton<Id>[],
  { rows, cols, minRows }: GridShape,
): ActionButton<Id>[][] {
  const drawn: ActionButton<Id>[][] = [];
  for (let index = 0; index < rows; index++) {
    const row = actions.slice(index * cols, (index + 1) * cols);
    if (!row.length && index > minRows) continue;
    const filler = { size: row[0]?.size };
    drawn.push(row.length ? [...row, ...Array<ActionButton<Id>>(cols - row.length).fill(filler)] : []);
  }
  return drawn;
}

export function isDrawn({ id, type }: ActionButton): boolean {
  return Boolean(id) && id !== '$empty' && (!type || type === 'button');
}

/** The `flex` of a key's place in its row. */
export function placeOf(size: ActionButton['size'], sharesRow: boolean, isWeb: boolean): string {
  if (size === 'small') return `${isWeb ? 0.15 : 0.2} 1 48px`;
  const twelfths = Number(size);
  // A hair less than its share: widths are rounded, and the last key must not wrap.
  if (twelfths > 0) return `0 0 calc((100% + var(--tk-gap)) * ${twelfths / 12} - var(--tk-gap) - 0.05px)`;
  return size || sharesRow ? '1 1 0' : '1 1 100%';
}
