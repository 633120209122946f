type ScrollsInside = HTMLElement & { getScrollElement(): Promise<HTMLElement | undefined> };

/** The element that scrolls when the given one is taller than its place. */
export async function scrollParent(element: HTMLElement): Promise<HTMLElement> {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if ('getScrollElement' in parent) return innerScroller(parent as ScrollsInside);
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent;
  }
  return document.documentElement;
}

/** An `ion-content` has none yet while it is being drawn for the first time. */
async function innerScroller(content: ScrollsInside): Promise<HTMLElement> {
  let scroller = await content.getScrollElement();
  while (!scroller && content.isConnected) scroller = await content.getScrollElement();
  return scroller ?? content;
}
