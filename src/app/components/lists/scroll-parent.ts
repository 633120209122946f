/** The element that scrolls when the given one is taller than its place. */
export async function scrollParent(element: HTMLElement): Promise<HTMLElement> {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (parent instanceof HTMLElement && 'getScrollElement' in parent) {
      return (parent as HTMLElement & { getScrollElement(): Promise<HTMLElement> }).getScrollElement();
    }
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent;
  }
  return document.documentElement;
}
