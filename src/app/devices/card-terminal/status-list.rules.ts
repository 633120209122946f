/*
 * Turns a status reply into list rows: the error in both its wordings when the result isn't zero,
 * otherwise the terminal's messages and the state of its period.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { IngenicoStatus } from './ingenico-reply.model';
import { getErrorDescription, getErrorMessage } from './result-codes.rules';

/** What the card terminal says about itself, for the telephone with support. */
export function statusRows(status: IngenicoStatus): ListItem[] {
  // Missing fields get defaults, so a reply without a result is listed as OK, and one without a
  // state shows its period as 0.
  const { result = 0, posState = 0, posStateMessage = '' } = status;
  // Escapes the value here, so callers pass it raw.
  const row = (title: string, value: unknown, valueColor?: string): ListItem => ({
    title,
    value: escapeHtml(value),
    valueColor,
  });
  const header: ListItem = { type: 'header', title: 'Estado Geral:' };
  if (result) {
    return [
      header,
      row('Estado', 'FALHOU', 'danger'),
      row('Código do Erro', result),
      row('Descrição do Erro', getErrorDescription(result)),
      row('Mensagem', getErrorMessage(result)),
    ];
  }
  return [
    header,
    row('Estado', 'OK', 'success'),
    row('Message Code', status.messageCode),
    row('Response Code', status.responseCode),
    row('Operator Message', status.operatorMessage),
    row('Profile Description', status.profileDescription),
    row('Estado do Período', `${posState} (${posStateMessage})`),
  ];
}
