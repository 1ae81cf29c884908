/*
 * Puts a notes button on a conversation that has an incident and opens the notes dialog from it.
 * Notes that come back from the dialog are written into the conversation in the inbox state, from
 * where they reach the dialog again as props.
 */
import { NotebookPen } from 'lucide-react'
import { useState } from 'react'
import { channelOf, type InboxConversation } from '@/messaging/model/officialInbox'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'
import { Button } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

/**
 * Loaded through a dynamic import, so the dialog's code stays out of the bundle that holds the
 * button.
 */
const NotasInternasModal = onDemand(() =>
  import('@/messaging/officialInbox/notes/NotasInternasModal').then(file => file.NotasInternasModal),
)

/** The notes of the incident that a conversation is about, if there is one. */
export function NotesControl({ conversation }: { conversation: InboxConversation }) {
  const { changeConversation } = useInbox()
  const [isOpen, setOpen] = useState(false)
  const { id, incidente } = conversation
  // Stands after the hooks, since React needs the same hooks on every render, also when an
  // incident comes or goes.
  if (!incidente) return null
  return (
    <>
      <Button
        variant="ghost"
        size="icon"
        aria-label="Notas internas"
        title="Notas internas"
        onClick={() => setOpen(true)}
      >
        <NotebookPen />
      </Button>
      {isOpen && (
        <NotasInternasModal
          key={incidente.id}
          incidente={{ ...incidente, numero_ticket: incidente.incidente }}
          onClose={() => setOpen(false)}
          onNotaAgregada={comentarios =>
            changeConversation(id, channelOf(conversation), { incidente: { ...incidente, comentarios } })
          }
        />
      )}
    </>
  )
}
