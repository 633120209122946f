/*
 * Checks which menu entries and document actions depend on which right. Each `offers` call pairs
 * ids with the name of a permission method and gives a function that lists the ids a till offers,
 * using the app's own menu and action rules with services taken from that till.
 */
import { entriesFor } from '../components/menus/menu.rules';
import { MenusService } from '../components/menus/menus.service';
import type { DocumentHeader } from '../core/records/document.model';
import { tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import { SAFTS_MENU } from './tax-files/safts-menu.rules';
import { DocumentOperationsService } from './view/document-operations.service';
import { documentActions, printActions } from './view/document-view.rules';

const { offers } = tillsWithoutRights();

// 'info-saft' isn't paired with a right because its entry has no condition.
offers('tax files', { 'add-saft': 'hasAddPermissionSafts', 'view-safts': 'hasPermissionSafts' }, (till) =>
  entriesFor(SAFTS_MENU, till.get(MenusService).context).map(({ value }) => value),
);
offers(
  'invoice',
  {
    'print-accessory-ticket': 'hasPermissionAllowReprintAccessoryTicket',
    'print-gift-ticket': 'hasPermissionPosPrintOfferTickets',
    'annul-sale': 'hasPermissionAnnulDocuments',
    'emit-credit-note': 'hasPermissionNewCreditNote',
    'emit-receipt': 'hasPermissionNewReceipt',
  },
  (till) => {
    // Just three fields of a header, hence the cast below; a rule that reads another field finds
    // it undefined.
    const invoice = { finalized: true, is_nature_invoice: true, has_accessory_tickets: true };
    const rights = till.get(DocumentOperationsService).rights();
    // Printing and other actions come from two functions; they are joined because the pairs above
    // cover both.
    const actions = [printActions, documentActions].flatMap((of) => of(invoice as DocumentHeader, rights));
    return actions.map(({ id }) => id);
  },
);
