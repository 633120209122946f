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
