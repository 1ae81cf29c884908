import { HttpNetworkError, type HttpRequestConfig, type HttpResponse, type Page } from '@inertiajs/core'
import type { RequestStep } from '@/lib/requestSteps'
import { currentPage, currentUser, identityOf } from '@/offline/queue/currentUser'
import { nameOf } from '@/offline/queue/writer'
import { orCopy } from '@/offline/worker/orCopy'

/**
 * A page that the server can't be reached for opens as its user last saw it. Whoever comes back to the client in a basement
 * may press a link before the rest of the frame has arrived.
 */
export const orKeptPage: RequestStep = (config, next) => {
  const answer = next(config)
  return isPageVisit(config) ? orCopy(answer, () => copyFor(config), isLost) : answer
}

const isLost = (error: unknown) => error instanceof HttpNetworkError

/** Parts of a page, and pages fetched ahead of a click, are not worth a copy. */
function isPageVisit({ method, headers = {} }: HttpRequestConfig): boolean {
  return (
    method.toLowerCase() === 'get' && !('X-Inertia-Partial-Component' in headers) && !('Purpose' in headers)
  )
}

async function copyFor({ url }: HttpRequestConfig): Promise<HttpResponse | undefined> {
  try {
    const { findPage } = await import('@/offline/worker/keptPages')
    const page = await findPage(url)
    if (!page || isOthers(page)) return undefined
    // By its own version the next visit would load everything anew.
    const copy = { ...page, version: currentPage().version }
    return { status: 200, data: JSON.stringify(copy), headers: { 'x-inertia': 'true' } }
  } catch {
    // Some devices keep nothing.
    return undefined
  }
}

/** Whoever signs in takes the place of the former person's copies only once the frame has arrived. */
function isOthers(page: Page): boolean {
  const reader = nameOf(currentUser())
  return reader !== null && reader !== nameOf(identityOf(page))
}
