/*
 * Turns the record of a session or a day, together with rights and a few flags, into plain data
 * for a list screen: a card, keys, rows of figures and a readout. Nothing here waits, sends or
 * keeps state, so the same input gives the same view, and a change of rights only needs another
 * call. The keys carry ids, not handlers; whoever draws the view acts on the id. Keys go through
 * `sideBySide` for their widths, and figures through `amount` or `total`.
 */
import type { ListDialogAction, ListRow } from '../components/lists/rows/list-item';
import type { ListCard, ListOptions } from '../components/lists/list-options';
import { escapeHtml, html } from '../core/formats/markup.rules';
import type { TillDay, TillSession } from '../core/records/till.model';
import { isZero } from './till-lists.rules';

/**
 * "Fechar Dia" has two ids: `close-location` on the screen of one day, and `close-daily` in the
 * history, where no day has been chosen yet.
 */
export type TillActionId =
  | 'open-session'
  | 'print-session'
  | 'close-session'
  | 'print-estimated-session'
  | 'set-default-working-capital'
  | 'print-location'
  | 'close-location'
  | 'consult-daily'
  | 'close-daily'
  | 'print-daily-ranges'
  | 'add-till-inbound'
  | 'add-till-outbound';

/**
 * Narrows the id to the known ones, so a misspelt id in a builder doesn't compile.
 */
type TillAction = ListDialogAction & { id: TillActionId };

/**
 * Plain booleans, since `sideBySide` drops a key only when its condition is exactly `false`.
 */
export interface TillRights {
  closeSession: boolean;
  viewSessionTotals: boolean;
  viewDayTotals: boolean;
  closeDay: boolean;
  /**
   * One flag for both directions: the keys for money in and money out come and go together.
   */
  addMovements: boolean;
}

interface SessionFlags {
  /** The till waits for its opening value: there is nothing else to do with it. */
  isOpeningPending: boolean;
  /**
   * Decides only about the key for the next till's working capital; whether the value is awaited
   * now is `isOpeningPending`.
   */
  asksOpeningValue: boolean;
  /**
   * Without it an open till keeps printing and closing, but loses the whole second row of keys.
   */
  isWeb: boolean;
  /** Writes a date out. */
  longDate: (date: string) => string;
}

/** What the screen shows of a session or a day. */
interface TillView {
  title: string;
  card?: ListCard;
  actions: TillAction[];
  items: ListRow[];
  /**
   * Left out, not empty, when the totals may not be shown; `items` is an empty list then.
   */
  readout?: ListOptions['readout'];
}

export const SESSION_TITLE = 'Consulta de Caixa';
export const DAY_TITLE = 'Consulta de Dia - Todas as Caixas';

/** Two actions share a row; one without the other has it to itself. */
function sideBySide(...actions: readonly (TillAction | false)[]): TillAction[] {
  // Removes just `false`: a condition that ended in 0 or undefined would get through and become a
  // key with nothing but a size.
  const shown = actions.filter((action) => action !== false);
  // Shares a width of 12: two keys get 6 each, one gets 12. With none there is nothing to map, so
  // the division by zero never happens.
  return shown.map((action) => ({ ...action, size: 12 / shown.length }));
}

/**
 * A pending opening value overrules the rest: the only key is the one that opens the till, the
 * badge says closed even if the record says open, and no figures are given. Otherwise each row of
 * keys is filled by rights and by whether the session is open.
 */
export function buildSessionView(session: TillSession, rights: TillRights, flags: SessionFlags): TillView {
  const { isOpeningPending, isWeb } = flags;
  // A real boolean is needed here, because it ends up as a condition in `sideBySide`.
  const isOpen = !!session.is_session_open;
  // Governs rows and readout together, so an amount can't remain in one when it is hidden in the
  // other.
  const showsTotals = rights.viewSessionTotals && !isOpeningPending;
  // The `html` tag escapes what is put into the texts of the card: a till named `Bar <b>1` shows
  // its name as typed and brings in no markup.
  return {
    title: SESSION_TITLE,
    card: {
      icon: 'file-tray-outline',
      alignCenter: true,
      title: html`Consulta de ${session.session_terminal}: ${session.session_till}`,
      subTitle: html`${session.session_location} | ${dateLine(session)}`,
      ...(isOpen && !isOpeningPending
        ? { badgeTitle: 'Caixa Aberta', badgeColor: 'success' }
        : { badgeTitle: 'Caixa Fechada', badgeColor: 'danger' }),
    },
    actions: isOpeningPending
      ? sideBySide({
          id: 'open-session',
          title: 'Abertura de Caixa',
          icon: 'lock-open-outline',
          color: 'success',
        })
      : [
          ...sideBySide(
            rights.viewSessionTotals && {
              id: 'print-session',
              title: 'Imprimir Caixa',
              icon: 'print-outline',
              color: 'primary',
            },
            rights.closeSession &&
              isOpen && {
                id: 'close-session',
                title: 'Fechar Caixa',
                icon: 'lock-closed-outline',
                color: 'danger',
              },
          ),
          ...sideBySide(
            isWeb &&
              isOpen &&
              rights.viewSessionTotals && {
                id: 'print-estimated-session',
                title: 'Imprimir Apuramento de Caixa',
                icon: 'calculator-outline',
                color: 'primary',
              },
            isWeb &&
              isOpen &&
              rights.closeSession &&
              flags.asksOpeningValue && {
                id: 'set-default-working-capital',
                title: 'Fundo de Maneio - Caixa Seguinte',
                icon: 'cash-outline',
                color: 'primary',
              },
          ),
        ],
    items: showsTotals
      ? [
          { type: 'header', title: 'Resumo de Caixa', subTitle: flags.longDate(session.session_date) },
          amount('Entradas de Caixa', session.current_till_incoming_amount),
          amount('Saídas de Caixa', withdrawn(session.current_till_exit_amount)),
          amount('Vendas a Pronto', session.current_till_documents_amount),
          amount('Recibos', session.current_till_receipts_amount),
          { type: 'header', title: 'Totais de Caixa' },
          total('Total de Caixa', session.current_till_amount),
          amount('Fundo de Maneio', session.current_working_capital),
        ]
      : [],
    ...(showsTotals && {
      readout: { title: 'Valor em Caixa', value: session.current_till_amount_with_working_capital },
    }),
  };
}

/**
 * Figures and printing hang on the same right and remain after the day is closed; only the key to
 * close it needs an open day. Unlike a session, a day has no readout and no working capital.
 */
export function buildDayView(
  day: TillDay,
  rights: TillRights,
  { longDate }: Pick<SessionFlags, 'longDate'>,
): TillView {
  const isOpen = !!day.is_open_day;
  return {
    title: DAY_TITLE,
    card: {
      icon: 'file-tray-stacked-outline',
      alignCenter: true,
      title: html`Consulta do Dia: Data ${day.sessions_date}`,
      subTitle: 'Todas as Caixas',
      ...(isOpen
        ? { badgeTitle: 'Dia Aberto', badgeColor: 'success' }
        : { badgeTitle: 'Dia Fechado', badgeColor: 'danger' }),
    },
    actions: sideBySide(
      rights.viewDayTotals && {
        id: 'print-location',
        title: 'Imprimir Dia',
        icon: 'print-outline',
        color: 'primary',
      },
      rights.closeDay &&
        isOpen && {
          id: 'close-location',
          title: 'Fechar Dia',
          icon: 'lock-closed-outline',
          color: 'danger',
        },
    ),
    items: rights.viewDayTotals
      ? [
          { type: 'header', title: 'Resumo de Dia', subTitle: longDate(day.sessions_date) },
          amount('Entradas de Caixa', day.current_total_till_incoming_amount),
          amount('Saídas de Caixa', withdrawn(day.current_total_till_exit_amount)),
          amount('Vendas a Pronto', day.current_total_till_documents_amount),
          amount('Recibos', day.current_total_till_receipts_amount),
          total('Total do Dia', day.current_total_till_amount),
        ]
      : [],
  };
}

/**
 * Two calls make two rows: printing a range of dates takes a full 12, where a single call would
 * squeeze three keys into 4 each. With the right to close alone, `close-daily` fills the first row
 * and the second is empty.
 */
export const historyActions = (rights: TillRights): TillAction[] => [
  ...sideBySide(
    rights.viewDayTotals && {
      id: 'consult-daily',
      title: 'Consultar Dia',
      icon: 'calendar-outline',
      color: 'primary',
    },
    rights.closeDay && {
      id: 'close-daily',
      title: 'Fechar Dia',
      icon: 'lock-closed-outline',
      color: 'danger',
    },
  ),
  ...sideBySide(
    rights.viewDayTotals && {
      id: 'print-daily-ranges',
      title: 'Imprimir Entre Datas',
      icon: 'print-outline',
      color: 'primary',
    },
  ),
];

export const movementActions = ({ addMovements }: TillRights): TillAction[] =>
  addMovements
    ? sideBySide(
        { id: 'add-till-inbound', title: 'Entrada de Caixa', icon: 'add-outline', color: 'success' },
        { id: 'add-till-outbound', title: 'Saída de Caixa', icon: 'remove-outline', color: 'danger' },
      )
    : [];

/** How all of them are drawn: the body of a page of the section. */
export const PAGE = {
  isRoute: true,
  home: true,
  useMenu: true,
  button: { icon: 'refresh-outline' },
} satisfies ListOptions;

function dateLine({ session_description = '', session_date }: TillSession): string {
  // Both marks are required, as a description may lack the date or the comma.
  const hasDate = session_description.includes(', ') && session_description.includes('Data:');
  // `Caixa 1, Data: 14 de Março` gives `Data: 14 de Março`. If the marks are missing or the second
  // part is empty, the date of the session is written instead.
  return (hasDate && session_description.split(', ')[1]) || `Data: ${session_date}`;
}

/** The cloud service's text of what was taken out, which tells no more than the amount. */
const withdrawn = (amount: string) => (isZero(amount) ? amount : `- ${amount}`);
/**
 * Only the value is escaped, since the titles passed in are fixed texts of this file; a title
 * taken from a record would have to be escaped first.
 */
const amount = (title: string, value: string): ListRow => ({
  title,
  value: escapeHtml(value),
  low: true,
});
/**
 * Built on `amount`, so a total is escaped in the same way.
 */
const total = (title: string, value: string): ListRow => ({ ...amount(title, value), highlight: true });
