/*
 * Gives lists a function that looks up the technician's queued closing for one ticket. The hook
 * reads the queue once, and the returned function can then be called for each row, even inside a
 * loop.
 */
import { visitedFieldTicket } from '@/fieldservice/model/fieldVisit'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { useTenantId } from '@/lib/useTenantId'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { queuedVisit } from '@/shell/visits/queuedVisit'

export type QueuedClosing = 'waiting' | 'refused'

/** Tells whether a ticket's closing waits on this device, or came back refused. */
export function useQueuedClosings() {
  const empresa = useTenantId()
  const queue = useQueuedRequests()
  return (ticket: Pick<FieldServiceTicketRecord, 'id' | 'numero_ticket'>): QueuedClosing | undefined => {
    if (queue.length === 0) return undefined
    const { closing } = queuedVisit(visitedFieldTicket(ticket, 'tecnico', empresa), queue)
    // No queued closing gives undefined; a failure that isn't a refusal still counts as waiting.
    return closing && (closing.failure?.refused ? 'refused' : 'waiting')
  }
}
