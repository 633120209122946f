/**
 * What a picker, form, numpad or other wait rejects with when the operator closes it without a result. The work that
 * waited ends there. Nobody has to catch it: `AppErrorHandler` drops it without a word.
 */
export class Cancelled extends Error {
  override readonly name = 'Cancelled';
}

export function isCancelled(error: unknown): error is Cancelled {
  return error instanceof Cancelled;
}

/** Goes into `.catch(…)` where the work goes on although the operator stepped back. */
export function dropCancelled(error: unknown): undefined {
  if (!isCancelled(error)) throw error;
}
