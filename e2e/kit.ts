import { test as base } from './fixtures.ts';

interface KitFixtures {
  /** Opens one part of the kit in the showcase, with somebody signed in: `forms`, `lists`, `numpad` … */
  openKit: (section: string) => Promise<void>;
}

/** For files named `kit-*.spec.ts`: the browser gets the build that has the showcase. */
export const test = base.extend<KitFixtures, { application: 'showcase' }>({
  application: ['showcase', { scope: 'worker' }],
  openKit: async ({ till, page }, use) => {
    await use(async (section) => {
      const isSignedIn = page.waitForResponse(/\/v2\/info\b/);
      await till.openSignedIn({}, `/showcase?only=${section}`);
      await isSignedIn;
    });
  },
});

export { expect } from '@playwright/test';
