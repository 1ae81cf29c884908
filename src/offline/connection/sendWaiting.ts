import { Store, useStore } from '@/lib/store'
import { processRequestQueue, type ReplayResult } from '@/offline/queue/replay'

const sending = new Store(0)

/** Sends the request queue, and lets the top bar say so. */
export async function sendWaiting(): Promise<ReplayResult> {
  sending.set(sending.get() + 1)
  try {
    return await processRequestQueue()
  } finally {
    sending.set(sending.get() - 1)
  }
}

export const useIsSending = (): boolean => useStore(sending) > 0
