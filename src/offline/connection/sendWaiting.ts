import { useSyncExternalStore } from 'react'
import { processRequestQueue, type ReplayResult } from '@/offline/queue/replay'

let sending = 0
const listeners = new Set<() => void>()

function count(step: 1 | -1): void {
  sending += step
  for (const listener of listeners) listener()
}

/** Sends the request queue, and lets the top bar say so. */
export async function sendWaiting(): Promise<ReplayResult> {
  count(1)
  try {
    return await processRequestQueue()
  } finally {
    count(-1)
  }
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export const useIsSending = (): boolean => useSyncExternalStore(subscribe, () => sending > 0)
