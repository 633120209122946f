import type { PosSale } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';

export interface CustomerFacts {
  sale: PosSale | null;
  /** The customer record of everybody whom the shop doesn't know. */
  finalCustomerId: number | null;
  finalFiscalNumber: string;
}

export const hasCustomer = ({ sale }: CustomerFacts) => Number(sale?.party_id) > 0;
const isFinalCustomer = (facts: CustomerFacts) =>
  hasCustomer(facts) && isSameId(facts.sale?.party_id, facts.finalCustomerId);
const hasFinalNumber = ({ sale, finalFiscalNumber }: CustomerFacts) =>
  isSameId(sale?.party_fiscal_number, finalFiscalNumber);

/** A customer whom the shop knows. */
export const isOtherCustomer = (facts: CustomerFacts) => hasCustomer(facts) && !isFinalCustomer(facts);
/** Nobody whom the shop knows, but he wants his tax number on the document. */
export const isFinalWithNumber = (facts: CustomerFacts) => isFinalCustomer(facts) && !hasFinalNumber(facts);

/** `final`: what the final consumer is called where this is shown. */
export function customerName(facts: CustomerFacts, final: string): string {
  if (!hasCustomer(facts)) return 'Cliente ?';
  if (!isFinalCustomer(facts)) return facts.sale?.party_name ?? '';
  return hasFinalNumber(facts) ? final : `NIF: ${facts.sale?.party_fiscal_number ?? ''}`;
}
