import type { LaunchOptions } from '@playwright/test'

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
