import { usePage } from '@inertiajs/react'
import { useEffect, useEffectEvent } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { connect, type Realtime } from '@/lib/realtime'

/** The connection that this page's server offers, if any. */
export function useRealtime(): Realtime | null {
  const config = usePage<SharedPageProps>().props.broadcastConfig
  return config ? connect(config) : null
}

/**
 * Listens on a channel while the caller is on screen: `useChannel('private', 'empresa.2', { '.RoleEvent': reload })`.
 * Without a name it waits for one.
 */
export function useChannel<Events extends Record<string, unknown>>(
  kind: 'public' | 'private',
  name: string | null | undefined,
  handlers: { [Event in keyof Events]: (data: Events[Event]) => void },
): void {
  const realtime = useRealtime()
  const handle = useEffectEvent((event: string, data: unknown) => handlers[event]?.(data as never))
  const events = Object.keys(handlers).join('\n')

  useEffect(() => {
    if (!realtime || !name) return
    const subscription = realtime.join(kind, name)
    for (const event of events.split('\n')) subscription.listen(event, data => handle(event, data))
    return () => subscription.leave()
  }, [realtime, kind, name, events])
}
