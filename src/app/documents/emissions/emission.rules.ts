import type { ListItem } from '../../components/lists/rows/list-item';
import { DocumentStatus } from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import type {
  AvailableLine,
  CreditNoteEmission,
  CreditNoteValues,
  ReceiptEmission,
  RelatedDocument,
} from '../../core/records/emission.model';

export type EmissionTab = 'emit' | 'related';

/** What can be made from a document, and what already was. */
export interface EmissionView {
  info: { icon: string; text: string; color: string };
  /** Documents that were begun: nothing else happens until they are finished or cancelled. */
  pending: readonly ListItem[];
  tabs: readonly { value: EmissionTab; text: string }[];
  rows: readonly ListItem[];
  related: readonly ListItem[];
  canEmit: boolean;
}

export const TOGGLE_ALL = 'toggle-select-all';

/** What goes back of a line, and for how much. */
interface ChosenUnits {
  quantity: number;
  price: number;
}
export type ChosenLines = ReadonlyMap<number, ChosenUnits>;

export interface EmissionFormats {
  money(amount: number): string;
  quantity(quantity: number): string;
}

export const allLines = ({ available_dt_details: lines = [] }: CreditNoteEmission): ChosenLines =>
  new Map(
    lines
      .filter(({ base_qty }) => base_qty > 0)
      .map(({ id, base_qty, unit_price }) => [id, { quantity: base_qty, price: unit_price }]),
  );

export function creditNoteDetails(
  { available_dt_details: lines = [] }: CreditNoteEmission,
  chosen: ChosenLines,
): CreditNoteValues['details'] {
  return lines.flatMap(({ id }) => {
    const units = chosen.get(id);
    return units ? { id, base_qty: units.quantity, line_unit_value: units.price } : [];
  });
}

export function creditNoteView(
  emission: CreditNoteEmission,
  chosen: ChosenLines,
  formats: EmissionFormats,
): EmissionView {
  const { available_dt_details: lines = [], is_tax_included: isTaxIncluded = false } = emission;
  const { credit_notes_in_preparation: pending = [], credit_notes_finalized_or_annuled: notes = [] } =
    emission;
  const areAllChosen = chosen.size > 0;
  const toggle: ListItem = {
    type: 'header',
    id: TOGGLE_ALL,
    title: 'Seleccione os items:',
    buttonTitle: areAllChosen ? 'Desmarcar Todos' : 'Seleccionar Todas',
    buttonIcon: areAllChosen ? 'checkbox-outline' : 'square-outline',
    buttonColor: areAllChosen ? 'danger' : 'primary',
  };
  return {
    info: pending.length
      ? warning('Por Favor, Finalize as Notas de Crédito em Curso!')
      : lines.length
        ? hint('Seleccione os Items<br>a devolver na Nota de Crédito!')
        : done('Todos os Items<br>foram Devolvidos'),
    pending: pending.map(relatedRow),
    tabs: [
      ...(lines.length ? [{ value: 'emit' as const, text: `Items [${lines.length}]` }] : []),
      { value: 'related', text: `Notas de Crédito [${notes.length}]` },
    ],
    rows: [toggle, ...lines.map((line) => lineRow(line, chosen.get(line.id), isTaxIncluded, formats))],
    related: notes.map(relatedRow),
    canEmit: creditNoteDetails(emission, chosen).length > 0,
  };
}

export function receiptView(
  emission: ReceiptEmission,
  amount: number,
  formats: EmissionFormats,
): EmissionView {
  const {
    receipt_details_in_preparation: pending = [],
    receipt_details_finalized_or_annuled: receipts = [],
  } = emission;
  const invoice: ListItem = {
    id: emission.id,
    title: html`${emission.document_name}: ${emission.document_key}`,
    subTitle: html`Total: <b>${emission._total_document_amount_currency}</b>`,
    value:
      html`Em Dívida: <span class="text-danger">${emission._total_due_amount}</span>` +
      (amount ? html` | <span class="text-primary">${formats.money(amount)}</span>` : ''),
    ...checkbox(amount > 0),
  };
  return {
    info: pending.length
      ? warning('Por Favor, Finalize os<br>Recibos em Curso!')
      : emission.is_paid
        ? done('A Factura foi<br>Liquidada com Sucesso!')
        : hint('Indique o Valor a<br>Liquidar da Factura'),
    pending: pending.map(relatedRow),
    tabs: [
      ...(emission.is_paid ? [] : [{ value: 'emit' as const, text: 'Em Dívida [1]' }]),
      ...(receipts.length ? [{ value: 'related' as const, text: `Recibos [${receipts.length}]` }] : []),
    ],
    rows: [invoice],
    related: receipts.map(relatedRow),
    canEmit: amount > 0,
  };
}

const hint = (text: string) => ({ icon: 'checkbox-outline', text, color: '' });
const done = (text: string) => ({ icon: 'checkbox-outline', text, color: 'success' });
const warning = (text: string) => ({ icon: 'warning-outline', text, color: 'danger' });

const checkbox = (isChosen: boolean) => ({
  icon: isChosen ? 'checkbox-outline' : 'square-outline',
  iconColor: isChosen ? 'primary' : '',
});

function lineRow(
  line: AvailableLine,
  chosen: ChosenUnits | undefined,
  isTaxIncluded: boolean,
  { money, quantity }: EmissionFormats,
): ListItem {
  const price = chosen ? html` | <span class="text-secondary">${money(chosen.price)}</span>` : '';
  const units = chosen ? html` | <span class="text-primary">${quantity(chosen.quantity)}</span>` : '';
  return {
    id: line.id,
    title: html`${line.code}: ${line.short_description}`,
    subTitle: html`Preço Unit ${isTaxIncluded ? 'c/IVA' : 's/IVA'}: <b>${line._unit_price}</b>` + price,
    value: html`Qtd: <b>${line._base_qty}</b>` + units,
    ...checkbox(Boolean(chosen)),
  };
}

const STATES: Partial<Record<DocumentStatus, { text: string; color: string }>> = {
  [DocumentStatus.annulled]: { text: 'Anulado', color: 'danger' },
  [DocumentStatus.finalized]: { text: 'Finalizado', color: 'success' },
  [DocumentStatus.in_preparation]: { text: 'Em Preparação', color: 'primary' },
};

function relatedRow(document: RelatedDocument): ListItem {
  const { document_status: status, document_date: date, document_time: time } = document;
  return {
    id: document.id,
    title: html`${document.document_name}: ${document.document_key}`,
    titleColor: status === DocumentStatus.annulled ? 'danger' : null,
    subTitle: html`Data: ${date} ${time.slice(0, 5)}`,
    value: escapeHtml(document._total_amount_currency),
    badge: STATES[status]?.text,
    badgeColor: STATES[status]?.color,
    delete: status === DocumentStatus.in_preparation,
  };
}
