/**
 * Types into whatever has the focus, as quickly as a scanner; answers nothing of what the browser itself would do.
 * The moment of a key is that of its event: all have the same, however busy the machine is.
 */
export function typeKeys(...keys: string[]): void {
  const { timeStamp } = new Event('begin');
  for (const key of keys) {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
    Object.defineProperty(event, 'timeStamp', { value: timeStamp });
    (document.activeElement ?? document.body).dispatchEvent(event);
  }
}
