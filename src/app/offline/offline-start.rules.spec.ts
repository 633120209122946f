/*
 * Checks which offline series the master station still has to begin, and with which message a
 * start is refused. The fixtures describe one series twice, as the cloud service knows it and as
 * the agent holds it; each case changes one side, or the days, and leaves the rest in agreement.
 */
import { DocumentNature } from '../core/enums';
import type { DocumentNumberRecord } from '../core/records/document-number.model';
import { failureText } from '../core/http/failure.rules';
import { seriesToBegin } from './offline-start.rules';

const record = (change: Partial<DocumentNumberRecord> = {}): DocumentNumberRecord => ({
  guid: 'receipts',
  document_nature: DocumentNature.invoice_receipt,
  document_id: 1,
  serie_id: 7,
  document_code: 'FR',
  serie_code: 'OFF',
  is_hash_signed: true,
  last_number: 4,
  last_hash: 'fourth',
  ...change,
});
const known = { id: 7, path: '/db', created: 'monday', series: [record()], hasKey: true };
/**
 * No path and no number yet: this is the state in which a series without a record may begin.
 */
const unused = { ...known, path: '', created: '', series: [record({ last_number: 0, last_hash: null })] };
/**
 * The hash is "" here and null in `unused`; the rule has to take both as no hash.
 */
const begun = [record({ last_number: 0, last_hash: '' })];
const held = { path: '/db', created: 'monday', records: [record()] };
const days = { session: '2025-03-31', today: '2025-03-31' };

// In the last case the agent is at 9 and the cloud service at 4. Hashes are compared only at equal
// numbers, so being ahead is accepted.
it.each([
  ['as the cloud service knows it', known, held],
  ['without documents', { ...unused, path: '/db' }, { ...held, records: begun }],
  ['with documents that it does not know yet', known, { ...held, records: [record({ last_number: 9 })] }],
])('goes on with a series %s', (_case, series, agent) => {
  expect(seriesToBegin(series, agent, days)).toEqual([]);
});

it('begins a series that nobody has used', () => {
  expect(seriesToBegin(unused, { ...held, records: [] }, days)).toEqual(unused.series);
});

// Several checks could fail at once, and the first one decides the message. That is why each case
// departs from the matching pair in as little as possible.
it.each([
  ['Erro: 101', known, { ...held, path: '' }],
  ['Erro: 103', known, { ...held, path: '/elsewhere' }],
  ['Erro: 104', known, { ...held, created: 'tuesday' }],
  [
    'Série Offline -> OLD.<br />Erro: 105',
    known,
    { ...held, records: [record({ serie_id: 6, serie_code: 'OLD' })] },
  ],
  ['Erro: 106', known, { ...held, records: [] }],
  ['Erro: 108', known, { ...held, records: [record({ is_corrupted: true })] }],
  ['FR OFF encontra-se inválida', known, { ...held, records: [record({ last_hash: 'other' })] }],
  ['Erro: 1001', known, { ...held, records: [record({ last_hash: 'other' })] }],
  ['Erro: 1002', known, { ...held, records: [record({ last_number: 3, last_hash: 'third' })] }],
  ['Erro: 1004', { ...unused, series: [record()] }, { ...held, records: [] }],
  ['Erro: 1005', known, held, { ...days, today: '2025-03-30' }],
  [
    'FR OFF tem a data 2026-03-31',
    known,
    { ...held, records: [record({ last_document_date: '2026-03-31' })] },
  ],
  ['Falta a chave', { ...known, hasKey: false }, held],
])('refuses with "%s"', (text, series, agent, when = days) => {
  let why: unknown;
  try {
    seriesToBegin(series, agent, when);
  } catch (error) {
    why = error;
  }
  // Some messages are written across two source lines, so whitespace is folded before the text is
  // compared.
  expect(failureText(why).replace(/\s+/g, ' ')).toContain(text);
});
