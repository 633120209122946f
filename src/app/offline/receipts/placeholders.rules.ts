import type { ReceiptRow } from '../../core/records/offline.model';
import { isPlainObject } from '../../core/utils/values.rules';
import {
  escPosPrintCenterRaw,
  escPosPrintLeftRaw,
  escPosPrintRightRaw,
} from '../../devices/printing/esc-pos.rules';
import { printable, wrapped } from './fit-text.rules';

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

/** A row of the template's own texts and of values: `null` where this printer gets it in another way. */
export function plainLine(row: ReceiptRow, data: Data, currencySymbol: string): string | null {
  if (!data['isEscPos'] && row.text.some((cell) => SENT_APART.test(cell))) return null;
  let align = row.align ?? 'left';
  const cells = row.text.map((cell) => {
    // Templates put commands for the printer into their own texts.
    if (!cell.includes('$')) return cell || ' ';
    const asked = cell.trim();
    const placeholder = (row.map ?? row.mapping)?.[asked] ?? asked;
    align = ALIGNMENTS[/^([rcl])\$/i.exec(placeholder)?.[1]?.toLowerCase() ?? ''] ?? align;
    const name = placeholder.replace(/[rcl]?\$/gi, '').trim();
    if (name === 'qr_code') return String(data[name] || ' ');
    const text = withoutSymbol(printable(valueOf(name, data)), currencySymbol).trim();
    return placed(row.big ? text.toUpperCase() : text, cell.length, align, row, data);
  });
  return cells.join('');
}

function valueOf(name: string, data: Data): unknown {
  const [object = '', key] = name.split('.');
  if (key === undefined) return data[name] || '';
  const record = data[object];
  return isPlainObject(record) ? record[`_${key}`] || record[key] : '';
}

const withoutSymbol = (text: string, symbol: string) =>
  symbol && text.endsWith(` ${symbol}`) ? text.slice(0, -symbol.length - 1) : text;

function placed(text: string, width: number, align: Alignment, { big = false }: ReceiptRow, data: Data) {
  const line = Number(data['columns']) / (big ? 2 : 1);
  const pieces = align === 'center' && text.length > line ? wrapped(text, line) : [text];
  return pieces.map((piece) => WRITERS[align](piece, width, big)).join('\n');
}
