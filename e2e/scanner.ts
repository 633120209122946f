import type { Page } from '@playwright/test';

const BETWEEN_KEYS = 0.007;

/**
 * Types a code and Enter as a barcode scanner does, into whatever has the focus. Each key carries the moment at which
 * it was sent, so that a busy machine takes no scanner for a hand.
 */
export async function scan(page: Page, code: string): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  const start = Date.now() / 1000;
  const keys = [...code].map((text) => ({ key: text, text }));
  const enter = { key: 'Enter', code: 'Enter', text: '\r', windowsVirtualKeyCode: 13 };
  // Not one by one: the answers would come too slowly.
  await Promise.all(
    [...keys, enter].flatMap((key, index) => {
      const timestamp = start + index * BETWEEN_KEYS;
      return [
        devtools.send('Input.dispatchKeyEvent', { type: 'keyDown', timestamp, ...key }),
        devtools.send('Input.dispatchKeyEvent', { type: 'keyUp', timestamp: timestamp + 0.002, ...key }),
      ];
    }),
  );
  await devtools.detach();
}
