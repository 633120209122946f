/**
 * Drops the rest of a double tap whose first half has just opened or closed something: it was meant neither for
 * what now lies under the finger nor for asking twice. The next tap elsewhere, or after a pause, counts again.
 */
export function dropRestOfDoubleTap(): void {
  const watch = new AbortController();
  document.addEventListener(
    'click',
    (event) => {
      if (event.detail < 2) return watch.abort();
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    { capture: true, signal: watch.signal },
  );
}
