import { router, useRemember } from '@inertiajs/react'
import { useEffect } from 'react'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { refusedClosing } from '@/shell/visits/closing/RefusedClosing'
import type { VisitedRecord } from '@/shell/visits/visitedRecord'

/**
 * For a page that holds nothing but a closing's form. Once the form has done its work, or when no visit is to be closed,
 * it leads to the record: the phone's way back never ends at an empty form. True as long as there is something to do.
 */
export function useClosingPage(
  { page }: VisitedRecord,
  closing: QueuedRequest | undefined,
  isDue: boolean,
): boolean {
  const isWaiting = closing !== undefined && !refusedClosing(closing)
  /** Stays with this place in the browser's history. */
  const [wasSent, setWasSent] = useRemember(false, 'closing-sent')
  useEffect(() => {
    if (isWaiting) setWasSent(true)
  }, [isWaiting, setWasSent])

  const isOpen = closing !== undefined || (isDue && !wasSent)
  useEffect(() => {
    if (isOpen) return
    // What waits is read from the device's store, a moment after the page stands.
    const timer = setTimeout(() => router.visit(page, { replace: true }), 1000)
    return () => clearTimeout(timer)
  }, [isOpen, page])
  return isOpen
}
