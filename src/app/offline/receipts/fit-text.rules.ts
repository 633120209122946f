import { withoutControls } from '../../devices/printing/esc-pos.rules';

/** A value as the printer takes it: on one line, each letter one character wide, and never a command. */
export const printable = (value: unknown): string =>
  withoutControls(
    String(value ?? '')
      .normalize('NFC')
      .replace(/[\r\n\t]+/g, ' '),
  );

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
