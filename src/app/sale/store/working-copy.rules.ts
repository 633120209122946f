import type { PosSale } from '../../core/records/sale.model';
import { isLockedBy } from './locks.rules';

/**
 * A waiter's copy as the master station will take it back, or null when the table is no longer his. What is stored may
 * be newer although nobody else has touched it: the answer to a save was lost, or the terminal was switched off.
 */
export function withStored(
  copy: PosSale,
  stored: PosSale | null,
  station: { terminalId: number },
): PosSale | null {
  if (!stored || !isLockedBy(stored, station)) return null;
  if (stored.updated === copy.updated) return copy;
  // After an order the stored sale counts: the copy still holds its lines as if the kitchen had not heard of them.
  const hasOrdered = stored.save_marks?.at(-1) !== copy.save_marks?.at(-1);
  return hasOrdered ? { ...stored, is_active: true } : { ...copy, updated: stored.updated };
}
