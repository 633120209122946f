/*
 * Finds the sessions that a summary is about and words them as ticket lines for printing. A
 * session leads to its till, the till to its terminal and the terminal to its location; placeOf
 * follows that chain for the headings and for the location filter. The cash summary takes its
 * numbers from figuresOf, while the restaurant summary reads the issued sales itself.
 */
import { find, type Company, type TillSession } from '../company.ts';
import { moneyText } from '../money.ts';
import type { TicketLine } from '../documents/tickets.ts';
import { isSale, soldFor, sumOf } from '../reports/sales-facts.ts';
import { isIssued } from '../documents/documents.ts';
import { amountInTill, figuresOf } from './till-figures.ts';

interface Place {
  till: string;
  terminal: string;
  location: string;
  locationId: number;
}

/**
 * Each link is asserted, not checked: a till, terminal or location that a stored session still
 * leads to must not be removed, or this throws.
 */
export function placeOf(company: Company, session: TillSession): Place {
  const till = company.tills.find((candidate) => candidate.id === session.tillId)!;
  const terminal = company.terminals.find((candidate) => candidate.id === till.terminalId)!;
  const location = company.locations.find((candidate) => candidate.id === terminal.locationId)!;
  return {
    till: till.description,
    terminal: terminal.name,
    location: location.name,
    locationId: location.id,
  };
}

/** The tills of a location, or without one of the whole company, on one business day or several. */
export const sessionsOn = (
  company: Company,
  from: string,
  to: string,
  location?: string | number,
): TillSession[] =>
  company.sessions.filter(
    (session) =>
      session.date >= from &&
      session.date <= to &&
      (!location || placeOf(company, session).locationId === Number(location)),
  );

/** What should be in these tills, the money that they began with included. */
export function moneyInTills(company: Company, sessions: readonly TillSession[]): number {
  const figures = figuresOf(company, sessions);
  // The balance leaves the working capital out, so it is added here: 160 and 40 give 200.
  return amountInTill(figures) + figures.workingCapital;
}

export function tillSummary(company: Company, sessions: readonly TillSession[]): TicketLine[] {
  const figures = figuresOf(company, sessions);
  const text = (value: number): string => moneyText(company, value);
  // Exits are held as a positive number and shown negated, so the amounts add up to the total: 40
  // + 50 - 20 + 100 + 30 = 200.
  return [
    ...sessions.map((session) => {
      const { terminal, till } = placeOf(company, session);
      return `${terminal}, ${till}: ${session.date}`;
    }),
    ['Fundo de Maneio', text(figures.workingCapital)],
    ['Entradas', text(figures.incoming)],
    ['Saídas', text(-figures.exits)],
    ['Vendas a Dinheiro', text(figures.sales)],
    ['Recibos', text(figures.receipts)],
    ['TOTAL EM CAIXA', text(moneyInTills(company, sessions))],
  ];
}

/** How many tables ate, and for how much, by zone. */
export function restaurantSummary(company: Company, sessions: readonly TillSession[]): TicketLine[] {
  const ids = sessions.map(({ id }) => id);
  const tickets = company.tables.documents.filter(
    (document) => ids.includes(document.session) && isIssued(document) && isSale(document),
  );
  const total = sumOf(tickets, soldFor);
  const text = (value: number): string => moneyText(company, value);
  // Zones come in the order of their first ticket, and a zone without tickets gets no line.
  // Tickets without a table are gathered under 0.
  const zones = [...new Set(tickets.map(({ table }) => table?.table_zone_id ?? 0))];
  // The average divides by at least 1, so a day without tickets does not yield NaN. Three tickets
  // worth 45 in all average 15.
  return [
    ...zones.map((id): TicketLine => {
      const own = tickets.filter(({ table }) => (table?.table_zone_id ?? 0) === id);
      // The counter's name stands in wherever no zone has this id, as for tickets without a table.
      const name = find(company, 'zones', id)?.description ?? 'Balcão';
      return [`${name}: ${own.length} Tickets`, text(sumOf(own, soldFor))];
    }),
    ['Tickets', String(tickets.length)],
    ['Média por Ticket', text(total / (tickets.length || 1))],
    ['TOTAL', text(total)],
  ];
}
