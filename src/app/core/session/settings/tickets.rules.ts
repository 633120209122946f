import type { TicketsInfo } from '../../records/ticket.model';
import { type Facts, setting } from './setting';

/** Access control with tickets, cards and doors. */
export const rows = {
  ticketsPrinters: setting('tickets_printer_info', {} as Record<string, unknown>),
  useTickets: setting('config_system__use_tickets', false),
  ticketsSystem: setting('config_system__tickets_system', ''),
  ticketsNumberFormat: setting('config_system__tickets_number_format', ''),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  tickets_info: {} as TicketsInfo,
};

export const ticketsUsers = ({ record }: Facts) => record.tickets_info.users || [];
export const ticketsCards = ({ record }: Facts) => record.tickets_info.cards || [];
export const ticketsDoors = ({ record }: Facts) => record.tickets_info.doors || [];
export const ticketsConfigs = ({ record }: Facts) => record.tickets_info.configs || [];

/** What the tickets application is opened with. */
export const ticketsData = (facts: Facts): Record<string, unknown> =>
  facts.record.config_system__use_tickets
    ? {
        company_code: facts.record.company_code,
        tickets_number_format: facts.record.config_system__tickets_number_format,
        tickets_users: ticketsUsers(facts),
        tickets_cards: ticketsCards(facts),
        tickets_doors: ticketsDoors(facts),
        tickets_configs: ticketsConfigs(facts),
        tickets_printers: facts.record.tickets_printer_info,
        time_to_pass: 6,
        time_to_next_pass: 60,
      }
    : {};
