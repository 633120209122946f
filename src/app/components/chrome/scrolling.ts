import { DestroyRef, inject, Signal, signal, untracked, effect } from '@angular/core';

/** What scrolls: an element, or an `ion-content`, which scrolls an element of its own. */
export type ScrollContent = HTMLElement | { getScrollElement(): Promise<HTMLElement> };

interface Scrolling {
  readonly atStart: Signal<boolean>;
  readonly atEnd: Signal<boolean>;
  /** Moves by one view at once, keeping the last 32 pixels in sight. */
  move(direction: 1 | -1): void;
}

const KEPT = 32;

/** When the whole page scrolls, the event comes from the document and not from the element. */
const scrollTarget = (element: HTMLElement) =>
  element === element.ownerDocument.scrollingElement ? element.ownerDocument : element;

/** Follows where a content is scrolled to, also while its rows come and go. */
export function followScrolling(content: Signal<ScrollContent | null | undefined>): Scrolling {
  const atStart = signal(true);
  const atEnd = signal(true);
  let scroller: HTMLElement | null = null;

  const measure = () => {
    if (!scroller) return;
    atStart.set(scroller.scrollTop <= 0);
    atEnd.set(scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 1);
  };
  const resized = new ResizeObserver(measure);
  const changed = new MutationObserver(() => requestAnimationFrame(measure));
  const stop = () => {
    if (scroller) scrollTarget(scroller).removeEventListener('scroll', measure);
    resized.disconnect();
    changed.disconnect();
    scroller = null;
  };

  effect(async (onCleanup) => {
    let isCurrent = true;
    onCleanup(() => {
      isCurrent = false;
      stop();
    });
    const next = content();
    if (!next) return;
    const element = next instanceof HTMLElement ? next : await next.getScrollElement();
    if (!isCurrent) return;
    scroller = element;
    scrollTarget(element).addEventListener('scroll', measure, { passive: true });
    // A page in a frame is laid out by itself, later than ours: its frame says when there is more or less room.
    resized.observe(element.ownerDocument.defaultView?.frameElement ?? element);
    // The rows of an `ion-content` are its own children, not those of the element that scrolls them.
    const root = element.getRootNode();
    changed.observe(root instanceof ShadowRoot ? root.host : element, { childList: true, subtree: true });
    untracked(measure);
  });
  inject(DestroyRef).onDestroy(stop);

  return {
    atStart: atStart.asReadonly(),
    atEnd: atEnd.asReadonly(),
    move: (direction) =>
      scroller?.scrollBy({
        top: direction * Math.max(scroller.clientHeight - KEPT, KEPT),
        behavior: 'instant',
      }),
  };
}

/** Where more waits behind an edge, the rows fade towards it. */
const FADE = 28;

/** Scrolls as little as needed for the element to be seen whole, and nothing but the given scroller. */
export function bringIntoSight(element: Element, scroller: HTMLElement, headingHeight = 0): void {
  const { top, bottom, height } = element.getBoundingClientRect();
  const view = scroller.getBoundingClientRect().top;
  const fade = Math.max(0, Math.min(FADE, (scroller.clientHeight - height) / 2));
  const above = view + Math.max(fade, headingHeight) - top;
  const below = bottom + fade - (view + scroller.clientHeight);
  if (above > 0) scroller.scrollTop -= above;
  // One that is higher than its place shows its beginning.
  else if (below > 0) scroller.scrollTop += Math.min(below, -above);
}
