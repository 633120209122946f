import { DestroyRef, inject } from '@angular/core';

/** In a pad the number that is typed, and no key of it: a blank would press that. */
const KEYS = 'button:not(:disabled), input:not(:disabled), a[href], output[tabindex]';
/** The ways back stand there: whoever presses Enter twice would leave again. */
const HEADERS = 'header';

/**
 * Whoever opens a page with the keyboard goes on from its first key, and not from the top of the document. A finger or a
 * scanner needs no focus, and its Enter would press what has it.
 */
export function focusFirstKeyOfPages(): void {
  const end = new AbortController();
  let isByKeyboard = false;
  const listen = (type: string, listener: (event: Event) => void) =>
    document.addEventListener(type, listener, { capture: true, passive: true, signal: end.signal });
  listen('keydown', (event) => (isByKeyboard = ['Enter', ' '].includes((event as KeyboardEvent).key)));
  listen('pointerdown', () => (isByKeyboard = false));
  listen('ionViewDidEnter', ({ target: page }) => {
    if (!isByKeyboard || !(page instanceof Element) || page.contains(document.activeElement)) return;
    const keys = [...page.querySelectorAll<HTMLElement>(KEYS)].filter((key) => key.offsetParent);
    (keys.find((key) => !key.closest(HEADERS)) ?? keys[0])?.focus({ preventScroll: true });
  });
  inject(DestroyRef).onDestroy(() => end.abort());
}
