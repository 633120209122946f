import type { LastSpot } from './last-spot';
import { followGlide, glides, ListAround, listsAround, scrollsAlong } from './lists-around';
import { distance, isWithin, Press } from './press';
import { stillPresses, TREMBLE } from './press.rules';

const DOUBLE_TAP = 300;
let lastTap = { touch: null as Touch | null, at: 0, count: 0 };

/** One finger on the glass, from its first touch until it has gone. */
export class Finger {
  private readonly press: Press;
  private readonly lists: readonly ListAround[];
  /** A grid that turns its page draws other products on the same keys. */
  private readonly record: string | undefined;
  /** Not so after a long press, nor after a touch that stopped a list: the next touch counts at once. */
  private hasScrolled = false;

  constructor(
    private readonly start: Touch,
    private readonly lastSpot: LastSpot,
    at: number,
  ) {
    const target = start.target as Element;
    const isTooEarly = lastSpot.isTooEarly(target, start, at);
    this.press = new Press(target, isTooEarly);
    this.record = this.press.key?.dataset['id'];
    this.lists = listsAround(target);
    // This touch stops a gliding list, and means none of its rows.
    if (this.lists.some(({ element }) => glides(element))) this.scroll();

    const watch = new AbortController();
    // On the touched element itself: one that leaves the page meanwhile reports to nobody else.
    const listen = (
      type: 'touchmove' | 'touchend' | 'touchcancel',
      then: (now: Touch, event: Event) => void,
    ) =>
      target.addEventListener(
        type,
        (event) => {
          const { changedTouches } = event as TouchEvent;
          const now = Array.from(changedTouches).find(({ identifier }) => identifier === start.identifier);
          if (now) then(now, event);
        },
        { passive: type === 'touchmove', signal: watch.signal },
      );
    listen('touchmove', (now) => this.move(now));
    listen('touchend', (now, event) => {
      watch.abort();
      this.move(now);
      this.leave();
      if (!this.press.key && !isTooEarly) return;
      // The browser's own click would be a second one. Where it scrolls it sends none, and lets nothing be prevented.
      if (event.cancelable) event.preventDefault();
      if (this.press.key && !this.press.isSpent) this.click(this.press.key, now, event.timeStamp);
    });
    listen('touchcancel', () => {
      watch.abort();
      this.leave();
    });
  }

  private move(now: Touch): void {
    const moved = distance(this.start, now);
    if (this.press.isSpent || moved <= TREMBLE) return;
    this.press.moves();
    const box = this.press.key?.getBoundingClientRect();
    const isPressing = stillPresses({
      distance: moved,
      hasScrolled: this.lists.some((list) => list.hasMoved()),
      isInList: this.lists.some(({ element }) => scrollsAlong(element, this.start, now)),
      isOnKey: !!box && isWithin(box, now),
    });
    if (isPressing) return;
    this.hasScrolled = true;
    this.scroll();
  }

  private scroll(): void {
    this.press.spend();
    this.lastSpot.forget();
  }

  private leave(): void {
    if (this.hasScrolled) this.lists.forEach(({ element }) => followGlide(element));
    this.press.letGo();
  }

  private click(key: HTMLButtonElement, now: Touch, at: number): void {
    if (key.disabled || key.dataset['id'] !== this.record || !this.isInReach(key)) return;
    const isAgain = lastTap.touch && at - lastTap.at < DOUBLE_TAP && distance(lastTap.touch, now) < 24;
    lastTap = { touch: now, at, count: isAgain ? lastTap.count + 1 : 1 };
    const { clientX, clientY, screenX, screenY } = now;
    const details = {
      ...{ clientX, clientY, screenX, screenY, detail: lastTap.count },
      ...{ view: window, bubbles: true, cancelable: true, composed: true },
    };
    // As the browser does: keys that prevent it leave the focus in the field that they type into.
    if (key.dispatchEvent(new MouseEvent('mousedown', details)))
      key.focus({ preventScroll: true, focusVisible: false } as FocusOptions);
    key.dispatchEvent(new PointerEvent('click', { ...details, pointerType: 'touch' }));
  }

  /** Nothing has opened above the key since it was touched, nor has it gone or gone dead. */
  private isInReach(key: HTMLElement): boolean {
    const { left, right, top, bottom } = key.getBoundingClientRect();
    const x = Math.min(Math.max(this.start.clientX, left + 1), right - 1);
    const y = Math.min(Math.max(this.start.clientY, top + 1), bottom - 1);
    return key.contains(document.elementFromPoint(x, y));
  }
}
