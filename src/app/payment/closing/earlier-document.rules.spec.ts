import { DocumentNature, DocumentStatus } from '../../core/enums/documents';
import type { ConsultRow } from '../../core/records/consult-row.model';
import type { SalePayload } from '../../core/records/sale-payload.model';
import { datedAt, datedFrom, looksLike } from './earlier-document.rules';

const sent = { total_amount: 0.9, is_tax_included: true, party_id: 1, party_fiscal_number: '509' };
const row: ConsultRow = { id: 7, document_nature: DocumentNature.invoice_receipt };

it.each<[string, Partial<ConsultRow>, number, boolean]>([
  ['says only what it costs', {}, 0.9, true],
  ['is rounded in another way', {}, 0.91, true],
  ['costs something else', {}, 0.92, false],
  ['has a total that nobody can read', {}, NaN, true],
  ['gives the customer as a text', { party_id: '1' as unknown as number }, 0.9, true],
  ['knows who has the tax number', { party_id: 5, party_fiscal_number: '509' }, 0.9, true],
  ['is for somebody else', { party_id: 5, party_fiscal_number: '123' }, 0.9, false],
  ['was annulled', { document_status: DocumentStatus.annulled }, 0.9, false],
  ['is a bill to look at', { document_nature: DocumentNature.table_consult }, 0.9, false],
])('takes a document for that of a sale, or not, when it %s', (_how, change, total, isAlike) => {
  expect(looksLike({ ...row, ...change }, total, sent as SalePayload)).toBe(isAlike);
});

it.each<[string, Partial<ConsultRow>, boolean]>([
  ['in the company’s zone', { document_date_tz: '2025-07-01', document_time_tz: '00:10:00' }, true],
  ['in no zone, an hour earlier', { document_date: '2025-06-30', document_time: '23:10:00' }, true],
  ['without a time', { document_date_tz: '2025-07-01' }, true],
  ['long before', { document_date_tz: '2025-06-30', document_time_tz: '22:00:00' }, false],
])('looks among the documents since the sale was sent, which are dated %s', (_how, dated, isSince) => {
  const since = datedFrom('2025-06-30T23:10:00.000Z', 'Europe/Lisbon');
  expect(datedAt({ ...row, ...dated }) >= since).toBe(isSince);
});
