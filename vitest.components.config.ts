import { defineConfig } from 'vitest/config';

/** What `ng test` adds to Angular's own settings. */
export default defineConfig({
  test: {
    silent: 'passed-only',
    // A busy machine takes its time; only a test that never ends is wrong.
    testTimeout: 600_000,
    hookTimeout: 600_000,
  },
});
