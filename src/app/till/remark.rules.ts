import type { PrintReply } from '../core/records/print-reply.model';
import { escPosPrintCenter, escPosPrintEmptyLine, escPosPrintInit } from '../devices/printing/esc-pos.rules';
import { printedItems } from '../devices/printing/print-commands.rules';

/** The same ticket with a remark above it: whoever reads the paper later has not seen what the screen said. */
export function withRemark(ticket: PrintReply, remark: string, columns: number): PrintReply {
  // Some closes come without any paper.
  const items = printedItems(ticket);
  if (!remark || !items.length) return ticket;
  const heading =
    escPosPrintInit() + escPosPrintCenter(remark, { columns, bold: true }) + escPosPrintEmptyLine(columns);
  return { print_commands: [heading, ...items] };
}
