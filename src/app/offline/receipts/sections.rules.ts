/*
 * Turns one template row of a receipt into the printed lines of its section: document lines,
 * payments or taxes. The sign before a cell's question mark picks the section, and the document
 * and layout may still rule it out. The section maps placeholders to texts for each record it
 * prints, and cellsOf sets these into the row by the widths of its cells. Longer texts, such as an
 * exemption reason, go on lines below.
 */
import { DocumentNature } from '../../core/enums';
import type { OfflineDocumentLine } from '../../core/records/offline-document.model';
import type { ReceiptRow } from '../../core/records/offline.model';
import { fitted, printable, widthOf, wrapped } from './fit-text.rules';
import type { Receipt } from './receipt-data.rules';

/** What the cells of a row can show, by their placeholders. */
type Cells = Record<string, { text: string; isRight: boolean }>;

/** A row that is printed once for each line, payment or tax; null for all other rows. */
export function sectionLines(row: ReceiptRow, receipt: Receipt): string[] | null {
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
  if (begins('t') && layout.print_taxes && document.document_nature !== DocumentNature.table_consult)
    return taxLines(row, receipt);
  // Payment and tax rows end here too when the layout or the kind of document rules them out. Null
  // is not the empty array that a document without taxes gives.
  return null;
}

/**
 * "d?$des" gives "$des". A cell without a question mark gives an empty name, which no section
 * knows.
 */
const placeholderOf = (cell: string): string => cell.trim().split('?')[1] ?? '';

/** Once a cell stands on the right, those after it do too. One that the section doesn't know repeats the one before. */
function cellsOf(row: ReceiptRow, cells: Cells): string {
  let [text, isRight] = ['', false];
  const line = row.text.map((cell) => {
    const shown = cells[placeholderOf(cell)];
    // A known cell with an empty text stays empty, as ?? passes over only null and undefined.
    text = shown?.text ?? text;
    isRight ||= shown?.isRight ?? false;
    return fitted(text, cell.length, isRight ? 'right' : 'left');
  });
  return line.join('');
}

const left = (value: unknown) => ({ text: printable(value), isRight: false });
const right = (value: unknown) => ({ text: printable(value), isRight: true });

function detailLines(row: ReceiptRow, receipt: Receipt): string[] {
  const { document, settings, paper, layout } = receipt;
  const isRestaurant = settings.terminalPosLayoutModeIsRestaurant || settings.isPosBillingSystemTables;
  const widthOfCell = (name: string) => row.text.find((cell) => placeholderOf(cell) === name)?.length;
  // A $q cell of 5 columns gives an indent of 4, which leaves 36 of 40 columns as room; without
  // that cell nothing is indented.
  const indent = ' '.repeat((widthOfCell('$q') ?? 1) - 1);
  const room = paper.columns - indent.length;
  const descriptionWidth = widthOfCell('$des') ?? Infinity;

  return document.details.flatMap((line, index) => {
    const isItem = Boolean(line.is_menu_child);
    // Items left out here still count in the price of their menu, since menuTotal reads the
    // document's own lines.
    if (isItem && !settings.posMenusPrintItems) return [];
    const code = layout.print_product_code && line.code ? `${line.code} - ` : '';
    const prefix = isRestaurant ? '' : (isItem ? '- ' : '') + code;
    const description = printable(prefix + line.description);
    const total = line.is_menu ? menuTotal(document.details, index) : line.total_amount;
    const cells = lineCells(line, { description, total }, receipt);

    const overflow = description.slice(descriptionWidth).trimStart();
    const longDescription = settings.useLongDescription || overflow ? printable(line.long_description) : '';
    // Each piece of the overflow gets a leading space, so it must wrap within one column less than
    // the room.
    const below = [
      ...(overflow ? wrapped(overflow, Math.min(descriptionWidth, room - 1)).map((text) => ` ${text}`) : []),
      ...(longDescription ? wrapped(longDescription, room) : []),
      // The items of a menu have its discount, which stands with the menu.
      ...(line.line_discount1 && !isItem ? [fitted(`Descontos: ${line.line_discount1}%`, room)] : []),
    ];
    return [
      ...(isRestaurant ? [] : [fitted(printable(code + line.short_description), paper.columns)]),
      cellsOf(row, cells),
      ...below.map((text) => indent + text),
    ];
  });
}

function lineCells(
  line: OfflineDocumentLine,
  { description, total }: { description: string; total: number },
  { settings, layout, amount }: Receipt,
): Cells {
  // With both settings on, the menu's total stays blank and its items show theirs. With either
  // off, the menu shows the sum, and its items show no total or are left out.
  const { posMenusPrintItems: printsItems, posMenusPrintItemsTotals: printsTotals } = settings;
  const isItem = line.is_menu_child;
  // Either the menu has a price or its items do.
  const hasTotal = isItem ? printsTotals : !(line.is_menu && printsItems && printsTotals);
  const unit = layout.print_measure_unit ? (line.measure_unit_code ?? '') : '';
  const price = line.is_menu ? '' : `${amount(line.gross_unit_price)}(${line.vat_tax_rate}%)`;
  return {
    $q: left(isItem ? '' : line.base_qty),
    $qty_price: left(isItem ? '' : `${line.base_qty} ${unit}x ${price}`),
    $des: left(description),
    $t: right(hasTotal ? `${line.vat_tax_rate}%` : ''),
    $ep: left(''),
    $to: right(hasTotal ? amount(total) : ''),
  };
}

/** In a document the value of a menu stands with its items, which follow it. */
function menuTotal(lines: readonly OfflineDocumentLine[], menu: number): number {
  // Stops at the first later line that is no menu item: a menu of 0 with items of 3 and 4.5 before
  // a coffee gives 7.5. With -1 the items run to the end of the document.
  const end = lines.findIndex((line, index) => index > menu && !line.is_menu_child);
  return lines
    .slice(menu, end < 0 ? undefined : end)
    .reduce((sum, { total_amount }) => sum + total_amount, 0);
}

function paymentLines(row: ReceiptRow, { document, settings, paper, amount }: Receipt): string[] {
  const noted = (label: string, text: string) =>
    fitted(label, widthOf(paper.columns, 0.15)) + fitted(printable(text), widthOf(paper.columns, 0.6));
  const summed = (label: string, text: string) =>
    fitted(label, widthOf(paper.columns, 0.3)) + fitted(text, widthOf(paper.columns, 0.5), 'right');

  // A payment takes one to three lines: its row, then reference and date where it has them. A
  // reference of "--" counts as none.
  const payments = document.payments.flatMap((payment) => {
    const { payment_doc_reference: reference, payment_doc_date: date } = payment;
    return [
      cellsOf(row, {
        $method: left(payment._payment_method),
        $received: right(amount(payment.amount_received_currency)),
      }),
      ...(reference && reference !== '--' ? [noted('Ref:', reference)] : []),
      ...(date ? [noted('Data:', date)] : []),
    ];
  });
  // A missing tip counts as 0 and gets no line; the change is printed even when it is 0.
  const tip = settings.posUseTips && (document.amount_tip ?? 0) > 0;
  return [
    ...payments,
    summed('Troco:', amount(document.amount_cash_change)),
    ...(tip ? [summed('Gorjeta:', amount(document.amount_tip))] : []),
  ];
}

function taxLines(row: ReceiptRow, { document, paper, amount }: Receipt): string[] {
  return document.taxes.flatMap((tax) => {
    const line = cellsOf(row, {
      $tax: left(`${tax.tax_rate}%`),
      $net: right(amount(tax.total_net_amount)),
      $rate: right(amount(tax.total_tax_amount)),
      $total: right(amount(tax.total_amount)),
    });
    // Only a rate of 0 goes on to the exemption text.
    if (tax.tax_rate) return [line];
    const description = tax.tax_exempt_code?.includes('M26') ? tax.tax_exempt_description : '';
    const reason = printable(`${description ?? ''} - ${tax.tax_exempt_reason ?? ''}`);
    return [line, ...wrapped(reason, paper.columns)];
  });
}
