import type { Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { debounceTime, fromEvent } from 'rxjs';

const RESIZED_AFTER = 500;

/** Tells that the window has another size, or the tablet was turned. Read it where something depends on that. */
export function windowResized(): Signal<unknown> {
  return toSignal(fromEvent(window, 'resize').pipe(debounceTime(RESIZED_AFTER)), { equal: () => false });
}
