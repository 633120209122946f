import { printable as withoutCommands } from '../../devices/printing/esc-pos.rules';

/** A value as the printer takes it: on one line, each letter one character wide, and never a command. */
export const printable = (value: unknown): string =>
  withoutCommands(String(value ?? '').replace(/[\r\n\t]+/g, ' '));

/** Exactly as wide as its cell. */
export const fitted = (text: string, width: number, align: 'left' | 'right' = 'left'): string =>
  align === 'right' ? text.slice(0, width).padStart(width) : text.slice(0, width).padEnd(width);

/** Breaks a text between words; a word that is longer than the line is cut. */
export function wrapped(text: string, width: number): string[] {
  const lines = [];
  let rest = text.trim();
  while (rest.length > width) {
    const end = rest.lastIndexOf(' ', width);
    const cut = end > 0 ? end : Math.max(1, width);
    lines.push(rest.slice(0, cut).trimEnd());
    rest = rest.slice(cut).trimStart();
  }
  return [...lines, rest];
}

/** A share of the paper's width, which templates count in 79 hundredths. */
export const widthOf = (columns: number, fraction: number): number => Math.floor((columns * fraction) / 0.79);

export interface Cell {
  /** Of the template, in columns. */
  width: number;
  /** What stands there takes so many. */
  needs: number;
  /** It can go on in the next line, so it may get less than that. Half an amount is another amount. */
  canBreak: boolean;
}

/**
 * How wide the cells of a row become on this paper. Templates are made for one width: on a narrower paper, and for an
 * amount that is longer than its place, blanks go first, then cells that can break. Texts side by side keep a blank
 * between them.
 */
export function widthsOn(columns: number, cells: readonly Cell[]): number[] {
  const widths = cells.map(({ width, needs, canBreak }, index) =>
    canBreak ? width : Math.max(width, needs + Math.sign(index)),
  );
  const highest = (rank: (cell: Cell, width: number) => number) => {
    const ranks = cells.map((cell, index) => rank(cell, widths[index]!));
    return ranks.indexOf(Math.max(...ranks));
  };
  for (let over = widths.reduce((sum, width) => sum + width, 0) - columns; over > 0; over--) {
    const loosest = highest(({ needs }, width) => width - needs);
    const breakable = highest(({ canBreak }, width) => (canBreak ? width : 0));
    const hasRoom = widths[loosest]! - cells[loosest]!.needs > 1;
    if (!hasRoom && !cells[breakable]!.canBreak) break;
    widths[hasRoom ? loosest : breakable]! -= 1;
  }
  return widths;
}
