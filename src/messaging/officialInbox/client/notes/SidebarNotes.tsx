/*
 * Shows the notes of the CRM contact, those of the linked incident, or tabs to choose between them
 * when a conversation has both. CRM notes come in as a prop, while those of the incident are read
 * out of the text in its `comentarios`. After a note is added to an incident, the reply's new
 * `comentarios` is written into the conversation in the inbox store.
 */
import { useState } from 'react'
import type { InboxChatNote } from '@/messaging/model/clientData'
import {
  channelOf,
  chatKey,
  type InboxConversation,
  type LinkedIncident,
} from '@/messaging/model/officialInbox'
import { NotesTab } from '@/messaging/officialInbox/client/notes/NotesTab'
import { SidebarChatNotes } from '@/messaging/officialInbox/client/notes/SidebarChatNotes'
import { noteDrafts } from '@/messaging/officialInbox/notes/noteDrafts'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'
import { inOneParagraph, readNotes } from '@/servicedesk/model/notes'
import { judgedCall } from '@/shell/forms/judgedCall'
import { TabList } from '@/ui/Tabs'

type SidebarNotesProps = {
  conversacion: InboxConversation
  notasCRM: readonly InboxChatNote[]
  contactoId?: number | null
  incidente?: LinkedIncident | null
  tieneCRM?: boolean
  tieneQPL?: boolean
}

/**
 * Asks the same as `SidebarNotes` does before it draws anything, so the two have to change
 * together. A contact counts only with the CRM and an incident only with the service desk:
 * `tieneQPL` without an incident gives false, and so does a `contactoId` of 0.
 */
export const hasNotes = ({
  tieneCRM,
  contactoId,
  tieneQPL,
  incidente,
}: Omit<SidebarNotesProps, 'conversacion' | 'notasCRM'>) =>
  Boolean((tieneCRM && contactoId) || (tieneQPL && incidente))

/** Notes on the contact and on the incident of a conversation, whichever there are. */
export function SidebarNotes(props: SidebarNotesProps) {
  const { conversacion, notasCRM, contactoId, incidente, tieneCRM = false, tieneQPL = false } = props
  const [chosen, setChosen] = useState('crm')
  const hasContact = tieneCRM && Boolean(contactoId)
  const ticket = tieneQPL ? incidente : null
  if (!hasContact && !ticket) return null
  // `chosen` counts only where both kinds exist. Without a contact it still says 'crm', yet the
  // ticket is shown; if the ticket goes away while 'ticket' is chosen, the CRM notes come back.
  const showsTicket = ticket && (!hasContact || chosen === 'ticket')
  return (
    <>
      {hasContact && ticket && (
        <TabList
          value={chosen}
          onChange={setChosen}
          stretch
          className="-mt-2 mb-2 border-border border-b"
          items={[
            { value: 'crm', label: `📝 CRM (${notasCRM.length})` },
            { value: 'ticket', label: `🎫 Ticket (${readNotes(ticket.comentarios).length})` },
          ]}
        />
      )}
      {showsTicket ? (
        <IncidentNotes key={ticket.id} conversacion={conversacion} incidente={ticket} />
      ) : (
        <SidebarChatNotes
          conversacion={conversacion}
          notas={notasCRM}
          placeholder="Nota CRM... (Ctrl+Enter)"
        />
      )}
    </>
  )
}

function IncidentNotes({
  conversacion,
  incidente,
}: {
  conversacion: InboxConversation
  incidente: LinkedIncident
}) {
  const { store, changeConversation } = useInbox()
  // `number` is what people see in the text about where notes are kept, with `id` in its place
  // when it is empty. Calls and drafts go by `id`.
  const { id, incidente: number, comentarios } = incidente

  // Looks up the incident in the store when the reply comes, because the one in the props is as
  // old as the render that sent the note.
  const takeOver = (comentarios: string) => {
    // Somebody may have linked another one meanwhile.
    const present = store.getState().chats.get(chatKey(conversacion))?.conversation.incidente
    // This also drops the reply when the conversation is gone from the store or has no incident
    // any more, since `present` is then missing.
    if (present?.id !== id) return
    // Only `comentarios` is replaced. The other fields come from `present`, so what changed in
    // them during the call isn't undone.
    changeConversation(conversacion.id, channelOf(conversacion), { incidente: { ...present, comentarios } })
  }
  return (
    <NotesTab<{ comentarios: string }>
      notes={readNotes(comentarios).map(({ author, when, text }) => ({ author, time: when, text }))}
      newest="last"
      place={`Notas internas del ticket #${number || id}`}
      placeholder="Nota interna del ticket... (Ctrl+Enter)"
      maxLength={1000}
      drafts={noteDrafts}
      draftKey={String(id)}
      send={text =>
        judgedCall('POST', route('whatsapp.chat-oficial.agregar-nota-interna'), {
          body: { incidente_id: id, nota: inOneParagraph(text) },
          filling: noteDrafts.filling(String(id)),
        })
      }
      onSent={reply => takeOver(reply.comentarios)}
      failed="Error al agregar la nota"
    />
  )
}
