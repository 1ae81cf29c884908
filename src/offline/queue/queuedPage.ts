import type { Page } from '@inertiajs/core'

/** Takes the place of the answering page in `onSuccess` when a write waits on the device. */
type QueuedPage = { message: string; offline: true; requestId: string }

export function queuedPage(requestId: string): Page {
  const page = { message: 'Operación guardada offline', offline: true }
  // Screens that look for props without asking `isQueued` find none, instead of failing.
  return Object.defineProperties(page, {
    props: { value: { errors: {} } },
    requestId: { value: requestId },
  }) as unknown as Page
}

/** In `onSuccess`: whether the write waits for the connection, so that no server has seen it yet. */
export function isQueued(page: object): page is QueuedPage {
  return 'offline' in page && page.offline === true
}
