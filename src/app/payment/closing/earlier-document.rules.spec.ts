/*
 * Checks the rules that decide whether a listed document may be that of a sale whose answer was
 * lost. They compare kind, state, total and customer, then the lines, and narrow the list to a
 * window of time around the sending. Missing or unreadable values mostly count as a possible
 * match, because a document that is overlooked leads to a second one. The last cases cover how
 * long to wait before the search is final.
 */
import { DocumentNature, DocumentStatus } from '../../core/enums/documents';
import type { ConsultRow } from '../../core/records/consult-row.model';
import type { DocumentLine } from '../../core/records/document.model';
import type { SalePayload } from '../../core/records/sale-payload.model';
import {
  datedAt,
  hasLinesOf,
  isBefore,
  leftAtWork,
  looksLike,
  sendingAt,
  since,
} from './earlier-document.rules';

/**
 * Totals are compared only because tax is included here. Without a document_nature it isn't a
 * shown bill, so the row has to be a sale.
 */
const sent = { total_amount: 0.9, is_tax_included: true, party_id: 1, party_fiscal_number: '509' };
const row: ConsultRow = { id: 7, document_nature: DocumentNature.invoice_receipt };

// The tolerance is 0.015: 0.91 is 0.01 off and passes, 0.92 is 0.02 off and fails. NaN passes
// because no comparison with it is true.
it.each<[string, Partial<ConsultRow>, number, boolean]>([
  ['says only what it costs', {}, 0.9, true],
  ['is rounded in another way', {}, 0.91, true],
  ['costs something else', {}, 0.92, false],
  ['has a total that nobody can read', {}, NaN, true],
  ['gives the customer as a text', { party_id: '1' as unknown as number }, 0.9, true],
  ['knows who has the tax number', { party_id: 5, party_fiscal_number: '509' }, 0.9, true],
  ['is for somebody else', { party_id: 5, party_fiscal_number: '123' }, 0.9, false],
  ['was annulled', { document_status: DocumentStatus.annulled }, 0.9, false],
  ['doesn’t say what kind it is', { document_nature: undefined }, 0.9, true],
  ['gives its kind as a text', { document_nature: '303' as unknown as number }, 0.9, true],
  ['is a bill to look at', { document_nature: DocumentNature.table_consult }, 0.9, false],
])('takes a document for that of a sale, or not, when it %s', (_how, change, total, isAlike) => {
  expect(looksLike({ ...row, ...change }, total, sent as SalePayload)).toBe(isAlike);
});

it.each<[string, string[] | undefined, boolean, isKnown?: boolean]>([
  ['more than was sold, as the dishes of a menu', ['1', 'BOLO'], true],
  ['something else', ['BOLO'], false],
  ['its own code of what was sent under a barcode', ['BOLO'], true, false],
  ['nothing, for all we know', undefined, true],
])('takes it for that of a sale, or not, when it lists %s', (_what, codes, isIts, isKnown = true) => {
  // The code is a number here while the document lists '1' as text, so the match must not depend
  // on the type.
  const details = [{ code: 1 as unknown as string }] as SalePayload['details'];
  const lines = codes?.map((code) => ({ code }) as DocumentLine);
  expect(hasLinesOf(lines, { ...sent, details } as SalePayload, () => isKnown)).toBe(isIts);
});

/**
 * Lisbon is an hour ahead of UTC in summer, so this is 00:10 on 1 July. With 75 minutes either
 * way, the window runs from 22:55 on 30 June to 01:25.
 */
const sending = sendingAt('2025-06-30T23:10:00.000Z', 'Europe/Lisbon');

it.each<[string, Partial<ConsultRow>, boolean]>([
  ['in the company’s zone', { document_date_tz: '2025-07-01', document_time_tz: '00:10:00' }, true],
  ['in no zone, an hour earlier', { document_date: '2025-06-30', document_time: '23:10:00' }, true],
  ['without a time', { document_date_tz: '2025-07-01' }, true],
  ['long before', { document_date_tz: '2025-06-30', document_time_tz: '22:00:00' }, false],
  ['on the next morning', { document_date_tz: '2025-07-01', document_time_tz: '08:00:00' }, false],
])('looks among the documents around the moment when the sale was sent: %s', (_how, change, isAround) => {
  const dated = datedAt({ ...row, ...change });
  // Both ends belong to the window. A date without a time is compared by its ten characters alone,
  // so it passes on either day.
  expect(!isBefore(dated, sending.earliest) && !isBefore(sending.latest, dated)).toBe(isAround);
});

it('looks among no documents that it can’t tell the date of', () => {
  expect(() => datedAt({ ...row, document_date_tz: '01-07-2025' })).toThrow();
});

// A last document of 00:09 lies between 22:55 and the sending at 00:10, and becomes the new start.
// One of 00:50 is later than the sending, so the start stays at 22:55.
it.each<[string, string, string]>([
  ['looks from the till’s last document on', '00:09:30', '2025-07-01 00:09'],
  ['trusts the clock where the last document is dated after the sending', '00:50:00', sending.earliest],
])('%s', (_what, document_time_tz, earliest) => {
  const last = { ...row, document_date_tz: '2025-07-01', document_time_tz };
  expect(since(last, sending).earliest).toBe(earliest);
});

// Ten seconds are allowed from the sending, and it is now 12:00:04: 6 seconds are left after
// 12:00:00. A moment long past gives 0 instead of a negative wait, and one in the future is capped
// at the full ten seconds.
it.each([
  ['four seconds ago', '12:00:00', 6000],
  ['minutes ago', '11:50:00', 0],
  ['by a till whose clock runs an hour ahead', '13:00:00', 10_000],
])('waits for a document that was asked for %s no longer than it may take', (_when, sentAt, left) => {
  const at = (time: string) => `2025-03-31T${time}.000Z`;
  expect(leftAtWork(at(sentAt), Date.parse(at('12:00:04')))).toBe(left);
});
