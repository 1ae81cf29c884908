import type { ActiveVisit, PendingVisit, UrlMethodPair, VisitOptions } from '@inertiajs/core'
import { mayWait } from '@/offline/queue/mayWait'
import { ownVisit } from '@/offline/queue/ownVisit'
import { queuedPage } from '@/offline/queue/queuedPage'
import type { QueueOptions, WriteMethod } from '@/offline/queue/queuedRequest'
import { append } from '@/offline/queue/requestQueue'
import { UnknownRoute } from '@/offline/queue/unknownRoutes'
import { appToast, CONNECTION, toast } from '@/ui/toast'

export type Address = string | URL | UrlMethodPair

/**
 * A write without a connection: it waits in the queue, and its caller goes on as after a success.
 * Tells whether it was queued.
 */
export function writeOffline(address: Address, options: VisitOptions & QueueOptions): Promise<boolean> {
  return new Promise(resolve => {
    // The router prepares the visit as always; a no to its first question keeps it from starting.
    ownVisit(address, {
      ...options,
      onBefore: visit => {
        const wanted = options.onBefore?.(visit) !== false
        resolve(wanted && queueVisit(visit, options))
        return false
      },
    })
  })
}

async function queueVisit(visit: PendingVisit, options: VisitOptions & QueueOptions): Promise<boolean> {
  options.onStart?.(visit)
  try {
    const id = await store(visit, options)
    if (!options.silent) tellWaiting()
    await options.onSuccess?.(queuedPage(id))
    return true
  } catch (error) {
    if (!(error instanceof NotStored)) throw error
    if (!options.silent) appToast.error('La operación no se guardó', error.message)
    options.onError?.({ offline: error.message })
    return false
  } finally {
    options.onFinish?.(visit as ActiveVisit)
  }
}

/** Goes with the connection's other news: once it is back, nothing waits for it. */
export const tellWaiting = (
  title = 'Sin conexión',
  description = 'La operación se guardó y se enviará cuando vuelva la conexión.',
): void => void toast.warning(title, { id: CONNECTION, description, duration: 4000 })

class NotStored extends Error {}

async function store(
  { url, method, data, headers }: PendingVisit,
  { queuedAs }: QueueOptions,
): Promise<string> {
  if (!mayWait({ url: url.href, data, headers }))
    throw new NotStored('Esta operación solo se puede hacer con conexión.')
  // Otherwise the browser may clear the queue when the device runs full.
  void navigator.storage?.persist?.()
  const request = { url: url.href, method: method.toUpperCase() as WriteMethod, data, headers, queuedAs }
  return append(request).catch(error => {
    if (error instanceof UnknownRoute) throw new NotStored(error.message)
    throw new NotStored('El dispositivo no pudo guardarla. Envíala cuando vuelva la conexión.')
  })
}
