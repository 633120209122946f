import { printerSigns } from './printer-signs.rules';

/** The commands of receipt printers that the till uses. Each character stands for one byte. */
export const ESC_POS = {
  EOL: '\x0a',
  CHARSET_PC858_EURO: '\x1b\x74\x13',
  HARDWARE: {
    HW_INIT: '\x1b\x40',
    HW_SELECT: '\x1b\x3d\x01',
    HW_RESET: '\x1b\x3f\x0a\x00',
  },
  PAPER: {
    PAPER_FULL_CUT: '\x1d\x56\x00',
    PAPER_PART_CUT: '\x1d\x56\x01',
    PAPER_CUT_A: '\x1d\x56\x41',
    PAPER_CUT_B: '\x1d\x56\x42',
  },
  TEXT_FORMAT: {
    TXT_NORMAL: '\x1b\x21\x00',
    TXT_2HEIGHT: '\x1b\x21\x10',
    TXT_2WIDTH: '\x1b\x21\x20',
    TXT_4SQUARE: '\x1b\x21\x30',
    TXT_BOLD_OFF: '\x1b\x45\x00',
    TXT_BOLD_ON: '\x1b\x45\x01',
    TXT_FONT_A: '\x1b\x4d\x00',
    TXT_FONT_B: '\x1b\x4d\x01',
    TXT_FONT_C: '\x1b\x4d\x02',
    TXT_ALIGN_LT: '\x1b\x61\x00',
    TXT_ALIGN_CT: '\x1b\x61\x01',
    TXT_ALIGN_RT: '\x1b\x61\x02',
  },
} as const;

const { EOL } = ESC_POS;
const { HW_INIT } = ESC_POS.HARDWARE;
const { PAPER_PART_CUT } = ESC_POS.PAPER;
const {
  TXT_NORMAL,
  TXT_2HEIGHT,
  TXT_2WIDTH,
  TXT_4SQUARE,
  TXT_BOLD_OFF,
  TXT_BOLD_ON,
  TXT_ALIGN_LT,
  TXT_ALIGN_CT,
} = ESC_POS.TEXT_FORMAT;

export interface LineOptions {
  /** Characters of normal size that fit on the paper; 48 when it is not known. */
  columns?: number;
  /** Letters take two columns each; `quad` makes them twice as high too. */
  size?: 'double' | 'quad';
  bold?: boolean;
}

/** A name or note may hold any character: one that is a command to the printer would garble the ticket. */
export const printable = (text: string): string => printerSigns(text).replace(/[^\n\x20-\uffff]|\x7f/g, '');

interface Line {
  columns: number;
  /** Columns that one letter takes. */
  letter: number;
  size: string;
  style: string;
}

const lineOf = ({ columns, size, bold }: LineOptions): Line => ({
  columns: columns || 48,
  letter: size ? 2 : 1,
  size: size === 'quad' ? TXT_4SQUARE : size === 'double' ? TXT_2HEIGHT + TXT_2WIDTH : TXT_NORMAL,
  style: bold ? TXT_BOLD_ON : TXT_BOLD_OFF,
});

/** Blanks up to the edge of the paper, which makes the line independent of the printer's alignment. */
const gap = ({ columns, letter }: Line, ...texts: string[]): string =>
  ' '.repeat(Math.max(0, Math.ceil((columns - letter * texts.join('').length) / letter)));

const margin = ({ columns, letter }: Line, text: string): string =>
  ' '.repeat(Math.max(0, Math.floor((columns - letter * text.length) / (2 * letter))));

/** Breaks a text that is longer than its line. */
export function escPosAddEOF(text: string, options: LineOptions = {}, isCentred = false): string {
  const { columns, letter } = lineOf(options);
  const width = Math.max(1, Math.floor(columns / letter));
  const pieces = [];
  for (let start = 0; start === 0 || start < text.length; start += width)
    pieces.push((isCentred ? TXT_ALIGN_CT : '') + text.slice(start, start + width));
  return pieces.join(EOL);
}

const COMMANDS = [ESC_POS.HARDWARE, ESC_POS.PAPER, ESC_POS.TEXT_FORMAT].flatMap((group) =>
  Object.values<string>(group),
);

/** A text as somebody reads it. */
export const clearEscPosCommands = (text: string): string =>
  COMMANDS.reduce((cleared, command) => cleared.replaceAll(command, ''), text);

export const escPosPrintInit = (): string => HW_INIT;

export const escPosPrintEnd = ({ noCut = false } = {}): string =>
  EOL.repeat(7) + (noCut ? '' : PAPER_PART_CUT);

export const escPosPrintEmptyLine = (columns: number): string => escPosPrintLine(columns, ' ');

export const escPosPrintLine = (columns: number, character = '-'): string =>
  TXT_NORMAL + TXT_BOLD_OFF + character.repeat(columns) + EOL;

export function escPosPrintLeft(data: string, options: LineOptions = {}): string {
  const [text, line] = [printable(data), lineOf(options)];
  return line.size + line.style + escPosAddEOF(text, options) + gap(line, text) + EOL;
}

export function escPosPrintRight(data: string, options: LineOptions = {}): string {
  const [text, line] = [printable(data), lineOf(options)];
  return line.size + line.style + gap(line, text) + escPosAddEOF(text, options) + EOL;
}

export function escPosPrintCenter(data: string, options: LineOptions = {}): string {
  const [text, line] = [printable(data), lineOf(options)];
  const blanks = margin(line, text);
  return line.size + line.style + blanks + escPosAddEOF(text, options, true) + blanks + EOL;
}

export function escPosPrintLeftRight(leftData: string, rightData: string, options: LineOptions = {}): string {
  const [left, right, line] = [printable(leftData), printable(rightData), lineOf(options)];
  return line.size + line.style + left + gap(line, left, right) + right + EOL;
}

/** Pieces of a line that the caller puts together: neither bold nor ended. `isBig` counts big letters as columns. */
export function escPosPrintLeftRaw(data: string, columns = 48, isBig = false): string {
  const [text, options] = [printable(data), rawOptions(columns, isBig)];
  return lineOf(options).size + escPosAddEOF(text, options) + gap(lineOf(options), text);
}

export function escPosPrintRightRaw(data: string, columns = 48, isBig = false): string {
  const [text, options] = [printable(data), rawOptions(columns, isBig)];
  return lineOf(options).size + gap(lineOf(options), text) + escPosAddEOF(text, options);
}

/** Unlike its two sisters it leaves the columns as they are, so that a big piece holds half as many letters. */
export function escPosPrintCenterRaw(data: string, columns = 48, isBig = false): string {
  const text = printable(data);
  const options: LineOptions = { columns, ...(isBig && { size: 'double' }) };
  const blanks = margin(lineOf(options), text);
  return lineOf(options).size + blanks + escPosAddEOF(text, options, true) + blanks;
}

const rawOptions = (columns: number, isBig: boolean): LineOptions =>
  isBig ? { columns: columns * 2, size: 'double' } : { columns };

/** Symbol type 49 (QR code) of the command for two-dimensional codes; `length` counts what follows it. */
const qrCommand = (length: number, parameters: string): string =>
  `\x1d\x28\x6b${String.fromCharCode(length % 256, Math.floor(length / 256))}\x31${parameters}`;

export function escPosPrintQrCode(
  data: string,
  { isSibsTablet = false, hasMobilePrinter = false } = {},
): string {
  // The payment network's tablet makes its own QR code of this line.
  if (isSibsTablet) return `${TXT_ALIGN_CT}$$QRCODE: ${data}${EOL}${TXT_ALIGN_LT}`;

  // Some printers stumble over a length byte above 127.
  const content = data.length >= 125 && data.length <= 252 ? data.padEnd(253) : data;
  return [
    TXT_ALIGN_CT,
    qrCommand(4, '\x41\x32\x00'),
    qrCommand(3, `\x43${hasMobilePrinter ? '\x06' : '\x05'}`),
    qrCommand(3, '\x45\x30'),
    qrCommand(content.length + 3, `\x50\x30${content}`),
    qrCommand(3, '\x51\x30'),
    TXT_ALIGN_LT,
  ].join('');
}

/** Receipt printers lack most currency symbols. */
export function clearSpecialChars(text: string, currencySymbol: string): string {
  if (!currencySymbol) return text;
  return [` ${currencySymbol} `, `${currencySymbol} `, ` ${currencySymbol}`, currencySymbol].reduce(
    (cleaned, symbol) => cleaned.replaceAll(symbol, ''),
    text,
  );
}

const NAMED_COMMANDS = {
  TXT_NORMAL,
  TXT_2HEIGHT,
  TXT_ALIGN_RT: ESC_POS.TEXT_FORMAT.TXT_ALIGN_RT,
  TXT_ALIGN_LT,
  TXT_ALIGN_CT,
  PAPER_PART_CUT,
  TXT_BOLD_OFF,
  TXT_BOLD_ON,
  TXT_FONT_A: ESC_POS.TEXT_FORMAT.TXT_FONT_A,
  TXT_FONT_B: ESC_POS.TEXT_FORMAT.TXT_FONT_B,
};

/** Ready messages name their commands in plain words. */
export const cleanPrintMessage = (text: string): string =>
  Object.entries(NAMED_COMMANDS).reduce((cleaned, [name, bytes]) => cleaned.replaceAll(name, bytes), text);
