/*
 * Translates the terminal's numeric results into words. One table holds two texts for each code: a
 * technical description, which the status list shows, and the operator's message, which dialogs
 * and failures carry. Both are read through functions with a fallback, so a code that the table
 * lacks still yields text. `refusalText` builds on the message and adds the terminal's own
 * explanation for some results.
 */
import { html } from '../../core/formats/markup.rules';
import type { IngenicoReply } from './ingenico-reply.model';

const NOT_AVAILABLE = 'Não disponível';
const CHECK_PINPAD = 'Verifique ligação com o PINPad';
/**
 * Shared by 97, 98 and 99, where the outcome of the payment stays open: the operator is sent to
 * support instead of being told that it failed.
 */
const NO_RESULT =
  'Não foi possível obter o resultado da operação. Contacte a assistência para confirmar se o pagamento foi efectuado.';

/** What each result means to support, and what the operator reads. */
const RESULTS: Record<number, readonly [description: string, message: string]> = {
  [-1]: ['IaaS not started', CHECK_PINPAD],
  0: ['Ok', 'Operação concluída com sucesso'],
  1: ['No answer from pinpad', CHECK_PINPAD],
  2: ['Invalid Request.Amount string length', NOT_AVAILABLE],
  3: ['Invalid Request.OperationType', NOT_AVAILABLE],
  4: ['Invalid communication port', CHECK_PINPAD],
  5: ['Invalid reference', NOT_AVAILABLE],
  6: ['Invalid Request.Amount value', NOT_AVAILABLE],
  7: ['Invalid Request.ExtraData', NOT_AVAILABLE],
  8: ['Invalid Request.Service', NOT_AVAILABLE],
  9: ['Invalid Configuration.dat', NOT_AVAILABLE],
  10: ['Transaction rejected by the pinpad', 'Operação Cancelada'],
  11: ['Wrong PIN', 'PIN Incorrecto'],
  12: ['Transaction not completed', 'Operação Cancelada - S/Resposta'],
  13: ['Timeout', 'Operação Cancelada - Timeout'],
  14: [
    'Request.OperationType rejected by the pinpad (out of context)',
    'Operação Cancelada - Fora de contexto',
  ],
  15: ['Transaction not performed', 'Operação não realizada'],
  16: ['Transaction rejected by Host', 'Operação Anulada'],
  17: ['RFU', 'Pagamento Duplicado'],
  18: ['Out of Service (Period Closed)', 'Período Fechado'],
  19: ['RFU', NOT_AVAILABLE],
  20: ['Product may be delivered. Confirmation required.', 'Confirma a entrega do produto'],
  21: ['Reading Card Error', 'Ocorreu um erro na leitura'],
  22: ['Closing period required', 'Fecho de Período Necessário'],
  23: ['Pending Authorizations', 'Autorizações Pendentes'],
  24: ['Check Ticket Information', 'Verifique Informação do Talão'],
  25: ['Ticket printed to file', 'Aguarde Recibo'],
  26: ['Ticket printed by blocks', 'Aguarde Recibo'],
  31: ['Cancelled by Operator', 'Cancelado'],
  50: ['Configuration.dat not found', NOT_AVAILABLE],
  51: ['RPConfig.dat not found', NOT_AVAILABLE],
  77: ['Private Label Card (refer to Private Label Section)', 'Escolha modalidade de pagamento'],
  97: [
    'Transaction Accepted on terminal side but not completed (receipt and response are not available)',
    NO_RESULT,
  ],
  98: ['Time-out - Impossible to get the Transaction result', NO_RESULT],
  99: ['Ticket not printed after transaction chain', NO_RESULT],
  100: ['There is another IngelinkP process already running', 'Já existe outra operação em curso'],
};

export const NOT_PERFORMED = 15;
/**
 * `IngenicoService.onErrorCode` compares a reply with this one, and then records the period as
 * closed before it shows the refusal.
 */
export const PERIOD_CLOSED = 18;
export const OCCUPIED = 100;

/**
 * Takes the first text of the pair. A code without an entry, such as 27, gives "unknown error".
 */
export const getErrorDescription = (result: number): string => RESULTS[result]?.[0] ?? 'unknown error';
/**
 * Takes the second text; 27 gives "Erro desconhecido" here.
 */
export const getErrorMessage = (result: number): string => RESULTS[result]?.[1] ?? 'Erro desconhecido';

/** Why the terminal did nothing; markup. */
export function refusalText({ result = 0, data }: IngenicoReply): string {
  // Field A077 is read for results 10 to 19 only: 16 shows it where the reply carries it, 21
  // leaves it out. A reply without a result counts as 0 and gets no extra text either.
  const extra = result >= 10 && result <= 19 ? data?.['A077'] : undefined;
  return (
    html`Erro: <b>${result}</b><br />${getErrorMessage(result)}` +
    (extra ? html`<br /><br />Informação Extra:<br />${extra}` : '')
  );
}
