import { distance, isWithin, type Point } from './press';

/** So long (ms) after something has come up, nobody can have read it yet: a press on it was meant for what was there. */
const READ_AFTER = 300;
/** A finger that comes down on the same spot again lands this close. */
const SAME_SPOT = 24;
const SPOT_ONLY = 'dialog, ion-modal, ion-popover, .tk-rows';

/**
 * Many press everything twice. Where the first press has brought up something else, the second one would fall on that:
 * whoever opens a table sells the product that appears in its place. So this remembers what the last press fell on, and
 * when the page changed where. The same key pressed again and again counts each time.
 *
 * The second press may fall anywhere on the key, so what the page draws in the key's place is kept from it. In lists of
 * rows, and in and around dialogs, just the spot itself is guarded, or practised hands would lose touches: "Mais" where a
 * line opens it, the first digit that a product asks for, and the product behind a dialog's wide key.
 */
export class LastSpot {
  private last: PressAt | null = null;
  /** When something came, went or changed its looks in an element; only what stands in it is new. */
  private readonly changes = new WeakMap<Node, number>();

  constructor(private readonly document: Document) {
    new MutationObserver((records) => this.note(records)).observe(document, {
      subtree: true,
      childList: true,
      attributeFilter: ['class', 'inert', 'open', 'data-id', 'data-about'],
    });
  }

  /** A finger or mouse button comes down. */
  isTooEarly(target: Element, { clientX, clientY }: Point, time: number): boolean {
    const key = target.closest(SPOT_ONLY) ? undefined : target.closest('button')?.getBoundingClientRect();
    const press = { clientX, clientY, key, on: pressedOn(target) };
    const { last } = this;
    const isTooEarly =
      last !== null &&
      !isSame(last.on, press.on) &&
      (distance(last, press) < SAME_SPOT || isOnKeyOf(last, press)) &&
      time - this.changed(target) < READ_AFTER &&
      this.hasGone(last);
    if (!isTooEarly) this.last = press;
    return isTooEarly;
  }

  /** Whoever scrolls sees what comes to his finger. */
  forget(): void {
    this.last = null;
  }

  /** Else the finger has come down beside it, on a neighbour that was there all the time. */
  private hasGone({ clientX, clientY, on }: PressAt): boolean {
    const there = this.document.elementFromPoint(clientX, clientY);
    return !there || !isSame(pressedOn(there), on);
  }

  private note(records: readonly MutationRecord[]): void {
    const now = performance.now();
    for (const { type, target, attributeName } of records) {
      // A key that is pressed looks different, but is the same.
      if (attributeName === 'class' && target.nodeName === 'BUTTON') continue;
      // A dialog that closes brings to light what lies anywhere below it.
      const isDialog = attributeName === 'open' || attributeName === 'inert';
      const place = type === 'childList' ? target : isDialog ? this.document : target.parentNode;
      if (place) this.changes.set(place, now);
    }
  }

  private changed(element: Element): number {
    let latest = -Infinity;
    for (let at: Node | null = element; at; at = at.parentNode)
      latest = Math.max(latest, this.changes.get(at) ?? latest);
    return latest;
  }
}

type Pressed = readonly unknown[];
/** `key`: the place of the page's key that it fell on. */
type PressAt = Point & { on: Pressed; key: DOMRect | undefined };

const isOnKeyOf = (last: PressAt, press: PressAt) =>
  last.key !== undefined && press.key !== undefined && isWithin(last.key, press);

const isSame = (one: Pressed, other: Pressed) => one.every((part, index) => part === other[index]);

/**
 * The key, and what it stands for: a grid that turns its page draws other products on the same keys (`data-id`), and "-"
 * takes from another line once the selected one has gone (`data-about`, also around several keys).
 */
function pressedOn(target: Element): Pressed {
  const key = target.closest('button') ?? target;
  const about = key.closest<HTMLElement>('[data-about]');
  return [key, key.getAttribute('data-id'), about?.dataset['about']];
}
