/** Characters that one of its two lines shows. */
const WIDTH = 20;

/** The column where a text begins, counted from 0, or where it stands. */
export type DisplayPosition = number | 'right' | 'center';

/** A line of the display, which knows neither accents nor currency symbols. */
export function getDisplayLine(text: string | null | undefined, position: DisplayPosition = 0): string {
  const shown = (text ?? '')
    .replaceAll('€', 'EUR')
    .replaceAll('$', 'DOL')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]|[^\x20-\uffff]/g, '');
  return (' '.repeat(startOf(shown.length, position)) + shown).slice(0, WIDTH).padEnd(WIDTH);
}

function startOf(length: number, position: DisplayPosition): number {
  if (position === 'right') return Math.max(0, WIDTH - length);
  if (position === 'center') return Math.max(0, Math.trunc((WIDTH - length) / 2));
  return Math.max(0, position);
}
