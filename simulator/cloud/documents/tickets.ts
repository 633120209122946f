import type { PrintCommand } from '../../../src/app/core/records/print-reply.model.ts';
import { ESC_POS } from '../../../src/app/devices/printing/esc-pos.rules.ts';
import { toPrinterBytes } from '../../../src/app/devices/printing/pc858.rules.ts';
import { pdf } from './pdf.ts';

/** One line of what is printed: a text, or a label with its amount at the right edge. */
export type TicketLine = string | [label: string, amount: string];

/** Fits on the paper of every printer that the demo companies have. */
const WIDTH = 42;
const PAGE_WIDTH = 90;

const escaped = (text: string): string => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

function inColumns(line: TicketLine, width: number): string {
  if (typeof line === 'string')
    return line.length > width
      ? line.replace(new RegExp(`(.{1,${width}})( +|$)`, 'g'), '$1\n').trimEnd()
      : line;
  const [label, amount] = line;
  const room = width - amount.length - 1;
  return `${label.slice(0, room).padEnd(room)} ${amount}`;
}

/** For a receipt printer, through the device agent. */
export const commandsFor = (title: string, lines: readonly TicketLine[]): PrintCommand[] => [
  { command: 'alignCenter', args: '' },
  { command: 'println', args: title },
  { command: 'alignLeft', args: '' },
  ...lines.map((line) => ({ command: 'println', args: inColumns(line, WIDTH) })),
  { command: 'cut', args: '' },
];

const { EOL, HARDWARE, PAPER, TEXT_FORMAT } = ESC_POS;
const AS_TEXT: Partial<Record<string, string>> = {
  alignCenter: TEXT_FORMAT.TXT_ALIGN_CT,
  alignLeft: TEXT_FORMAT.TXT_ALIGN_LT,
  cut: EOL.repeat(4) + PAPER.PAPER_PART_CUT,
};

/** Phones and tablets print without an agent: they get one text for each paper, in the bytes of their printer if they have one. */
export function forDevice(answer: unknown, hasPrinter: boolean): unknown {
  const { print_commands: commands } = (answer ?? {}) as { print_commands?: PrintCommand[] };
  if (!commands?.every((item) => typeof item === 'object')) return answer;
  const text = commands.map(({ command, args }) => AS_TEXT[command] ?? String(args ?? '') + EOL).join('');
  const papers = text.split(/(?<=\x1dV\x01)/).map((paper) => HARDWARE.HW_INIT + paper);
  return { ...(answer as object), print_commands: hasPrinter ? papers.map(toPrinterBytes) : papers };
}

/** For the screen. */
export const pagesFor = (title: string, lines: readonly TicketLine[]): string[] => [
  `<h2>${escaped(title)}</h2>`,
  '<table style="width:100%">',
  ...lines.map((line) =>
    typeof line === 'string'
      ? `<tr><td colspan="2">${escaped(line)}</td></tr>`
      : `<tr><td>${escaped(line[0])}</td><td style="text-align:right;white-space:nowrap">${escaped(line[1])}</td></tr>`,
  ),
  '</table>',
];

/** For paper through the browser, and for e-mails. */
export const pdfFor = (title: string, lines: readonly TicketLine[]): Buffer =>
  pdf([title, '', ...lines.map((line) => inColumns(line, PAGE_WIDTH))]);
