/*
 * Turns looked-up records into the rows that the document lists show, as functions of a record and
 * the facts, with no state kept between rows. `document` builds the drawers that share one layout,
 * from a function that finds the state and one that adds a line; sales, garments, reservations and
 * card tickets have layouts of their own. Apart from card tickets, they pass their state through
 * `badges`, which can overrule it. Titles and subtitles are markup, so parts that are markup
 * already are joined with `+` and not put into `html` again, which would escape them.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import {
  AtReportStatus,
  DocumentNature,
  DocumentStatus,
  EstimateSubStatus,
  ServiceStatus,
} from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import type { ConsultRow } from '../../core/records/consult-row.model';
import type { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { customerOf, documentIcon, nameOfPayment, originOf } from '../../till/till-lists.rules';

/** What rows are drawn with besides their record. */
export interface RowFacts {
  /**
   * The whole object goes to `customerOf`; the hanger's name and the service states are read by
   * `laundryRow`.
   */
  settings: Pick<
    Settings,
    'finalCustomerId' | 'finalFiscalNumber' | 'hangerDescription' | 'serviceStatusChoices'
  >;
  /** "YYYY-MM-DD" at the company. */
  today: () => string;
  /** Markup of a day, red when it has passed; `isBare` leaves out how far away it is. */
  day: (date: string, isBare?: boolean) => string;
  quantity: (value: number | string | undefined) => string;
  money: (value: number | undefined) => string;
}

type DrawRow = (row: ConsultRow, facts: RowFacts) => ListItem;
/**
 * Not tied to a place in the row: `badges` decides whether it becomes `badge` or `badge2`.
 */
interface State {
  text: string;
  color: string;
}

const PAID: State = { text: 'Pago', color: 'success' };
/**
 * Other sub-states find nothing here, and `badges` then shows the document's origin, if it has
 * one.
 */
const ESTIMATES: Partial<Record<EstimateSubStatus, State>> = {
  [EstimateSubStatus.adjudicated]: { text: 'Adjudicado', color: 'primary' },
  [EstimateSubStatus.refused]: { text: 'Recusado', color: 'danger' },
};
/**
 * States without an entry, such as received, become 'primary' in `laundryRow`.
 */
const SERVICE_COLORS: Partial<Record<ServiceStatus, string>> = {
  [ServiceStatus.delivered]: 'success',
  [ServiceStatus.ready]: 'primary',
  [ServiceStatus.in_progress]: 'warning',
};
/** How the tax authority stands to a guide. */
const REPORTS: Record<AtReportStatus, State> = {
  [AtReportStatus.free]: { text: 'Isento', color: 'dark' },
  [AtReportStatus.not_communicated]: { text: 'Não Comunicado', color: 'dark' },
  [AtReportStatus.pending]: { text: 'Pendente', color: 'danger' },
  [AtReportStatus.communicated]: { text: 'Comunicado', color: 'success' },
  [AtReportStatus.phone]: { text: 'Por Telefone', color: 'primary' },
};
/**
 * With these two, `load` leaves out the authority's message, so an 'OK' on a communicated guide
 * isn't shown. `undefined` is in the type so that `includes` accepts a guide without a status.
 */
const SETTLED: readonly (AtReportStatus | undefined)[] = [AtReportStatus.communicated, AtReportStatus.free];
/**
 * An open amount counts as a debt in `debt` only for these natures.
 */
const INVOICES: readonly (DocumentNature | undefined)[] = [
  DocumentNature.invoice,
  DocumentNature.simplified_invoice,
  DocumentNature.invoice_receipt,
];
/**
 * These replace `document_name` in titles: a simplified invoice reads 'Factura Simpli. A/7'.
 */
const SHORT_NAMES: Partial<Record<DocumentNature, string>> = {
  [DocumentNature.simplified_invoice]: 'Factura Simpli.',
  [DocumentNature.purchase_order]: 'Nota Encom.',
};

const isAnnulled = ({ document_status }: ConsultRow) => document_status === DocumentStatus.annulled;
const isBegun = ({ document_status }: ConsultRow) => document_status === DocumentStatus.in_preparation;
/**
 * A table's bill gets no state from `badges`, and in `saleRow` no badge at all.
 */
const isBill = ({ document_nature }: ConsultRow) => document_nature === DocumentNature.table_consult;
/**
 * Takes "HH:MM:SS" and keeps five characters: '09:05:33' gives ' às 09:05'. The leading space
 * belongs to it, as the result is appended straight to the customer.
 */
const at = (time: string | undefined) => (time ? ` às ${time.slice(0, 5)}` : '');
/**
 * Keeps the same precedence and colours as `badges`, so title and badge agree.
 */
const titleColor = (row: ConsultRow) => (isAnnulled(row) ? 'danger' : isBegun(row) ? 'primary' : null);
/**
 * The red depends on the exact words that `customerOf` returns, so a change of wording there must
 * be repeated here. Both branches give markup.
 */
const party = (row: ConsultRow, { settings }: RowFacts) => {
  const name = customerOf(row, settings);
  return name === 'Sem Cliente' ? html`<span class="text-danger">${name}</span>` : escapeHtml(name);
};

/** Ends what a row says of its document: annulled and begun ones have no other state. */
function badges(row: ConsultRow, state?: State | null): Partial<ListItem> {
  if (isAnnulled(row)) return { badge: 'Anulado', badgeColor: 'danger' };
  if (isBegun(row)) return { badge: 'Em Preparação', badgeColor: 'primary' };
  // For anything but an estimate this is false, and for an estimate without a listed sub-state
  // undefined; both let the origin take the place.
  const estimate = row.document_nature === DocumentNature.estimate && ESTIMATES[row.document_sub_status!];
  const origin = originOf(row);
  const second = estimate || (origin && { text: origin, color: 'primary' });
  // Spreading a falsy value adds no keys, so a row without a badge has no badge fields at all. A
  // table's bill loses its state here but can still show its origin.
  return {
    ...(second && { badge2: second.text, badge2Color: second.color }),
    ...(state && !isBill(row) && { badge: state.text, badgeColor: state.color }),
  };
}

/** Most documents: their name and number, the customer, what they come to and their state. */
const document =
  (
    stateOf?: (row: ConsultRow) => State | null,
    more?: (row: ConsultRow, facts: RowFacts) => string,
  ): DrawRow =>
  (row, facts) => {
    const name = SHORT_NAMES[row.document_nature!] ?? row.document_name;
    // Must be markup already, since it is appended as it is. An empty line leaves out the `<br>`
    // as well.
    const line = more?.(row, facts);
    return {
      id: row.id,
      title: html`${name} ${row.document_serie_code}/${row.document_number}`,
      titleColor: titleColor(row),
      subTitle: party(row, facts) + (line ? `<br>${line}` : ''),
      value: row.is_valued === false ? 'Não Valorizado' : escapeHtml(row.total_amount_currency),
      ...badges(row, stateOf?.(row)),
    };
  };

/**
 * The raw amount decides and the formatted one is only shown. Zero, a negative or an absent raw
 * amount is paid, whatever the nature. Above zero an invoice reads, for example, 'Em Dívida: 3 €',
 * while a document outside `INVOICES` gets no state.
 */
function debt({ document_nature, total_due_amount, total_due_amount_raw = 0 }: ConsultRow): State | null {
  if (total_due_amount_raw <= 0) return PAID;
  return INVOICES.includes(document_nature)
    ? { text: `Em Dívida: ${total_due_amount}`, color: 'danger' }
    : null;
}

/**
 * Takes the three words and returns a `stateOf` for `document`. The flag wins over the quantity:
 * without it, even one converted unit reads as partial, and an absent quantity counts as 0.
 */
const conversion =
  (whole: string, partial: string, none: string) =>
  ({ is_converted, lines_converted_quantity = 0 }: ConsultRow): State => {
    if (is_converted) return { text: whole, color: 'success' };
    return lines_converted_quantity > 0
      ? { text: partial, color: 'secondary' }
      : { text: none, color: 'danger' };
  };
const invoiced = conversion('Facturada', 'Parcial/Facturada', 'Por Facturar');

/**
 * Gives an empty text, which both callers take as no line, unless the document is an invoice of
 * the plain nature, not annulled, with a due date.
 */
function dueDate(row: ConsultRow, { today, day }: RowFacts): string {
  const { document_nature, due_date } = row;
  if (document_nature !== DocumentNature.invoice || isAnnulled(row) || !due_date) return '';
  // Comparing text works because both days are "YYYY-MM-DD". The due day itself is still in time:
  // on 2025-03-02 that same date reads 'Vence a', and 2025-03-01 reads 'Venceu a'.
  return `${today() <= due_date ? 'Vence a' : 'Venceu a'}: ${day(due_date, true)}`;
}

function load(
  { load_date_tz, at_report_status: report, at_doc_message }: ConsultRow,
  { day }: RowFacts,
): string {
  // Cuts the text without building a `Date`, so no time zone is applied here:
  // '2025-03-02T10:20:30' becomes '2025-03-02 10:20'.
  const moment = load_date_tz ? day(`${load_date_tz.slice(0, 10)} ${load_date_tz.slice(11, 16)}`) : '--';
  // A guide without a status finds no entry; the empty object then lets the defaults give a dark
  // '--'.
  const { text = '--', color = 'dark' } = REPORTS[report!] ?? {};
  // The second line appears for a status or a message, so a message never stands without its
  // status line. With neither, only the loading time is left.
  return [
    `Carga: ${moment}`,
    ...(report || at_doc_message ? [html`Comunicação AT: <span class="text-${color}">${text}</span>`] : []),
    ...(at_doc_message && !SETTLED.includes(report) ? [html`Mensagem AT: ${at_doc_message}`] : []),
  ].join('<br>');
}

/**
 * Without a state function a row can still show that it is annulled or begun, or where it came
 * from.
 */
export const plainRow = document();
export const debtRow = document(debt);
export const selfBillingRow = document(debt, dueDate);
/**
 * Differs from `debt` in two ways: it never says 'Pago', and it doesn't look at the nature. '2 €'
 * with a raw 2 is owed and '0 €' with a raw 0 shows nothing; a text without a raw amount counts as
 * owed.
 */
export const receiptRow = document(({ total_due_amount, total_due_amount_raw }) =>
  total_due_amount && total_due_amount_raw !== 0
    ? { text: `Em Dívida: ${total_due_amount}`, color: 'danger' }
    : null,
);
export const invoicedRow = document(invoiced);
export const guideRow = document(invoiced, load);
export const globalGuideRow = document(undefined, load);
export const estimateRow = document(conversion('Convertido', 'Parcial/Convertido', 'Pendente'));
export const orderRow = document(
  conversion('Satisfeita', 'Parcial/Satisfeita', 'Pendente'),
  ({ required_delivery_date }) => html`Entrega: ${required_delivery_date || '--'}`,
);

/** Sales are told apart by how they were paid. */
export const saleRow: DrawRow = (row, facts) => {
  const isReturn = row.document_nature === DocumentNature.credit_note;
  const due = dueDate(row, facts);
  // A sale that is paid on closing has no state, as its title already names the method. For others
  // `is_paid` decides, not the open amount.
  const state = row.ask_payment_onclose ? null : row.is_paid ? PAID : { text: 'Em Dívida', color: 'danger' };
  // `badge2` is left behind, so this list doesn't show a sale's origin.
  const { badge, badgeColor } = badges(row, state);
  // The same flag picks the title: the method when paid on closing, else the term, such as '30
  // Dias'.
  const payment = row.ask_payment_onclose ? row.payment_method_description : row.payment_term_description;
  // A return carries a minus before title and value: '-Dinheiro' and '-5 €'. Annulled, it keeps
  // the one before the value only.
  return {
    id: row.id,
    icon: documentIcon(row),
    title: html`${isReturn && !isAnnulled(row) ? '-' : ''}${isBill(row) ? 'Consulta de Mesa' : nameOfPayment(payment)}`,
    titleColor: isReturn ? 'danger' : titleColor(row),
    subTitle: html`${row.doc_key} - ` + party(row, facts) + at(row.document_time_tz) + (due && `<br>${due}`),
    value: html`${isReturn ? '-' : ''}${row.total_amount_currency}`,
    valueColor: isReturn ? 'danger' : 'primary',
    ...(!isBill(row) && { badge, badgeColor }),
  };
};

/**
 * Begins with its own separator because it is appended directly to the customer.
 */
const contact = ({ our_reference }: ConsultRow) => html` | Contacto: ${our_reference || '--'}`;

export const laundryRow: DrawRow = (row, facts) => {
  const { hangerDescription, serviceStatusChoices } = facts.settings;
  const status = row.detail_service_status || ServiceStatus.received;
  // The company's wording comes first; 'Recebido' steps in when the settings have no entry for the
  // state.
  const [, text = 'Recebido'] = serviceStatusChoices.find(([value]) => isSameId(value, status)) ?? [];
  // The garment's own hanger goes before the one noted for the whole sale.
  const hanger = row.detail_hanger_description || row.header_hanger_description || '--';
  return {
    // One sale holds several garments, each with a row and a state of its own; the next sale may number its garments alike.
    id: [row.id, row.detail_id].join('-'),
    title: html`${row.doc_key} - ${row.detail_description}`,
    titleColor: titleColor(row),
    subTitle: party(row, facts) + contact(row),
    value: html`${hangerDescription}: ${hanger} | Qtd: ${facts.quantity(row.detail_base_qty)}`,
    ...badges(row, { text, color: SERVICE_COLORS[status] ?? 'primary' }),
  };
};

export const reservationRow: DrawRow = (row, facts) => {
  const { lines_total_quantity: total = 0, lines_converted_quantity: converted = 0 } = row;
  // Only the flag makes a reservation fully invoiced. One of three items converted is partial, but
  // three of three without the flag stays 'Pendente', because partial needs a total above the
  // converted quantity.
  const state = row.is_converted
    ? { text: 'Facturado', color: 'success' }
    : converted && total > converted
      ? { text: 'Parcial/Facturado', color: 'warning' }
      : { text: 'Pendente', color: 'primary' };
  return {
    id: row.id,
    title: html`${row.document_name} - ${row.doc_key}`,
    titleColor: titleColor(row),
    subTitle: party(row, facts) + contact(row),
    value: `Items: ${facts.quantity(total)}`,
    ...badges(row, state),
  };
};

/**
 * `badges` isn't called, so the document's status leaves no mark on this row. The value arrives as
 * a number, hence `money`.
 */
export const cardTicketRow: DrawRow = (row, facts) => ({
  id: row.id,
  title: html`Talão nº: ${row.transaction_number}`,
  subTitle: html`${row.doc_key} - ` + party(row, facts) + at(row.transaction_time),
  value: facts.money(row.transaction_value),
});
