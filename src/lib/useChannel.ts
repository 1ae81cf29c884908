import { usePage } from '@inertiajs/react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { BroadcastConfig, SharedPageProps } from '@/lib/page'
import { connect, Realtime } from '@/lib/realtime'

/** The connection that this page's server offers, if any. */
export function useRealtime(): Realtime | null {
  const config = usePage<SharedPageProps>().props.broadcastConfig
  return config ? connect(config) : null
}

/**
 * A connection that ends with the caller, such as the chat of a portal, whose customers join channels at an address
 * of their own. Hand it to `useChannel`.
 */
export function useOwnRealtime(config: BroadcastConfig | null | undefined): Realtime | null {
  const [realtime, setRealtime] = useState<Realtime | null>(null)
  // Every visit brings the same settings anew.
  const settings = config ? JSON.stringify(config) : null

  useEffect(() => {
    if (!settings) return
    const own = new Realtime(JSON.parse(settings))
    setRealtime(own)
    return () => {
      own.end()
      setRealtime(null)
    }
  }, [settings])
  return realtime
}

/**
 * Listens on a channel while the caller is on screen: `useChannel('private', 'empresa.2', { '.RoleEvent': reload })`.
 * Without a name it waits for one. It takes the page's connection unless it gets another.
 */
export function useChannel<Events extends Record<string, unknown>>(
  kind: 'public' | 'private',
  name: string | null | undefined,
  handlers: { [Event in keyof Events]: (data: Events[Event]) => void },
  own?: Realtime | null,
): void {
  const config = usePage<SharedPageProps>().props.broadcastConfig
  const realtime = own === undefined && config ? connect(config) : own
  const handle = useEffectEvent((event: string, data: unknown) => handlers[event]?.(data as never))
  const events = Object.keys(handlers).join('\n')

  useEffect(() => {
    if (!realtime || !name) return
    const subscription = realtime.join(kind, name)
    for (const event of events.split('\n')) subscription.listen(event, data => handle(event, data))
    return () => subscription.leave()
  }, [realtime, kind, name, events])
}

/** A connection joins its channels a moment after it stands. */
const JOINED_AFTER = 1000

/**
 * Calls back once the connection stands, for the first time and after each loss: what was missed until then has to be
 * asked for.
 */
export function useReconnected(realtime: Realtime | null, catchUp: () => void): void {
  const reconnected = useEffectEvent(catchUp)
  useEffect(() => {
    let isAway = false
    let joined: ReturnType<typeof setTimeout> | undefined
    const stop = realtime?.onState(state => {
      clearTimeout(joined)
      if (state !== 'connected') isAway = true
      else if (isAway) {
        isAway = false
        joined = setTimeout(reconnected, JOINED_AFTER)
      }
    })
    return () => {
      clearTimeout(joined)
      stop?.()
    }
  }, [realtime])
}
