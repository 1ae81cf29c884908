import { useChannel } from '@/lib/useChannel'
import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { channelOf, type InboxConversation } from '@/messaging/model/officialInbox'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'

type Changed = { incidente?: { id: number } }

/** What colleagues do to the incident, such as a note, is seen here too: its conversation comes anew with it. */
export function useLinkedIncident(conversation: InboxConversation): void {
  const store = useInboxStore()
  const tenant = tenantId(useUser())
  const { id, incidente } = conversation
  useChannel<{ '.incidente.actualizado': Changed }>(
    'private',
    tenant && incidente ? `empresa.${tenant}` : null,
    {
      '.incidente.actualizado': ({ incidente: changed }) => {
        if (changed?.id === incidente?.id) void store.cargarMensajes(id, channelOf(conversation))
      },
    },
  )
}
