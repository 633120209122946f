import { DocumentNature } from '../core/enums';

/** What tells whether a stored sale still keeps somebody busy. */
export interface StoredSale {
  document_nature?: DocumentNature;
  is_partial?: boolean;
  is_internal_consumption?: boolean;
  total_amount?: number;
  details?: readonly unknown[];
}

/** Sales that somebody still has to pay; partial payments and table consultations only accompany one. */
export function isActiveSale(sale: StoredSale): boolean {
  const accompaniesAnother = sale.is_partial || sale.document_nature === DocumentNature.table_consult;
  if (accompaniesAnother || sale.is_internal_consumption) return false;
  return (sale.total_amount ?? 0) > 0 || !!sale.details?.length;
}
