import { execFileSync } from 'node:child_process'
import { defineConfig, devices } from '@playwright/test'

/** Debian, Ubuntu and most desktops have one of these; CHROMIUM names another. */
function findChromium(): string {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const name of ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8' }).trim()
    } catch {
      // Try the next name.
    }
  }
  throw new Error('No Chromium found. Install it, or set CHROMIUM to its path.')
}

// Each worker runs a server of its own (e2e/support/test.ts), so that files can run side by side.
export default defineConfig({
  testDir: 'e2e',
  outputDir: process.env.TEST_RESULTS ?? 'test-results',
  workers: 4,
  timeout: 60_000,
  expect: { timeout: 7_000 },
  reporter: 'list',
  use: {
    ...devices['Desktop Chrome'],
    locale: 'es-CL',
    timezoneId: 'America/Santiago',
    viewport: { width: 1440, height: 900 },
    launchOptions: { executablePath: findChromium() },
    actionTimeout: 15_000,
    screenshot: 'only-on-failure',
    trace: 'retain-on-failure',
  },
})
