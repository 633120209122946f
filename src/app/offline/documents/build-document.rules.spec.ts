/*
 * Pins down what a sale becomes when the terminal issues its document offline: number, refusals,
 * customer, due date, moment of issue and stored record. The tests build through
 * anOfflineDocument, whose defaults give a document of 2025-03-14 at 12:00 in a series that has
 * reached 26, and override just the part of the sale, numbering, series, customer, session or
 * moment they are about. The clock is tested on issueMoment directly, and the last test sends a
 * document through offlineSaleRecord and back through documentOf.
 */
import { aLine, anOpenCharge, aSale } from '../../../testing/a-sale';
import { anOfflineDocument } from '../../../testing/an-offline-document';
import { FiscalStatusType } from '../../core/enums';
import { issueMoment } from './issue-moment.rules';
import { documentOf, offlineSaleRecord } from './sale-record.rules';

it('takes the next number of its series, also the first', () => {
  expect(anOfflineDocument()).toMatchObject({ document_number: 27, doc_key: 'FR X1/27' });
  // A series without a last number counts from 0, so its first document gets 0 + 1 = 1.
  expect(anOfflineDocument({}, { numbering: { last_number: undefined } }).doc_key).toBe('FR X1/1');
});

it.each([
  ['than the one before', { time: '09:59:59.999' }, 'Hora do documento inválida'],
  ['than the last day of the series', { date: '2025-03-13' }, 'Data do documento inválida'],
  ['than the till session', { date: '2025-02-01' }, 'Data Local Inválida'],
])('is never older %s', (_title, now, message) => {
  // With a session of 2025-03-01 the first two moments get past the session check and reach the
  // checks against the last document. 2025-02-01 is older than both, and the session is compared
  // first.
  const record = { app_session__session_date: '2025-03-01' };
  expect(() => anOfflineDocument({}, { now, record })).toThrow(
    expect.objectContaining({ message: expect.stringContaining(message) }),
  );
});

it('comes to more than nothing, unless its series allows that', () => {
  const free = { details: [aLine({ line_unit_value: 0 })] };
  const message = 'O Total do Documento deve ser maior que zero';
  expect(() => anOfflineDocument(free)).toThrow(expect.objectContaining({ message }));
  expect(anOfflineDocument(free, { series: { can_have_zero_net_total: true } }).total_amount).toBe(0);
});

describe('the customer', () => {
  const rui = { id: 7, customer_name: 'Rui Silva', fiscal_number: '123456789', city: 'Faro' };
  // Empty texts count as missing, so name and number are taken from the record. It has a city but
  // no street or zip code, which leaves those to the unknown texts.
  const named = { party_id: 7, party_name: '', party_fiscal_number: '' };
  const withAddress = { is_party_address_mandatory: true };
  const unknown = {
    party_street1: 'Desconhecido',
    party_zip_code: '0000-000',
    party_zip_locale: 'Desconhecido',
  };

  it('comes from his record, and has an address where the series demands one', () => {
    expect(anOfflineDocument(named, { customer: rui, series: withAddress })).toMatchObject({
      party_name: 'Rui Silva',
      party_fiscal_number: '123456789',
      party_city: 'Faro',
      ...unknown,
    });
  });

  it('may be newer than the list of this terminal', () => {
    // No customer record is passed, so name and number can come only from the sale itself.
    const sale = { party_id: 99, party_name: 'Ana Reis', party_fiscal_number: '234567899' };
    expect(anOfflineDocument(sale, { series: withAddress })).toMatchObject({ ...sale, ...unknown });
  });

  it.each([
    ['999999990', 'Consumidor Final', undefined],
    ['123456789', '', undefined],
    ['509442013', '', FiscalStatusType.vat_subject],
  ])('is the final consumer with the number %s', (party_fiscal_number, party_name, fiscal_status_type) => {
    // The final customer gets no made-up address, even where the series demands one. His name
    // stays only with the general number; 509442013 starts with 5, which makes him a VAT subject.
    expect(anOfflineDocument({ party_fiscal_number }, { series: withAddress })).toMatchObject({
      party_name,
      fiscal_status_type,
      party_street1: '',
    });
  });
});

it('is due when its term of payment has passed, or at once', () => {
  const record = { payment_terms: [{ id: 3, description: '30 dias', days_to_pay: 30 }] };
  const sale = { payment_term: 3 };
  // 17 days lead from 14 to 31 March, the other 13 to 13 April.
  expect(anOfflineDocument(sale, { record })).toMatchObject({
    due_date: '2025-04-13',
    _payment_term: '30 dias',
  });
  const series = { ask_payment_onclose: true };
  // A series that asks for payment on closing overrules the 30 days of the term.
  expect(anOfflineDocument(sale, { record, series }).due_date).toBe('2025-03-14');
});

it('is dated at the company, whichever clock was read', () => {
  // Lisbon is an hour ahead of UTC in July, so 23:30 there is already 00:30 of the next day.
  const now = new Date('2025-07-01T23:30:00.250Z');
  expect(issueMoment('Europe/Lisbon', now)).toEqual({
    instant: '2025-07-01T23:30:00.250Z',
    date: '2025-07-02',
    time: '00:30:00.250',
  });
  // A third argument takes the place of the terminal's clock: 01:00 at +01:00 is midnight UTC,
  // which is also midnight in the Azores in summer. A text that is no date throws.
  expect(issueMoment('Atlantic/Azores', now, '2025-07-02T01:00:00+01:00')).toMatchObject({
    date: '2025-07-02',
    time: '00:00:00.000',
  });
  expect(() => issueMoment('Europe/Lisbon', now, 'ontem')).toThrow();
});

it('says nothing of what tills tell each other in the open sale', () => {
  const sent = aSale();
  const open = { save_marks: ['order'], sent, offline_guid: 'a', open_charge: anOpenCharge(), left_by: 3 };
  const details = [aLine({ code: 'WINE', in_table_consults: true, table_consults: [161] })];
  const plain = anOfflineDocument({ details: [aLine({ code: 'WINE', in_table_consults: true })] });
  // Fields set to undefined disappear in JSON, so equal texts show that neither the sale's marks
  // nor the table numbers of the line are left in what gets stored.
  expect(JSON.stringify(anOfflineDocument({ ...open, details }))).toBe(JSON.stringify(plain));
});

it('is read back from its record as it was stored', () => {
  const document = anOfflineDocument({ salesman: 2, _total_amount: '12,30 €' });
  const facts = {
    key: 'CAFE-1-9',
    salesmen: [{ value: 2, text: 'Rui' }],
    billing: { isPosBillingSystemTables: false },
  };
  const record = offlineSaleRecord(document, facts);
  expect(record.action_description).toBe(
    'Venda: FR X1/27 finalizada no valor de 12,30 € às 2025-03-14 12:00:00.000 na Venda #1 por Rui',
  );
  // The document is compared after a round trip through JSON, because its undefined fields do not
  // survive being stored.
  expect(documentOf(record)).toEqual(JSON.parse(JSON.stringify(document)));
});
