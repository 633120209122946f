import { Directive, input, output } from '@angular/core';

/**
 * `(longPress)` on an area: something in it was held for 750 ms. Hands over the touched element; its record is found
 * by `closest('[data-id]')`. Letting go then presses nothing.
 */
@Directive({ selector: '[longPress]', host: { '(held)': 'take($event)' } })
export class LongPressDirective {
  /** Off: a long press is a press like any other. */
  readonly useLongPress = input(true);
  readonly longPress = output<Element>();

  protected take(event: Event): void {
    if (!this.useLongPress()) return;
    event.preventDefault();
    event.stopPropagation();
    this.longPress.emit(event.target as Element);
  }
}
