import { type BrowserContext, chromium, type Page } from '@playwright/test'
import { startServer } from '../e2e/support/server'
import { findFullBrowser } from '../scripts/browser.mjs'

/** A fresh demo company with a browser in front of it, for the time of one measurement. */
export async function withClient<Result>(
  measure: (context: BrowserContext, address: string) => Promise<Result>,
): Promise<Result> {
  const server = await startServer()
  try {
    return await inBrowser(server.url, context => measure(context, server.url))
  } finally {
    server.stop()
  }
}

/** The browser alone, for measurements that bring a server of their own. */
export async function inBrowser<Result>(
  baseURL: string,
  measure: (context: BrowserContext) => Promise<Result>,
): Promise<Result> {
  const browser = await chromium.launch({ executablePath: findFullBrowser() })
  try {
    return await measure(
      await browser.newContext({
        baseURL,
        viewport: { width: 1440, height: 900 },
        // What the worker has kept would weigh nothing.
        serviceWorkers: 'block',
      }),
    )
  } finally {
    await browser.close()
  }
}

/** Customers name their portal: `signIn(context, 'local@velora.test', '/portal-fieldservice')`. */
export async function signIn(
  context: BrowserContext,
  email = 'admin@velora.test',
  portal = '',
): Promise<void> {
  const page = await context.newPage()
  await page.goto(`${portal}/login`)
  const token = await page.locator('meta[name="csrf-token"]').getAttribute('content')
  await page.request.post(`${portal}/login`, {
    headers: { 'X-CSRF-TOKEN': token ?? '' },
    data: { email, password: process.env.DEMO_PASSWORD ?? 'velora-demo' },
  })
  await page.close()
}

/** How long the page's own thread computes meanwhile, in ms: other programs don't change that. */
export async function computingOf(page: Page, act: () => Promise<unknown>): Promise<number> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const total = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  }
  const before = await total()
  await act()
  const after = await total()
  await session.detach()
  return after - before
}
