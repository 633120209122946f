import { Cancelled, dropCancelled } from '../cancelled';
import type { DialogHandle } from './dialogs.service';

/** Answers false, or fails, when the dialog must stay open with what was typed; whoever refuses says why. */
export type Confirm<T> = (answer: T) => boolean | void | Promise<boolean | void>;

interface AnswerOptions<T> {
  /** Tests or sends the answer while the dialog is dead to touches. */
  confirm?: Confirm<T>;
  /** The answer doesn't wait until the dialog has faded out. */
  atOnce?: boolean;
}

/**
 * Waits for the one answer of a dialog; rejects with `Cancelled` when the operator leaves without it.
 * `open` gets the function that the dialog's confirm button calls.
 */
export function dialogAnswer<T>(
  open: (answer: (value: T) => void) => DialogHandle,
  { confirm, atOnce = false }: AnswerOptions<T> = {},
): Promise<T> {
  return new Promise((resolve, reject) => {
    let work: Promise<void> | undefined;
    const dialog = open(async (value) => {
      if (dialog.busy()) return;
      work = dialog.whileBusy(async () => {
        if ((await confirm?.(value)) === false) return;
        if (atOnce) resolve(value);
        await dialog.close();
        resolve(value);
      });
      await work.catch(dropCancelled);
    });
    // Something else may close the dialog while its answer is being sent: that counts all the same.
    void dialog.closed.then(() => work?.catch(() => undefined)).then(() => reject(new Cancelled()), reject);
  });
}
