import { defineConfig } from 'vitest/config';

/** What `ng test` adds to Angular's own settings. */
export default defineConfig({ test: { silent: 'passed-only' } });
