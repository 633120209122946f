export interface StartUpStep {
  name: string;
  when?: () => boolean;
  /** What it begins it also ends when the signal is aborted. */
  run: (left: AbortSignal) => unknown;
}

/**
 * One step after the other, until the shell is left: nothing may begin on the sign-in screen. The till works without
 * what fails here.
 */
export async function startUp(steps: readonly StartUpStep[], left: AbortSignal): Promise<void> {
  for (const { name, when, run } of steps) {
    if (left.aborted) return;
    if (when && !when()) continue;
    try {
      await run(left);
    } catch (error) {
      console.debug(`Started without: ${name}`, error);
    }
  }
}
