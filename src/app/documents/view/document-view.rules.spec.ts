/*
 * Checks the state, the buttons and the page that the rules derive from plain header objects,
 * without any service. One table runs many kinds of document with every right granted, so the
 * header alone decides. A second test turns the rights off and lets the header ask for much, so
 * the rights decide. The last one feeds the same page in the forms in which a reply may bring it.
 */
import { DocumentNature } from '../../core/enums';
import type { DocumentHeader } from '../../core/records/document.model';
import { documentActions, type DocumentRights, pageOf, printActions, stateOf } from './document-view.rules';

const all: DocumentRights = {
  settings: {
    terminalHasStubPrinter: true,
    locationUsePosGiftTicket: true,
    locationUsePosA4PrintLayout: true,
    posUseTips: true,
    terminalPosLayoutModeIsRestaurant: true,
  },
  mayReprintTickets: true,
  mayPrintGiftTickets: true,
  mayAnnul: true,
  mayEmitCreditNotes: true,
  mayEmitReceipts: true,
  maySell: true,
};
/**
 * The base has neither `finalized` nor `annuled`, which makes it a document in preparation.
 * `change` is spread last and overrides it.
 */
const header = (change: Partial<DocumentHeader>): DocumentHeader => ({
  id: 1,
  document_key: 'FR 1/1',
  document_name: 'Factura-Recibo',
  document_nature: DocumentNature.invoice_receipt,
  can_send_by_email: true,
  ...change,
});
/**
 * `document__ask_payment_onclose` is what keeps `emit-receipt` away: the invoice paid at once has
 * it and gets no such button, while the unpaid invoice lacks it and does.
 */
const paid = { finalized: true, is_paid: true, document__ask_payment_onclose: true };

it.each<[string, Partial<DocumentHeader>, string, string]>([
  [
    'a receipt of today',
    { ...paid, is_nature_invoice_receipt: true },
    'Pago',
    'print-sale email-sale print-gift-ticket print-a4-sale duplicate-sale annul-sale add-amount-tip emit-credit-note',
  ],
  [
    'an unpaid invoice',
    { finalized: true, is_nature_invoice: true, total_due_amount_currency: 5 },
    'Em Dívida',
    'print-sale email-sale print-gift-ticket print-a4-sale duplicate-sale annul-sale emit-credit-note emit-receipt',
  ],
  [
    'an invoice that was paid at once',
    { ...paid, is_nature_invoice: true },
    'Pago',
    'print-sale email-sale print-gift-ticket print-a4-sale duplicate-sale annul-sale emit-credit-note',
  ],
  [
    'a credit note',
    { ...paid, document_nature: DocumentNature.credit_note },
    'Pago',
    'print-sale email-sale print-a4-sale annul-sale',
  ],
  ['an annulled one', { annuled: true }, 'Anulado', 'print-sale print-a4-sale duplicate-sale'],
  [
    'a reservation',
    { finalized: true, is_nature_product_reservation: true },
    'Pendente',
    'duplicate-sale annul-sale emit-sale',
  ],
  ['one in preparation', {}, 'Em Preparação', ''],
  [
    'the bill of an open table',
    { ...paid, document_nature: DocumentNature.table_consult, origin_document_header_id: 2 },
    'Pago',
    'open-origin-document',
  ],
])('%s', (_title, change, state, actions) => {
  const document = header(change);
  expect(stateOf(document).text).toBe(state);
  // The ids are compared as one string, print actions first, so a button in the wrong place fails
  // the test just as a missing one does.
  const offered = [...printActions(document, all), ...documentActions(document, all)];
  expect(offered.map(({ id }) => id).join(' ')).toBe(actions);
});

it('offers only copies to somebody who may do nothing else', () => {
  const no = <T extends object>(rights: T) =>
    Object.fromEntries(Object.keys(rights).map((right) => [right, false])) as T;
  // `no` looks at the top level only and would turn `settings` itself into false, so its fields
  // are switched off separately.
  const none = { ...no(all), settings: no(all.settings) };
  // An invoice and an estimate at once: the flags meet the conditions of many buttons together, so
  // that it is the missing rights that hold them back.
  const everything = {
    ...paid,
    document__ask_payment_onclose: false,
    has_accessory_tickets: true,
    is_laundry_document: true,
    is_nature_invoice: true,
    is_nature_estimate: true,
  };
  const offered = [printActions, documentActions].flatMap((actions) => actions(header(everything), none));
  expect(offered.map(({ id }) => id)).toEqual(['print-sale', 'email-sale']);
});

// The first reply cuts the heading's tag between two pieces, so it can be found only after they
// are joined. The paragraph before it must be gone from the result.
it.each([
  { comes: 'in pieces', reply: { printable: ['<p>Original</p><h', '2>Factura</h2>', '<p>Café</p>'] } },
  { comes: 'in one piece', reply: { printable: '<h2>Factura</h2><p>Café</p>' } },
  { comes: 'as for a printer', reply: { printable: null, print_commands: ['<h2>Factura</h2><p>Café</p>'] } },
])('shows a document that comes $comes', ({ reply }) => {
  expect(pageOf({ has_document: true, ...reply })).toBe('<h2>Factura</h2><p>Café</p>');
});
