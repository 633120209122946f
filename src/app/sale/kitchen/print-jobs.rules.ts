import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { takeUnits } from '../lines/line-units.rules';
import type { KitchenSettings } from './kitchen-settings.model';
import type { SectionLine, SectionLines } from './sections.rules';
import { getPrintSaleOrdersStr, type TicketContent, type TicketFacts } from './ticket.rules';

/** One ticket for one printer. */
export interface PrintJob {
  section: string;
  /** What the operator reads when it does not come out. */
  name: string;
  text: string;
  copies: number;
  /** How often the printer's drawer opens after each copy. */
  drawerPulses: number;
}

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
  return [
    ...[...(annulments ?? [])].map(([section, lines]) => [section, [{ kind: 'annulment', lines }]] as const),
    ...[...(orders ?? [])].map(([section, lines]) => [section, orderTickets(sale, lines)] as const),
  ].flatMap(([section, tickets]: readonly [string, readonly TicketContent[]]) => {
    const printer = settings.getRestPrinter(sale.table_zone, section);
    if (printer?.use_kds || !isPrintedHere(section, settings)) return [];
    const text = tickets
      .map((ticket) => getPrintSaleOrdersStr(sale, ticket, { ...settings, printer }))
      .join('');
    if (!text) return [];
    const drawerPulses = printer?.open_cash_drawer_after_order
      ? Math.max(1, printer.open_cash_drawer_after_order_times ?? 1)
      : 0;
    const name = nameOf(tickets[0]!, settings);
    return { section, name, text, copies: printer?.number_of_copies || 1, drawerPulses };
  });
}

function nameOf(ticket: TicketContent, { posUseOrderNumbers }: PrintSettings): string {
  const number = posUseOrderNumbers && ticket.kind !== 'message' && ticket.lines[0]?.order_number;
  return `${ticket.kind === 'annulment' ? 'Anulação do Pedido' : 'Pedido'}${number ? ` P/${number}` : ''}`;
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
function orderTickets(sale: PosSale, lines: readonly SectionLine[]): TicketContent[] {
  const isSeparate = sale.is_pre_payment && sale.pre_payment_print_orders_separately;
  const tickets = isSeparate ? lines.flatMap(units).map((unit) => [unit]) : [lines];
  return tickets.map((ticket) => ({ kind: 'order', lines: ticket }));
}

/** Half a portion is one too. */
function units(line: SectionLine): SectionLine[] {
  const single: SaleDetail[] = [];
  for (let rest: SaleDetail | null = line; rest;) {
    const part = takeUnits(rest, 1);
    single.push(part.taken);
    rest = part.rest;
  }
  return single;
}
