import type { PosSale } from '../../core/records/sale.model';

/** More than others can add while a terminal waits to look for its own. */
const KEPT = 20;

/**
 * The sale with a mark that tells whether this save has arrived. It stays when others save the sale after it, which
 * the stamp of the master station does not.
 */
export function withSaveMark(sale: PosSale, mark: string): PosSale {
  return { ...sale, save_marks: [...(sale.save_marks ?? []), mark].slice(-KEPT) };
}

export function hasSaveMark(sale: PosSale | null, mark: string): boolean {
  return Boolean(sale?.save_marks?.includes(mark));
}
