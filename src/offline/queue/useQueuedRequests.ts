import { usePage } from '@inertiajs/react'
import { useSyncExternalStore } from 'react'
import { identityOf } from '@/offline/queue/currentUser'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { onQueueChange, readQueue } from '@/offline/queue/requestQueue'

let known: QueuedRequest[] = []

/** What the present user has waiting, oldest first, kept current over all tabs. */
export function useQueuedRequests(): QueuedRequest[] {
  const { user, tenant } = identityOf(usePage())
  return useWholeQueue().filter(entry => entry.user === user && entry.tenant === tenant)
}

/** What waits on this device, whoever made it. */
export const useWholeQueue = (): QueuedRequest[] => useSyncExternalStore(follow, () => known)

/** Those of the present user that write to one address: `useQueuedRequestsTo(route('areas.update', area.id))`. */
export function useQueuedRequestsTo(address: string): QueuedRequest[] {
  const { pathname } = new URL(address, window.location.href)
  return useQueuedRequests().filter(({ url }) => new URL(url).pathname === pathname)
}

function follow(changed: () => void): () => void {
  const refresh = async () => {
    known = await readQueue().catch(() => known)
    changed()
  }
  void refresh()
  return onQueueChange(refresh)
}
