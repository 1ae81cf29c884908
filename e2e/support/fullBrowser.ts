import type { LaunchOptions } from '@playwright/test'
import { findFullBrowser } from '../../scripts/browser.mjs'

type Given = { launchOptions: LaunchOptions }

/** For `test.use`: the Chromium that people have. The quick one, which tests open otherwise, gets no push messages. */
export const withFullBrowser = async (
  { launchOptions }: Given,
  use: (options: LaunchOptions) => Promise<void>,
) => use({ ...launchOptions, executablePath: findFullBrowser(), channel: 'chromium' })
