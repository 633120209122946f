/*
 * Maps each type of document list to its wording, filters, sort order and row drawer. Callers look
 * a type up in the table, call its `filters` with the settings, and call its `row` for each record
 * with the facts that formatting needs. The filter builders are functions of the settings, so
 * choices are read when a list asks for them and not when the module loads. As the table is a
 * `Record` over the enum, a new type doesn't compile until it has an entry here.
 */
import type { ListFilter, ListItem } from '../../components/lists/rows/list-item';
import { ConsultDocsType } from '../../core/enums';
import type { ConsultRow } from '../../core/records/consult-row.model';
import type { Settings } from '../../core/session/settings';
import type { Choice } from '../../core/records/cloud-constants.model';
import { movementRow, sessionRow } from '../../till/till-lists.rules';
import {
  cardTicketRow,
  debtRow,
  estimateRow,
  globalGuideRow,
  guideRow,
  invoicedRow,
  laundryRow,
  orderRow,
  plainRow,
  receiptRow,
  reservationRow,
  type RowFacts,
  saleRow,
  selfBillingRow,
} from './list-row.rules';

/**
 * Picking these four lets a caller pass a plain object, as the spec does, in place of the whole
 * settings service.
 */
type FilterSettings = Pick<
  Settings,
  'terminalPosLayoutModeIsRestaurant' | 'rangeDatesChoices' | 'serviceStatusChoices' | 'subStatusChoices'
>;

/** How the documents of one kind are looked up. */
interface DocumentList {
  /** What the operator calls one of them. */
  word: string;
  title: string;
  placeholder?: string;
  /**
   * Callers must handle two forms of "no filter": the function is absent, or it gives an empty
   * array, as the `byState` ones do for restaurants.
   */
  filters?: (settings: FilterSettings) => ListFilter[];
  /** The fields that say which one is the newest, where it isn't the document's date. */
  order?: string;
  /**
   * Settings and formatters come in through `facts`, so a drawer injects nothing and the spec can
   * call it directly.
   */
  row: (row: ConsultRow, facts: RowFacts) => ListItem;
}

/**
 * `doc_key` settles the order among documents that are due on the same day.
 */
const FIRST_DELIVERED = 'required_delivery_date,doc_key';

/** Restaurants see all their documents at once. */
const byState =
  (...options: [value: string, text: string][]) =>
  ({ terminalPosLayoutModeIsRestaurant: isRestaurant }: FilterSettings): ListFilter[] =>
    isRestaurant
      ? []
      : [
          {
            id: 'status',
            label: 'Estado',
            model: 'all',
            segment: true,
            options: [['all', 'Todas'], ...options].map(([value, text]) => ({ value: value!, text: text! })),
          },
        ];
/**
 * Outside restaurants this gives one segment with three options: 'Todas', which is preselected,
 * then `pending` and `satisfied`. `byState` puts 'Todas' in front itself, so only the real states
 * are listed here.
 */
const byInvoice = byState(['pending', 'Por Facturar'], ['satisfied', 'Facturado']);
/**
 * The ids and values equal those of `byInvoice`; only the words differ.
 */
const bySatisfaction = byState(['pending', 'Pendentes'], ['satisfied', 'Satisfeitas']);

/** The first of the cloud service's choices stands for none. */
const optionsOf = (choices: readonly Choice[]) => choices.slice(1).map(([value, text]) => ({ value, text }));

const byDay =
  (label: string, states: 'serviceStatusChoices' | 'subStatusChoices') =>
  (settings: FilterSettings): ListFilter[] => [
    {
      id: 'required_delivery_date_range',
      label,
      icon: 'calendar-outline',
      model: '',
      options: optionsOf(settings.rangeDatesChoices),
    },
    {
      id: 'status',
      label: 'Estado',
      icon: 'checkbox-outline',
      segment: true,
      model: '',
      options: [{ value: '', text: 'Todos' }, ...optionsOf(settings[states])],
    },
  ];

/**
 * The two emission lists draw with `debtRow`, so the operator sees what is still owed while
 * choosing a document. Issued receipts and credit notes have other drawers, which don't mark a
 * settled one as paid.
 */
export const DOCUMENT_LISTS: Record<ConsultDocsType, DocumentList> = {
  [ConsultDocsType.sales]: {
    word: 'Venda',
    title: 'Consulta de Vendas',
    filters: byState(['in_debt', 'Em Dívida'], ['paid', 'Pago']),
    row: saleRow,
  },
  [ConsultDocsType.orders]: {
    word: 'Encomenda',
    title: 'Consulta de Encomendas',
    filters: bySatisfaction,
    order: FIRST_DELIVERED,
    row: orderRow,
  },
  [ConsultDocsType.estimates]: {
    word: 'Orçamento',
    title: 'Consulta de Orçamentos',
    filters: bySatisfaction,
    row: estimateRow,
  },
  [ConsultDocsType.auto_invoicing]: {
    word: 'Documento de Auto-Facturação',
    title: 'Consulta de Auto-Facturação',
    row: selfBillingRow,
  },
  [ConsultDocsType.delivery_notes]: {
    word: 'Nota de Entrega',
    title: 'Consulta de Notas de Entrega',
    filters: byInvoice,
    row: invoicedRow,
  },
  [ConsultDocsType.work_sheets]: {
    word: 'Folha de Obra',
    title: 'Consulta de Folhas de Obra',
    filters: byInvoice,
    row: invoicedRow,
  },
  [ConsultDocsType.movements]: {
    word: 'Movimento de Caixa',
    title: 'Consulta de Movimentos de Caixa',
    // Movements and sessions are no documents to be opened here: the till's own pages do that.
    row: (row, { settings }) => ({ ...movementRow(row, settings), id: null }),
  },
  [ConsultDocsType.global_guides]: {
    word: 'Guia Global',
    title: 'Consulta de Guias Globais',
    order: 'load_date',
    row: globalGuideRow,
  },
  [ConsultDocsType.restore_docs]: {
    word: 'Venda Suspensa',
    title: 'Consulta de Vendas Suspensas',
    row: plainRow,
  },
  [ConsultDocsType.guides]: {
    word: 'Guia',
    title: 'Consulta de Guias',
    filters: byInvoice,
    order: 'load_date',
    row: guideRow,
  },
  [ConsultDocsType.emit_receipts]: { word: 'Emitir Recibo', title: 'Emitir Recibo', row: debtRow },
  [ConsultDocsType.receipts]: { word: 'Recibo', title: 'Consulta de Recibos', row: receiptRow },
  [ConsultDocsType.emit_creditnotes]: {
    word: 'Emitir Nota de Crédito',
    title: 'Emitir Nota de Crédito',
    row: debtRow,
  },
  [ConsultDocsType.creditnotes]: {
    word: 'Nota de Crédito',
    title: 'Consulta de Notas de Crédito',
    row: plainRow,
  },
  [ConsultDocsType.sessions]: {
    word: 'Sessão de Caixa',
    title: 'Consulta de Sessões de Caixa',
    placeholder: 'Pesquise por Sessão, Utilizador...',
    // The spread has to come first: the later `null` replaces any id that `sessionRow` gives, and
    // the other way round that id would win.
    row: (row) => ({ ...sessionRow(row), id: null }),
  },
  [ConsultDocsType.laundries]: {
    word: 'Trabalho',
    title: 'Consulta de Trabalhos',
    filters: byDay('Data de Entrega', 'serviceStatusChoices'),
    order: FIRST_DELIVERED,
    row: laundryRow,
  },
  [ConsultDocsType.reservations]: {
    word: 'Reserva',
    title: 'Consulta de Reservas',
    filters: byDay('Data de Reserva', 'subStatusChoices'),
    order: FIRST_DELIVERED,
    row: reservationRow,
  },
  [ConsultDocsType.tpa_tickets]: {
    word: 'Talão TPA',
    title: 'Consulta de Talões TPA',
    placeholder: 'Pesquise por Nº Transação, ID TPA...',
    order: 'transaction_date,transaction_time',
    row: cardTicketRow,
  },
};
