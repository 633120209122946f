/*
 * Names the document of a sale, tells what its nature demands when it is closed, and decides which
 * document it becomes. For that decision `withDocumentInfo` takes off the old document's identity,
 * settles the nature, tries an offline series if asked to, and otherwise uses the terminal's
 * document where the nature fits. The given sale is never changed: a new one is returned.
 */
import { DocumentNature, DocumentStatus } from '../../core/enums';
import type { PosSale } from '../../core/records/sale.model';
import type { SaleSettings } from '../sale-settings.model';

/**
 * A nature that is left out, such as an internal document, gets its name in `documentName` from
 * the marks of the sale.
 */
const NAMES: Partial<Record<DocumentNature, string>> = {
  [DocumentNature.invoice_receipt]: 'Factura-Recibo',
  [DocumentNature.simplified_invoice]: 'Factura-Simplificada',
  [DocumentNature.invoice]: 'Factura',
  [DocumentNature.work_sheet]: 'Folha de Obra',
  [DocumentNature.transport_guide]: 'Guia de Transporte',
  [DocumentNature.purchase_order]: 'Encomenda',
  [DocumentNature.table_consult]: 'Consulta de Mesa',
};

/** What a terminal may issue while the cloud service answers, and while it does not. */
const ONLINE: readonly DocumentNature[] = [
  DocumentNature.invoice_receipt,
  DocumentNature.simplified_invoice,
  DocumentNature.invoice,
  DocumentNature.work_sheet,
  DocumentNature.purchase_order,
  DocumentNature.transport_guide,
  DocumentNature.internal_document,
];
/**
 * Simplified invoices are absent because `offline` turns them into invoice receipts before it
 * looks here.
 */
const OFFLINE: readonly DocumentNature[] = [
  DocumentNature.invoice,
  DocumentNature.invoice_receipt,
  DocumentNature.table_consult,
  DocumentNature.internal_document,
];

/** Take a term of payment, or nothing, where the others are paid as they are closed. */
const NOT_PAID_AT_CLOSE: readonly DocumentNature[] = [
  DocumentNature.invoice,
  DocumentNature.work_sheet,
  DocumentNature.purchase_order,
  DocumentNature.transport_guide,
];
const FOR_KNOWN_CUSTOMERS: readonly DocumentNature[] = [
  DocumentNature.transport_guide,
  DocumentNature.work_sheet,
  DocumentNature.purchase_order,
];

/**
 * The nature goes before the marks: a reservation whose nature is an invoice is called "Factura".
 */
export function documentName(sale: PosSale): string {
  const name = NAMES[sale.document_nature];
  if (name) return name;
  if (sale.is_reservation) return 'Reserva';
  return sale.is_internal_consumption ? 'Consumo Interno' : 'Venda';
}

/**
 * The marks overrule the nature: a simplified invoice is paid at close, but not when it is a
 * reservation or internal consumption.
 */
export function askPaymentOnClose(sale: PosSale): boolean {
  return (
    !NOT_PAID_AT_CLOSE.includes(sale.document_nature) && !sale.is_reservation && !sale.is_internal_consumption
  );
}

/**
 * Judges by the nature alone, without looking at which customer the sale has.
 */
export function canFinalizeWithFinalCustomer(sale: PosSale): boolean {
  return !FOR_KNOWN_CUSTOMERS.includes(sale.document_nature);
}

export function canShowRequiredDeliveryDate(sale: PosSale): boolean {
  return Boolean(
    sale.document_nature === DocumentNature.purchase_order || sale.is_laundry || sale.is_reservation,
  );
}

type NatureSettings = Pick<
  SaleSettings,
  | 'terminalPosDocumentId'
  | 'terminalDocumentSerieId'
  | 'terminalPosDocumentNature'
  | 'getSerieOfflineByNature'
>;

/**
 * Decides which document a sale becomes: of the nature that is asked for, else of the terminal's own. `isOffline`
 * asks for one that this terminal numbers itself; where there is no series for that the sale stays online.
 */
export function withDocumentInfo(
  sale: PosSale,
  settings: NatureSettings,
  { nature, isOffline = false }: { nature?: DocumentNature; isOffline?: boolean } = {},
): PosSale {
  // These four belong to the former document. Without taking them off, a sale whose new nature has
  // no document at this terminal would keep the old id and series.
  const { document, document_serie, document_code, document_serie_code, ...bare } = sale;
  // A nature that is asked for is taken as it is, without a look at `ONLINE`: a table consult
  // passes, though it isn't in that list.
  const next: PosSale = {
    ...bare,
    document_nature: nature ?? natureOf(sale, settings),
    is_offline: false,
    doc_key: null,
    document_status: DocumentStatus.in_preparation,
  };
  // `offline` gives null when it finds no usable series, and the sale then goes on as an online
  // one, as `next` already says.
  return (isOffline && offline(next, settings)) || { ...next, ...terminalDocument(next, settings) };
}

/**
 * Without a document of the terminal the sale keeps its own nature. Either must be in `ONLINE`: an
 * estimate is not, so it becomes a simplified invoice.
 */
function natureOf(sale: PosSale, settings: NatureSettings): DocumentNature {
  const own = settings.terminalPosDocumentId ? settings.terminalPosDocumentNature : sale.document_nature;
  return own && ONLINE.includes(own) ? own : DocumentNature.simplified_invoice;
}

/**
 * The terminal's ids hold for its own nature only. For another one nothing is added, and the sale
 * goes on without a document id.
 */
function terminalDocument({ document_nature }: PosSale, settings: NatureSettings): Partial<PosSale> {
  const { terminalPosDocumentId, terminalDocumentSerieId, terminalPosDocumentNature } = settings;
  return terminalPosDocumentId && terminalPosDocumentNature === document_nature
    ? { document: terminalPosDocumentId, document_serie: terminalDocumentSerieId ?? undefined }
    : {};
}

/**
 * With a series of document 40 for invoice receipts, a simplified invoice comes out as a receipt
 * with document 40. Where an id is missing or 0 the answer is null, and the swapped nature is
 * dropped with it, so the online sale keeps the one it had.
 */
function offline(sale: PosSale, { getSerieOfflineByNature }: NatureSettings): PosSale | null {
  const nature =
    sale.document_nature === DocumentNature.simplified_invoice
      ? DocumentNature.invoice_receipt
      : sale.document_nature;
  const series = OFFLINE.includes(nature) ? getSerieOfflineByNature(nature) : null;
  if (!series?.serie_id || !series.document_id) return null;
  return {
    ...sale,
    is_offline: true,
    document_nature: nature,
    document: series.document_id,
    document_serie: series.serie_id,
    document_code: series.document_code,
    document_serie_code: series.serie_code,
  };
}
