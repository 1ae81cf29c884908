import { useEffect, useEffectEvent, useRef } from 'react'
import { catchUp } from '@/offline/connection/catchUp'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { isReplayDue } from '@/offline/queue/replay'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'

/** Catches up each time the connection comes back, and when work waits that no reconnection would send. */
export function ReconnectSync() {
  const { isOnline } = useNetworkInfo()
  const { db } = useOfflineDatabase()
  const wasOnline = useRef(isOnline)
  const catchUpNow = useEffectEvent(() => catchUp(db))

  useEffect(() => {
    if (isOnline && !wasOnline.current) void catchUpNow()
    wasOnline.current = isOnline
  }, [isOnline])

  const isStuck = useQueuedRequests().some(({ failure }) => !failure?.refused)
  const catchUpIfDue = useEffectEvent(async () => {
    if (await isReplayDue()) await catchUpNow()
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

  return null
}
