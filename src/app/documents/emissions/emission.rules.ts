import type { ListItem } from '../../components/lists/rows/list-item';
import { DocumentStatus } from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import type { DocumentHeader } from '../../core/records/document.model';
import type { AvailableLine, ReceiptEmission, RelatedSale } from '../../core/records/emission.model';

export type EmissionTab = 'emit' | 'related';

/** What the operator has chosen of a line: so many units, at this price each. */
export interface Units {
  quantity: number;
  price: number;
}
/** By the line's id. */
export type Chosen = ReadonlyMap<number, Units>;

export interface EmissionFormats {
  money(amount: number): string;
  quantity(quantity: number): string;
}

/** What an emission can be made of, and what was made from the same document already. */
export interface Offer<Line> {
  lines: readonly Line[];
  /** Documents that were begun: nothing else happens until they are finished or cancelled. */
  pending: readonly RelatedSale[];
  related: readonly RelatedSale[];
}

/** The texts of one kind of emission. */
export interface EmissionWords {
  title: string;
  /** On the key that emits. */
  key: string;
  keyIcon?: string;
  /** On the key that leaves, when it isn't "Fechar". */
  cancelKey?: string;
  /** What the screen loads. */
  subject: string;
  /** What it says of a failure. */
  action: string;
  /** Above the sum of what is chosen; without it there is none. */
  total?: string;
  /** What is to be done: while something is left, when nothing is, and while a document is pending. */
  choose: string;
  done?: string;
  finishFirst?: string;
  linesTab?: string;
  /** Empty when there is nothing to see. */
  relatedTab?: (count: number) => string;
  /** All lines are chosen to begin with, and a key chooses all or none. */
  choosesAll?: boolean;
}

export const TOGGLE_ALL = 'toggle-select-all';

/** An amount that stays on one line. */
export const unbroken = (amount: string): string => amount.replaceAll(' ', '\u00a0');

export const sumOf = (chosen: readonly Units[]): number =>
  chosen.reduce((sum, { quantity, price }) => sum + quantity * price, 0);

export function infoOf({ lines, pending }: Offer<unknown>, words: EmissionWords) {
  if (pending.length) return { icon: 'warning-outline', text: words.finishFirst ?? '', color: 'danger' };
  const isDone = !lines.length && words.done;
  return { icon: 'checkbox-outline', text: isDone || words.choose, color: isDone ? 'success' : '' };
}

export function tabsOf(
  { lines, related }: Offer<unknown>,
  { linesTab, relatedTab }: EmissionWords,
): { value: EmissionTab; text: string }[] {
  const tabs: { value: EmissionTab; text: string | undefined }[] = [
    { value: 'emit', text: linesTab && lines.length ? `${linesTab} [${lines.length}]` : '' },
    { value: 'related', text: relatedTab?.(related.length) },
  ];
  return tabs.flatMap(({ value, text }) => (text ? { value, text } : []));
}

export const toggleRow = (areAllChosen: boolean): ListItem => ({
  type: 'header',
  id: TOGGLE_ALL,
  title: 'Seleccione os items:',
  ...(areAllChosen
    ? { buttonTitle: 'Desmarcar Todos', buttonIcon: 'checkbox-outline', buttonColor: 'danger' }
    : { buttonTitle: 'Seleccionar Todas', buttonIcon: 'square-outline', buttonColor: 'primary' }),
});

const checkbox = (units: Units | undefined) => ({
  icon: units ? 'checkbox-outline' : 'square-outline',
  iconColor: units ? 'primary' : '',
});
const lineTitle = ({ code, short_description }: Pick<AvailableLine, 'code' | 'short_description'>) =>
  html`${code}: ${short_description}`;
/** What is there, and what is chosen of it. */
const beside = (chosen: string | undefined, color = 'primary') =>
  chosen === undefined ? '' : html` | <span class="text-${color}">${chosen}</span>`;

export const returnRow = (
  line: AvailableLine,
  units: Units | undefined,
  isTaxIncluded: boolean | undefined,
  { money, quantity }: EmissionFormats,
): ListItem => ({
  id: line.id,
  title: lineTitle(line),
  subTitle:
    html`Preço Unit ${isTaxIncluded ? 'c/IVA' : 's/IVA'}: <b>${money(line.unit_price)}</b>` +
    beside(units && money(units.price), 'secondary'),
  value: html`Qtd: <b>${quantity(line.base_qty)}</b>` + beside(units && quantity(units.quantity)),
  ...checkbox(units),
});

export const conversionRow = (
  line: AvailableLine,
  units: Units | undefined,
  { money, quantity }: EmissionFormats,
): ListItem => ({
  id: line.id,
  title: lineTitle(line),
  subTitle: html`Preço Unit: <b>${money(line.unit_price)}</b>`,
  value: html`Qtd: <b>${quantity(line.base_qty)}</b>` + beside(units && quantity(units.quantity)),
  ...checkbox(units),
});

export const invoiceRow = (
  invoice: ReceiptEmission,
  units: Units | undefined,
  { money }: EmissionFormats,
): ListItem => ({
  id: invoice.id,
  title: html`${invoice.document_name}: ${invoice.document_key}`,
  subTitle: html`Total: <b>${unbroken(invoice._total_document_amount_currency)}</b>`,
  value:
    html`Em Dívida: <span class="text-danger">${unbroken(invoice._total_due_amount)}</span>` +
    beside(units && money(units.price)),
  ...checkbox(units),
});

export const giftRow = (
  line: Pick<AvailableLine, 'id' | 'code' | 'short_description' | 'base_qty'>,
  units: Units | undefined,
  { quantity }: EmissionFormats,
): ListItem => ({
  id: line.id,
  title: lineTitle(line),
  subTitle: html`Quantidade: ${quantity(line.base_qty)}`,
  value: units && html`Imprimir: <b><span class="text-primary">${quantity(units.quantity)}</span></b>`,
  ...checkbox(units),
});

/** What a sale is made of. Reservations count as guides. */
export type ConvertedKind = 'order' | 'estimate' | 'guide';
export const convertedKind = (document: DocumentHeader): ConvertedKind =>
  document.is_nature_purchase_order ? 'order' : document.is_nature_estimate ? 'estimate' : 'guide';

export interface DocumentState {
  text: string;
  color: string;
}
export const FINALIZED: DocumentState = { text: 'Finalizado', color: 'success' };

/** A sale is finalized too, but what matters is whether it is paid. */
export function paidState(
  { is_paid, total_due_amount_currency: due = 0 }: RelatedSale,
  { money }: EmissionFormats,
): DocumentState {
  return is_paid || due <= 0
    ? { text: 'Pago', color: 'success' }
    : { text: `Em Dívida: ${money(due)}`, color: 'danger' };
}

/** A document that was made from this one; `finalized` says how it stands when it is neither begun nor annulled. */
export function relatedRow(document: RelatedSale, finalized: DocumentState): ListItem {
  const { document_status: status, document_date: date, document_time: time } = document;
  const isAnnulled = status === DocumentStatus.annulled;
  const isBegun = status === DocumentStatus.in_preparation;
  const state = isAnnulled
    ? { text: 'Anulado', color: 'danger' }
    : isBegun
      ? { text: 'Em Preparação', color: 'primary' }
      : finalized;
  return {
    id: document.id,
    title: html`${document.document_name}: ${document.document_key}`,
    titleColor: isAnnulled ? 'danger' : null,
    subTitle: html`Data: ${date} ${time.slice(0, 5)}`,
    value: escapeHtml(document._total_amount_currency),
    badge: state.text,
    badgeColor: state.color,
    delete: isBegun,
  };
}
