import type { RequestPayload } from '@inertiajs/core'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { write } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

/** Says so where there is no connection. */
export function isConnected(): boolean {
  if (!navigator.onLine) appToast.error('Sin conexión', 'Esta operación solo se puede hacer con conexión.')
  return navigator.onLine
}

/**
 * For what other people notice, such as a campaign that starts: it happens now or not at all. Hours later, when the
 * connection is back, nobody would expect it any more.
 */
export async function writeNow(method: WriteMethod, url: string, data: RequestPayload = {}) {
  if (isConnected()) await write(method, url, data, { preserveScroll: true, neverWaits: true })
}
