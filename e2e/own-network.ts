import type { Page } from '@playwright/test';

/**
 * The simulator runs on this machine, which may have no network at all. The browser would then say that it is offline,
 * and the till would soon give up what is slow.
 */
export const needNoNetwork = (page: Page): Promise<unknown> =>
  page.addInitScript("Object.defineProperty(Navigator.prototype, 'onLine', { get: () => true })");
