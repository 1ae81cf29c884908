import { defineConfig, devices } from '@playwright/test'
import type { Options } from './e2e/support/test'
import { findBrowser } from './scripts/browser.mjs'

// Each place for a worker has a server of its own (e2e/support/sharedServers.ts): files can run side by side.
export default defineConfig<Options>({
  testDir: 'e2e',
  globalSetup: './e2e/support/globalSetup.ts',
  outputDir: process.env.TEST_RESULTS ?? 'test-results',
  // Each has a browser of several processes and a server beside it: more of them only take each other's time.
  workers: '75%',
  // A loaded machine delays what a test waits for; a fault fails again.
  retries: process.env.CI ? 2 : 0,
  timeout: 60_000,
  expect: { timeout: 7_000 },
  reporter: 'list',
  projects: [
    // Lists, forms, messages and the queue get along with the servers of other makers too.
    {
      name: 'foreign',
      testMatch: ['offline-queue.spec.ts', 'shell/forms.spec.ts', 'accounts/positions.spec.ts'],
      use: { foreign: true },
    },
    { name: 'own' },
  ],
  use: {
    ...devices['Desktop Chrome'],
    locale: 'es-CL',
    timezoneId: 'America/Santiago',
    // Movements cost a loaded machine its time, and tests wait for their end.
    contextOptions: { reducedMotion: 'reduce' },
    viewport: { width: 1440, height: 900 },
    // Each page starts its local database anew. To compile it twice, the second time for speed, costs more than it saves.
    launchOptions: { executablePath: findBrowser(), args: ['--disable-gpu', '--js-flags=--liftoff-only'] },
    actionTimeout: 15_000,
    // It fetches the whole client into every new browser profile; tests about it allow it.
    serviceWorkers: 'block',
    screenshot: 'only-on-failure',
    // Recording takes as much time as the tests themselves: only what failed is recorded, when it is repeated.
    trace: 'on-first-retry',
  },
})
