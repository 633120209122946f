import type { PrintItem, PrintReply } from '../../core/records/print-reply.model';

/** What callers have to print: one item, a list, lists in a list, or the cloud service's reply that holds them. */
export type Printable = PrintItem | readonly (PrintItem | readonly PrintItem[])[] | PrintReplyWithCommands;
interface PrintReplyWithCommands {
  print_commands?: PrintItem | readonly (PrintItem | readonly PrintItem[])[];
}

/** What the cloud service has to print: one item may come without a list. */
export const printedItems = (reply: PrintReply | PrintReplyWithCommands | undefined): PrintItem[] =>
  [Array.isArray(reply) ? reply : (reply?.print_commands ?? [])].flat(2);

/**
 * Texts become one command, so that a printer gets a ticket in one piece. `raw` leaves every item as it is.
 * Command records are never joined: they hold settings that a text would lose.
 */
export function toCommands(data: Printable, { raw = false } = {}): readonly PrintItem[] {
  const items = itemsOf(data);
  if (raw || items.length === 0) return items;
  if (items.every((item) => typeof item === 'string')) return [{ command: 'print', args: items.join('') }];
  return items.map((item) => (typeof item === 'string' ? { command: 'print', args: item } : item));
}

/** For printers that know texts only. */
export const textsOf = (data: Printable): string[] =>
  itemsOf(data).map((item) => (typeof item === 'string' ? item : String(item.args ?? '')));

function itemsOf(data: Printable): readonly PrintItem[] {
  if (typeof data === 'string') return [data];
  if ('print_commands' in data) return printedItems(data);
  return [data as PrintItem | readonly PrintItem[]].flat(2);
}
