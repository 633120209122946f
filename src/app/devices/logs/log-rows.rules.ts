/*
 * Turns the text of one day's log into list rows. Each line is split at its semicolons and handed
 * to entryOf, which picks the words, icon and colour by the type of the line and, for sales, by
 * the action code. logRows then adds time and person, and carries three things from line to line:
 * the current table, the last heading shown and the previous title. Titles and subtitles are
 * markup, so whatever comes from the log is escaped on its way into them.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { SaleAction } from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';

interface ShownAction {
  badge: string;
  verb: string;
  color: string;
  icon: string;
}

/**
 * The colour stands last because ordinary actions share the default one.
 */
const action = (badge: string, verb: string, icon: string, color = 'primary'): ShownAction => ({
  badge,
  verb,
  icon,
  color,
});

/**
 * Keyed by the code that stands in the log. A code without an entry is still shown, by the
 * fallback in entryOf.
 */
const ACTIONS: Partial<Record<string, ShownAction>> = {
  [SaleAction.new]: action('Nova', 'Abriu', 'add-circle-outline', 'success'),
  [SaleAction.new_partial]: action('Novo Parcial', 'Abriu Parcial', 'add-circle-outline', 'success'),
  [SaleAction.update]: action('Registo', 'Registou na', 'save-outline'),
  [SaleAction.acquire]: action('Entrou', 'Entrou na', 'arrow-redo-outline'),
  [SaleAction.release]: action('Saiu', 'Saiu da', 'arrow-undo-outline', 'danger'),
  [SaleAction.add_detail]: action('Nova Linha', 'Adicionou Linha', 'cart-outline'),
  [SaleAction.update_detail]: action('Actualiza Linha', 'Actualizou Linha', 'save-outline'),
  [SaleAction.remove_detail]: action('Apaga Linha', 'Apagou Linha', 'close-outline', 'danger'),
  [SaleAction.order_details]: action('Pedido OK', 'Pediu', 'cafe-outline'),
  [SaleAction.cancel_order_details]: action('Pedido Anulado', 'Anulou Pedido', 'close-circle-outline'),
  [SaleAction.apply_partial]: action('Aplica Venda Parcial', 'Aplicou Venda Parcial', 'cash-outline'),
  [SaleAction.add_payment]: action('Novo Pagamento', 'Adicionou Pagamento', 'cash-outline'),
  [SaleAction.update_payment]: action('Pagamento Editado', 'Editou Pagamento', 'cash-outline'),
  [SaleAction.remove_payment]: action(
    'Pagamento Removido',
    'Apagou Pagamento',
    'close-circle-outline',
    'danger',
  ),
  [SaleAction.set_id]: action('Finalizada', 'Finalizou', 'checkmark-outline'),
  [SaleAction.cancel_id]: action('Cancelada', 'Cancelou', 'close-circle-outline', 'danger'),
  [SaleAction.delete]: action('Apagada', 'Apagou', 'close-circle-outline', 'danger'),
};

/** One line of a day, as it reads before the time and the person are added. `title` is markup. */
interface Entry extends Pick<ListItem, 'subTitle' | 'icon' | 'badge' | 'badgeColor'> {
  title: string;
  /** The table that this and the next lines are about. */
  group?: string;
  /**
   * Markup that follows the time, which is why it is kept apart from the title.
   */
  by?: string;
}

/** The day of a file of the activity log, "2025-03-31" for "20250331.csv"; null for other files. */
export function dayOfLog(file: string): string | null {
  // The eight digits have to open the name and be followed by a dot. Without a match the empty
  // array leaves `year` undefined, which becomes null.
  const [, year, month, day] = /^(\d{4})(\d{2})(\d{2})\./.exec(file) ?? [];
  return year ? `${year}-${month}-${day}` : null;
}

/** What happened to the shared sales on one day, with a heading wherever another table begins. */
export function logRows(text: string, renderAmount: (amount: number) => string): ListItem[] {
  const rows: ListItem[] = [];
  // `group` is the table that the current line belongs to, `heading` the one last announced. Both
  // start empty, so lines before the first sale get no heading.
  let group = '';
  let heading = '';
  let former = '';
  for (const line of text.split(/\r?\n/)) {
    const fields = line.split(';');
    const entry = entryOf(fields, renderAmount);
    // The first field reads "2025-03-31 13:05:00"; a line without a blank there gives an empty
    // time, and then the title gets no time either.
    const time = fields[0]!.split(' ')[1] ?? '';
    const title =
      entry.title + (time && html` <span class="text-size-tiny">às ${time}</span>`) + (entry.by ?? '');
    // Entries without a table keep the one before them, so an order or a last sale stays under the
    // current heading.
    group = entry.group ?? group;
    if (group !== heading) {
      // The heading takes the time of the first line of its table. A table that comes up again
      // after another one gets a new heading.
      rows.push({ type: 'header', title: escapeHtml(group), subTitle: html`Iniciou às ${time}` });
      heading = group;
    }
    // Agents write some events twice, and nobody can read what says nothing.
    if (title && title !== former) {
      const { subTitle, icon, badge, badgeColor } = entry;
      rows.push({ title, subTitle, icon, badge, badgeColor });
    }
    // Set even when no row was added, so a repetition is recognised just when it follows directly.
    // The title includes the time, so the same action a second later is shown again.
    former = title;
  }
  return rows;
}

/** Fields that no screen shows are left out here. */
function entryOf(fields: readonly string[], renderAmount: (amount: number) => string): Entry {
  // The fields have no names in the log, only positions. Missing ones become empty texts, so a
  // short or damaged line does not throw.
  const [, type, code = '', key = '', , , lines = '', quantity = '', total, isLocked, salesman = ''] = fields;
  switch (type) {
    case 'sale': {
      // "(4)" and "4" both give "Mesa #4", and so one common heading. The text stays unescaped
      // here, because `html` and logRows escape it where it enters markup; escaping it here as
      // well would show the entities.
      const table = `Mesa #${key.replace(/[()]/g, '')}`;
      // For "set_party", which has no entry, the badge reads "set_party" and the verb "SET_PARTY".
      const { badge, verb, color, icon } = ACTIONS[code] ?? action(code, code.toUpperCase(), 'save-outline');
      const state = isLocked === 'true' ? 'Bloqueada' : 'Desbloqueada';
      const facts = [
        `Mesa: ${state}`,
        `Vendedor: ${salesman}`,
        `Linhas: ${lines}`,
        `Qtd: ${quantity}`,
        `Total: ${renderAmount(Number(total))}`,
      ];
      return {
        group: table,
        title: html`${verb} <b>${table}</b>`,
        by: fields[13] && fields[11] ? html` por <b>${fields[13]}, ${fields[11]}</b>` : '',
        subTitle: escapeHtml(facts.join(' | ')),
        icon,
        badge,
        badgeColor: color,
      };
    }
    case 'last_order':
      return {
        title: html`<b>Pedido de Cozinha</b> Pedido #${key}`,
        icon: 'print-outline',
        badge: `Pedido #${key}`,
        badgeColor: 'secondary',
      };
    case 'last_sale':
      return {
        title: html`Actualizou <b>Última Venda</b> ID: #${key}`,
        icon: 'receipt-outline',
        badge: 'Última Venda',
        badgeColor: 'warning',
      };
    default:
      // Not necessarily dropped: logRows still adds the time, and a line that has one gets a row
      // with the time alone.
      return { title: '' };
  }
}
