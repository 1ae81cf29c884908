import { useEffect, useEffectEvent } from 'react'
import { catchUp, retry } from '@/offline/connection/catchUp'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { currentPage } from '@/offline/queue/currentUser'
import { isReplayDue } from '@/offline/queue/replay'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { SYNC_INTERVALS } from '@/offline/store/constants'
import { isConnectedSince } from '@/offline/worker/copyOnScreen'

/** Outlives the frame, which may be mounted anew before the connection has stood long enough. */
let wasLost = false

/** Catches up once the connection is back and stands, and tries again for as long as something undecided waits. */
export function ReconnectSync() {
  const { isOnline } = useNetworkInfo()
  const { db } = useOfflineDatabase()
  const isStuck = useQueuedRequests().some(({ failure }) => !failure?.refused)
  const catchUpNow = useEffectEvent(() => catchUp(db))

  // What somebody wrote goes out at once.
  const patience = useEffectEvent(() => (isStuck ? 0 : SYNC_INTERVALS.ON_RECONNECT))
  useEffect(() => {
    if (!isOnline) wasLost = true
    if (!isOnline || !wasLost) return
    const timer = setTimeout(() => {
      wasLost = false
      void catchUpNow()
    }, patience())
    return () => clearTimeout(timer)
  }, [isOnline])

  const catchUpIfDue = useEffectEvent(async () => {
    if (isConnectedSince(currentPage()) || (await isReplayDue())) await catchUpNow()
  })
  useEffect(() => {
    void catchUpIfDue()
  }, [])
  useEffect(() => {
    if (!isStuck) return
    const shown = () => void (document.visibilityState === 'visible' && catchUpIfDue())
    document.addEventListener('visibilitychange', shown)
    return () => document.removeEventListener('visibilitychange', shown)
  }, [isStuck])
  useEffect(() => (isStuck && isOnline ? atGrowingIntervals(retry) : undefined), [isStuck, isOnline])

  return null
}

const FIRST = 5000
const LONGEST = 300_000

/** Phones report a connection a moment before anything gets through. */
function atGrowingIntervals(work: () => Promise<void>): () => void {
  let timer: ReturnType<typeof setTimeout>
  let stopped = false
  const plan = (delay: number) => {
    timer = setTimeout(async () => {
      if (document.visibilityState === 'visible') await work()
      if (!stopped) plan(Math.min(delay * 2, LONGEST))
    }, delay)
  }
  plan(FIRST)
  return () => {
    stopped = true
    clearTimeout(timer)
  }
}
