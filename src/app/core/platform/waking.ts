const LOOKS_EVERY = 10_000;
/** Browsers let a page in the background look only once a minute. */
const SLEPT_AFTER = 90_000;

/** Tells that the computer has slept: timers stand still meanwhile, but the clock goes on. */
export function onWaking(woke: () => void, end: AbortSignal): void {
  let lookedAt = Date.now();
  const timer = setInterval(() => {
    const before = lookedAt;
    lookedAt = Date.now();
    if (lookedAt - before > SLEPT_AFTER) woke();
  }, LOOKS_EVERY);
  end.addEventListener('abort', () => clearInterval(timer));
}
