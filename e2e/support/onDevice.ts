import type { Page } from '@playwright/test'
import { expect } from './test'

/** The pages of which the device has a copy, by their paths. */
export const keptPages = (page: Page) =>
  page.evaluate(async () => {
    const names = (await caches.keys()).filter(name => name.startsWith('velora-own-'))
    const requests = await Promise.all(names.map(async name => (await caches.open(name)).keys()))
    return requests.flat().map(({ url }) => new URL(url).pathname)
  })

/** A copy is made a moment after its page was painted: whoever leaves or reloads it sooner finds none. */
export const untilCopied = (page: Page, path: string) => expect.poll(() => keptPages(page)).toContain(path)
