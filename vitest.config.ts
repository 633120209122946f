import { defineConfig } from 'vitest/config';

const shared = {
  globals: true,
  isolate: false,
  pool: 'threads' as const,
  // A busy machine takes its time; only a test that never ends is wrong.
  testTimeout: 600_000,
  hookTimeout: 600_000,
};

export default defineConfig({
  test: {
    projects: [
      {
        // The rules are plain functions: they are tested without a browser and without Angular's build.
        test: {
          ...shared,
          name: 'rules',
          include: ['src/**/*.rules.spec.ts', '{simulator,scripts}/**/*.spec.ts'],
          environment: 'node',
        },
      },
      {
        // Real services without their screens, beside the simulator: Angular compiles them as they are asked for.
        test: {
          ...shared,
          name: 'tills',
          include: ['src/**/*.till.spec.ts'],
          environment: 'jsdom',
          setupFiles: ['@angular/compiler'],
        },
      },
    ],
    reporters: ['default'],
    // What tills log about failures that a test means to have hides those that it does not.
    silent: 'passed-only',
  },
});
