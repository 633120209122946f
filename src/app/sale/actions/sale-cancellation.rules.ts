import type { PosSale } from '../../core/records/sale.model';

interface Rights {
  /** "Mesa" or "Venda" */
  word: string;
  mayCancel: boolean;
  mayDeleteBeforeSubtotal: boolean;
  mayDeleteAfterSubtotal: boolean;
  posAllowEmitTableConsultation: boolean;
}

/** Why this operator may not take away all lines of a sale; null when he may. */
export function refusalToDelete(sale: PosSale, rights: Rights): { title: string; text: string } | null {
  const { word } = rights;
  if (!rights.mayCancel) {
    return {
      title: `Não tem Permissão para Cancelar ${word}!`,
      text: `Não tem permissão para cancelar ${word}s em Curso. Para mais informação fale com a sua gerência.`,
    };
  }
  // The lines of a partial payment go back to the table.
  if (sale.is_partial) return null;
  const isShown = (line: { in_table_consults?: boolean }) => Boolean(line.in_table_consults);
  const hasOpen = sale.details.some((line) => !isShown(line));
  if (rights.posAllowEmitTableConsultation && hasOpen && !rights.mayDeleteBeforeSubtotal)
    return cannotDelete('já lançadas');
  // The bill itself may be with another table: these lines were on it when they were moved here.
  if (sale.details.some(isShown) && !rights.mayDeleteAfterSubtotal)
    return cannotDelete('já lançadas em consultas de mesa');
  return null;
}

const cannotDelete = (lines: string) => ({
  title: 'Não pode Apagar Esta Mesa!',
  text: `Não pode apagar mesas com linhas ${lines}.<br>Para mais informação, por favor contacte a gerência e tente novamente.`,
});

const CONSULTED =
  '<br><br><span class="text-danger"><b>ATENÇÃO: As Consultas de Mesa emitidas para esta mesa não ficaram associadas a nenhuma venda ou documento fiscal.</b></span>';

/** The last question: what is about to be done, and what that means. */
export function cancelTexts(
  { is_partial, table_consults }: PosSale,
  { onlyLines, word }: { onlyLines: boolean; word: string },
): { action: string; text: string } {
  if (onlyLines)
    return { action: 'Apagar Linhas', text: 'Ao confirmar, todos os items da venda serão apagados.' };
  const [action, text] = is_partial
    ? ['Cancelar Pagamento', 'Ao confirmar, todos os items do Pagamento serão repostos na mesa.']
    : [`Cancelar ${word}`, 'Ao confirmar, todos os items da venda serão apagados e a venda será eliminada.'];
  return { action, text: text + (table_consults?.length ? CONSULTED : '') };
}
