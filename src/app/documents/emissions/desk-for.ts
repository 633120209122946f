import type { DocumentLine } from '../../core/records/document.model';
import { Conversions } from './conversions';
import { CreditNotes } from './credit-notes';
import type { EmissionDesk } from './emission-desk';
import type { ConvertedKind } from './emission.rules';
import { GiftTickets } from './gift-tickets';
import { Receipts } from './receipts';

/** What is to be made from a document: a document of another kind, or a sale of what it converts. */
export interface EmissionOrder {
  makes: 'credit-note' | 'receipt' | 'gift-ticket' | `sale-of-${ConvertedKind}`;
  id: number;
  /** For gift tickets, which ask nothing of the cloud service. */
  lines?: readonly DocumentLine[];
}

/** To be called where services can be injected. */
export function deskFor({ makes, id, lines = [] }: EmissionOrder): EmissionDesk {
  switch (makes) {
    case 'credit-note':
      return new CreditNotes(id);
    case 'receipt':
      return new Receipts(id);
    case 'gift-ticket':
      return new GiftTickets(id, lines);
    case 'sale-of-order':
      return new Conversions(id, 'order');
    case 'sale-of-estimate':
      return new Conversions(id, 'estimate');
    case 'sale-of-guide':
      return new Conversions(id, 'guide');
  }
}
