import type { SaleDetail } from '../../core/records/sale.model';
import { isPending } from '../lines/pending-lines.rules';

interface DeleteRights {
  /** Of this very sale: see `usesOrders`. */
  usesOrders: boolean;
  beforeSubtotal: boolean;
  afterSubtotal: boolean;
}

/** What only waits for the kitchen is free to go; what was sent, or stands on a shown bill, takes a right. */
export function canDeleteDetail(
  line: SaleDetail,
  { usesOrders, beforeSubtotal, afterSubtotal }: DeleteRights,
): boolean {
  if (line.in_table_consults) return afterSubtotal;
  return beforeSubtotal || (usesOrders && isPending(line));
}
