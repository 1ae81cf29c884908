import type { VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { openAhead } from '@/offline/queue/appDatabase'
import { isConfidential } from '@/offline/queue/confidential'
import { currentUser, followPages, type Identity } from '@/offline/queue/currentUser'
import { neverWaitsHere } from '@/offline/queue/mayWait'
import { nameOtherWriters } from '@/offline/queue/nameWriters'
import { type Address, writeOffline } from '@/offline/queue/offlineWrite'
import { ownVisit } from '@/offline/queue/ownVisit'
import { keepValuesPrivate } from '@/offline/queue/privateValues'
import type { QueuedRequest, WriteMethod } from '@/offline/queue/queuedRequest'
import { hasSendable, processRequestQueue } from '@/offline/queue/replay'
import { append, clear, type NewRequest, readQueue } from '@/offline/queue/requestQueue'
import { isSensitive } from '@/offline/queue/sensitive'
import { followVisits } from '@/offline/queue/visits'
import { CONNECTION, toast } from '@/ui/toast'

export { processRequestQueue }

/** False when the request could not be stored, or must not be. */
export async function addToRequestQueue(request: NewRequest, owner?: Identity): Promise<boolean> {
  if (isSensitive(request.url, request.data)) return false
  return append(request, owner).then(
    () => true,
    () => false,
  )
}

export function getRequestQueue(): Promise<QueuedRequest[]> {
  return readQueue().catch(() => [])
}

export function clearRequestQueue(): Promise<void> {
  return clear()
}

/** In bytes: what this site takes up on the device, and what it may. */
export async function getStorageUsage(): Promise<{ usage: number; quota: number }> {
  const { usage = 0, quota = 0 } = (await navigator.storage?.estimate()) ?? {}
  return { usage, quota }
}

interface WritingRouter {
  /** `delete` takes its options second; the others take the body there and their options third. */
  write(address: Address, second?: object, third?: object): unknown
}

/** Gives one of the router's write methods a way to work without a connection. */
export function offlineAwareMethod(own: WritingRouter['write'], method: WriteMethod): WritingRouter['write'] {
  return (address, second, third) => {
    if (navigator.onLine) return own(address, second, third)
    const options = method === 'DELETE' ? second : { ...third, data: second }
    const write = { ...options, method: method.toLowerCase() } as VisitOptions
    return writeOffline(address, write).then(queued => ({ offline: true, queued }))
  }
}

/** Links that write go to the router's `visit` without passing by those methods. */
function offlineAwareVisit(address: Address, options: VisitOptions = {}): void {
  const method =
    options.method ?? (typeof address === 'object' && 'method' in address ? address.method : 'get')
  if (navigator.onLine || method === 'get') ownVisit(address, options)
  else void writeOffline(address, options)
}

/** Before the sign-in there is nothing to keep. */
function whatIsKept(): string | undefined {
  if (isConfidential()) return 'Aquí nada se guarda hasta que vuelva la conexión.'
  if (neverWaitsHere()) return 'Los cambios de esta página necesitan conexión.'
  return currentUser().user === null ? undefined : 'Las operaciones se guardarán para sincronizar después.'
}

/** Called once, before the first page: from then on every write can wait for a connection. */
export function installOfflineRouter(): void {
  openAhead()
  Object.assign(router, {
    post: offlineAwareMethod(router.post.bind(router), 'POST'),
    put: offlineAwareMethod(router.put.bind(router), 'PUT'),
    patch: offlineAwareMethod(router.patch.bind(router), 'PATCH'),
    delete: offlineAwareMethod(router.delete.bind(router), 'DELETE'),
    visit: offlineAwareVisit,
  })
  followPages()
  followVisits()
  nameOtherWriters()
  keepValuesPrivate()
  window.addEventListener('online', async () => {
    const isAnythingWaiting = await hasSendable()
    if (!navigator.onLine) return
    toast.success('Conexión restaurada', {
      id: CONNECTION,
      description: isAnythingWaiting ? 'Sincronizando operaciones pendientes...' : undefined,
      duration: 3000,
    })
  })
  window.addEventListener('offline', () => {
    toast.warning('Sin conexión', {
      id: CONNECTION,
      description: whatIsKept(),
      duration: 4000,
    })
  })
  // For support at the browser's console; see /test-offline.js.
  Object.assign(window, {
    offlineStorage: { getRequestQueue, processRequestQueue, clearRequestQueue, getStorageUsage },
  })
}
