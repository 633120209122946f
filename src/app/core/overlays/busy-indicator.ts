import { signal } from '@angular/core';
import type { BusyText } from './overlay-texts.rules';

export interface Busy extends BusyText {
  canDismiss: boolean;
}

/** A quick answer shows nothing at all; what was shown stays long enough to be read. */
const SHOWN_AFTER = 100;
const SHOWN_AT_LEAST = 300;
const DISMISSED_AFTER = 5000;
/** A double tap on the key that started the work is no wish to close the indicator. */
const DISMISSIBLE_AFTER = 500;

/**
 * The one busy indicator as a state, not as a chain of overlays opening and closing:
 * a hide always beats an earlier show, however quick the answer was.
 */
export class BusyIndicator {
  private readonly current = signal<Busy | null>(null);
  private readonly drawn = signal<Busy | null>(null);
  private shownAt = 0;
  private drawTimer?: ReturnType<typeof setTimeout>;
  private dismissTimer?: ReturnType<typeof setTimeout>;

  /** Work is under way: nothing behind may be touched. */
  readonly busy = this.current.asReadonly();
  /** What the operator sees; follows `busy` with the delays above. */
  readonly shown = this.drawn.asReadonly();

  show(busy: Busy): void {
    clearTimeout(this.dismissTimer);
    this.current.set(busy);
    if (busy.canDismiss) this.dismissTimer = setTimeout(() => this.hide(), DISMISSED_AFTER);

    clearTimeout(this.drawTimer);
    if (this.drawn()) this.drawn.set(busy);
    else this.drawTimer = setTimeout(() => this.draw(busy), SHOWN_AFTER);
  }

  hide(): void {
    clearTimeout(this.dismissTimer);
    if (!this.current()) return;
    this.current.set(null);
    clearTimeout(this.drawTimer);
    const left = this.shownAt + SHOWN_AT_LEAST - Date.now();
    if (this.drawn() && left > 0) this.drawTimer = setTimeout(() => this.drawn.set(null), left);
    else this.drawn.set(null);
  }

  /** The operator touches the screen to go on without waiting. */
  dismiss(): void {
    if (this.drawn()?.canDismiss && Date.now() - this.shownAt >= DISMISSIBLE_AFTER) this.hide();
  }

  private draw(busy: Busy): void {
    this.shownAt = Date.now();
    this.drawn.set(busy);
  }
}
