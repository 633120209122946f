import type { SaleDetail } from '../../core/records/sale.model';
import { isPending } from '../lines/pending-lines.rules';

interface DeleteRights {
  /** Somebody cooks for the sale of this line. */
  isCookedFor: boolean;
  beforeSubtotal: boolean;
  afterSubtotal: boolean;
}

/** What only waits for the kitchen is free to go; what was sent, or stands on a shown bill, takes a right. */
export function canDeleteDetail(
  line: SaleDetail,
  { isCookedFor, beforeSubtotal, afterSubtotal }: DeleteRights,
): boolean {
  if (line.in_table_consults) return afterSubtotal;
  return beforeSubtotal || (isCookedFor && isPending(line));
}
