import type { PrintCommand } from '../../../src/app/core/records/print-reply.model.ts';
import { pdf } from './pdf.ts';

/** One line of what is printed: a text, or a label with its amount at the right edge. */
export type TicketLine = string | [label: string, amount: string];

const WIDTH = 48;
const PAGE_WIDTH = 90;

const escaped = (text: string): string => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

const inColumns = (line: TicketLine, width: number): string =>
  typeof line === 'string' ? line : line[0] + line[1].padStart(width - line[0].length);

/** For a receipt printer, through the device agent. */
export const commandsFor = (title: string, lines: readonly TicketLine[]): PrintCommand[] => [
  { command: 'alignCenter', args: '' },
  { command: 'println', args: title },
  { command: 'alignLeft', args: '' },
  ...lines.map((line) => ({ command: 'println', args: inColumns(line, WIDTH) })),
  { command: 'cut', args: '' },
];

/** For the screen. */
export const pagesFor = (title: string, lines: readonly TicketLine[]): string[] => [
  `<h2>${escaped(title)}</h2>`,
  '<table style="width:100%">',
  ...lines.map((line) =>
    typeof line === 'string'
      ? `<tr><td colspan="2">${escaped(line)}</td></tr>`
      : `<tr><td>${escaped(line[0])}</td><td style="text-align:right">${escaped(line[1])}</td></tr>`,
  ),
  '</table>',
];

/** For paper through the browser, and for e-mails. */
export const pdfFor = (title: string, lines: readonly TicketLine[]): Buffer =>
  pdf([title, '', ...lines.map((line) => inColumns(line, PAGE_WIDTH))]);
