import type { Page } from '@inertiajs/core'
import { refreshCsrfToken } from '@/lib/csrf'
import { request } from '@/lib/http'
import { currentPage, type Identity, identityOf } from '@/offline/queue/currentUser'

/**
 * Gets the session ready for writes that waited, and tells whether they may go: when another tab has signed
 * someone else in, they would be filed under that person's name. Without a clear answer they may.
 */
export async function sessionCanCarry(who: Identity): Promise<boolean> {
  await refreshCsrfToken().catch(() => undefined)
  if (!who.user) return true
  const now = await sessionIdentity().catch(() => undefined)
  return !now?.user || (now.user === who.user && now.tenant === who.tenant)
}

/** Asks for the page on screen, but only for the props that name its user. */
async function sessionIdentity(): Promise<Identity | undefined> {
  const { url, component, version } = currentPage()
  const { headers, data } = await request<Page>('GET', url, {
    headers: {
      Accept: 'text/html, application/xhtml+xml',
      'Cache-Control': 'no-cache',
      'X-Inertia': 'true',
      'X-Inertia-Version': version ?? '',
      'X-Inertia-Partial-Component': component,
      'X-Inertia-Partial-Data': 'auth,usuario',
    },
  })
  return headers.has('X-Inertia') ? identityOf(data) : undefined
}
