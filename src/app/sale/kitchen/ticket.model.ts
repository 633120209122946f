import type { PosSale } from '../../core/records/sale.model';
import type { TicketContent } from './ticket.rules';

/** What one section gets on paper. */
export interface PrintJob {
  section: string;
  content: TicketContent;
  /** What the operator knows it by: "Pedido P/0012". */
  name: string;
  copies: number;
  /** How often the printer's drawer opens after each copy, unless that comes out late. */
  drawerPulses: number;
}

/** On its way to paper. Plain data: it is kept until it is there, also by a till that is started anew. */
export interface Ticket extends PrintJob {
  id: string;
  /** That of the order, or annulment, whose tickets they are. */
  orderId: string;
  /** As it was then, without lines and dishes, and with who ordered as its salesman. */
  sale: PosSale;
  /** In milliseconds. */
  writtenAt: number;
  /** The kitchen may have it already: whoever reads it again must not cook it again. */
  mayBeOut: boolean;
  /** It has waited for its printer. */
  isLate?: boolean;
  /** Nobody could tell whether the guests still want all of it. */
  isUnsure?: boolean;
}

/** After a few hours nobody cooks it any more. */
export const KEPT_FOR = 3 * 3_600_000;

export const isStale = ({ writtenAt }: Pick<Ticket, 'writtenAt'>): boolean =>
  Date.now() - writtenAt > KEPT_FOR;
