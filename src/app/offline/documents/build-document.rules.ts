/*
 * Turns a valued sale into the finalized document that follows the last one of its series. The
 * moment of issue is first checked against the till session and the last document, then the
 * totals, and only then is the number taken and the document put together from sale, dates,
 * customer, series and session. Nothing is stored here and no argument is changed, so the
 * numbering moves on only when the caller records it. The signature, its stamp, at_cud and the QR
 * text stay empty, as they depend on the finished document.
 */
import { DateTime } from 'luxon';
import { DocumentStatus, FiscalStatusType } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import type { Customer } from '../../core/records/customer.model';
import type { DocumentNumberRecord } from '../../core/records/document-number.model';
import type { OfflineDocument, ValuedSale } from '../../core/records/offline-document.model';
import type { OfflineSeries } from '../../core/records/offline.model';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import { findByField, isSameId } from '../../core/utils/values.rules';
import { notMadeHere, throwClockBehind } from '../offline-failure.rules';
import type { IssueMoment } from './issue-moment.rules';

/** The till and the company that issue the document. */
type IssuingSession = Pick<
  SettingsValues,
  | 'appSessionId'
  | 'appSessionSessionDate'
  | 'appSessionUserId'
  | 'appSessionFullName'
  | 'locationId'
  | 'terminalId'
  | 'terminal'
  | 'tillId'
  | 'tillDescription'
  | 'isVatExempt'
  | 'vatTaxExempt'
  | 'paymentTerms'
  | 'taxRegionId'
  | 'finalCustomerId'
  | 'finalFiscalNumber'
>;

/**
 * The document that a sale becomes as the next one of its series, still without signature. Refuses what the tax
 * authority would not take, such as a document that is older than the one before it.
 */
export function buildOfflineDocument(
  sale: ValuedSale,
  numbering: DocumentNumberRecord,
  series: OfflineSeries,
  customer: Customer | null,
  now: IssueMoment,
  session: IssuingSession,
): OfflineDocument {
  // Runs before anything is built, so a clock that is behind never leads to a document or a
  // number.
  checkOrder(now, numbering, session);
  // Both totals must be above zero, so a negative one is refused too. Put this way round, the test
  // also refuses a total that is not a number.
  if (!series.can_have_zero_net_total && !(sale.total_amount > 0 && sale.total_net_amount > 0))
    throw notMadeHere('O Total do Documento deve ser maior que zero');

  // A missing last number counts as 0: after 26 comes 27, and a new series starts at 1.
  const number = (numbering.last_number || 0) + 1;
  const asksPayment = Boolean(series.ask_payment_onclose);
  // May find nothing. Then the text of the term is empty and, unless payment is asked on closing,
  // there is no due date. A term without days is due on the day of issue.
  const term = findByField(session.paymentTerms, 'id', sale.payment_term);
  // The order matters: the sale is spread first, so that dates, customer and everything below
  // replace what it says under the same names. The fields set to undefined at the end would
  // otherwise come along from the sale.
  return {
    ...sale,
    ...datesOf(now),
    ...partyOf(sale, customer, series, session),
    is_offline: true,
    _document_nature: series.document_nature_name || sale.document_name,
    document_status: DocumentStatus.finalized,
    document_number: number,
    doc_key: `${series.document_code} ${series.serie_code}/${number}`,
    last_hash: numbering.last_hash ?? '',
    saft_doc_category: series.saft_doc_category,
    session_id: session.appSessionId,
    location_id: session.locationId,
    terminal_id: session.terminalId,
    terminal_name: session.terminal,
    till_id: session.tillId,
    till_description: session.tillDescription,
    is_document_tax_exempt: session.isVatExempt,
    vat_tax: session.vatTaxExempt,
    ask_payment_onclose: asksPayment,
    _payment_term: term?.description ?? '',
    due_date: asksPayment ? now.date : term ? daysAfter(now.date, term.days_to_pay ?? 0) : undefined,
    tax_region: session.taxRegionId,
    status_user: session.appSessionUserId,
    status_user_name: session.appSessionFullName,
    closed_user: session.appSessionUserId,
    closed_user_name: session.appSessionFullName,
    table_consults: sale.table_consults?.length ? sale.table_consults : null,
    signature_hash_pt: '',
    signature_stamp_pt: '',
    at_cud: '',
    qr_code_str: '',
    // Tills tell each other in the open sale how far they have come. That is nothing to whoever reads the document.
    save_marks: undefined,
    sent: undefined,
    offline_guid: undefined,
    open_charge: undefined,
    left_by: undefined,
  };
}

/** Documents of a series follow each other in time. Both clocks are the company's, so their texts can be compared. */
function checkOrder(
  { date, time }: IssueMoment,
  { last_document_date = '', last_document_time = '' }: DocumentNumberRecord,
  { appSessionSessionDate: sessionDate }: IssuingSession,
): void {
  // An equal date passes; only an earlier one is refused. The session comes first, so its message
  // is the one shown when the date is behind the last document as well.
  if (date < sessionDate)
    throwClockBehind(
      html`Data Local Inválida:<br />Data de Sessão: ${sessionDate} |<br />Data Local: ${date}`,
    );
  // In a new series the last date defaults to an empty text, which sorts before every date, so
  // nothing is refused.
  if (date < last_document_date)
    throwClockBehind(
      html`Data do documento inválida:<br />Último Documento: ${last_document_date} |<br />Data Actual:
        ${date}`,
    );
  // Times are compared only within one day, as a later day may well have an earlier time. The same
  // millisecond is still accepted.
  if (date === last_document_date && time < last_document_time)
    throwClockBehind(
      html`Hora do documento inválida:<br />Último Documento: ${last_document_time} |<br />Hora Actual:
        ${time}`,
    );
}

/**
 * Fields with the instant hold UTC, their _tz partners the company's own clock without an offset.
 * In a Lisbon summer 2025-07-01T23:30:00.250Z stands beside 2025-07-02T00:30:00.
 */
function datesOf({ instant, date, time }: IssueMoment) {
  // Eight characters keep hours, minutes and seconds: 12:00:00.000 becomes 12:00:00.
  const moment = `${date}T${time.slice(0, 8)}`;
  return {
    document_date: date,
    document_date_tz: date,
    document_time: time,
    document_time_tz: time,
    system_date: instant,
    system_date_tz: moment,
    status_date: instant,
    status_date_tz: moment,
    status_system_date: instant,
    status_system_date_tz: moment,
    closed_date: instant,
    delivery_date: date,
  };
}

/**
 * Counts calendar days. In UTC no day is shortened or lengthened by a change of the clocks, so
 * 2025-03-14 plus 30 is 2025-04-13 although summer time begins in between.
 */
const daysAfter = (date: string, days: number): string =>
  DateTime.fromISO(date, { zone: 'utc' }).plus({ days }).toFormat('yyyy-MM-dd');

/** What the sale says about its customer counts; the rest comes from his record, which a new customer may lack. */
function partyOf(
  sale: ValuedSale,
  customer: Customer | null,
  { is_party_address_mandatory }: OfflineSeries,
  { finalCustomerId, finalFiscalNumber }: IssuingSession,
) {
  // Empty texts fall through to the record, hence || and not ??.
  const number = sale.party_fiscal_number || customer?.fiscal_number || '';
  // A buyer without any number is the final customer, whatever his id. So is the session's final
  // customer when a number was typed in for him.
  const isFinal = !number || isSameId(sale.party_id, finalCustomerId);
  // A known text wins. The unknown one steps in only if the series demands an address and the
  // buyer is not the final customer; otherwise the field stays empty.
  const address = (text: string | undefined, unknown: string) =>
    text || (is_party_address_mandatory && !isFinal ? unknown : '');
  // For the final customer the name is kept only with the general fiscal number: with 123456789 it
  // is dropped, even if the sale has one. A first digit of 5 or 6 makes him a VAT subject; in
  // other cases the status comes from the record. The city has no unknown text and may stay empty.
  return {
    party_code: customer?.code ?? '',
    party_fiscal_number: number,
    party_name:
      isFinal && number !== finalFiscalNumber ? '' : sale.party_name || customer?.customer_name || '',
    party_commercial_name: customer?.commercial_name ?? '',
    fiscal_status_type:
      isFinal && /^[56]/.test(number) ? FiscalStatusType.vat_subject : customer?.fiscal_status_type,
    party_street1: address(customer?.street1, 'Desconhecido'),
    party_street2: customer?.street2 ?? '',
    party_city: customer?.city ?? '',
    party_zip_code: address(customer?.zip_code, '0000-000'),
    party_zip_locale: address(customer?.zip_locale, 'Desconhecido'),
    party_country: customer?.country ?? null,
  };
}
