/*
 * Holds the tickets service behind a dynamic import, so that naming it here doesn't load it.
 */
import { later } from '../../core/later';

export const fetchTickets = later(() => import('./tickets.service').then((file) => file.TicketsService));
