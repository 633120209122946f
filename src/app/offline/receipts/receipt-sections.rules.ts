/*
 * Prints the rows of a template that repeat: details, payments and taxes. `sectionLines` picks the
 * section by the sign before the question mark in a cell, and each section turns its records into
 * cells keyed by placeholder. The widths are measured over all records of a section before its
 * first line is written, so that the columns agree. Notes that belong to a record, such as a long
 * description, a reference or the reason for an exemption, are put in right after its line. The
 * lines returned have no line end; the caller adds it.
 */
import { DocumentNature } from '../../core/enums';
import type { OfflineDocumentLine } from '../../core/records/offline-document.model';
import type { ReceiptRow } from '../../core/records/offline.model';
import { fitted, printable, widthOf, widthsOn, wrapped } from './fit-text.rules';
import type { Receipt } from './receipt-data.rules';

/** What the cells of a row can show, by their placeholders. */
type Cells = Record<string, { text: string; isRight: boolean }>;
/** They go on in the next line, or are understood without their end. */
const NAMES = ['$des', '$method'];

/** A row that is printed once for each line, payment or tax; null for all other rows. */
export function sectionLines(row: ReceiptRow, receipt: Receipt): string[] | null {
  // One cell with the sign is enough to make the whole row a section, and spaces before the sign
  // don't matter.
  const begins = (sign: string) => row.text.some((cell) => cell.trim().startsWith(`${sign}?`));
  const { document, layout } = receipt;
  if (begins('d')) return detailLines(row, receipt);
  if (
    begins('p') &&
    document.ask_payment_onclose &&
    layout.print_payments &&
    document.document_nature !== DocumentNature.internal_document
  )
    return paymentLines(row, receipt);
  // Null and an empty list mean different things to `receiptText`: null hands the row on to
  // `plainLine`, while an empty list, as from a document without taxes, prints nothing.
  if (begins('t') && layout.print_taxes && document.document_nature !== DocumentNature.table_consult)
    return taxLines(row, receipt);
  return null;
}

/**
 * "d?$q " gives "$q". A cell without a question mark gives an empty name, which no section has
 * among its cells.
 */
const placeholderOf = (cell: string): string => cell.trim().split('?')[1] ?? '';

/**
 * What stands in each cell. Once one stands on the right, those after it do too; one that the section doesn't know repeats
 * the one before.
 */
function textsOf(row: ReceiptRow, cells: Cells) {
  // Both values are carried from cell to cell, so the order of the cells counts. An unknown cell
  // at the start has nothing to repeat and stays empty; one after an amount repeats the amount, on
  // the right.
  let [text, isRight] = ['', false];
  return row.text.map((cell) => {
    const shown = cells[placeholderOf(cell)];
    text = shown?.text ?? text;
    isRight ||= shown?.isRight ?? false;
    return { text, isRight };
  });
}

/** One width for each cell, so that the lines of the section stand below each other. */
function widthsOf(row: ReceiptRow, columns: number, records: readonly Cells[]): number[] {
  // Each record is laid out once here just to be measured. The zero in the maximum below keeps a
  // section without records from asking for a width of minus infinity.
  const lines = records.map((cells) => textsOf(row, cells));
  return widthsOn(
    columns,
    row.text.map((cell, index) => ({
      width: cell.length,
      needs: Math.max(0, ...lines.map((line) => line[index]!.text.length)),
      canBreak: NAMES.includes(placeholderOf(cell)),
    })),
  );
}

/**
 * The widths must come from `widthsOf` for the same row, since they are matched to the cells by
 * position.
 */
const lineOf = (row: ReceiptRow, cells: Cells, widths: readonly number[]): string =>
  textsOf(row, cells)
    .map(({ text, isRight }, index) => fitted(text, widths[index]!, isRight ? 'right' : 'left'))
    .join('');

function linesOf(row: ReceiptRow, { paper }: Receipt, records: readonly Cells[]): string[] {
  // Measured once for all records: widths taken line by line would let the columns shift with the
  // length of each text.
  const widths = widthsOf(row, paper.columns, records);
  return records.map((cells) => lineOf(row, cells, widths));
}

/**
 * The text goes through `printable` before its length is taken, so the widths are measured on what
 * is printed.
 */
const left = (value: unknown) => ({ text: printable(value), isRight: false });
const right = (value: unknown) => ({ text: printable(value), isRight: true });

function detailLines(row: ReceiptRow, receipt: Receipt): string[] {
  const { document, settings, paper, layout, number } = receipt;
  // With tables or the restaurant layout an item takes one line less: the code and the short
  // description above it are left out, and so are the code and the dash before its description.
  const isRestaurant = settings.terminalPosLayoutModeIsRestaurant || settings.isPosBillingSystemTables;
  // `index` has to be the place in `document.details`, not among the lines shown, because
  // `menuTotal` looks from there for the items of the menu, hidden ones included.
  const shown = document.details.flatMap((line, index) => {
    if (line.is_menu_child && !settings.posMenusPrintItems) return [];
    const code = layout.print_product_code && line.code ? `${line.code} - ` : '';
    const prefix = isRestaurant ? '' : (line.is_menu_child ? '- ' : '') + code;
    const description = printable(prefix + line.description);
    const total = line.is_menu ? menuTotal(document.details, index) : soldFor(line);
    return { line, code, description, cells: lineCells(line, { description, total }, receipt) };
  });
  const widths = widthsOf(
    row,
    paper.columns,
    shown.map(({ cells }) => cells),
  );
  // A name that the row doesn't have is found at -1, which gives undefined and lets the defaults
  // below step in: no indent without `$q`, and no limit to the description without `$des`.
  const widthOfCell = (name: string) => widths[row.text.findIndex((cell) => placeholderOf(cell) === name)];
  // One less than the quantity cell, because the overflow of a description brings a space of its
  // own. With a cell of 5 the indent is 4, and the overflow starts under the description, after 5
  // spaces.
  const indent = ' '.repeat((widthOfCell('$q') ?? 1) - 1);
  const room = paper.columns - indent.length;
  const descriptionWidth = widthOfCell('$des') ?? Infinity;

  return shown.flatMap(({ line, code, description, cells }) => {
    // The overflow is cut off by the length of the first line, so that line has to be the
    // unchanged beginning of the description. It is then wrapped again, one character narrower
    // than the room where needed, to leave place for its space.
    const [first = ''] = wrapped(description, descriptionWidth);
    const overflow = description.slice(first.length).trimStart();
    // A description that was broken brings the long one with it, even when the setting for long
    // descriptions is off.
    const longDescription = settings.useLongDescription || overflow ? printable(line.long_description) : '';
    const below = [
      ...(overflow ? wrapped(overflow, Math.min(descriptionWidth, room - 1)).map((text) => ` ${text}`) : []),
      ...(longDescription ? wrapped(longDescription, room) : []),
      // The items of a menu have its discount, which stands with the menu.
      ...(line.line_discount1 && !line.is_menu_child
        ? [fitted(`Descontos: ${number(line.line_discount1)}%`, room)]
        : []),
    ];
    // `$des` is replaced by the part that fits, after the widths were measured with the whole
    // description.
    return [
      ...(isRestaurant ? [] : [fitted(printable(code + line.short_description), paper.columns)]),
      lineOf(row, { ...cells, $des: left(first) }, widths),
      ...below.map((text) => indent + text),
    ];
  });
}

function lineCells(
  line: OfflineDocumentLine,
  { description, total }: { description: string; total: number },
  { settings, layout, amount, number }: Receipt,
): Cells {
  // With both settings on, the items carry the totals and the menu's stays blank. Totals without
  // items leave the total with the menu, since its items aren't printed at all.
  const { posMenusPrintItems: printsItems, posMenusPrintItemsTotals: printsTotals } = settings;
  const isItem = line.is_menu_child;
  // Either the menu has a price or its items do.
  const hasTotal = isItem ? printsTotals : !(line.is_menu && printsItems && printsTotals);
  const rate = `${number(line.vat_tax_rate)}%`;
  const unit = layout.print_measure_unit ? (line.measure_unit_code ?? '') : '';
  // A menu shows no unit price, so its `$qty_price` ends after the "x".
  const price = line.is_menu ? '' : `${amount(line.gross_unit_price)}(${rate})`;
  // `$ep` is listed although it is empty: an unknown placeholder would repeat the cell before it,
  // and this one leaves a blank.
  return {
    $q: left(isItem ? '' : number(line.base_qty)),
    $qty_price: left(isItem ? '' : `${number(line.base_qty)} ${unit}x ${price}`),
    $des: left(description),
    $t: right(hasTotal ? rate : ''),
    $ep: left(''),
    $to: right(hasTotal ? amount(total) : ''),
  };
}

/** In a document the value of a menu stands with its items, which follow it. */
function menuTotal(lines: readonly OfflineDocumentLine[], menu: number): number {
  const end = lines.findIndex((line, index) => index > menu && !line.is_menu_child);
  return lines.slice(menu, end < 0 ? undefined : end).reduce((sum, line) => sum + soldFor(line), 0);
}

/** Not `total_amount`: that is rounded already, and 1.8449999999999998 would be 1,85 here and 1,84 in the total. */
function soldFor({ line_total_value, total_amount }: OfflineDocumentLine): number {
  // A value of 0 is kept; the rounded amount stands in just for null or undefined.
  return line_total_value ?? total_amount;
}

function paymentLines(row: ReceiptRow, receipt: Receipt): string[] {
  const { document, settings, paper, amount } = receipt;
  // For a reference or a date, with both parts on the left; `summed` below sets its amount on the
  // right.
  const noted = (label: string, text: string) =>
    fitted(label, widthOf(paper.columns, 0.15)) + fitted(printable(text), widthOf(paper.columns, 0.6));
  const summed = (label: string, text: string) =>
    fitted(label, widthOf(paper.columns, 0.3)) + fitted(text, widthOf(paper.columns, 0.5), 'right');

  const lines = linesOf(
    row,
    receipt,
    document.payments.map((payment) => ({
      $method: left(payment._payment_method),
      $received: right(amount(payment.amount_received_currency)),
    })),
  );
  // The lines were made in the order of the payments, so the index joins each to its notes. A
  // reference of "--" counts as none.
  const payments = document.payments.flatMap((payment, index) => {
    const { payment_doc_reference: reference, payment_doc_date: date } = payment;
    return [
      lines[index]!,
      ...(reference && reference !== '--' ? [noted('Ref:', reference)] : []),
      ...(date ? [noted('Data:', date)] : []),
    ];
  });
  // The change is printed even when it is zero, but a tip needs both the setting and an amount
  // above zero.
  const tip = settings.posUseTips && (document.amount_tip ?? 0) > 0;
  return [
    ...payments,
    summed('Troco:', amount(document.amount_cash_change)),
    ...(tip ? [summed('Gorjeta:', amount(document.amount_tip))] : []),
  ];
}

function taxLines(row: ReceiptRow, receipt: Receipt): string[] {
  const { document, paper, amount, number } = receipt;
  const lines = linesOf(
    row,
    receipt,
    document.taxes.map((tax) => ({
      $tax: left(`${number(tax.tax_rate)}%`),
      $net: right(amount(tax.total_net_amount)),
      $rate: right(amount(tax.total_tax_amount)),
      $total: right(amount(tax.total_amount)),
    })),
  );
  // A rate of zero is followed by the reason for it, over as many lines as it needs. The
  // description goes before the dash when the code contains "M26"; otherwise the text begins with
  // the dash.
  return document.taxes.flatMap((tax, index) => {
    if (tax.tax_rate) return [lines[index]!];
    const description = tax.tax_exempt_code?.includes('M26') ? tax.tax_exempt_description : '';
    const reason = printable(`${description ?? ''} - ${tax.tax_exempt_reason ?? ''}`);
    return [lines[index]!, ...wrapped(reason, paper.columns)];
  });
}
