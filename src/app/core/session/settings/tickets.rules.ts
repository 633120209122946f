import type { TicketsInfo } from '../../records/ticket.model';
import { type Facts, setting } from './setting';

/** Access control with tickets, cards and doors. */
export const rows = {
  tickets_info: setting({} as TicketsInfo),
  tickets_printer_info: setting({} as Record<string, unknown>, 'ticketsPrinters'),
  config_system__use_tickets: setting(false, 'useTickets'),
  config_system__tickets_system: setting('', 'ticketsSystem'),
  config_system__tickets_number_format: setting('', 'ticketsNumberFormat'),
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
