import { expect, type Page } from '@playwright/test';

/** Of tills, tablets and phones, and what a browser's bars leave of them. */
const WINDOWS = [
  [1366, 650],
  [1280, 720],
  [1024, 768],
  [1024, 600],
  [800, 600],
  [390, 844],
  [360, 640],
  [844, 390],
] as const;
/** The usual ones, and the largest that the settings allow. */
const LETTERS = ['', '24px'];

/** What is in front can be touched all over, whatever the window and its letters. */
export async function expectInReach(page: Page, screen: string): Promise<void> {
  const usual = page.viewportSize()!;
  const write = (size: string) =>
    page.evaluate((size) => {
      document.documentElement.style.fontSize = size;
      document.body.style.fontSize = size;
    }, size);
  for (const letters of LETTERS) {
    await write(letters);
    for (const [width, height] of WINDOWS) {
      await page.setViewportSize({ width, height });
      const at = `${screen}, ${width} by ${height}${letters && ` with letters of ${letters}`}`;
      await expect.poll(() => outOfReach(page), `${at}: what no finger reaches`).toEqual([]);
    }
  }
  await write('');
  await page.setViewportSize(usual);
}

/**
 * The keys, fields and rows in front that no finger can touch, wherever it scrolls: another piece lies on them, or they
 * end beyond an edge. What only a program can scroll, such as a box with `overflow: hidden`, stays where it is.
 */
export function outOfReach(page: Page): Promise<string[]> {
  return page.evaluate(async () => {
    // Some pieces follow the size of the window a frame later.
    await new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)));

    const around = (element: Element): Element | null =>
      element.assignedSlot ?? element.parentElement ?? (element.getRootNode() as ShadowRoot).host ?? null;
    /** Moves the element as close to `share` of each box that scrolls as it goes. */
    const scrollTo = (element: Element, share: number) => {
      for (let box = around(element); box; box = around(box)) {
        const { overflowX, overflowY } = getComputedStyle(box);
        const [inner, outer] = [element.getBoundingClientRect(), box.getBoundingClientRect()];
        if (/auto|scroll/.test(overflowY))
          box.scrollTop += inner.top + inner.height / 2 - outer.top - outer.height * share;
        if (/auto|scroll/.test(overflowX))
          box.scrollLeft += inner.left + inner.width / 2 - outer.left - outer.width * share;
      }
    };
    const isTouched = (element: Element) => {
      const { left, top, width, height } = element.getBoundingClientRect();
      return element.contains(document.elementFromPoint(left + width / 2, top + height / 2));
    };
    const nameOf = (element: Element) =>
      [element.ariaLabel, element.textContent, element.parentElement?.textContent, element.tagName]
        .map((text) => text?.trim().replace(/\s+/g, ' '))
        .find((text) => text)!;

    const dialogs = [...document.querySelectorAll('ion-modal.show-modal')];
    const front = document.querySelector('dialog[open]') ?? dialogs.at(-1) ?? document.body;
    const touchable =
      'button, a[href], input, textarea, ion-select, [role="button"], [component-list-row], component-sale-detail-pos';
    const missed = [...front.querySelectorAll(touchable)]
      .filter((one) => one.checkVisibility({ opacityProperty: true, visibilityProperty: true }))
      .filter((one) => getComputedStyle(one).pointerEvents !== 'none' && !one.closest('[inert]'))
      // What stays at an edge may lie over the middle of a low box.
      .filter(
        (one) =>
          !isTouched(one) && ![0.5, 0.25, 0.75].some((share) => (scrollTo(one, share), isTouched(one))),
      )
      .map(nameOf);
    return [...new Set(missed)];
  });
}
