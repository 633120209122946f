/*
 * Turns a template and a document into the text for the printer, and that text into HTML for the
 * screen. `receiptText` makes the data once, drops the rows whose condition fails, and offers each
 * other row to `sectionLines` first and to `plainLine` after that. `toHtml` works on the finished
 * text, so the screen shows what the printer would get; `previewRows` is applied to the template
 * before that.
 */
import type { ReceiptRow, TemplateRow } from '../../core/records/offline.model';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import {
  clearEscPosCommands,
  clearSpecialChars,
  ESC_POS,
  escPosPrintEnd,
  escPosPrintInit,
} from '../../devices/printing/esc-pos.rules';
import { plainLine, isRowWanted } from './placeholders.rules';
import { type Receipt, receiptData } from './receipt-data.rules';
import { sectionLines } from './receipt-sections.rules';

/** One copy, as the printer takes it. */
export function receiptText(receipt: Receipt, template: readonly TemplateRow[], copyLabel: string): string {
  const { currencySymbol } = receipt.settings;
  const data = receiptData(receipt, copyLabel);
  const lines = template
    .map(readRow)
    .filter((row) => isRowWanted(row, data))
    .flatMap(
      (row) =>
        sectionLines(row, receipt)?.map((line) => line + ESC_POS.EOL) ??
        plainLine(row, data, currencySymbol) ??
        [],
    );
  const end = receipt.paper.isEscPos ? escPosPrintEnd() : '';
  return clearSpecialChars(escPosPrintInit() + lines.join('') + end, currencySymbol);
}

/**
 * A template may hold null for a cell or a condition; after this step the rules can count on texts
 * and on undefined.
 */
const readRow = ({ text, condition, ...row }: TemplateRow): ReceiptRow => ({
  ...row,
  text: (text ?? []).map((cell) => cell ?? ''),
  condition: condition ?? undefined,
});

/** On screen the receipt begins with the document's name: what stands above it is the shop's own head. */
export function previewRows(template: readonly TemplateRow[]): readonly TemplateRow[] {
  // A template that doesn't name the document gives -1, and is then shown whole.
  const start = template.findIndex((row) => /document_name|doc_name/.test(JSON.stringify(row)));
  return template.slice(Math.max(0, start));
}

const QR_CODE = '\x1d\x28\x6b\x04\x00\x31\x41\x32\x00';
const { TXT_BOLD_ON, TXT_4SQUARE, TXT_2WIDTH } = ESC_POS.TEXT_FORMAT;

/** The receipt for the screen. */
export function toHtml(text: string): string {
  return text
    .split(ESC_POS.EOL)
    .map((line) => {
      // Style and QR code are looked for in `line`, since `bare` has lost its commands. A line
      // with nothing but commands is left out.
      const bare = clearEscPosCommands(line);
      if (!bare || line.includes(QR_CODE)) return '';
      const isBold = line.includes(TXT_BOLD_ON);
      const isLarge = line.includes(TXT_4SQUARE) || line.includes(TXT_2WIDTH);
      const shown = isBold ? html`<b class="ion-no-margin">${bare}</b>` : escapeHtml(bare);
      return `${isLarge ? `<h2 class="ion-no-margin">${shown}</h2>` : shown}\n`;
    })
    .join('');
}
