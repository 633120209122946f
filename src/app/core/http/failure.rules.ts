import { isPlainObject } from '../utils/values.rules';

/**
 * What a failed request rejects with. `message` is ready to be shown and may hold `<br>` and `<b>`;
 * `code` tells apart what a caller may react to ("total_amount_exceeded", 404, "sale_out_of_date").
 */
export type Failure =
  /** The service said no: show why, never repeat by itself. */
  | { kind: 'refused'; message: string; code?: string | number }
  /**
   * No answer, or a broken one: it may have worked. `isExplained`: the service broke down over it, and said why.
   * `isSilent`: nobody has said anything.
   */
  | {
      kind: 'unanswered';
      message: string;
      code?: string | number;
      isExplained?: true;
      isSilent?: true;
    }
  /** The device agent's own reply; `reply` holds whatever else it put in it. */
  | { kind: 'agent'; message: string; code?: string; status: number; reply: AgentReply }
  | { kind: 'cash-machine'; message: string; code?: undefined };

type AgentReply = Record<string, unknown> & { error_code?: string };

const CONTACT_SUPPORT = 'Caso o erro persista, por favor contacte o suporte através dos canais disponíveis!';
const NO_NETWORK = 'Por favor verifique a ligação de internet e tente novamente.';
const NO_ANSWER = 'Erro de Ligação ao Tessaro!';
const BROKEN_REPLY = `Erro de Ligação ao Tessaro. ${CONTACT_SUPPORT}`;

export function isFailure(error: unknown): error is Failure {
  return isPlainObject(error) && typeof error['kind'] === 'string' && typeof error['message'] === 'string';
}

/** The service said no itself: it is about the record, not about the line. */
export function isRefused(error: unknown): boolean {
  return isFailure(error) && error.kind === 'refused';
}

/** It may have worked all the same. */
export function isUnanswered(error: unknown): error is Failure & { kind: 'unanswered' } {
  return isFailure(error) && error.kind === 'unanswered';
}

/** The service said why not, be it while it broke down: enough where no harm is done if it has worked all the same. */
export function isExplained(error: unknown): error is Failure {
  return isRefused(error) || (isUnanswered(error) && error.isExplained === true);
}

/** A change that gets no answer may have been made all the same: `explain` tells the operator where he can see it. */
export async function explainSilence<T>(change: Promise<T>, explain: () => string): Promise<T> {
  try {
    return await change;
  } catch (error) {
    if (!isUnanswered(error)) throw error;
    throw { ...error, message: `${error.message}<br>${explain()}` };
  }
}

/** The text of anything that was thrown, for screens that show it in a place of their own. */
export function failureText(error: unknown): string {
  if (typeof error === 'string') return error;
  if (Array.isArray(error)) return error.map(failureText).filter(Boolean).join('<br>');
  // An error of our own code says nothing to an operator.
  if (error instanceof Error) return CONTACT_SUPPORT;
  if (isPlainObject(error))
    return typeof error['message'] === 'string' ? error['message'] : JSON.stringify(error);
  return error === null || error === undefined ? '' : String(error);
}

/** The code that came with anything that was thrown. */
export function failureCode(error: unknown): string | number | undefined {
  return isPlainObject(error) ? (error['code'] as string | number | undefined) : undefined;
}

export function cloudFailure(status: number, body: unknown, isOnline: boolean): Failure {
  if (status === 0) return { kind: 'unanswered', message: isOnline ? NO_ANSWER : NO_NETWORK, isSilent: true };

  const errors = isPlainObject(body) ? body['errors'] : undefined;
  const message = messageOf(errors);
  const code = isPlainObject(errors) ? (errors['error_code'] as string | undefined) : undefined;
  // Only the service itself gives codes: it knew what it was doing, whatever the status says.
  if (code) return { kind: 'refused', message, code };
  // A server that broke down may have done its work before.
  if (status < 400 || status >= 500)
    return message ? { kind: 'unanswered', message, isExplained: true } : brokenReply();
  if (message) return { kind: 'refused', message };
  if (status === 404) return { kind: 'refused', message: 'Registo não encontrado!', code: 404 };
  return { ...brokenReply(), kind: 'refused' };
}

/** For replies that are none: where a record was asked for, a list came, or nothing. */
export function brokenReply(): Failure {
  return { kind: 'unanswered', message: BROKEN_REPLY };
}

/** The reply, once it is sure to be a record with these keys. */
export function recordWith<T extends object>(reply: T, ...keys: (keyof T)[]): T {
  if (!isPlainObject(reply) || keys.some((key) => !(key in reply))) throw brokenReply();
  return reply;
}

export function agentFailure(status: number, body: unknown): Failure {
  // No answer, or a successful one that nobody can read.
  if (status < 400) return { kind: 'unanswered', message: CONTACT_SUPPORT };
  const reply: AgentReply = isPlainObject(body) ? body : {};
  return {
    kind: 'agent',
    status,
    message: CONTACT_SUPPORT,
    reply,
    ...(reply.error_code ? { code: reply.error_code } : {}),
  };
}

export function cashMachineFailure(status: number, body: unknown): Failure {
  const reply = isPlainObject(body) ? body : {};
  const code = String(reply['code'] ?? 0);
  const messages = Array.isArray(reply['messages']) ? reply['messages'].join('<br>') : '';
  return {
    kind: status === 0 ? 'unanswered' : 'cash-machine',
    message: `Erro <b>${code}</b>: ${messages || 'Falha de Comunicação'}`,
  };
}

function messageOf(errors: unknown): string {
  const said = isPlainObject(errors) && errors['non_field_errors'] ? errors['non_field_errors'] : errors;
  if (typeof said === 'string') return said;
  if (Array.isArray(said)) return messageOf(said[0]);
  return isPlainObject(said) && Object.keys(said).length ? JSON.stringify(said) : '';
}
