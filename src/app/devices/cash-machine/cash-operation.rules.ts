import { escapeHtml } from '../../core/formats/markup.rules';
import { type AliceOperation, AliceState, type AliceStatus } from './alice.model';

export const isOver = ({ state }: AliceOperation): boolean => state in AliceState;

/** Whether a report speaks of this operation, not of the customer before. Some machines leave the amount out. */
export const isAbout = (report: AliceOperation, id: string, cents: number): boolean =>
  String(report.operation_id) === id && (report.amount ?? cents) === cents;

/**
 * Of the cents that it was `asked` to move, those that have changed hands for good, whatever the machine calls the end:
 * one that jams may keep what was inserted, or have paid out a part.
 */
export function movedCents(operation: AliceOperation, asked: number, isPayBack: boolean): number {
  const { state, total_in: taken = 0, total_out: given = 0 } = operation;
  const moved = isPayBack ? given - taken : taken - given;
  // Older machines don't count what they pay out.
  if (state === AliceState.done) return moved > 0 && moved < asked ? moved : asked;
  return Math.max(moved, 0);
}

/** What the machine could give as change: another sum says that somebody has paid meanwhile. */
export const stockCents = ({ denominations = [] }: AliceStatus = {}): number =>
  denominations.reduce(
    (sum, { denomination = 0, recycler_count = 0 }) => sum + denomination * recycler_count,
    0,
  );

const CANCELLED = 'A operação foi cancelada. Qualquer montante inserido pelo cliente será devolvido.';

/** Why the machine has not done what it was asked for; markup. */
export function failureOf({ state, fail_reason: reason, fail_error: error }: AliceOperation): string {
  if (state === AliceState.cancelled) return CANCELLED;
  return [
    'A Operação foi terminada com erro!',
    reason ? `<br>Erro: ${escapeHtml(reason)}` : '',
    reason === 6
      ? ` (${escapeHtml(error)}) - É recomendável reiniciar o seu sistema de pagamentos ALICE de forma a tentar resolver o problema.`
      : '',
    '<br><br>Caso o erro persista, por favor contacte o nosso suporte através dos canais disponíveis.',
  ].join('');
}
