/*
 * Decides which rows, titles and notes the payment screen shows beside the payments, from the sale
 * and a few facts that the caller has worked out. The functions are pure and ask no service, so
 * the screen can call them from computed signals. A row's id names what a touch on it starts; rows
 * without one only inform. Which rows appear depends on the kind of sale: internal consumption,
 * reservation, not valued, paid later or paid at close.
 */
import type { CardAction } from '../../components/cards/card-actions.component';
import { DocumentNature } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { type FinalCustomer } from '../../sale/document/customer-kind.rules';
import { canShowRequiredDeliveryDate } from '../../sale/document/document-nature.rules';
import { isForFinalCustomer, isPaidAtClose } from '../payments.rules';

/**
 * Only for a sale of one of these natures does natureRows offer to change the document.
 */
const INVOICES: readonly DocumentNature[] = [
  DocumentNature.invoice,
  DocumentNature.simplified_invoice,
  DocumentNature.invoice_receipt,
];

/**
 * A sale that is not valued gets the document's name even if it is a reservation or internal
 * consumption, because that case is tested first.
 */
export function paymentTitle(sale: PosSale): string {
  if (!sale.is_valued) return `Confirma Finalizar ${sale.document_name}?`;
  if (sale.is_reservation) return 'Confirma Finalizar Reserva?';
  return sale.is_internal_consumption ? 'Confirma Finalizar Consumo Interno?' : 'Fecho de Conta';
}

type RestaurantSetting = Pick<Settings, 'terminalPosLayoutModeIsRestaurant'>;

/** "PVP 1 / 4 Pax" */
export function totalNote(sale: PosSale, isWeb: boolean, settings: RestaurantSetting): string {
  // Without a restaurant layout or the sale's own flag this is falsy, and so it is with 0 seats;
  // the filter then leaves the price line alone. Off the web, 4 seats read "4 P".
  const seats =
    (sale.table_show_number_of_seats || settings.terminalPosLayoutModeIsRestaurant) &&
    sale.table_number_of_seats;
  return [sale._price_line, seats && `${seats} ${isWeb ? 'Pax' : 'P'}`].filter(Boolean).join(' / ');
}

interface NatureFacts {
  isWeb: boolean;
  asksSeats: boolean;
  /**
   * When set, the salesman can't be changed here and his row is left out.
   */
  posUseSalesmanAuthentication: boolean;
  /** "Vendedor" or "Empregado". */
  salesmanWord: string;
  copies: number;
}

export function natureRows(sale: PosSale, facts: NatureFacts): CardAction[] {
  const { header_text, footer_text, obs, is_reservation, is_internal_consumption } = sale;
  const rows: (CardAction | false)[] = [
    INVOICES.includes(sale.document_nature) && {
      id: 'change-nature',
      text: 'Documento',
      value: sale.document_name,
    },
    facts.isWeb &&
      !is_internal_consumption && { id: 'change-print-copies', text: 'Nº de Vias', value: facts.copies },
    facts.asksSeats && {
      id: 'change-number-of-seats',
      text: 'Nº de Pessoas',
      value: sale.table_number_of_seats ?? 0,
    },
    facts.isWeb &&
      !facts.posUseSalesmanAuthentication && {
        id: 'change-salesman',
        text: facts.salesmanWord,
        value: Number(sale.salesman) > 0 ? escapeHtml(sale._salesman ?? '') : `${facts.salesmanWord} ?`,
      },
    Boolean(sale.is_transport_document) && {
      id: 'change-transport-data',
      text: 'Dados de Transporte',
      value: escapeHtml(sale.load_date ?? '--'),
    },
    Boolean(is_reservation || is_internal_consumption || header_text || footer_text || obs) && {
      id: 'change-header-text',
      text: 'Outras Informações',
      value: escapeHtml(obs ?? ''),
    },
  ];
  // Takes out nothing but a literal false. Conditions that may be undefined or a text are
  // therefore wrapped in Boolean above; otherwise their value would stay in the list as a row.
  return rows.filter((row) => row !== false);
}

export function customerRows(sale: PosSale, settings: FinalCustomer, canAdd: boolean): CardAction[] {
  if (sale.is_internal_consumption) return [];
  const { party_id, party_fiscal_number: number = '' } = sale;
  // Decides which of the two rows can be touched: the fiscal number is only open to change for the
  // final customer, since a chosen customer brings his own.
  const isFinal = isForFinalCustomer(sale, settings);
  // A final customer who has given a number of his own. The customer row is then locked and the
  // number row offers "Limpar"; with a chosen customer it is the other way round. So the two rows
  // never offer to clear at the same time.
  const hasOwnNumber = isFinal && Boolean(number) && number !== settings.finalFiscalNumber;
  const clear = { active: true, text: 'Limpar', color: 'danger' };
  const add = { active: canAdd && !hasOwnNumber, text: 'Novo' };
  return [
    {
      id: 'change-customer',
      text: 'Cliente',
      value: Number(party_id) > 0 ? escapeHtml(sale.party_name ?? '') : '',
      disabled: hasOwnNumber,
      extra: isFinal ? add : clear,
    },
    {
      id: 'change-fiscal-number',
      text: 'NIF',
      value: escapeHtml(number),
      disabled: !isFinal,
      extra: hasOwnNumber ? clear : { active: false },
    },
  ];
}

interface TotalsFacts {
  posUseTips: boolean;
  /** Without the tip. */
  change: string;
  /**
   * Shown only for a sale that is not paid at close.
   */
  dueDate: string;
}

/** On phones there is no room for the totals: the one that matters now stands beside the sale's. */
export function owedOrChange(sale: PosSale, change: string): string {
  // Written as a negation so that a missing amount, which becomes NaN, also gives no text. Of a
  // sale of 20, 15 received shows the 5 still due, and 25 received shows the change.
  if (!(Number(sale.total_amount_received) > 0)) return '';
  if (sale.total_due_amount > 0) return `Em Dívida: ${sale._total_due_amount}`;
  return sale.amount_cash_change > 0 ? `Troco: ${change}` : '';
}

/**
 * The first case that fits wins. Internal consumption and reservations come before the test for a
 * value, so they keep their rows even when the sale is not valued.
 */
export function totalsRows(sale: PosSale, facts: TotalsFacts): CardAction[] {
  const header = { type: 'header' };
  const date = sale.required_delivery_date || '--';
  const showsDate = canShowRequiredDeliveryDate(sale);
  if (sale.is_internal_consumption) {
    return [
      { ...header, text: 'Total Consumido', value: sale._total_amount, color: 'warning' },
      { ...header, text: 'Empregado', value: escapeHtml(sale._salesman ?? ''), color: 'success' },
    ];
  }
  // Name and contact share one id, so a touch on either starts the same action; ids are not unique
  // within these rows.
  if (sale.is_reservation) {
    return [
      { ...header, text: 'Dados da Reserva' },
      { id: 'edit-reservation-data', text: 'Nome do Cliente', value: escapeHtml(sale.party_name ?? '') },
      {
        id: 'edit-reservation-data',
        text: 'Contacto do Cliente',
        value: escapeHtml(sale.our_reference ?? ''),
      },
      { id: 'edit-required-delivery-date', text: 'Reservar Até', value: date },
    ];
  }
  if (!sale.is_valued) return [];
  if (!isPaidAtClose(sale)) {
    return [
      { ...header, text: 'Vence a', value: facts.dueDate },
      ...(showsDate ? [{ ...header, text: 'Entrega', value: date }] : []),
    ];
  }
  const received = sale.total_amount_received ?? 0;
  // The tip can be touched only if there is change to turn into one, or a tip to alter. Paid
  // exactly and without a tip, the row has no id.
  const hasTip = sale.amount_cash_change > 0 || Number(sale.amount_tip) > 0;
  return [
    {
      ...header,
      text: 'Total Pago',
      value: sale._total_amount_received,
      color: received > 0 ? 'success' : '',
    },
    {
      ...header,
      text: 'Em Dívida',
      value: sale._total_due_amount,
      color: sale.total_due_amount > 0 ? 'danger' : '',
    },
    ...(facts.posUseTips
      ? [{ ...header, text: 'Gorjeta', value: sale._amount_tip, id: hasTip ? 'add-amount-tip' : undefined }]
      : []),
    { ...header, text: 'Troco', value: facts.change, underlined: true },
  ];
}
