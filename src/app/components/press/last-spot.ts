import { distance, isWithin, type Point } from './press';

/** So long (ms) after something has come up, nobody can have read it yet: a press on it was meant for what was there. */
const READ_AFTER = 300;
/** A finger that comes down on the same spot again lands this close. */
const SAME_SPOT = 24;

/**
 * Many press everything twice. Where the first press has brought up something else, the second one would fall on that:
 * whoever opens a table sells the product that appears in its place. So this remembers what the last press fell on, and
 * when the page changed where. The same key pressed again and again counts each time.
 *
 * The second press may fall anywhere on the key, so what is drawn in the key's place is kept from it. Around dialogs just
 * the spot itself is guarded, or quick hands would lose touches: the first digit that a product asks for above its tile, and
 * the product behind a dialog's wide key.
 */
export class LastSpot {
  private last: PressAt | null = null;
  /** When something came, went or changed its looks in an element; only what stands in it is new. */
  private readonly changes: Changes = new WeakMap();
  /** The same, but only when something came, or a key came to stand for something else. */
  private readonly arrivals: Changes = new WeakMap();

  constructor(private readonly document: Document) {
    new MutationObserver((records) => this.note(records)).observe(document, {
      subtree: true,
      childList: true,
      attributeFilter: ['class', 'inert', 'open', 'data-id', 'data-about'],
    });
  }

  /** A finger or mouse button comes down. */
  isTooEarly(target: Element, { clientX, clientY }: Point, time: number): boolean {
    const key = target.closest('button')?.getBoundingClientRect();
    const press = { clientX, clientY, key, on: pressedOn(target) };
    const isNew = (changes: Changes) => time - latest(changes, target) < READ_AFTER;
    const isTooEarly = this.last !== null && this.isSecond(press, this.last, isNew);
    if (!isTooEarly) this.last = press;
    return isTooEarly;
  }

  /** Whoever scrolls sees what comes to his finger. */
  forget(): void {
    this.last = null;
  }

  private isSecond(press: PressAt, last: PressAt, isNew: (changes: Changes) => boolean): boolean {
    if (isSame(last.on, press.on)) return false;
    const isOnSpot = distance(last, press) < SAME_SPOT && isNew(this.changes);
    const isOnKey =
      last.key !== undefined && isWithin(last.key, press) && isNew(this.arrivals) && isReplaced(last);
    return (isOnSpot || isOnKey) && this.hasGone(last);
  }

  /** Else the finger has come down beside it, on a neighbour that was there all the time. */
  private hasGone({ clientX, clientY, on }: PressAt): boolean {
    const there = this.document.elementFromPoint(clientX, clientY);
    return !there || !isSame(pressedOn(there), on);
  }

  private note(records: readonly MutationRecord[]): void {
    const now = performance.now();
    for (const { type, target, attributeName, addedNodes } of records) {
      // A key that is pressed looks different, but is the same.
      if (attributeName === 'class' && target.nodeName === 'BUTTON') continue;
      // A dialog that closes brings to light what lies anywhere below it.
      const isDialog = attributeName === 'open' || attributeName === 'inert';
      const place = type === 'childList' ? target : isDialog ? this.document : target.parentNode;
      if (!place) continue;
      this.changes.set(place, now);
      if (addedNodes.length || attributeName?.startsWith('data-')) this.arrivals.set(place, now);
    }
  }
}

function latest(changes: Changes, element: Element): number {
  let time = -Infinity;
  for (let at: Node | null = element; at; at = at.parentNode) time = Math.max(time, changes.get(at) ?? time);
  return time;
}

type Changes = WeakMap<Node, number>;
type Pressed = readonly [Element, ...unknown[]];
type PressAt = Point & { on: Pressed; key: DOMRect | undefined };

const isSame = (one: Pressed, other: Pressed) => one.every((part, index) => part === other[index]);

/** What was pressed has left the page, or stands for something else: no dialog has just come up above it. */
function isReplaced({ on }: PressAt): boolean {
  const [key] = on;
  return !key.isConnected || !isSame(pressedOn(key), on);
}

/**
 * The key, and what it stands for: a grid that turns its page draws other products on the same keys (`data-id`), and "-"
 * takes from another line once the selected one has gone (`data-about`, also around several keys).
 */
function pressedOn(target: Element): Pressed {
  const key = target.closest('button') ?? target;
  const about = key.closest<HTMLElement>('[data-about]');
  return [key, key.getAttribute('data-id'), about?.dataset['about']];
}
