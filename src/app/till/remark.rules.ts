import type { PrintReply } from '../core/records/print-reply.model';
import { escPosPrintCenter, escPosPrintEmptyLine, escPosPrintInit } from '../devices/printing/esc-pos.rules';

/** The same ticket with a remark above it: whoever reads the paper later has not seen what the screen said. */
export function withRemark(ticket: PrintReply, remark: string, columns: number): PrintReply {
  // Some closes come without any paper.
  const items = Array.isArray(ticket) ? ticket : ticket?.print_commands;
  if (!remark || !items) return ticket;
  const heading =
    escPosPrintInit() + escPosPrintCenter(remark, { columns, bold: true }) + escPosPrintEmptyLine(columns);
  return { print_commands: [heading, ...items] };
}
