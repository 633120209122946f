import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';

/** The record that stands for everybody whom the shop doesn't know, and the tax number of those who give none. */
export type FinalCustomer = Pick<Settings, 'finalCustomerId' | 'finalFiscalNumber'>;

/** Whom a sale is for. `final-with-number`: nobody whom the shop knows, but he wants his number on the document. */
export type CustomerKind = 'missing' | 'final' | 'final-with-number' | 'named';

export function customerKind(
  sale: Pick<PosSale, 'party_id' | 'party_fiscal_number'> | null,
  { finalCustomerId, finalFiscalNumber }: FinalCustomer,
): CustomerKind {
  if (!(Number(sale?.party_id) > 0)) return 'missing';
  if (!isSameId(sale?.party_id, finalCustomerId)) return 'named';
  return isSameId(sale?.party_fiscal_number, finalFiscalNumber) ? 'final' : 'final-with-number';
}

/** How the customer is called in a few words. `final`: those for the final consumer, where there is room for more or less. */
export function customerText(sale: PosSale | null, who: FinalCustomer, final = 'Consumidor Final'): string {
  switch (customerKind(sale, who)) {
    case 'missing':
      return 'Cliente ?';
    case 'final':
      return final;
    case 'final-with-number':
      return `NIF: ${sale?.party_fiscal_number ?? ''}`;
    case 'named':
      return sale?.party_name ?? '';
  }
}
