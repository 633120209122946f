/**
 * Types into whatever has the focus, as quickly as a scanner; answers nothing of what the browser itself would do.
 * The moment of a key is that of its event: all are made before the first one is worked on.
 */
export function typeKeys(...keys: string[]): void {
  keys
    .map((key) => new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
    .forEach((event) => (document.activeElement ?? document.body).dispatchEvent(event));
}
