import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium.mjs';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  workers: 6,
  maxFailures: 10,
  // On a busy machine a touch may come late: what fails twice is broken, what passes then is listed as flaky.
  retries: process.env.CI ? 1 : 0,
  reporter: 'list',
  // Long enough for a machine many times as slow as the quickest: nothing but what is broken waits so long.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  use: {
    actionTimeout: 30_000,
    viewport: { width: 1280, height: 800 },
    locale: 'pt-PT',
    timezoneId: 'Europe/Lisbon',
    screenshot: 'only-on-failure',
    serviceWorkers: 'block',
    contextOptions: { reducedMotion: 'reduce' },
    launchOptions: {
      executablePath: findChromium(),
      args: ['--disable-quic', '--disable-background-networking'],
    },
  },
});
