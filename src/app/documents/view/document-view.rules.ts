/*
 * Derives from a document's header the name of its state and the buttons that it offers, and cuts
 * the page to be shown out of a reply. Nothing is fetched or changed here: what the terminal and
 * its operator may do comes in as `DocumentRights`. `printActions` and `documentActions` pair each
 * candidate with a condition, and `offered` turns those that hold into buttons in the order of the
 * list. The id of a button is the action that is run later.
 */
import type { ActionButton } from '../../components/actions/action-button';
import { DocumentNature } from '../../core/enums';
import type { DocumentHeader, DocumentResponse } from '../../core/records/document.model';
import type { Settings } from '../../core/session/settings';
import { actionKey } from './document-source';

/** The page from its first heading on: what stands above is for paper. Some documents come in one piece. */
export function pageOf({ printable, print_commands }: DocumentResponse): string {
  // `print_commands` is used only when `printable` is null or undefined. Wrapping and flattening
  // makes a list of either form: 'x' becomes ['x'], and ['x', 'y'] stays as it is.
  const pieces = [printable ?? print_commands ?? []].flat();
  // The pieces are joined without a separator, because a tag may begin in one and end in the next.
  const page = pieces.filter((piece) => typeof piece === 'string').join('');
  // Without a heading `indexOf` gives -1, and `slice(-1)` would leave only the last character.
  // Raised to 0, it keeps the whole page.
  return page.slice(Math.max(0, page.indexOf('<h2')));
}

interface DocumentState {
  text: string;
  color: 'danger' | 'success' | 'warning' | 'primary';
}

/**
 * The first test that holds decides, so the order matters: an annulled document says Anulado even
 * when it is finalized and paid, and a conversion is named before a debt.
 */
export function stateOf(document: DocumentHeader): DocumentState {
  if (document.annuled) return { text: 'Anulado', color: 'danger' };
  if (!document.finalized) return { text: 'Em Preparação', color: 'primary' };
  const { is_nature_purchase_order: isOrder, is_nature_product_reservation: isReservation } = document;
  // Chosen once for both cases below: a reservation says Facturada when converted in full and
  // Parcial/Facturada when converted in part.
  const converted = isOrder ? 'Satisfeita' : isReservation ? 'Facturada' : 'Convertida';
  if (document.is_converted) return { text: converted, color: 'success' };
  if (document.is_partial_converted) return { text: `Parcial/${converted}`, color: 'warning' };
  // Orders and reservations stop here, so one with an amount due still says Pendente and not Em
  // Dívida.
  if (isOrder || isReservation) return { text: 'Pendente', color: 'primary' };
  if ((document.total_due_amount_currency ?? 0) > 0) return { text: 'Em Dívida', color: 'danger' };
  return { text: document.is_paid ? 'Pago' : 'Finalizado', color: 'success' };
}

export type DocumentActionId =
  | 'print-sale'
  | 'print-accessory-ticket'
  | 'print-stub-ticket'
  | 'email-sale'
  | 'print-gift-ticket'
  | 'print-a4-sale'
  | 'duplicate-sale'
  | 'annul-sale'
  | 'add-amount-tip'
  | 'open-origin-document'
  | 'emit-credit-note'
  | 'emit-receipt'
  | 'emit-sale';

/** What the terminal is set up for, and what its operator may do. */
export interface DocumentRights {
  settings: Pick<
    Settings,
    | 'locationUsePosA4PrintLayout'
    | 'locationUsePosGiftTicket'
    | 'posUseTips'
    | 'terminalHasStubPrinter'
    | 'terminalPosLayoutModeIsRestaurant'
  >;
  mayReprintTickets: boolean;
  mayPrintGiftTickets: boolean;
  mayAnnul: boolean;
  mayEmitCreditNotes: boolean;
  mayEmitReceipts: boolean;
  maySell: boolean;
}

/**
 * Only the truth of `isOffered` counts, and a chain of `&&` may leave undefined in it, hence
 * `unknown`. The rest follows the order of `actionKey`'s parameters, since `offered` spreads it
 * into that call. An entry without a color gets that function's default.
 */
type Entry = [isOffered: unknown, id: DocumentActionId, text: string, icon: string, color?: string];

/** On paper, or by e-mail. */
export function printActions(document: DocumentHeader, may: DocumentRights): ActionButton[] {
  const { finalized, is_nature_product_reservation: isReservation } = document;
  // An annulled document can be printed even if it is not finalized. A header with only `annuled`
  // set offers print-sale, and print-a4-sale where the location uses that layout, but no e-mail.
  const isPrinted = (finalized || document.annuled) && !isReservation;
  return offered(document, [
    [isPrinted, 'print-sale', 'Imprimir Talão', 'print-outline'],
    [
      finalized && document.has_accessory_tickets && may.mayReprintTickets,
      'print-accessory-ticket',
      'Imprimir Tickets',
      'print-outline',
    ],
    [
      finalized && document.is_laundry_document && may.settings.terminalHasStubPrinter,
      'print-stub-ticket',
      'Imprimir Stub',
      'print-outline',
    ],
    [
      finalized && document.can_send_by_email && !isReservation,
      'email-sale',
      'Enviar E-mail',
      'mail-outline',
    ],
    [
      finalized && isInvoice(document) && may.settings.locationUsePosGiftTicket && may.mayPrintGiftTickets,
      'print-gift-ticket',
      'Talão Oferta',
      'print-outline',
    ],
    [isPrinted && may.settings.locationUsePosA4PrintLayout, 'print-a4-sale', 'Imprimir A4', 'print-outline'],
  ]);
}

/** What changes the document, or makes others of it. */
export function documentActions(document: DocumentHeader, may: DocumentRights): ActionButton[] {
  const { finalized, document__ask_payment_onclose: isPaidAtClose } = document;
  const isConvertible =
    document.is_nature_purchase_order ||
    document.is_nature_transport_guide ||
    document.is_nature_estimate ||
    document.is_nature_product_reservation;
  // A plain invoice takes no tip, even when it is paid at close.
  const takesTips =
    isPaidAtClose && (document.is_nature_simplified_invoice || document.is_nature_invoice_receipt);
  // Built without `offered`, which returns nothing for the bill of an open table: this is the one
  // button that such a bill keeps.
  const origin: ActionButton[] = document.origin_document_header_id
    ? [actionKey('open-origin-document', document.origin_document_header ?? '', 'document-text-outline')]
    : [];
  // `annulmentActions` does not test for an open bill itself, so that case is held back here.
  return [
    ...(isOpenBill(document) ? [] : annulmentActions(document, may)),
    ...offered(document, [
      [
        finalized && may.settings.posUseTips && takesTips,
        'add-amount-tip',
        'Gorjeta',
        'cash-outline',
        'success',
      ],
    ]),
    ...origin,
    ...offered(document, [
      [
        finalized && isInvoice(document) && may.mayEmitCreditNotes,
        'emit-credit-note',
        'Devolução Troca',
        'swap-horizontal-outline',
      ],
      [
        finalized && !isPaidAtClose && document.is_nature_invoice && may.mayEmitReceipts,
        'emit-receipt',
        'Emitir Recibo',
        'receipt-outline',
      ],
      [finalized && isConvertible && may.maySell, 'emit-sale', 'Emitir Venda', 'documents-outline'],
    ]),
  ];
}

const isInvoice = (document: DocumentHeader) =>
  document.is_nature_invoice || document.is_nature_invoice_receipt || document.is_nature_simplified_invoice;

/** They give money back or take it for what was sold before: there is nothing to be sold once more. */
const WITHOUT_SALE: readonly DocumentNature[] = [
  DocumentNature.credit_note,
  DocumentNature.receipt,
  DocumentNature.receipt_ric,
];

/** Also of documents that the cloud service does not have yet. */
export function annulmentActions(
  { finalized, annuled, document_nature }: Pick<DocumentHeader, 'finalized' | 'annuled' | 'document_nature'>,
  { settings, mayAnnul }: Pick<DocumentRights, 'settings' | 'mayAnnul'>,
): ActionButton[] {
  const canAnnul = finalized && mayAnnul;
  const canSellAnew = settings.terminalPosLayoutModeIsRestaurant && !WITHOUT_SALE.includes(document_nature);
  // Estorno needs either the right to annul a finalized document or one that is annulled already.
  // In the second case only the sale is left to be opened, so `mayAnnul` is not asked for.
  return [
    ...(canSellAnew && (canAnnul || annuled)
      ? [actionKey('duplicate-sale', 'Estorno', 'refresh-outline', 'danger')]
      : []),
    ...(canAnnul ? [actionKey('annul-sale', 'Anular', 'close-circle-outline', 'danger')] : []),
  ];
}

/** The bill of a table that is still open is only looked at. */
const isOpenBill = ({ document_nature }: DocumentHeader) => document_nature === DocumentNature.table_consult;

function offered(document: DocumentHeader, entries: Entry[]): ActionButton[] {
  if (isOpenBill(document)) return [];
  // The condition is dropped from each entry after filtering, and the remaining values become the
  // arguments of `actionKey`.
  return entries.filter(([isOffered]) => isOffered).map(([, ...entry]) => actionKey(...entry));
}
