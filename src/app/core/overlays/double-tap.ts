/**
 * Drops the rest of a double tap on a key whose work shows only after a moment, such as a request: it would begin the
 * same once more. What has come up under the finger by then is guarded by `components/press/`.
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
