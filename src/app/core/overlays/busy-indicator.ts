import { computed, signal } from '@angular/core';
import type { BusyText } from './overlay-texts.rules';

interface Busy extends BusyText {
  canDismiss: boolean;
}

/** Belongs to whoever shows the indicator, and is the only way to take that text away again. */
export interface BusyHandle {
  /** The indicator itself stays while somebody else holds it. */
  hide(): void;
  /** The operator has gone on without waiting: what comes now must open nothing over what he does since. */
  readonly isGivenUp: boolean;
}

interface Wait extends Busy {
  readonly since: number;
  isGivenUp: boolean;
}

/** A quick answer shows nothing at all; what was shown stays long enough to be read. */
const SHOWN_AFTER = 100;
const SHOWN_AT_LEAST = 300;
const EXPIRES_AFTER = 5000;
/** A double tap on the key that started the work is no wish to close the indicator. */
const DISMISSIBLE_AFTER = 600;

/** The one busy indicator, held by everybody who has work under way; the newest text is the one to be read. */
export class BusyIndicator {
  private readonly waits = signal<readonly Wait[]>([]);
  private readonly drawn = signal<Busy | null>(null);
  /** Their work goes on although the indicator no longer shows it. */
  private readonly expired = new Set<Wait>();
  private tellTouch: (() => void)[] = [];
  private shownAt = 0;
  private drawTimer?: ReturnType<typeof setTimeout>;

  /** Work is under way: nothing behind may be touched. */
  readonly busy = computed<Busy | null>(() => this.waits().at(-1) ?? null);
  /** What the operator sees; follows `busy` with the delays above. */
  readonly shown = this.drawn.asReadonly();

  show(busy: Busy): BusyHandle {
    const wait: Wait = { ...busy, since: performance.now(), isGivenUp: false };
    const expiry = busy.canDismiss ? setTimeout(() => this.expire(wait), EXPIRES_AFTER) : undefined;
    this.hold([...this.waits(), wait]);
    return {
      hide: () => {
        clearTimeout(expiry);
        this.expired.delete(wait);
        this.remove(wait);
      },
      get isGivenUp() {
        return wait.isGivenUp;
      },
    };
  }

  /** The operator touches the screen to go on without waiting. */
  dismiss(): void {
    const top = this.waits().at(-1);
    if (!top?.canDismiss || performance.now() - top.since < DISMISSIBLE_AFTER) return;
    this.giveUp();
  }

  /** Nobody waits any longer, except for what can't be left. */
  giveUp(): void {
    this.goOn();
    this.waits().forEach((wait) => (wait.isGivenUp ||= wait.canDismiss));
    this.hold(this.waits().filter((wait) => !wait.canDismiss));
  }

  /** The operator touches or types something: an indicator that left by itself is not waited for any longer. */
  goOn(): void {
    this.expired.forEach((wait) => (wait.isGivenUp = true));
    this.expired.clear();
    this.tellTouch.forEach((tell) => tell());
    this.tellTouch = [];
  }

  /** Resolves with his next touch or key, or when he leaves the till to a colleague. */
  nextTouch(): Promise<void> {
    return new Promise((resolve) => this.tellTouch.push(resolve));
  }

  private expire(wait: Wait): void {
    if (!this.waits().includes(wait)) return;
    this.expired.add(wait);
    this.remove(wait);
  }

  private remove(wait: Wait): void {
    if (this.waits().includes(wait)) this.hold(this.waits().filter((one) => one !== wait));
  }

  private hold(waits: readonly Wait[]): void {
    const wasBusy = this.busy() !== null;
    this.waits.set(waits);
    const busy = this.busy();
    if (busy && this.drawn()) {
      clearTimeout(this.drawTimer);
      this.drawn.set(busy);
    } else if (busy) {
      if (!wasBusy) this.later(() => this.draw(), SHOWN_AFTER);
    } else {
      const left = this.drawn() ? this.shownAt + SHOWN_AT_LEAST - performance.now() : 0;
      this.later(() => this.drawn.set(null), left);
    }
  }

  private later(change: () => void, delay: number): void {
    clearTimeout(this.drawTimer);
    if (delay > 0) this.drawTimer = setTimeout(change, delay);
    else change();
  }

  private draw(): void {
    this.shownAt = performance.now();
    this.drawn.set(this.busy());
  }
}
