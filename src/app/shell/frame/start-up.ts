import { MissingPart } from '../../core/later';
import { delay } from '../../core/utils';

const TRIES_AGAIN_AFTER = 10_000;

export interface StartUpStep {
  name: string;
  when?: () => boolean;
  /** What it begins it also ends when the signal is aborted. */
  run: (left: AbortSignal) => unknown;
}

/**
 * One step after the other, until the shell is left: nothing may begin on the sign-in screen. The till works without
 * what fails here; what a broken connection has kept from being fetched is tried again.
 */
export async function startUp(steps: readonly StartUpStep[], left: AbortSignal): Promise<void> {
  const unfetched: StartUpStep[] = [];
  for (const step of steps) {
    const { name, when, run } = step;
    if (left.aborted) return;
    if (when && !when()) continue;
    try {
      await run(left);
    } catch (error) {
      console.debug(`Started without: ${name}`, error);
      if (error instanceof MissingPart) unfetched.push(step);
    }
  }
  if (!unfetched.length) return;
  await delay(TRIES_AGAIN_AFTER);
  await startUp(unfetched, left);
}
