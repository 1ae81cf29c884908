import { router } from '@inertiajs/react'
import { useEffect, useRef, useState } from 'react'
import { useChannel, useRealtime } from '@/lib/useChannel'
import { useUser } from '@/lib/useUser'

/** Changes of permissions come in bursts: one reload follows the last of them. */
const WAIT = 1500

export type PermissionLiveReload = {
  isConnected: boolean
  /** When the server last announced a change, in ISO 8601. */
  lastUpdate: string | null
}

/** Keeps the menu in step with what the user may do. */
export function usePermissionLiveReload(): PermissionLiveReload {
  const userId = useUser()?.id
  const realtime = useRealtime()
  const [isConnected, setConnected] = useState(true)
  const [lastUpdate, setLastUpdate] = useState<string | null>(null)
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined)

  const changed = () => {
    setLastUpdate(new Date().toISOString())
    clearTimeout(waiting.current)
    waiting.current = setTimeout(
      () => router.reload({ only: ['auth', 'permissionRouteMap'], preserveErrors: true }),
      WAIT,
    )
  }
  useChannel('private', userId ? `permissions.${userId}` : null, {
    PermissionChanged: changed,
    ModuleChanged: changed,
  })
  useEffect(() => () => clearTimeout(waiting.current), [userId])

  useEffect(() => {
    if (!realtime || !userId) return
    return realtime.onState(state => {
      if (state === 'disconnected') setConnected(false)
      if (state === 'connected' || state === 'failed') setConnected(true)
    })
  }, [realtime, userId])

  return { isConnected, lastUpdate }
}
