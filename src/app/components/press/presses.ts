import { Finger } from './finger';
import { LastSpot } from './last-spot';
import { distance, Press } from './press';
import { TREMBLE } from './press.rules';

/**
 * Lets every touch of a `button` count, as a `click` like any other. Browsers by themselves report none for two
 * fingers of which the second comes down before the first has gone, for one that slides, or for one that stays a
 * little longer: at a till these are products that were never sold. Whoever scrolls presses nothing, nor does the
 * second half of a double touch when the first one has brought up something else.
 */
export function watchPresses(document: Document): void {
  const options = { capture: true, passive: true };
  const lastSpot = new LastSpot(document);
  document.addEventListener(
    'touchstart',
    ({ changedTouches, timeStamp }) =>
      Array.from(changedTouches).forEach((touch) => new Finger(touch, lastSpot, timeStamp)),
    options,
  );
  document.addEventListener('pointerdown', (down) => watchMouse(down, lastSpot), options);
  document.addEventListener('wheel', () => lastSpot.forget(), options);
  document.addEventListener('contextmenu', (event) => {
    const isTouch = (event as PointerEvent).pointerType === 'touch';
    const isText = (event.target as Element).closest('input, textarea, [contenteditable]');
    if (isTouch && !isText) event.preventDefault();
  });
}

/**
 * A mouse has clicks of its own: here it gets its looks and its long presses. So does a finger where the browser
 * reports no touches, because the screen was plugged in after its start.
 */
function watchMouse(down: PointerEvent, lastSpot: LastSpot): void {
  if (down.button !== 0 || (down.pointerType === 'touch' && 'ontouchstart' in window)) return;
  const target = down.target as Element;
  const press = new Press(target, lastSpot.isTooEarly(target, down, down.timeStamp));
  const watch = new AbortController();
  const listen = (type: 'pointermove' | 'pointerup' | 'pointercancel', then: (event: PointerEvent) => void) =>
    addEventListener(type, then, { capture: true, passive: true, signal: watch.signal });
  const end = () => {
    watch.abort();
    press.letGo();
    if (press.isSpent) dropNextClick();
  };
  listen('pointermove', (move) => {
    if (distance(down, move) > TREMBLE) press.moves();
  });
  listen('pointerup', end);
  listen('pointercancel', end);
}

/** The click that follows comes within this time, or never. */
const CLICK_FOLLOWS = 50;

function dropNextClick(): void {
  const drop = (click: Event) => click.stopImmediatePropagation();
  addEventListener('click', drop, { capture: true, once: true });
  setTimeout(() => removeEventListener('click', drop, true), CLICK_FOLLOWS);
}
