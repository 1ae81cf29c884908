import type { Page } from '@playwright/test'

/** The server gets the next requests to this address, and their answers never arrive. */
export const loseAnswer = (page: Page, address: string, times = 1) =>
  page.route(
    address,
    async route => {
      await route.fetch()
      await route.abort()
    },
    { times },
  )
