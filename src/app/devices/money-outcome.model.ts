import type { TpaTicket } from '../core/records/tpa-ticket.model';

/** How a device has ended a payment, or the giving back of one. */
export type MoneyOutcome =
  /** `amount`: when it is not what was asked for. */
  | { is: 'moved'; ticket?: TpaTicket; amount?: number }
  /** The operator has read why. */
  | { is: 'not-moved' }
  /**
   * Nobody knows. `hint` helps whoever has to find out at the device, and by its number `operation` the device can still
   * be told that nobody wants it any more.
   */
  | { is: 'unknown'; hint?: string; operation?: string };
