export interface ListAround {
  element: Element;
  hasMoved: () => boolean;
}

/** What could scroll around an element, also inside the component library's own parts. */
export function listsAround(element: Element): ListAround[] {
  const lists: ListAround[] = [];
  for (let at: Element | null = element; at; at = parentOf(at)) {
    if (at.scrollHeight <= at.clientHeight && at.scrollWidth <= at.clientWidth) continue;
    const list = at;
    const { scrollTop, scrollLeft } = list;
    lists.push({
      element: list,
      hasMoved: () => list.scrollTop !== scrollTop || list.scrollLeft !== scrollLeft,
    });
  }
  return lists;
}

function parentOf(element: Element): Element | null {
  const root = element.getRootNode();
  return element.assignedSlot ?? element.parentElement ?? (root instanceof ShadowRoot ? root.host : null);
}

/** Whether a finger that goes this way drags the list along, as far as it can still move. */
export function scrollsAlong(list: Element, from: Touch, to: Touch): boolean {
  const style = getComputedStyle(list);
  const isSideways = Math.abs(to.clientX - from.clientX) > Math.abs(to.clientY - from.clientY);
  return isSideways
    ? list.scrollWidth > list.clientWidth && /auto|scroll/.test(style.overflowX)
    : list.scrollHeight > list.clientHeight && /auto|scroll/.test(style.overflowY);
}

const gliding = new WeakSet<Element>();
/** A list that glides moves again within this time. */
const NEXT_FRAME = 80;
/** A slow machine may take longer; where the browser tells when the glide ends, there is no need to guess. */
const MOVING = 'onscrollend' in globalThis ? 1000 : NEXT_FRAME;

export function glides(list: Element): boolean {
  return gliding.has(list);
}

/** The finger that scrolled the list has gone; the list may still be on its way. */
export function followGlide(list: Element): void {
  if (gliding.has(list)) return;
  gliding.add(list);
  const watch = new AbortController();
  const stand = () => {
    clearTimeout(timer);
    gliding.delete(list);
    watch.abort();
  };
  const move = () => {
    clearTimeout(timer);
    timer = window.setTimeout(stand, MOVING);
  };
  let timer = window.setTimeout(stand, NEXT_FRAME);
  list.addEventListener('scroll', move, { passive: true, signal: watch.signal });
  list.addEventListener('scrollend', stand, { signal: watch.signal });
}
