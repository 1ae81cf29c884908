import type { Page } from '@playwright/test'

/**
 * The device's way back out of something that stands in front of the page. The page puts a step for it into the history
 * a moment after it is drawn; nobody's finger is as quick as a test.
 */
export async function stepBack(page: Page): Promise<void> {
  await page.waitForFunction(() => {
    const { currentEntry } = navigation
    const before = navigation.entries()[currentEntry!.index - 1]
    return before?.url === currentEntry!.url
  })
  await page.goBack()
}
