import type { ListItem } from '../components/lists/rows/list-item';
import type { ListEndpoint } from '../components/lists/list-options';
import { DocumentNature, DocumentStatus, ModuleOrigin, PaymentMechanism } from '../core/enums';
import { html } from '../core/formats/markup.rules';
import type { ConsultRow } from '../core/records/consult-row.model';
import type { Settings } from '../core/session/settings';
import { isSameId } from '../core/utils/values.rules';

const CARDS: readonly (PaymentMechanism | undefined)[] = [
  PaymentMechanism.multibanco,
  PaymentMechanism.credit_card,
  PaymentMechanism.debit_card,
];

const ORIGINS: Partial<Record<ModuleOrigin, string>> = {
  [ModuleOrigin.auto_sale]: 'Auto-Venda',
  [ModuleOrigin.pre_sale]: 'Pré-Venda',
};

/** Whom documents name that were made for nobody in particular. */
type FinalCustomer = Pick<Settings, 'finalCustomerId' | 'finalFiscalNumber'>;

const NEWEST_FIRST = {
  orderBy: ['document_date,document_time'],
  orderDirection: 'desc',
  groupBy: true,
} as const;

export const isTillMovement = ({ document_nature }: ConsultRow): boolean =>
  document_nature === DocumentNature.till_in || document_nature === DocumentNature.till_out;

/** All that went into the tills and out of them; only what was put in or taken out by hand can be picked. */
export const movementsList = (url: string, nobody: FinalCustomer): ListEndpoint<ConsultRow> => ({
  url,
  ...NEWEST_FIRST,
  row: (row) => movementRow(row, nobody),
});
export const sessionsList = (url: string): ListEndpoint<ConsultRow> => ({
  url,
  ...NEWEST_FIRST,
  row: sessionRow,
});

export function movementRow(row: ConsultRow, nobody: FinalCustomer): ListItem {
  const isAnnulled = row.document_status === DocumentStatus.annulled;
  const isOut = row.document_nature === DocumentNature.till_out || (row.debit_amount_raw ?? 0) > 0;
  const time = row.document_time_tz ? ` às ${row.document_time_tz.slice(0, 5)}` : '';
  const about = isTillMovement(row)
    ? row.description
    : [row.doc_key, customerOf(row, nobody)].filter(Boolean).join(' - ');
  return {
    id: isTillMovement(row) ? row.id : null,
    icon: documentIcon(row),
    title: html`${isOut && !isAnnulled ? '-' : ''}${nameOfPayment(row.payment_method_description)}`,
    titleColor: isOut || isAnnulled ? 'danger' : null,
    badge: isAnnulled ? 'Anulado' : originOf(row),
    badgeColor: isAnnulled ? 'danger' : 'primary',
    subTitle: html`${about}${time}`,
    value: isOut
      ? html`${isZero(row.debit_amount) ? '' : '-'}${row.debit_amount}`
      : html`${row.credit_amount}`,
    valueColor: isOut ? 'danger' : 'primary',
  };
}

/** Of an amount as the cloud service writes it: it takes no sign then. */
export const isZero = (amount: string | undefined): boolean => !/[1-9]/.test(amount ?? '');

/** Where a sale was made, unless that was at a counter. */
export const originOf = ({ module_origin }: ConsultRow): string | undefined => ORIGINS[module_origin!];

/** Who a document is for, as the lists call him. */
export function customerOf(row: ConsultRow, { finalCustomerId, finalFiscalNumber }: FinalCustomer): string {
  const { party_id: id, party_code: code, party_name: name, party_fiscal_number: taxNumber } = row;
  if (isSameId(id, finalCustomerId))
    return taxNumber && taxNumber !== finalFiscalNumber ? `NIF: ${taxNumber}` : 'Cons. Final';
  return name && code ? `${code}: ${name}` : 'Sem Cliente';
}

/** The cloud service writes "0" where there is neither a way of payment nor a term. */
export const nameOfPayment = (name: string | undefined): string =>
  name && name !== '0' ? name : 'Desconhecido';

export function documentIcon({
  ask_payment_onclose,
  payment_mechanism,
  document_nature,
}: ConsultRow): string {
  if (!ask_payment_onclose)
    return document_nature === DocumentNature.table_consult ? 'receipt-outline' : 'calendar-outline';
  if (CARDS.includes(payment_mechanism)) return 'card-outline';
  return payment_mechanism === PaymentMechanism.cash ? 'cash-outline' : 'ellipsis-horizontal-outline';
}

export function sessionRow(row: ConsultRow): ListItem {
  const { terminal_description, till_description, session_id, first_name, last_name } = row;
  return {
    id: row.session_pk,
    title: html`Caixa: ${terminal_description}, ${till_description} [ ${session_id}ª do Dia ]`,
    subTitle: html`Operador: ${first_name} ${last_name} | Iniciou às: ${row.document_time_tz?.slice(0, 5)}`,
    ...(row.is_session_open
      ? { badge: 'Aberta', badgeColor: 'success' }
      : { badge: 'Fechada', badgeColor: 'danger' }),
  };
}
