import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { useUser } from '@/lib/useUser'
import { useFsTicketsOffline } from '@/offline/hooks/collections'
import type { CollectionOptions } from '@/offline/hooks/useOfflineCollection'

/**
 * The technician's tickets as a page brought them, kept on the device under the names of its table. That holds the
 * tickets of the whole company: only one's own ever join a list, and only where the list asks for more.
 */
export function useOwnTickets(tickets: FieldServiceTicketRecord[], options: CollectionOptions = {}) {
  const user = useUser()
  const { data, ...collection } = useFsTicketsOffline(
    tickets.map(ticket => ({ ...ticket, fecha_programada: ticket.fecha_agendada })),
    { isWhole: true, ...options, where: { ...options.where, tecnico_id: user?.id ?? 0 } },
  )
  return { rows: data as FieldServiceTicketRecord[], ...collection }
}
