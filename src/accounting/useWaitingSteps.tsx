import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { Badge } from '@/ui/Badge'

/**
 * Ids of those records of a list for which a step or a deletion waits on this device. Their state on the page is no longer
 * true, so they show `StepWaits` and offer nothing: `useWaitingSteps(route('contabilidad.asientos.index')).has(asiento.id)`.
 */
export function useWaitingSteps(list: string): ReadonlySet<number> {
  const { pathname } = new URL(list, window.location.href)
  const waiting = useQueuedRequests().flatMap(({ url, method, failure }) => {
    const [before, rest] = new URL(url, window.location.href).pathname.split(`${pathname}/`)
    if (failure?.refused || before !== '' || !rest) return []
    const [id, step] = rest.split('/')
    return step || method === 'DELETE' ? [Number(id)] : []
  })
  return new Set(waiting)
}

export const StepWaits = () => <Badge tone="warning">Por enviar</Badge>
