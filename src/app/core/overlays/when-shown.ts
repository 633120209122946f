import { DestroyRef, inject } from '@angular/core';

/** A dialog is made before it stands in the page: runs once the element has a size, and with it its surroundings. */
export function whenSized(element: HTMLElement, then: () => void): void {
  const sized = new ResizeObserver(() => {
    if (!element.getClientRects().length) return;
    sized.disconnect();
    then();
  });
  sized.observe(element);
  inject(DestroyRef).onDestroy(() => sized.disconnect());
}

/** Runs when the dialog around the element has slid in; never for an element that stands in a page. */
export function whenPresented(element: HTMLElement, then: () => void): void {
  // The dialog notes where the focus was in the very moment it stands, to hand it back in the end: ours comes after.
  const after = () => setTimeout(then);
  whenSized(element, () =>
    element.closest('ion-modal')?.addEventListener('didPresent', after, { once: true }),
  );
}
