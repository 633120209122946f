import qrcode from 'qrcode-generator';
import type { PrintItem } from '../../src/app/core/records/print-reply.model.ts';

export interface Span {
  text: string;
  bold: boolean;
  wide: boolean;
  tall: boolean;
}

/** What comes out of a printer: lines of text, drawn codes and the cut of the paper. */
export type PaperLine =
  | { is: 'text'; align: Alignment; spans: Span[] }
  /** `dots` are the rows of the picture, "#" where they are dark. */
  | { is: 'code'; text: string; dots: string[] }
  | { is: 'image'; text: string }
  | { is: 'cut' };

type Alignment = 'left' | 'center' | 'right';
const ALIGNMENTS: readonly Alignment[] = ['left', 'center', 'right'];
/** Of normal letters, on a roll of 80 mm. */
export const COLUMNS = 48;
/** The agent draws a QR code into this file, which the next command prints. */
const DRAWN_CODE = 'qr_output.png';

interface Cell {
  width?: number;
  text?: string;
  align?: string;
  bold?: boolean;
}

/** Of the command that begins the text: longer than that while the rest is still to come. */
function commandLength(text: string): number {
  const start = text.slice(0, 2);
  if (!/^[\x1b\x1d]/.test(start)) return 1;
  if (start === '\x1b@') return 2;
  if (start === '\x1b?') return 4;
  if (start !== '\x1d(') return 3;
  return text.length < 5 ? 5 : 5 + text.charCodeAt(3) + 256 * text.charCodeAt(4);
}

/** Prints as the peripherals do: command records in their order, and the printer's own commands within texts. */
class PrintHead {
  readonly paper: PaperLine[] = [];
  private spans: Span[] = [];
  private align: Alignment = 'left';
  private bold = false;
  private wide = false;
  private tall = false;
  private code = '';
  /** A command of which only the beginning has arrived. */
  private rest = '';

  constructor(private readonly columns: number) {}

  carryOut(item: PrintItem): void {
    const { command, args = '' } = typeof item === 'string' ? { command: 'print', args: item } : item;
    const text = typeof args === 'string' ? args : '';
    switch (command) {
      case 'print':
        return this.print(text);
      case 'println':
        return this.print(`${text}\n`);
      case 'alignLeft':
      case 'alignCenter':
      case 'alignRight':
        return this.alignTo(command.slice(5).toLowerCase() as Alignment);
      case 'tableCustom':
        return this.printCells(args as Cell[]);
      case 'printQR':
        this.code = text;
        return;
      case 'printImage':
        return this.add(text === DRAWN_CODE ? drawn(this.code) : { is: 'image', text });
      case 'cut':
        return this.add({ is: 'cut' });
      default:
        return this.print(`[${command}]\n`);
    }
  }

  end(): readonly PaperLine[] {
    if (this.spans.length) this.feed();
    return this.paper;
  }

  private print(text: string): void {
    this.rest += text;
    while (this.rest) {
      const printed = /^[^\x00-\x1f]*/.exec(this.rest)![0];
      const length = printed.length || commandLength(this.rest);
      if (length > this.rest.length) return;
      const next = this.rest.slice(0, length);
      this.rest = this.rest.slice(length);
      if (printed) this.spans.push({ text: next, bold: this.bold, wide: this.wide, tall: this.tall });
      else this.command(next);
    }
  }

  private command(command: string): void {
    const value = command.charCodeAt(2);
    switch (command.slice(0, 2)) {
      case '\n':
        return this.feed();
      case '\x1dV':
        return this.add({ is: 'cut' });
      case '\x1d(':
        return this.codeCommand(command.slice(5));
      case '\x1b@':
        this.bold = this.wide = this.tall = false;
        return this.alignTo('left');
      case '\x1b!':
        this.tall = (value & 0x10) !== 0;
        this.wide = (value & 0x20) !== 0;
        return;
      case '\x1bE':
        this.bold = value === 1;
        return;
      case '\x1ba':
        return this.alignTo(ALIGNMENTS[value] ?? 'left');
    }
  }

  /** Two-dimensional codes: first their settings and content come, then the order to print. */
  private codeCommand(parameters: string): void {
    if (parameters[1] === 'P') this.code = parameters.slice(3).trimEnd();
    if (parameters[1] === 'Q') this.add(drawn(this.code));
  }

  /** In the middle of a line a printer ignores it. */
  private alignTo(align: Alignment): void {
    if (!this.spans.length) this.align = align;
  }

  private printCells(cells: Cell[]): void {
    for (const { width = 1, text = '', align = 'LEFT', bold = false } of cells) {
      const columns = Math.round(width * this.columns);
      const cut = text.slice(0, columns);
      const start =
        align === 'RIGHT' ? columns - cut.length : align === 'CENTER' ? (columns - cut.length) >> 1 : 0;
      this.spans.push({ text: (' '.repeat(start) + cut).padEnd(columns), bold, wide: false, tall: false });
    }
    this.feed();
  }

  private add(line: PaperLine): void {
    if (this.spans.length) this.feed();
    this.paper.push(line);
  }

  private feed(): void {
    this.paper.push({ is: 'text', align: this.align, spans: this.spans });
    this.spans = [];
  }
}

function drawn(text: string): PaperLine {
  const picture = qrcode(0, 'L');
  picture.addData(text);
  picture.make();
  const places = Array.from({ length: picture.getModuleCount() }, (_, index) => index);
  const dots = places.map((row) =>
    places.map((column) => (picture.isDark(row, column) ? '#' : ' ')).join(''),
  );
  return { is: 'code', text, dots };
}

export function printed(items: readonly PrintItem[], columns = COLUMNS): readonly PaperLine[] {
  const head = new PrintHead(columns);
  for (const item of items) head.carryOut(item);
  return head.end();
}

/** The lines that don't fit on the paper: a printer would break them wherever it is full. Blanks count as well. */
export const tooWide = (paper: readonly PaperLine[], columns = COLUMNS): string[] =>
  paper.flatMap((line) => {
    if (line.is !== 'text') return [];
    const width = line.spans.reduce((sum, { text, wide }) => sum + text.length * (wide ? 2 : 1), 0);
    return width > columns ? [`${width} > ${columns}: ${line.spans.map(({ text }) => text).join('')}`] : [];
  });

/** The paper as somebody reads it aloud: without blank lines, and without the blanks that only place the text. */
export function paperText(paper: readonly PaperLine[]): string {
  const lines = paper.map((line) => {
    if (line.is === 'cut') return '✂';
    if (line.is !== 'text') return `[${line.text}]`;
    return line.spans
      .map(({ text }) => text)
      .join('')
      .trim()
      .replace(/ {2,}/g, '  ');
  });
  return lines.filter(Boolean).join('\n');
}
