const LONG_PRESS = 750;
/** A quick tap would otherwise be over before the screen was drawn once. */
const SHORTEST_LOOK = 35;

export interface Point {
  clientX: number;
  clientY: number;
}

export function distance(from: Point, to: Point): number {
  return Math.hypot(to.clientX - from.clientX, to.clientY - from.clientY);
}

export function isWithin({ left, right, top, bottom }: DOMRect, { clientX: x, clientY: y }: Point): boolean {
  return x >= left && x <= right && y >= top && y <= bottom;
}

/** A finger or mouse button that is down. */
export class Press {
  readonly key: HTMLButtonElement | null;
  private hold = 0;

  /** `isSpent`: it came too early, or has become a scroll or a long press: letting go presses nothing. */
  constructor(
    target: Element,
    public isSpent: boolean,
  ) {
    this.key = target.closest('button');
    if (isSpent) return;
    if (!this.key?.matches(':disabled, [aria-disabled="true"]')) {
      this.key?.classList.add('is-pressed');
      // For keys that count as soon as the finger is there.
      this.key?.dispatchEvent(new CustomEvent('pressed'));
    }
    this.hold = window.setTimeout(() => {
      // For `(longPress)`, which prevents the default of what it takes.
      const isFree = target.dispatchEvent(new CustomEvent('held', { bubbles: true, cancelable: true }));
      if (!isFree) this.spend();
    }, LONG_PRESS);
  }

  /** What moves is not held. */
  moves(): void {
    clearTimeout(this.hold);
  }

  spend(): void {
    this.isSpent = true;
    this.letGo();
  }

  letGo(): void {
    clearTimeout(this.hold);
    setTimeout(() => this.key?.classList.remove('is-pressed'), SHORTEST_LOOK);
  }
}
