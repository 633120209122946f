/*
 * Lays out one kitchen ticket as the ESC/POS text that a printer takes. `getPrintSaleOrdersStr`
 * derives width and letter size from the printer and passes them down as `header`, then joins the
 * pieces in the order in which they appear on paper: remarks, titles, table, lines, salesman and
 * time. The helpers return finished pieces of text, and an empty piece simply vanishes when they
 * are joined. Nothing is kept between calls, so the same sale, content and facts give the same
 * text.
 */
import type { ZonePrinter } from '../../core/records/restaurant.model';
import type { DetailOrderMessage, PosSale } from '../../core/records/sale.model';
import {
  escPosPrintCenter,
  escPosPrintEmptyLine,
  escPosPrintEnd,
  escPosPrintInit,
  escPosPrintLeft,
  escPosPrintLeftRight,
  escPosPrintLine,
  escPosPrintRight,
  type LineOptions,
  printable,
} from '../../devices/printing/esc-pos.rules';
import { messageQuantity } from '../lines/line-units.rules';
import { messageText, separatorOf } from './messages.rules';
import type { SectionLine } from './sections.rules';

/** What a section gets to read. */
export type TicketContent =
  { kind: 'order' | 'annulment'; lines: readonly SectionLine[] } | { kind: 'message'; text: string };

export interface TicketFacts {
  /**
   * Without a printer the ticket is laid out for 48 columns in double size.
   */
  printer: ZonePrinter | null;
  posUseOrderNumbers: boolean;
  /** "YYYY-MM-DD HH:MM" */
  now: string;
  /** What the kitchen has to know before it begins with it. */
  remarks?: readonly string[];
}

/**
 * Applies to the description alone; quantity and indent come on top of it.
 */
const LONGEST_DESCRIPTION = 26;
/** The group of everything that belongs to none. */
const NO_GROUP = 'Diversos';

/** One ticket as the printer takes it; empty when there is nothing to print. */
export function getPrintSaleOrdersStr(sale: PosSale, content: TicketContent, facts: TicketFacts): string {
  // Also true when there are no lines at all. Copies made with `mirror_print_original` are not
  // mirrors here, so they do bring out a ticket.
  if (content.kind !== 'message' && content.lines.every((line) => line.is_mirror)) return '';
  const columns = columnsOf(facts.printer);
  const isLarge = Boolean(facts.printer?.use_large_font);
  const header: LineOptions = { columns, size: isLarge ? 'quad' : 'double' };
  const emptyLines = (count: number) => escPosPrintEmptyLine(columns).repeat(count);
  const body =
    content.kind === 'message' ? [escPosPrintLeft(content.text, header)] : linesText(content.lines, header);
  return [
    escPosPrintInit(),
    ...(facts.remarks ?? []).map((remark) => escPosPrintLeft(remark, header)),
    sale.is_pre_payment ? '' : emptyLines(isLarge ? 4 : 2),
    content.kind === 'annulment' ? escPosPrintLeft('*** ANULACAO ***', header) + emptyLines(1) : '',
    ...titlesOf(content, facts).map((title) => escPosPrintLeft(title, header)),
    ...tableText(sale, header),
    escPosPrintLine(columns),
    ...body,
    escPosPrintLine(columns),
    bothSides(`[${sale._salesman ?? ''}]`, facts.now, { columns }),
    sale.table_show_number_of_seats
      ? emptyLines(1) +
        escPosPrintLeft(`N. Pessoas: ${sale.table_number_of_seats || 1}`, {
          columns,
          ...(isLarge && { size: 'quad' }),
        })
      : '',
    escPosPrintEnd(),
  ].join('');
}

/**
 * The port's settings win over the printer's own, and a width of 0 counts as missing.
 */
const columnsOf = (printer: ZonePrinter | null) =>
  (printer?.port_settings ?? printer?.settings)?.columns || 48;

/** What is taken back, or printed once more, may come from several orders. */
function titlesOf(content: TicketContent, { posUseOrderNumbers }: TicketFacts): string[] {
  if (content.kind === 'message') return ['MENSAGEM LIVRE'];
  // Lines numbered 12, 12 and 13 give two titles, P/12 and P/13, in the order of their first line;
  // lines without a number add none.
  const numbers = new Set(content.lines.map((line) => line.order_number).filter(Boolean));
  return posUseOrderNumbers && numbers.size ? [...numbers].map((number) => `PEDIDO P/${number}`) : ['PEDIDO'];
}

/** On one line where there is room for a blank between them, else on two. */
function bothSides(left: string, right: string, options: LineOptions): string {
  // Enlarged letters take two columns each, so 48 columns hold 24 of them. The comparison is
  // strict to keep one place for the blank: 23 characters share a line, 24 do not.
  const room = (options.columns ?? 48) / (options.size ? 2 : 1);
  return printable(left + right).length < room
    ? escPosPrintLeftRight(left, right, options)
    : escPosPrintLeft(left, options) + escPosPrintRight(right, options);
}

function tableText(sale: PosSale, header: LineOptions): string[] {
  // A missing description falls back to the number, and an empty or zero number to dashes.
  const table = String(sale.table_description || sale.table_number || '--');
  if (!sale.is_take_away) return [escPosPrintLeft(`Mesa: ${table}`, header)];
  const { take_away_name, take_away_date = '', take_away_hour = '' } = sale;
  return [
    bothSides(`Take-Away: ${table}`, take_away_hour, header),
    escPosPrintEmptyLine(header.columns ?? 48),
    take_away_name ? escPosPrintLeft(`Nome: ${take_away_name}`, header) : '',
    escPosPrintLeft(`Data: ${take_away_date}`, header),
    escPosPrintLeft(`Hora: ${take_away_hour}`, header),
  ];
}

/** What another section prepares comes first, in small letters. */
function linesText(lines: readonly SectionLine[], header: LineOptions): string[] {
  const normal: LineOptions = { columns: header.columns };
  const mirrored = lines.filter((line) => line.is_mirror);
  const own = lines.filter((line) => !line.is_mirror);
  // Both values outlive a single line, so a heading appears only when it changes. They also carry
  // over from the mirrored lines to the own ones: if both parts meet in the same group, its
  // heading is not repeated. The mirrored lines must therefore be laid out first, as they are
  // below.
  let group = '';
  let mirror = '';
  const texts = (line: SectionLine): string[] => {
    const headings: string[] = [];
    const { order_group_description = '', mirror_description = '' } = line;
    if (
      order_group_description &&
      order_group_description !== group &&
      order_group_description !== NO_GROUP
    ) {
      group = order_group_description;
      headings.push(escPosPrintCenter(`-- ${group} --`, normal));
    }
    if (line.is_mirror && mirror_description && mirror_description !== mirror) {
      mirror = mirror_description;
      headings.push(escPosPrintLeft(mirror, { ...normal, bold: true }));
    }
    // Notes take the size of their dish, so those of a mirrored line stay small as well.
    const size = line.is_mirror ? normal : header;
    const notes = (line.order_messages ?? []).map((message) => messageLine(line, message, size));
    return [...headings, escPosPrintLeft(lineText(line, lines), size), ...notes];
  };
  return [
    ...mirrored.flatMap(texts),
    mirrored.length ? escPosPrintEmptyLine(header.columns ?? 48) : '',
    ...own.flatMap(texts),
  ];
}

function lineText(line: SectionLine, lines: readonly SectionLine[]): string {
  const description = (line.order_description || line.short_description || '').slice(0, LONGEST_DESCRIPTION);
  return `${line.is_mirror ? '  ' : ''}${quantityText(line, lines)} ${description}`;
}

/** An item counts as often as the menu above it. That may be on the ticket of another section, or on none. */
function quantityText(line: SectionLine, lines: readonly SectionLine[]): string {
  if (!line.is_menu_child) return String(line.base_qty);
  const isBelowMenu = lines.some(({ menu_items }) => menu_items?.some(({ hash }) => hash === line.hash));
  // A menu item whose menu is on this ticket shows no number, as the menu's quantity applies.
  // Where the menu is elsewhere the number matters: 3 units read "3 #", while a single one needs
  // only the sign.
  return isBelowMenu || line.base_qty === 1 ? ' #' : `${line.base_qty} #`;
}

function messageLine(line: SectionLine, message: DetailOrderMessage, size: LineOptions): string {
  // A message of quantity 0 belongs to none of these units.
  if (!message.id || !message.description || message.quantity === 0) return '';
  if (separatorOf(message)) return escPosPrintLine(size.columns ?? 48, message.separator_char || '-');
  const indent = line.is_mirror ? '     ' : '  ';
  // Annulled units have a negative quantity, so their notes get a minus too and read as taken
  // back.
  const sign = line.base_qty < 0 ? '-' : '';
  return escPosPrintLeft(`${indent}${sign}${messageQuantity(message)} ${messageText(message)}`, size);
}
