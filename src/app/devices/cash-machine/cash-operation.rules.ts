import { escapeHtml } from '../../core/formats/markup.rules';
import {
  type AliceOperation,
  type AliceReport,
  AliceState,
  type AliceStatus,
  type Digits,
} from './alice.model';

/** 0 where the machine leaves it out. */
export const numberIn = (digits: Digits | undefined): number => Number(digits ?? 0) || 0;

export function readReport(report: AliceReport): AliceOperation {
  return {
    id: String(report.operation_id ?? ''),
    state: numberIn(report.state),
    amount: numberIn(report.amount),
    taken: numberIn(report.total_in),
    given: numberIn(report.total_out),
    failReason: String(report.fail_reason ?? ''),
    failError: report.fail_error ?? '',
  };
}

export const isOver = ({ state }: AliceOperation): boolean => state in AliceState;

/**
 * Of the cents that it was `asked` to move, those that have changed hands for good. What was inserted comes back unless
 * the payment is done, also when the machine says so before it has paid it out.
 */
export function movedCents({ state, given }: AliceOperation, asked: number, isPayBack: boolean): number {
  if (state === AliceState.done) return asked;
  return isPayBack ? Math.min(given, asked) : 0;
}

/** What the machine could give as change: another sum says that somebody has paid meanwhile. */
export const stockCents = ({ denominations }: AliceStatus): number =>
  (denominations ?? []).reduce(
    (sum, { denomination, recycler_count }) => sum + numberIn(denomination) * numberIn(recycler_count),
    0,
  );

/** Why the machine has not done what it was asked for; markup. */
export function failureOf({ state, failReason, failError }: AliceOperation): string {
  if (state === AliceState.cancelled)
    return 'A operação foi cancelada. Qualquer montante inserido pelo cliente será devolvido.';
  return [
    'A Operação foi terminada com erro!',
    failReason && `<br>Erro: ${escapeHtml(failReason)}`,
    failReason === '6' &&
      ` (${escapeHtml(failError)}) - É recomendável reiniciar o seu sistema de pagamentos ALICE de forma a tentar resolver o problema.`,
    '<br><br>Caso o erro persista, por favor contacte o nosso suporte através dos canais disponíveis.',
  ]
    .filter(Boolean)
    .join('');
}
