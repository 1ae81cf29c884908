/*
 * Links incidents to the conversations about them. On loading, it registers a rule by which a user
 * counts as seeing an incident through either inbox. The route lets an agent add a note to an
 * incident, provided that an official conversation open to them is about it, and records the note
 * in that conversation's history as well.
 */
import { forbidden } from '../core/refusals'
import { post } from '../core/routes'
import { permissionsOf } from '../core/staff'
import { integer, max, required, validate } from '../core/validation'
import { addNote } from '../servicedesk/incidents/activities'
import { shownElsewhere } from '../servicedesk/incidents/announce'
import { incidents } from '../servicedesk/incidents/records'
import { tellHistory } from './client/history'
import * as gateway from './gateway/records'
import { inboxConversations, isOpenTo } from './officialInbox/records'
import { MAY } from './permissions'

/** Both inboxes show the incident that a conversation is about. */
shownElsewhere((user, { id }) => {
  const held = permissionsOf(user)
  const isTied = { qpl_incidente_id: id }
  // Permission and conversation must belong to the same inbox: the right to read one does not
  // count for a conversation in the other.
  return (
    (held.includes(MAY.readInbox) && inboxConversations.where(isTied).some(one => isOpenTo(user, one))) ||
    (held.includes(MAY.readGateway) &&
      gateway.gatewayConversations.where(isTied).some(one => gateway.isOpenTo(user, one)))
  )
})

/** Whoever answers a customer may write notes on the incident that the conversation is about. */
export default post(
  'whatsapp.chat-oficial.agregar-nota-interna',
  { permission: MAY.readInbox },
  ({ user }) => {
    const { incidente_id, nota } = validate({
      incidente_id: [required, integer],
      nota: [required, max(1000)],
    })
    const incident = incidents.findOrFail(incidente_id)
    // The incident's id comes from the request, so the right to write on it is proved by finding a
    // conversation. Only the official inbox is searched; a gateway conversation does not suffice.
    const conversation = inboxConversations.first(
      one => one.qpl_incidente_id === incident.id && isOpenTo(user, one),
    )
    if (!conversation) throw forbidden('Este incidente no está vinculado a una conversación tuya.')
    addNote(incident, user, nota)
    tellHistory(conversation, user, 'nota', {
      descripcion: `Nota interna en el ticket #${incident.incidente}`,
    })
    // Fetched again, because `incident` was read before the note was added.
    return { success: true, comentarios: incidents.findOrFail(incident.id).comentarios }
  },
)
