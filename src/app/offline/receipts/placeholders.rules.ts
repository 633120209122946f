import type { ReceiptRow } from '../../core/records/offline.model';
import { isPlainObject } from '../../core/utils/values.rules';
import {
  clearEscPosCommands,
  ESC_POS,
  escPosPrintCenterRaw,
  escPosPrintLeftRaw,
  escPosPrintRightRaw,
} from '../../devices/printing/esc-pos.rules';
import { type Cell, printable, widthsOn, wrapped } from './fit-text.rules';

const { EOL } = ESC_POS;
const { TXT_ALIGN_LT, TXT_NORMAL } = ESC_POS.TEXT_FORMAT;

type Data = Readonly<Record<string, unknown>>;
type Alignment = NonNullable<ReceiptRow['align']>;

const ALIGNMENTS: Record<string, Alignment> = { r: 'right', c: 'center', l: 'left' };
const WRITERS = { right: escPosPrintRightRaw, center: escPosPrintCenterRaw, left: escPosPrintLeftRaw };
/** Printers without ESC/POS get these by themselves, after the receipt. */
const SENT_APART = /\$(qr_code|at_cud)/;

/** Whether a template wants the row for this document. */
export function isRowWanted({ condition }: ReceiptRow, data: Data): boolean {
  if (condition === undefined) return true;
  if (typeof condition === 'string' && condition.startsWith('$')) {
    const [name = '', key] = condition.slice(1).split('.');
    const value = key === undefined ? data[name] : (data[name] as Data | undefined)?.[key];
    return Boolean(value);
  }
  return typeof condition === 'string'
    ? Number(condition) !== 0 && condition.trim() !== 'false'
    : Boolean(condition);
}

/**
 * A row of the template's own texts and of values, as it is printed: `null` where this printer gets it in another way.
 * What a cell sets for itself ends with its row.
 */
export function plainLine(row: ReceiptRow, data: Data, currencySymbol: string): string | null {
  if (!data['isEscPos'] && row.text.some((cell) => SENT_APART.test(cell))) return null;
  const { big: isBig = false } = row;
  let align = row.align ?? 'left';
  let isCentred = false;
  const pieces = row.text.map((cell): Piece => {
    if (!cell.includes('$')) return ownText(cell || ' ');
    const asked = cell.trim();
    const placeholder = (row.map ?? row.mapping)?.[asked] ?? asked;
    align = ALIGNMENTS[/^([rcl])\$/i.exec(placeholder)?.[1]?.toLowerCase() ?? ''] ?? align;
    const name = placeholder.replace(/[rcl]?\$/gi, '').trim();
    if (name === 'qr_code')
      return { width: 0, needs: 0, canBreak: false, print: () => [String(data[name] || ' ')] };
    const text = withoutSymbol(printable(valueOf(name, data)), currencySymbol).trim();
    isCentred ||= align === 'center';
    return value(isBig ? text.toUpperCase() : text, cell.length, align, isBig);
  });

  const widths = widthsOn(Number(data['columns']), pieces);
  let printed = 0;
  const line = pieces.map(({ print }, index) => {
    const start = printed;
    printed += widths[index]!;
    return print(widths[index]!).join(EOL + ' '.repeat(start));
  });
  return line.join('') + (isBig ? TXT_NORMAL : '') + EOL + (isCentred ? TXT_ALIGN_LT : '');
}

/** A cell that knows how to print itself in so many columns. */
interface Piece extends Cell {
  print: (columns: number) => string[];
}

/** Templates put commands for the printer into their own texts, and rules of one sign that are as long as the paper. */
function ownText(text: string): Piece {
  const { length } = clearEscPosCommands(text);
  const isRule = /^([^ ])\1+$/.test(text);
  return {
    width: length,
    needs: isRule ? 1 : text.replace(/ {2,}/g, ' ').length,
    canBreak: length === text.length,
    print: (columns) =>
      columns >= length ? [text] : isRule ? [text.slice(0, columns)] : narrowed(text, columns),
  };
}

/** With fewer blanks between its words, the longest gaps first. */
function narrowed(text: string, width: number): string[] {
  let line = text;
  while (line.length > width && line.includes('  ')) {
    const [gap = ''] = line.match(/ {2,}/g)!.sort((a, b) => b.length - a.length);
    line = line.replace(gap, gap.slice(1));
  }
  return line.length > width ? wrapped(line, width) : [line];
}

/** Big letters take two columns. A centred cell of them counts its columns, all others their letters. */
function value(text: string, room: number, align: Alignment, isBig: boolean): Piece {
  const letter = isBig ? 2 : 1;
  const isCentred = align === 'center';
  return {
    width: room * (isCentred ? 1 : letter),
    needs: text.length * letter,
    canBreak: align !== 'right',
    print: (columns) => {
      const letters = Math.floor(columns / letter);
      return wrapped(text, letters).map((piece) =>
        WRITERS[align](piece, isCentred ? columns : letters, isBig),
      );
    },
  };
}

function valueOf(name: string, data: Data): unknown {
  const [object = '', key] = name.split('.');
  if (key === undefined) return data[name] || '';
  const record = data[object];
  return isPlainObject(record) ? record[`_${key}`] || record[key] : '';
}

const withoutSymbol = (text: string, symbol: string) =>
  symbol && text.endsWith(` ${symbol}`) ? text.slice(0, -symbol.length - 1) : text;
