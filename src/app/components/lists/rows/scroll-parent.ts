type ScrollsInside = HTMLElement & { getScrollElement(): Promise<HTMLElement | undefined> };

/** The nearest element around the given one that scrolls it. */
export async function scrollParent(element: HTMLElement): Promise<HTMLElement> {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if ('getScrollElement' in parent) return innerScroller(parent as ScrollsInside);
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent;
  }
  return document.documentElement;
}

/** While an `ion-content` is drawn for the first time, it answers that nothing scrolls in it: ask until it has something. */
async function innerScroller(content: ScrollsInside): Promise<HTMLElement> {
  let scroller = await content.getScrollElement();
  while (!scroller && content.isConnected) scroller = await content.getScrollElement();
  return scroller ?? content;
}
