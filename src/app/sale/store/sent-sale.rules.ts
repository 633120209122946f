import type { PosSale, SentSale } from '../../core/records/sale.model';

/**
 * An open sale as it was sent: it may have its document, made of just this. Null when it was not. A part keeps what its
 * table was sent as, but is another sale.
 */
export function sentOf({ guid, sent }: PosSale): SentSale | null {
  return sent?.guid === guid ? sent : null;
}
