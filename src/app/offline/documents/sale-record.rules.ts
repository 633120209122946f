/*
 * Turns an offline document into a flat record for keeping, and back again. Going in, the header
 * and the three lists become separate JSON strings, beside a few plain fields and a Portuguese
 * sentence about the sale. Coming back, only those four strings are read, so changing a plain
 * field such as doc_status alone does not alter the rebuilt document.
 */
import { DocumentStatus } from '../../core/enums';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import type { OfflineSaleRecord } from '../../core/records/offline-sale.model';
import type { SalesmanEntry } from '../../core/records/salesman.model';
import { type Billing, getSaleBillingName } from '../../sale/store/sale-names.rules';
import { nameOfSalesman } from '../salesman-records.rules';

interface RecordFacts {
  /** Company, location and offline series. */
  key: string;
  /** Who sold; the document's own salesman when nobody has identified himself. */
  salesman?: number | null;
  salesmen: readonly SalesmanEntry[];
  billing: Billing;
}

/** The document as the agent keeps it for the cloud service. */
export function offlineSaleRecord(document: OfflineDocument, facts: RecordFacts): OfflineSaleRecord {
  // Whatever is not one of the three lists lands in the header, so another JSON-friendly field
  // survives the round trip without a change here.
  const { details, taxes, payments, ...header } = document;
  return {
    key: facts.key,
    ...(document.id && { doc_id: document.id }),
    doc_key: document.doc_key,
    doc_status: document.document_status ?? DocumentStatus.finalized,
    header: JSON.stringify(header),
    details: JSON.stringify(details),
    taxes: JSON.stringify(taxes),
    payments: JSON.stringify(payments),
    extra: '',
    action_description: describe(document, facts),
  };
}

/**
 * Only an annulled status reads "anulada"; a missing one reads "finalizada", in step with the
 * default of doc_status. A salesman of 0 or null gives way to the document's own.
 */
function describe(document: OfflineDocument, { salesman, salesmen, billing }: RecordFacts): string {
  const state = document.document_status === DocumentStatus.annulled ? 'anulada' : 'finalizada';
  const { doc_key, _total_amount = '', document_date, document_time } = document;
  const place = getSaleBillingName(document, billing);
  const name = nameOfSalesman(salesmen, salesman || document.salesman);
  return `Venda: ${doc_key} ${state} no valor de ${_total_amount} às ${document_date} ${document_time} na ${place} por ${name}`;
}

/** The document again, to be looked at, printed or annulled. */
export const documentOf = ({ header, details, taxes, payments }: OfflineSaleRecord): OfflineDocument => ({
  ...JSON.parse(header),
  details: JSON.parse(details || '[]'),
  taxes: JSON.parse(taxes || '[]'),
  payments: JSON.parse(payments || '[]'),
});
