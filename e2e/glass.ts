import type { Locator, Page } from '@playwright/test';

type Point = { id: number; x: number; y: number };

/** Fingers that come and go on their own, as the browser gets them from a real screen. */
export async function glass(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  const down = new Map<number, Point>();
  const send = (type: string, touchPoints = [...down.values()]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  const middleOf = async (id: number, on: Locator): Promise<Point> => {
    const { x, y, width, height } = (await on.boundingBox())!;
    return { id, x: x + width / 2, y: y + height / 2 };
  };
  return {
    async down(id: number, on: Locator) {
      down.set(id, await middleOf(id, on));
      await send('touchStart');
    },
    async slide(id: number, dx: number, dy: number, steps = 4) {
      const { x, y } = down.get(id)!;
      for (let step = 1; step <= steps; step++) {
        down.set(id, { id, x: x + (dx * step) / steps, y: y + (dy * step) / steps });
        await send('touchMove');
      }
    },
    async up(id: number) {
      const finger = down.get(id)!;
      down.delete(id);
      await send('touchEnd', [finger]);
    },
    /** Gone again before a busy page has heard of it: a finger that waited for each answer would press for long. */
    async tap(id: number, on: Locator, dx: number, dy: number) {
      const from = await middleOf(id, on);
      const to = { id, x: from.x + dx, y: from.y + dy };
      await Promise.all([send('touchStart', [from]), send('touchMove', [to]), send('touchEnd', [])]);
    },
  };
}
