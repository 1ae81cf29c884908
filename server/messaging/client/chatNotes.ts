/*
 * Saves a note that staff write from a chat onto the CRM contact tied to it, and lists such notes
 * for one contact. A note is an ordinary activity of the contact that also carries a
 * conversacion_id, and that id is how the list tells it from other activities. Saving stores the
 * activity, then writes an entry in the conversation's history, then broadcasts the note to the
 * conversation's audience.
 */
import { ACTIVITY_OWNERS, type CrmActivity } from '@/crm/model/activities'
import type { InboxChatNote } from '@/messaging/model/clientData'
import { broadcast } from '../../core/broadcast'
import { shownMoment } from '../../core/days'
import type { Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { post } from '../../core/routes'
import { personName } from '../../core/staff'
import { max, required, validate } from '../../core/validation'
import { activities, contacts } from '../../crm/records'
import { onConversation } from '../officialInbox/conversationPath'
import { askedConversation, audience, inboxChannel } from '../officialInbox/records'
import { tellHistory } from './history'

/**
 * The list, the reply to the POST and the broadcast share this shape. An author without a known
 * name appears as 'Sistema'.
 */
function shownNote({ id, creador_id, descripcion, created_at }: Saved<CrmActivity>): InboxChatNote {
  return {
    id,
    usuario: personName(creador_id) ?? 'Sistema',
    timestamp: shownMoment(created_at),
    texto: descripcion,
  }
}

/** What was written on a contact of the CRM from its chats, the newest last. */
export const chatNotesOf = (contactId: number | null | undefined): InboxChatNote[] =>
  contactId
    ? activities
        .where(
          one =>
            one.actividad_type === ACTIVITY_OWNERS.contacto &&
            one.actividad_id === contactId &&
            Boolean(one.conversacion_id),
        )
        .map(shownNote)
    : []

export default post(
  'whatsapp.chat-oficial.conversacion.notas-crm.store',
  onConversation('notas-crm'),
  ({ user, params }) => {
    const conversation = askedConversation(user, params.conversacion)
    // The contact is checked before the text, so a chat without one is refused whatever was sent.
    const contact = contacts.find(conversation.crm_contacto_id)
    if (!contact) throw refused('Esta conversación no tiene un contacto del CRM.')
    const { nota: descripcion } = validate({ nota: [required, max(2000)] })
    const { id: conversacion_id, canal } = conversation
    // Without conversacion_id the note would still belong to the contact but drop out of
    // chatNotesOf.
    const note = activities.create({
      actividad_type: ACTIVITY_OWNERS.contacto,
      actividad_id: contact.id,
      tipo: 'nota',
      descripcion,
      completada: false,
      creador_id: user.id,
      archivos: [],
      conversacion_id,
    })
    const nota = shownNote(note)
    tellHistory(conversation, user, 'nota', { descripcion: 'Nota agregada al contacto CRM' })
    const news = { conversacion_id, canal, nota }
    broadcast(inboxChannel(), '.nota.chat.creada', news, { only: audience(conversation) })
    return { success: true, nota }
  },
)
