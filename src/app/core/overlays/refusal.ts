import type { Type } from '@angular/core';
import type { DialogRoom } from './dialog-room';
import type { ErrorNetworkScreen } from './lazy-screens';

/** Marks that screen, which lies above all dialogs. */
export const REFUSAL = 'tk-refusal';

/**
 * Shows the screen that stops all work, until it asks to be left. It is no dialog like the others: those are drawn
 * with files that may not have come yet when the network breaks.
 */
export function showRefusal(
  room: DialogRoom,
  screen: Type<ErrorNetworkScreen>,
  inputs: { error: string; isUnauthorizedError: boolean },
): Promise<void> {
  return new Promise((left) => {
    const pages = document.querySelector<HTMLElement>('ion-app');
    const opener = document.activeElement as HTMLElement | null;
    const leave = () => {
      content.destroy();
      pages?.removeAttribute('inert');
      opener?.focus({ preventScroll: true });
      left();
    };
    const content = room.draw(screen, { inputs, on: { dismiss: leave } });
    const element = content.location.nativeElement as HTMLElement;
    element.classList.add(REFUSAL);
    const attributes = {
      role: 'dialog',
      'aria-modal': 'true',
      'aria-label': 'Erro de Ligação',
      tabindex: '-1',
    };
    Object.entries(attributes).forEach(([name, value]) => element.setAttribute(name, value));
    document.body.append(element);
    pages?.setAttribute('inert', '');
    element.focus();
  });
}
