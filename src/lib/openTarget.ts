import { router } from '@inertiajs/react'

/**
 * Opens an address that came from outside the client (a notification, a message). Our own pages are visited and
 * our files downloaded; other web addresses open in a new tab; anything else is ignored.
 */
export function openTarget(address: string): boolean {
  const url = parse(address)
  if (!url) return false
  if (url.origin === location.origin) {
    router.visit(url.pathname + url.search + url.hash, {
      onHttpException: ({ status, headers }) => {
        if (status !== 200 || isPage(headers)) return
        download(url.href)
        return false
      },
    })
    return true
  }
  if (url.protocol !== 'https:' && url.protocol !== 'http:') return false
  window.open(url.href, '_blank', 'noopener,noreferrer')
  return true
}

/** An export that is ready is announced like any page, and only its answer shows that it is a file. */
const isPage = (headers: Record<string, unknown>) => /html|json/.test(String(headers['content-type']))

/** Leaves the page as it is, whatever the browser could show in its place. */
function download(address: string): void {
  const link = document.createElement('a')
  link.href = address
  link.download = ''
  link.click()
}

function parse(address: string): URL | null {
  try {
    return new URL(address, location.origin)
  } catch {
    return null
  }
}
