import { DocumentNature, DocumentStatus } from '../../core/enums/documents';
import { momentIn } from '../../core/formats/dates.rules';
import { brokenReply } from '../../core/http/failure.rules';
import type { ConsultRow } from '../../core/records/consult-row.model';
import type { DocumentLine } from '../../core/records/document.model';
import type { SalePayload } from '../../core/records/sale-payload.model';
import { isSameId } from '../../core/utils/values.rules';

/** A clock that has missed the change to summer time is an hour wrong, others are by minutes. */
const CLOCKS_DIFFER_BY = { minutes: 75 };
/** So long (ms) the cloud service may be at work on a document. */
export const STILL_AT_WORK = 10_000;

/** How long (ms) a document that was asked for at this moment may still take. Another till's clock may run ahead. */
export const leftAtWork = (sentAt: string | undefined, now: number): number =>
  Math.min(Math.max(Date.parse(sentAt ?? '') + STILL_AT_WORK - now, 0), STILL_AT_WORK) || 0;

const SALES = [DocumentNature.invoice, DocumentNature.simplified_invoice, DocumentNature.invoice_receipt];

/** Other documents are found elsewhere, if at all. */
export const isListed = (sent: SalePayload): boolean => isSale(sent) || isShownBill(sent);

const isSale = ({ document_nature }: SalePayload): boolean => SALES.includes(document_nature);
const isShownBill = ({ document_nature }: SalePayload): boolean =>
  document_nature === DocumentNature.table_consult;

/** Orders, guides and work sheets need the cloud service. */
export const mayBeMadeOffline = (sent: SalePayload): boolean =>
  isListed(sent) || sent.document_nature === DocumentNature.internal_document;

/** Moments of the company's clocks, "2025-03-31 12:05", or without the time where nobody knows it. */
export interface Sending {
  at: string;
  earliest: string;
  latest: string;
}

/** When the document of a sale that was sent at this moment may be dated. */
export function sendingAt(moment: string, zone: string): Sending {
  const at = momentIn(zone, new Date(moment));
  const text = (one: typeof at) => one.toFormat('yyyy-MM-dd HH:mm');
  return {
    at: text(at),
    earliest: text(at.minus(CLOCKS_DIFFER_BY)),
    latest: text(at.plus(CLOCKS_DIFFER_BY)),
  };
}

/** A document of this till that was there before tells more than any clock, unless it is dated after the sending. */
export function since(last: ConsultRow | undefined, sending: Sending): Sending {
  const dated = last && datedAt(last);
  const tells = dated && !isBefore(dated, sending.earliest) && !isBefore(sending.at, dated);
  return tells ? { ...sending, earliest: dated } : sending;
}

export function datedAt(row: ConsultRow): string {
  const date = row.document_date_tz ?? row.document_date ?? '';
  const time = row.document_time_tz ?? row.document_time ?? '';
  if (!/^\d{4}-\d\d-\d\d/.test(date)) throw brokenReply();
  return `${date.slice(0, 10)} ${time.slice(0, 5)}`.trim();
}

/** Surely before: one of them may lack the time. */
export function isBefore(one: string, other: string): boolean {
  const length = Math.min(one.length, other.length);
  return one.slice(0, length) < other.slice(0, length);
}

/** Whether a document in the list of sales looks like that of what was sent. What the list leaves out may be the same. */
export function looksLike(row: ConsultRow, total: number, sent: SalePayload): boolean {
  const { document_nature: nature } = row;
  // The list holds sales, shown bills and credit notes.
  const natures = isShownBill(sent) ? [DocumentNature.table_consult] : SALES;
  if (nature && !natures.some((one) => isSameId(one, nature))) return false;
  if (isSameId(row.document_status, DocumentStatus.annulled)) return false;
  // A cent more or less is the cloud service's rounding. Where prices come without tax, only it knows the total.
  if (sent.is_tax_included && Math.abs(total - sent.total_amount!) > 0.015) return false;
  return (
    !row.party_id ||
    !sent.party_id ||
    isSameId(row.party_id, sent.party_id) ||
    row.party_fiscal_number === sent.party_fiscal_number
  );
}

/**
 * The document may list more, such as the dishes of a menu, and names products by their own codes: what was sent under a
 * barcode, or is `isKnown` no more, tells nothing.
 */
export const hasLinesOf = (
  lines: readonly DocumentLine[] | undefined,
  { details }: SalePayload,
  isKnown: (code: string) => boolean,
): boolean =>
  !lines?.length ||
  details.every(({ code }) => !isKnown(code) || lines.some((line) => isSameId(line.code, code)));
