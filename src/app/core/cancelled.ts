/**
 * The operator stepped back: a picker, form or numpad was closed without a result.
 * Every such wait rejects with this and nothing else; nobody needs to catch it, since the
 * application's error handler drops it without a word.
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
