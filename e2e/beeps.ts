import type { Page } from '@playwright/test';

/** Counts the tones that a page plays. To be called before the till opens. */
export async function countBeeps(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(() => {
    const { createOscillator } = AudioContext.prototype;
    AudioContext.prototype.createOscillator = function () {
      const { dataset } = document.documentElement;
      dataset['beeps'] = String(Number(dataset['beeps'] ?? 0) + 1);
      return createOscillator.call(this);
    };
  });
  return async () => Number((await page.locator('html').getAttribute('data-beeps')) ?? 0);
}
