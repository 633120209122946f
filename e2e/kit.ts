import { test as base } from './fixtures.ts';

interface KitFixtures {
  /** Opens one section of the kit page with somebody signed in: `forms`, `lists`, `numpad` … */
  openKit: (section: string) => Promise<void>;
}

/** For files named `kit-*.spec.ts`: the browser gets the build that has the page of the interface kit. */
export const test = base.extend<KitFixtures, { application: 'kit' }>({
  application: ['kit', { scope: 'worker' }],
  openKit: async ({ till, page }, use) => {
    await use(async (section) => {
      const isSignedIn = page.waitForResponse(/\/v2\/info\b/);
      await till.openSignedIn({}, `/kit?only=${section}`);
      await isSignedIn;
    });
  },
});

export { expect } from '@playwright/test';
