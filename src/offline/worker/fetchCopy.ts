import type { Page } from '@inertiajs/core'
import { request } from '@/lib/http'
import { currentPage, currentUser, identityOf } from '@/offline/queue/currentUser'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { keepScreen, pathOf } from '@/offline/worker/build'
import { findPage, keepPage } from '@/offline/worker/keptPages'

/** Fetches a page that nobody looks at now, for the time without a connection. Says whether it came. */
export async function fetchCopy(address: string, signal?: AbortSignal): Promise<boolean> {
  const page = await fetchPage(address, signal).catch(() => undefined)
  if (!page || signal?.aborted) return false
  await keep(page).catch(() => undefined)
  return true
}

/** Its screen comes first: wherever there is a copy, links lead to it without a connection. */
async function keep(page: Page): Promise<void> {
  await keepScreen(page.component)
  const { user, tenant } = currentUser()
  if (identityOf(page).user === user) await keepPage(page, `${user}/${tenant}`)
}

async function fetchPage(address: string, signal?: AbortSignal): Promise<Page | undefined> {
  const { data, headers } = await request<Page>('GET', address, {
    signal,
    headers: {
      Accept: 'text/html, application/xhtml+xml',
      'X-Inertia': 'true',
      'X-Inertia-Version': currentPage().version ?? '',
      // The server's messages wait for a page that somebody sees.
      Purpose: 'prefetch',
    },
  })
  return headers.has('X-Inertia') ? data : undefined
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Once a write that waited is recorded and its person has gone on to something else: the copies of the page where it was made,
 * and of its record's, would offer the same step again in the next basement.
 */
export function renewCopies({ madeOn, queuedAs }: QueuedRequest): void {
  const pages = [madeOn?.split(' ')[0], queuedAs?.href].flatMap(page =>
    page ? pathOf(new URL(page, location.href)) : [],
  )
  const renew = async () => {
    for (const page of new Set(pages)) if (await findPage(page)) await fetchCopy(page)
  }
  last = last.then(renew).catch(() => undefined)
}
