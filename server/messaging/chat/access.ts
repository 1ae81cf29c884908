/*
 * Decides who may listen to the chat's channels and who may fetch its files and pictures. Channels
 * are set up once for each side, with that side's guard. Files and pictures have open routes, so
 * these look the conversation up across companies and then work out from the session whether
 * somebody signed in there takes part in it.
 */
import { channelAccess } from '../../core/channelAccess'
import { channel } from '../../core/channels'
import { inTheNameOf } from '../../core/context'
import { open } from '../../core/guards'
import { notFound } from '../../core/refusals'
import { get } from '../../core/routes'
import type { Session } from '../../core/sessions'
import { privateFile } from '../../core/uploads'
import { fieldPortal } from '../../fieldservice/portal/customers'
import { supportPortal } from '../../support/portal/customers'
import { chats, messages, participantOf, type StoredParticipant } from './records'
import { canSee } from './shown'
import { isIn, keyAt, SIDES, type Side } from './sides'

/** Everybody listens on the same channels; what an event says is for its conversation's people alone. */
const channelsOf = (side: Side) => [
  channel<{ id: number }>(
    'chat.{conversacion}',
    ({ user, params }) => {
      // Being signed in isn't enough: the person must be a participant of this very conversation.
      const chat = chats.find(params.conversacion)
      return isIn(side, user) && chat !== undefined && participantOf(chat, keyAt(side, user)) !== undefined
    },
    { guard: side.guard },
  ),
  channel<{ id: number }>(
    'chat-empresa.{empresa}',
    ({ user, params }) => isIn(side, user) && side.guard.tenant(user) === Number(params.empresa),
    { guard: side.guard },
  ),
]

/** As whom somebody at this browser takes part. Pictures are asked for without a word of the entrance. */
function participantAt(session: Session, conversation: number | undefined): StoredParticipant | undefined {
  const chat = chats.everywhere.find(conversation)
  if (!chat) return undefined
  // One browser can be signed in on several sides. Each side gives a participant or an empty list,
  // and the first participant found counts.
  return SIDES.flatMap(side => {
    const person = side.guard.who(session)
    const company = person ? side.guard.tenant(person) : null
    // The conversation was found across companies, so it must also belong to the person's own
    // company.
    if (!person || company === null || !chats.of(company).find(chat.id)) return []
    // The route is open and sets no company by its guard, so the check is run in the name of the
    // person's.
    const mayRead = inTheNameOf(company, () => isIn(side, person))
    return (mayRead && participantOf(chat, keyAt(side, person))) || []
  })[0]
}

export default [
  SIDES.map(channelsOf),

  channelAccess('soporte.cliente.canales', supportPortal.guard, supportPortal.inPortal('canales')),
  channelAccess('fieldservice.portal.canales', fieldPortal.guard, fieldPortal.inPortal('canales')),

  get(
    'chat.archivos.show',
    { guard: open, path: '/chat/archivos/{mensaje}/{archivo}' },
    ({ session, params }) => {
      const message = messages.everywhere.find(params.mensaje)
      const file = message?.archivos.find(({ id }) => id === Number(params.archivo))
      const reader = participantAt(session, message?.conversacion_id)
      // Every failure gives the same answer, so nobody learns from it whether a message or file
      // exists. Taking part isn't enough either: the message itself must be visible to this
      // reader.
      if (!message || !file || !reader || !canSee(message, reader)) throw notFound()
      return privateFile(file.ruta, file.nombre)
    },
  ),

  get('chat.fotos.show', { guard: open, path: '/chat/fotos/{conversacion}' }, ({ session, params }) => {
    const foto = chats.everywhere.find(params.conversacion)?.foto
    if (!foto || !participantAt(session, Number(params.conversacion))) throw notFound()
    return privateFile(foto)
  }),
]
