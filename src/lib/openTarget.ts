import { router } from '@inertiajs/react'

/**
 * Opens an address that came from outside the client (a notification, a message). Our own pages are visited;
 * other web addresses open in a new tab; anything else is ignored.
 */
export function openTarget(address: string): boolean {
  const url = parse(address)
  if (!url) return false
  if (url.origin === location.origin) {
    router.visit(url.pathname + url.search + url.hash)
    return true
  }
  if (url.protocol !== 'https:' && url.protocol !== 'http:') return false
  window.open(url.href, '_blank', 'noopener,noreferrer')
  return true
}

function parse(address: string): URL | null {
  try {
    return new URL(address, location.origin)
  } catch {
    return null
  }
}
