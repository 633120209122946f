import { distance, type Point } from './press';

/** What has come up sooner ago nobody can have read, let alone meant. */
const READ_AFTER = 300;
/** A finger that comes down on the same key again lands this close. */
const SAME_SPOT = 24;
/** Looked at after each change of the page, but not for each by itself: many follow a touch on a product. */
const LOOK_AFTER = 50;

/**
 * Many press everything twice. Where the first press has brought up something else, the second one would fall on that:
 * whoever opens a table sells the product that appears in its place. So this watches what stands where the last press
 * was, and knows since when. The same key pressed again and again counts each time.
 */
export class LastSpot {
  private pressed: (Point & { found: Found }) | null = null;
  private stands: Found = [];
  private since = -Infinity;
  private changed = { at: 0, timer: 0 };

  constructor(private readonly document: Document) {
    new MutationObserver(() => this.watch()).observe(document, {
      subtree: true,
      childList: true,
      attributeFilter: ['class', 'inert', 'data-id', 'data-about'],
    });
  }

  /** A finger or mouse button comes down. */
  isTooEarly({ clientX, clientY }: Point, time: number): boolean {
    const press = { clientX, clientY };
    if (this.pressed && distance(this.pressed, press) < SAME_SPOT) {
      if (this.changed.timer) this.look();
      if (time - this.since < READ_AFTER && !isSame(this.stands, this.pressed.found)) return true;
    }
    this.stands = this.find(press);
    this.pressed = { ...press, found: this.stands };
    this.since = -Infinity;
    return false;
  }

  /** Whoever scrolls sees what comes to his finger. */
  forget(): void {
    this.pressed = null;
  }

  private watch(): void {
    if (!this.pressed || this.changed.timer) return;
    this.changed = { at: performance.now(), timer: window.setTimeout(() => this.look(), LOOK_AFTER) };
  }

  private look(): void {
    clearTimeout(this.changed.timer);
    this.changed.timer = 0;
    if (!this.pressed) return;
    const found = this.find(this.pressed);
    if (isSame(found, this.stands)) return;
    this.stands = found;
    this.since = this.changed.at;
  }

  /**
   * The key, and what it stands for: a grid that turns its page draws other products on the same keys (`data-id`), and
   * "-" takes from another line once the selected one has gone (`data-about`, also around several keys).
   */
  private find({ clientX, clientY }: Point): Found {
    const element = this.document.elementFromPoint(clientX, clientY);
    const key = element?.closest('button') ?? element;
    const about = key?.closest<HTMLElement>('[data-about]');
    return [key, key?.getAttribute('data-id'), about?.dataset['about']];
  }
}

type Found = readonly unknown[];

function isSame(one: Found, other: Found): boolean {
  return one.every((part, index) => part === other[index]);
}
