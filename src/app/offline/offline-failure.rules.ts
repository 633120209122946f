import { SaleErrorType } from '../core/enums';
import type { Failure } from '../core/http/failure.rules';

/** Why a document can't be made. The operator reads it; nothing is wrong with its series. */
export const refusal = (message: string): Failure => ({ kind: 'refused', message });

/** The series can no longer be trusted: whoever reads this code leaves the offline mode. */
export function throwOfflineCriticalError(message: string): never {
  throw { kind: 'refused', message, code: SaleErrorType.corrupted_hash } satisfies Failure;
}
