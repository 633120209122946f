/*
 * Turns the lines of each kitchen section into print jobs and writes the text of their tickets.
 * `printJobs` asks `ticketText` only whether there is anything to print; the job carries the
 * lines, and its text is made by calling `ticketText` again with the sale. Both look the printer
 * up by the table's zone and the section, so they need the same settings to agree.
 */
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { takeUnits } from '../lines/line-units.rules';
import type { KitchenSettings } from './kitchen-settings.model';
import type { SectionLine, SectionLines } from './sections.rules';
import type { PrintJob, Ticket } from './ticket.model';
import { getPrintSaleOrdersStr, type TicketContent, type TicketFacts } from './ticket.rules';

/**
 * The printer is left out of the facts because it differs by section; `ticketText` fills it in.
 */
export type PrintSettings = Pick<
  Settings,
  'terminalPosLayoutOrdersPrintOption' | 'terminalPosLayoutOrdersPrinterTypesCodes'
> &
  Pick<KitchenSettings, 'getRestPrinter'> &
  Omit<TicketFacts, 'printer'>;

/** What goes to paper: first what is taken back, so that nobody begins with it. */
export function printJobs(
  sale: PosSale,
  { orders, annulments }: { orders?: SectionLines; annulments?: SectionLines },
  settings: PrintSettings,
): PrintJob[] {
  // A section with both kinds gets two jobs, and a missing map counts as empty.
  return [
    ...[...(annulments ?? [])].map(([section, lines]) => ({ section, kind: 'annulment' as const, lines })),
    ...[...(orders ?? [])].map(([section, lines]) => ({ section, kind: 'order' as const, lines })),
  ].flatMap(({ section, ...content }) => {
    const printer = settings.getRestPrinter(sale.table_zone, section);
    if (printer?.use_kds || !isPrintedHere(section, settings)) return [];
    // Lines alone don't make a ticket: a section that has only mirrors of other sections gives an
    // empty text, and so no job.
    if (!ticketText({ sale, section, content }, settings)) return [];
    // Once the drawer is to open, it gets at least one pulse: times missing or 0 give 1, 3 gives
    // 3.
    const drawerPulses = printer?.open_cash_drawer_after_order
      ? Math.max(1, printer.open_cash_drawer_after_order_times ?? 1)
      : 0;
    const name = nameOf(content, settings);
    // `||` rather than `??`, so that 0 copies also become 1.
    return { section, content, name, copies: printer?.number_of_copies || 1, drawerPulses };
  });
}

/** As the printer takes it; empty when there is nothing to print. */
export function ticketText(
  { sale, section, content }: Pick<Ticket, 'sale' | 'section' | 'content'>,
  settings: Pick<PrintSettings, 'getRestPrinter'> & Omit<TicketFacts, 'printer'>,
): string {
  const facts = { ...settings, printer: settings.getRestPrinter(sale.table_zone, section) };
  return singleTickets(sale, content)
    .map((ticket) => getPrintSaleOrdersStr(sale, ticket, facts))
    .join('');
}

function nameOf(
  { kind, lines }: TicketContent & { lines: readonly SectionLine[] },
  { posUseOrderNumbers }: PrintSettings,
): string {
  // Only the first line's number goes into the name, even when the lines come from several orders.
  const number = posUseOrderNumbers && lines[0]?.order_number;
  return `${kind === 'annulment' ? 'Anulação do Pedido' : 'Pedido'}${number ? ` P/${number}` : ''}`;
}

function isPrintedHere(
  section: string,
  { terminalPosLayoutOrdersPrintOption, terminalPosLayoutOrdersPrinterTypesCodes }: PrintSettings,
): boolean {
  return (
    terminalPosLayoutOrdersPrintOption === 'all' || terminalPosLayoutOrdersPrinterTypesCodes.includes(section)
  );
}

/** Who has paid before hands over one ticket for each unit. */
function singleTickets(sale: PosSale, content: TicketContent): TicketContent[] {
  const isSeparate = sale.is_pre_payment && sale.pre_payment_print_orders_separately;
  // What is taken back stays together on one ticket, even when paid before.
  if (content.kind !== 'order' || !isSeparate) return [content];
  return content.lines.flatMap(units).map((unit) => ({ ...content, lines: [unit] }));
}

/** Half a portion is one too. */
function units(line: SectionLine): SectionLine[] {
  const single: SaleDetail[] = [];
  // Each turn takes one unit off what the last one left, until `rest` is null: 2.5 gives 1, 1 and
  // 0.5.
  for (let rest: SaleDetail | null = line; rest;) {
    const part = takeUnits(rest, 1);
    single.push(part.taken);
    rest = part.rest;
  }
  return single;
}
