import { SaleErrorType } from '../core/enums';
import { escapeHtml } from '../core/formats/markup.rules';
import { type Failure, failureCode, failureText, isFailure } from '../core/http/failure.rules';

/** Why a document can't be made. The operator reads it; nothing is wrong with its series. */
export const refusal = (message: string): Failure => ({ kind: 'refused', message });

/** The series can no longer be trusted: whoever reads this code leaves the offline mode. */
export const brokenSeries = (message: string): Failure => ({
  kind: 'refused',
  message,
  code: SaleErrorType.corrupted_hash,
});

const NOT_MADE_HERE = 'not_made_here';

/**
 * This till can't make the document, but the cloud service may: it knows products, prices and kinds of document that the till
 * doesn't. Nothing is wrong with the series.
 */
export const notMadeHere = (message: string): Failure => ({ kind: 'refused', message, code: NOT_MADE_HERE });

export const isNotMadeHere = (error: unknown): boolean => failureCode(error) === NOT_MADE_HERE;

/** This clock stands before the last document. The series goes on as soon as the clock has been set. */
export function throwClockBehind(message: string): never {
  throw notMadeHere(`${message}<br>Por favor acerte a data e a hora do posto e tente novamente.`);
}

const NOT_NUMBERED = 'not_numbered';

/** The master station numbers other series than this station knows: nothing is wrong with those. */
export const unnumbered = (message: string): Failure => ({ kind: 'refused', message, code: NOT_NUMBERED });

export const isUnnumbered = (error: unknown): boolean => failureCode(error) === NOT_NUMBERED;

/** What the agent answers while another station takes a number. */
export const IS_LOCKED = 'config_doc_number_is_locked';

/** The master station answers, but can't do its part: its disk is full, say. No station gets a document from it then. */
export const masterFault = (message: string, code?: string | number): Failure => ({
  kind: 'agent',
  message,
  status: 500,
  reply: {},
  ...(code && { code: String(code) }),
});

export const isMasterAtFault = (error: unknown): boolean =>
  isFailure(error) && error.kind === 'agent' && error.code !== IS_LOCKED;

/** The agent's own words tell more than that something went wrong there. */
export function offlineFailureText(error: unknown): string {
  const said = isFailure(error) && error.kind === 'agent' ? error.reply['message'] : '';
  return typeof said === 'string' && said ? escapeHtml(said) : failureText(error);
}
