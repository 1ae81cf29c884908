import { useQplIncidentesOffline } from '@/offline/hooks/collections'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { STATE_AFTER, visitedIncident, visitedTask, visitedTicket } from '@/servicedesk/model/visitedRecord'
import type { WorkListRow, WorkRow } from '@/servicedesk/technician/workListRow'
import { nameOfRow } from '@/servicedesk/technician/workRowTexts'
import { type QueuedVisit, queuedVisit } from '@/shell/visits/queuedVisit'

const VISITED = { incidente: visitedIncident, tarea: visitedTask, ticket: visitedTicket }

const known = new WeakMap<WorkListRow[], WorkListRow[]>()

/** The same list each time: the collection would take a new one for news from the server. */
function incidentsAmong(registros: WorkListRow[]): WorkListRow[] {
  const incidents = known.get(registros) ?? registros.filter(({ _tipo }) => _tipo === 'incidente')
  known.set(registros, incidents)
  return incidents
}

/**
 * The rows that the server sent, as they stand on this device: with what was changed here, and the steps that wait
 * to be sent. The local table also holds incidents of others, which never join the list.
 */
export function useWorkRows(registros: WorkListRow[]) {
  const { data, isOnline } = useQplIncidentesOffline<WorkListRow>(incidentsAmong(registros))
  const copies = new Map(data.map(row => [row.id, row]))
  const queue = useQueuedRequests()

  const rows = registros.map((row): WorkRow => {
    // To name the steps of two hundred rows takes longer than to draw them.
    const { reached, closing }: QueuedVisit =
      queue.length > 0 ? queuedVisit(VISITED[row._tipo](row.id, nameOfRow(row)), queue) : {}
    const state = reached && STATE_AFTER[reached]
    const waits = closing && {
      closing: closing.failure?.refused ? ('refused' as const) : ('waiting' as const),
    }
    if (row._tipo === 'tarea')
      return { ...row, ...(state && { estado: state, estado_label: undefined }), ...waits }
    if (row._tipo === 'ticket') return { ...row, ...(state && { estado_tecnico: state }), ...waits }
    const copy = copies.get(row.id)
    const held = copy?._sync_status === 'pending' ? copy : undefined
    return { ...row, ...held, ...(state && { estado_tecnico: state }), ...waits }
  })
  return { rows, isOnline }
}
