import type { Page } from '@playwright/test'

/** The server gets the next request to this address, and its answer never arrives. */
export const loseAnswer = (page: Page, address: string) =>
  page.route(
    address,
    async route => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
