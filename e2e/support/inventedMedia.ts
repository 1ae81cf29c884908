import type { LaunchOptions, Page } from '@playwright/test'
import { expect } from './test'

type Given = { launchOptions: LaunchOptions }

/** For `test.use`: a browser with a camera and a microphone of its own invention, which asks nobody. */
export const withInventedMedia = async (
  { launchOptions }: Given,
  use: (options: LaunchOptions) => Promise<void>,
) =>
  use({
    ...launchOptions,
    args: [
      ...(launchOptions.args ?? []),
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
    ],
  })

/** The clock of a recording shows so many seconds, or more by now: each of them stands there for one second only. */
export const hasRecorded = (page: Page, seconds: number) =>
  expect
    .poll(async () => Number((await page.getByRole('timer').innerText()).split(':').at(-1)))
    .toBeGreaterThanOrEqual(seconds)
