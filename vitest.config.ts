import { defineConfig } from 'vitest/config';

// The rules are plain functions: they are tested without a browser and without Angular's build.
export default defineConfig({
  test: {
    include: ['src/**/*.rules.spec.ts', '{simulator,scripts}/**/*.spec.ts'],
    globals: true,
    environment: 'node',
    isolate: false,
    pool: 'threads',
    // A busy machine takes its time; only a test that never ends is wrong.
    testTimeout: 60_000,
    reporters: ['default'],
  },
});
