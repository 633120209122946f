import { DocumentNature, DocumentStatus } from '../../core/enums/documents';
import { momentIn } from '../../core/formats/dates.rules';
import { brokenReply } from '../../core/http/failure.rules';
import type { ConsultRow } from '../../core/records/consult-row.model';
import type { DocumentLine } from '../../core/records/document.model';
import type { SalePayload } from '../../core/records/sale-payload.model';
import { isSameId } from '../../core/utils/values.rules';

/** A clock that has missed the change to summer time is an hour wrong, others are by minutes; too early finds one too many. */
const CLOCKS_DIFFER_BY = { minutes: 75 };
const SALES = [DocumentNature.invoice, DocumentNature.simplified_invoice, DocumentNature.invoice_receipt];

/** Other documents are found elsewhere, if at all. */
export const isListed = ({ document_nature }: SalePayload): boolean => SALES.includes(document_nature);

/** The moment from which on the document of a sale may be dated, on the company's clocks: "2025-03-31 12:05". */
export const datedFrom = (sentAt: string, zone: string): string =>
  momentIn(zone, new Date(sentAt)).minus(CLOCKS_DIFFER_BY).toFormat('yyyy-MM-dd HH:mm');

/** When a document was made, in the same writing: without a time, at the end of its day. */
export function datedAt(row: ConsultRow): string {
  const date = row.document_date_tz ?? row.document_date;
  const time = row.document_time_tz ?? row.document_time;
  if (!date) throw brokenReply();
  return `${date.slice(0, 10)} ${time?.slice(0, 5) || '24:00'}`;
}

/** Whether a document in the list of sales looks like that of what was sent. What the list leaves out may be the same. */
export function looksLike(row: ConsultRow, total: number, sent: SalePayload): boolean {
  // The list holds shown bills and credit notes, too.
  if (row.document_status === DocumentStatus.annulled || !SALES.includes(row.document_nature!)) return false;
  // A cent more or less is the cloud service's rounding. Where prices come without tax, only it knows the total.
  if (sent.is_tax_included && Math.abs(total - sent.total_amount!) > 0.015) return false;
  return (
    !row.party_id ||
    !sent.party_id ||
    isSameId(row.party_id, sent.party_id) ||
    row.party_fiscal_number === sent.party_fiscal_number
  );
}

/** The document may list more, such as the dishes of a menu. */
export const hasLinesOf = (lines: readonly DocumentLine[] | undefined, { details }: SalePayload): boolean =>
  !lines || details.every(({ code }) => lines.some((line) => isSameId(line.code, code)));
