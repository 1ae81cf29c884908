import { HttpNetworkError, type HttpRequestConfig, type HttpResponse } from '@inertiajs/core'
import { http } from '@inertiajs/react'
import { orCopy } from '@/offline/worker/orCopy'

/**
 * Called once, before the first page: from then on a page that the server can't be reached for opens as its user last
 * saw it. Whoever comes back to the client in a basement may press a link before the rest of the frame has arrived.
 */
export function openCopies(): void {
  const own = http.getClient()
  http.setClient({
    request: config => {
      const answer = own.request(config)
      return isPageVisit(config) ? orCopy(answer, () => copyFor(config), isLost) : answer
    },
  })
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
    return page && { status: 200, data: JSON.stringify(page), headers: { 'x-inertia': 'true' } }
  } catch {
    // Some devices keep nothing.
    return undefined
  }
}
