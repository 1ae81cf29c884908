import { WaitingRequests } from '@/offline/connection/WaitingRequests'
import { type QueueOptions, queuedAs } from '@/offline/queue/queuedRequest'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { Alert } from '@/ui/Alert'

const pageOf = (id: number) => route('qpl.incidentes.show', id)

/** Names a change as its person knows it again, here and in the top bar: `waitsAs(incidente, 'Estado: Coordinado')`. */
export const waitsAs = (
  { id, incidente }: Pick<IncidentRecord, 'id' | 'incidente'>,
  what: string,
): QueueOptions => queuedAs(`${incidente} · ${what}`, pageOf(id))

/** What was done to the incident on this device and isn't in the page yet. */
export function WaitingChanges({ incidente }: { incidente: number }) {
  const { pathname } = new URL(pageOf(incidente), location.href)
  const own = useQueuedRequests().filter(({ url }) => new URL(url).pathname.startsWith(`${pathname}/`))
  if (own.length === 0) return null
  return (
    <Alert tone="warning">
      <WaitingRequests requests={own} />
      <p>La página aún no muestra estos cambios: los mostrará cuando el servidor los tenga.</p>
    </Alert>
  )
}
