/*
 * Lists the CRM notes of a conversation and posts new ones. `notas` comes with the newest last, so
 * a reversed copy is handed to the list. A saved note goes to the fresh notes of the known clients
 * under the same `chatKey`; one that is already there by its id is not added again, so it may also
 * arrive by another way.
 */
import type { InboxChatNote } from '@/messaging/model/clientData'
import { chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import { useKnownClients } from '@/messaging/officialInbox/client/knownClients'
import { NotesTab } from '@/messaging/officialInbox/client/notes/NotesTab'
import { keptInput } from '@/offline/typed/keptInput'
import { judgedCall } from '@/shell/forms/judgedCall'

/**
 * Made once for the module, not at each render; the `chatKey` given as `draftKey` keeps the
 * conversations' drafts apart.
 */
const drafts = keptInput('nota CRM', '')

type SidebarChatNotesProps = {
  conversacion: InboxConversation
  notas: readonly InboxChatNote[]
  placeholder?: string
}

/** What agents wrote down about a contact of the CRM, the newest on top. */
export function SidebarChatNotes({
  conversacion,
  notas,
  placeholder = 'Escribir nota... (Ctrl+Enter)',
}: SidebarChatNotesProps) {
  const known = useKnownClients()
  const key = chatKey(conversacion)
  const url = route('whatsapp.chat-oficial.conversacion.notas-crm.store', { conversacion: conversacion.id })
  return (
    <NotesTab<{ nota: InboxChatNote }>
      notes={notas.toReversed().map(({ id, usuario, timestamp, texto }) => ({
        id,
        author: usuario,
        time: timestamp,
        text: texto,
      }))}
      newest="first"
      place="Las notas se guardan en el contacto CRM"
      placeholder={placeholder}
      maxLength={2000}
      drafts={drafts}
      draftKey={key}
      send={nota => judgedCall('POST', url, { body: { nota }, filling: drafts.filling(key) })}
      onSent={({ nota }) => known.agregarNotaBroadcast(key, nota)}
      failed="Error al guardar la nota"
    />
  )
}
