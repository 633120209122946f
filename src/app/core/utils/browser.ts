export function delay(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}

/** For work whose failure has been told, or matters to nobody. */
export const succeeds = (work: Promise<unknown>): Promise<boolean> =>
  work.then(
    () => true,
    () => false,
  );

/** What arrives within the time, else the fallback. */
export function inTime<T>(wanted: Promise<T>, milliseconds: number, fallback: T): Promise<T> {
  return Promise.race([wanted, delay(milliseconds).then(() => fallback)]);
}

/**
 * Asks somebody who may be silent. The first moment is waited for, once; later the answer so far is given at once,
 * and what arrives meanwhile counts.
 */
export function answerSoFar<T>(wanted: Promise<T>, milliseconds: number, fallback: T): () => Promise<T> {
  let answer = fallback;
  const arrived = wanted.then(
    (value) => void (answer = value),
    () => undefined,
  );
  const firstMoment = inTime(arrived, milliseconds, undefined);
  return async () => {
    await firstMoment;
    return answer;
  };
}

/** `crypto.randomUUID` is missing on pages served by a plain address of the local network. */
export function generateGuid(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** Shows that a key was hit; with 0 milliseconds it stays marked. In a container only one key is marked. */
export function flashActiveButton(event: Event, containerSelector = '', milliseconds = 35): void {
  const touched = event.target instanceof Element ? event.target.closest('button, ion-button') : null;
  if (!touched) return;
  if (containerSelector) {
    const marked = touched.closest(containerSelector)?.querySelectorAll('.is-pressed') ?? [];
    marked.forEach((button) => button.classList.remove('is-pressed'));
  }
  touched.classList.add('is-pressed');
  if (milliseconds) setTimeout(() => touched.classList.remove('is-pressed'), milliseconds);
}
