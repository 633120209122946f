/*
 * Measures the front screen inside the page and returns one line for each finding, or an empty
 * list when there is none. Texts and keys become boxes, cut down to what their surroundings leave
 * in sight. The boxes are then compared in pairs, and cut amounts are noted while the texts are
 * gathered.
 */
import type { Page } from '@playwright/test';

/**
 * What can't be read on the screen in front: texts that lie on one another or beneath a key, amounts that are cut, keys
 * that lie on one another.
 */
export function illegible(page: Page): Promise<string[]> {
  // Playwright sends this function to the browser as source, so its helpers have to be declared
  // inside it.
  return page.evaluate(() => {
    const screens = [...document.querySelectorAll('ion-modal.show-modal, .ion-page:not(.ion-page-hidden)')];
    // The last open modal wins over any page; without one, the last visible page counts.
    const front = screens.findLast((screen) => screen.matches('ion-modal')) ?? screens.at(-1)!;

    /** What is left of a box once everything around it has cut it; nothing when it is out of sight. */
    const seen = (box: DOMRect, from: Element) => {
      let { left, top, right, bottom } = box;
      // Starts at the element itself and cuts each axis on its own: a box from 0 to 100 in a frame
      // from 20 to 80 keeps 20 to 80 if that frame hides its overflow sideways.
      for (let around: Element | null = from; around; around = around.parentElement) {
        const { overflowX, overflowY } = getComputedStyle(around);
        const frame = around.getBoundingClientRect();
        if (overflowX !== 'visible')
          [left, right] = [Math.max(left, frame.left), Math.min(right, frame.right)];
        if (overflowY !== 'visible')
          [top, bottom] = [Math.max(top, frame.top), Math.min(bottom, frame.bottom)];
      }
      return { left, top, right, bottom, isSeen: right - left > 1 && bottom - top > 1 };
    };
    type Piece = ReturnType<typeof seen> & { name: string; element: Element };
    // Both axes must overlap by more than `by`: 0 to 50 and 49 to 90 share just 1 px, so with 1
    // they don't meet.
    const meet = (a: Piece, b: Piece, by: number) =>
      Math.min(a.right, b.right) - Math.max(a.left, b.left) > by &&
      Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > by;
    const isDrawn = (element: Element) =>
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true });

    /** Keys that stay at the edge while the page scrolls beneath them. */
    const isApart = (element: Element) => {
      for (let around: Element | null = element; around && around !== front; around = around.parentElement)
        if (getComputedStyle(around).position === 'sticky') return true;
      return false;
    };

    const found: string[] = [];
    const texts: Piece[] = [];
    const walker = document.createTreeWalker(front, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) {
      const text = walker.currentNode as Text;
      const element = text.parentElement!;
      if (!text.data.trim() || !isDrawn(element) || isApart(element)) continue;
      const range = new Range();
      range.selectNodeContents(text);
      const name = text.data.trim();
      // A text that wraps gives a box for each of its lines.
      for (const box of range.getClientRects()) {
        // The letters themselves, without the room above and below them.
        const letters = parseFloat(getComputedStyle(element).fontSize);
        // With letters of 16 px in a box of 24, 12.8 px count as letters and 5.6 are taken off
        // above and below. A box lower than the letters stays as it is.
        const spare = Math.max(0, (box.height - 0.8 * letters) / 2);
        const inner = new DOMRect(box.left, box.top + spare, box.width, box.height - 2 * spare);
        const piece = { ...seen(inner, element), name, element };
        if (!piece.isSeen) continue;
        texts.push(piece);
        // Just amounts such as 3,20 are held to this, and just in their width; other texts may be
        // shortened. One wholly out of sight was skipped above.
        if (/\d,\d\d/.test(name) && piece.right - piece.left < inner.width - 1.5) found.push(`cut: ${name}`);
      }
    }
    const keys = [...front.querySelectorAll('button')]
      .filter((key) => isDrawn(key) && key.textContent.trim() && !isApart(key))
      .map((element) => ({
        ...seen(element.getBoundingClientRect(), element),
        name: `[${element.ariaLabel ?? element.textContent.trim()}]`,
        element,
      }));
    // `slice` takes each pair once. Keys come in document order, so an outer key stands before one
    // inside it and `contains` is needed one way only. A text on its own key is no finding.
    const pairs = [
      ...texts.flatMap((a, at) =>
        texts
          .slice(at + 1)
          .filter((b) => a.element !== b.element && meet(a, b, 1))
          .map((b) => [a, b]),
      ),
      ...keys.flatMap((a, at) =>
        keys
          .slice(at + 1)
          .filter((b) => b.isSeen && !a.element.contains(b.element) && meet(a, b, 1))
          .map((b) => [a, b]),
      ),
      ...texts.flatMap((a) =>
        keys.filter((b) => b.isSeen && !b.element.contains(a.element) && meet(a, b, 1)).map((b) => [a, b]),
      ),
    ];
    // Two lines of one text beneath the same key give the same words twice, hence the set.
    return [...new Set([...found, ...pairs.map((pair) => pair.map(({ name }) => name).join(' × '))])];
  });
}
