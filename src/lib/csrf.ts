/*
 * Reads the CSRF token from the page's meta tag or from the XSRF-TOKEN cookie, and fetches a fresh
 * one through a single request shared by simultaneous callers.
 */
import { routeIfKnown } from '@/lib/routes'

const meta = () => document.querySelector<HTMLMetaElement>('meta[name="csrf-token"]')

export function csrfToken(): string {
  return meta()?.content ?? ''
}

/**
 * The cookie's value is percent-encoded: `abc%3D` is returned as `abc=`. Without the cookie the
 * result is an empty string.
 */
export function cookieToken(): string {
  const cookie = document.cookie.split('; ').find(entry => entry.startsWith('XSRF-TOKEN='))
  return cookie ? decodeURIComponent(cookie.slice('XSRF-TOKEN='.length)) : ''
}

let running: Promise<void> | undefined

/** Puts a fresh token into the meta tag and the cookie. Callers that arrive meanwhile share the same refresh. */
export function refreshCsrfToken(): Promise<void> {
  // Cleared after a failure too, so the next call sends a new request instead of getting the old
  // rejection.
  running ??= requestToken().finally(() => {
    running = undefined
  })
  return running
}

async function requestToken(): Promise<void> {
  const response = await fetch(routeIfKnown('csrf.refresh') ?? '/csrf-token', {
    headers: { Accept: 'application/json', 'X-Requested-With': 'XMLHttpRequest' },
    credentials: 'same-origin',
    cache: 'no-store',
  })
  if (!response.ok) throw new Error(`Token refresh answered ${response.status}`)
  const { token } = (await response.json()) as { token?: string }
  if (!token) throw new Error('Token refresh answered without a token')
  const tag = meta()
  if (tag) tag.content = token
}
