import type { TpaTicket } from '../core/records/tpa-ticket.model';

/** How a device has ended a payment, or the giving back of one. */
export type MoneyOutcome =
  | { is: 'moved'; ticket?: TpaTicket }
  /** The operator has read why. */
  | { is: 'not-moved' }
  /** Nobody knows. `hint`: markup that helps whoever has to find out at the device. */
  | { is: 'unknown'; hint?: string };
