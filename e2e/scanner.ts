import type { Page } from '@playwright/test';

const KEYS = {
  Enter: { key: 'Enter', code: 'Enter', text: '\r', windowsVirtualKeyCode: 13 },
  Tab: { key: 'Tab', code: 'Tab', windowsVirtualKeyCode: 9 },
  /** Ctrl+J. */
  LineFeed: { key: 'j', code: 'KeyJ', windowsVirtualKeyCode: 74, modifiers: 2 },
};

export interface Scanner {
  /** Milliseconds from one key to the next. */
  pace?: number;
  /** What it sends after a code. */
  ends?: readonly (keyof typeof KEYS)[];
}

/**
 * Types a code and Enter as a barcode scanner does, into whatever has the focus. Each key carries the moment at which
 * it was sent, so that a busy machine takes no scanner for a hand.
 */
export async function scan(
  page: Page,
  code: string,
  { pace = 7, ends = ['Enter'] }: Scanner = {},
): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  const keys = [...[...code].map((text) => ({ key: text, text })), ...ends.map((end) => KEYS[end])];
  const start = Date.now() / 1000;
  // Slow ones end before the next key of somebody else, too.
  if (pace > 30) await page.waitForTimeout(keys.length * pace);
  // Not one by one: the answers would come too slowly.
  await Promise.all(
    keys.flatMap((key, index) => {
      const timestamp = start + (index * pace) / 1000;
      return [
        devtools.send('Input.dispatchKeyEvent', { type: 'keyDown', timestamp, ...key }),
        devtools.send('Input.dispatchKeyEvent', { type: 'keyUp', timestamp: timestamp + 0.002, ...key }),
      ];
    }),
  );
  await devtools.detach();
}
