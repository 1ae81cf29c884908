/*
 * Opens the notes dialog at once for a conversation's incident and writes the changed notes back
 * into that conversation in the inbox state.
 */
import { channelOf, type InboxConversation } from '@/messaging/model/officialInbox'
import { NotasInternasModal } from '@/messaging/officialInbox/notes/NotasInternasModal'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'

type Props = { conversation: InboxConversation; onClose: () => void }

/** The notes of the incident that a conversation is about. */
export function IncidentNotes({ conversation, onClose }: Props) {
  const { changeConversation } = useInbox()
  const { id, incidente } = conversation
  // Without an incident nothing is shown. Below this the whole incident is handed back with its
  // new comentarios, so its other fields are kept.
  if (!incidente) return null
  return (
    <NotasInternasModal
      key={incidente.id}
      incidente={{ ...incidente, numero_ticket: incidente.incidente }}
      onClose={onClose}
      onNotaAgregada={comentarios =>
        changeConversation(id, channelOf(conversation), { incidente: { ...incidente, comentarios } })
      }
    />
  )
}
