import { DestroyRef, ElementRef, inject } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';

/**
 * Hands a dialog the keys of a keyboard, and of scanners that type like one, wherever the focus is. What the
 * dialog takes (answering true), the screen behind it doesn't get.
 */
export function onTypedKey(take: (event: KeyboardEvent) => boolean): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const loaders = inject(LoadersService);

  const listen = (event: KeyboardEvent) => {
    const isShortcut =
      (event.ctrlKey || event.altKey || event.metaKey) && !event.getModifierState('AltGraph');
    // Typing and scanning go on while work is under way; confirming and leaving wait for its end.
    const isTooEarly = loaders.indicator.busy() !== null && (event.key === 'Enter' || event.key === 'Escape');
    const isCovered = loaders.alerts.current() !== null || host.inert || isUnderDialog(host);
    if (isShortcut || isTooEarly || isCovered || isAnsweredByButton(event) || !take(event)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  document.addEventListener('keydown', listen, { capture: true });
  inject(DestroyRef).onDestroy(() => document.removeEventListener('keydown', listen, { capture: true }));
}

/** Dialogs stand in the document in the order in which they were opened; one that is just coming up counts already. */
function isUnderDialog(element: HTMLElement): boolean {
  const own = element.closest('ion-modal, ion-popover');
  const shown = [...document.querySelectorAll(':is(ion-modal, ion-popover):not(.overlay-hidden)')];
  return shown.some((other) => own && own.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING);
}

/** A button reached with the Tab key answers Enter and the space bar itself; a tab has nothing left to do. */
function isAnsweredByButton({ key, target }: KeyboardEvent): boolean {
  return (
    (key === 'Enter' || key === ' ') &&
    target instanceof HTMLButtonElement &&
    target.role !== 'radio' &&
    target.matches(':focus-visible')
  );
}
