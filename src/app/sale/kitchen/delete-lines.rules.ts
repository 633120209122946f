import type { SaleDetail } from '../../core/records/sale.model';
import { isPending } from '../pending-lines.rules';

interface DeleteRights {
  posUseOrders: boolean;
  beforeSubtotal: boolean;
  afterSubtotal: boolean;
}

/** What only waits for the kitchen is free to go; what was sent, or stands on a shown bill, takes a right. */
export function canDeleteDetail(
  line: SaleDetail,
  { posUseOrders, beforeSubtotal, afterSubtotal }: DeleteRights,
): boolean {
  if (line.in_table_consults) return afterSubtotal;
  return beforeSubtotal || (posUseOrders && isPending(line));
}
