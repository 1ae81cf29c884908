/*
 * Answers the requests that create a chat group, list and change its participants and set its
 * photo. Both the team's pages and the support portal can create one; the other operations are
 * registered for the team alone. Each handler checks the right to act, then the input, then writes
 * the chat. Changes of membership are also said in the chat as system lines, and the reply is
 * built from the chat as stored afterwards.
 */
import type { ReceiptKey } from '@/messaging/model/chatPeople'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { forbidden, notFound, refused } from '../../core/refusals'
import { removePrivate, storePrivate } from '../../core/storage'
import { image, integer, list, max, optional, required, validate } from '../../core/validation'
import { askedContact, isWithinReach } from './contacts'
import { nameOf, staffKey } from './people'
import { chats, messagesIn, participantOf, type StoredChat } from './records'
import { shownChat, shownParticipants } from './shown'
import { type AskedChat, ask, askIn, type Side, SUPPORT, TEAM } from './sides'
import { isAdministrator, newParticipant, openChat, say } from './writing'

const MOST = 500

/** Whom the group is made of besides its maker: colleagues, all of whom the maker could have found. */
function members(me: ReceiptKey, ids: readonly number[]): ReceiptKey[] {
  // The maker's own id is dropped, because create adds him itself. Naming only oneself therefore
  // leaves an empty list, which is refused, and a single person out of reach refuses the whole
  // group.
  const people = ids.map(id => staffKey({ id })).filter(person => person !== me)
  if (!people.length || !people.every(person => isWithinReach(me, person)))
    throw refused('Elige personas que usen el chat.')
  return people
}

/** A customer's form calls the people by another name. */
const create = (side: Side, field: 'participantes' | 'participantes_internos') =>
  ask(side, 'POST', 'crear-grupo', ({ me, input }): TeamChatReplies['crear-grupo'] => {
    // The people are copied from the side's own field to `participantes` before the check, so one
    // set of rules and messages serves both forms.
    const { titulo, descripcion, participantes } = validate(
      {
        titulo: [required, max(255)],
        descripcion: [optional, max(1000)],
        participantes: [required, list, max(MOST)],
        'participantes.*': [required, integer],
      },
      { input: { ...input, participantes: input[field] }, labels: { titulo: 'nombre del grupo' } },
    )
    const group = openChat([me, ...members(me, participantes)], {
      tipo: 'grupal',
      titulo,
      descripcion: descripcion ?? null,
      creado_por: me,
    })
    // The others learn of it by this line.
    say(group, me, { es_sistema: true, contenido: `${nameOf(me)} creó el grupo` })
    // Read again, because `group` was taken before the system line was said.
    return { conversacion: shownChat(chats.findOrFail(group.id), me) }
  })

function mustBeGroup({ tipo }: StoredChat) {
  if (tipo !== 'grupal') throw refused('Esta conversación no es un grupo.')
}

/**
 * The kind is checked first, so not even an administrator can add people to a direct or ticket
 * chat.
 */
function mustLead({ me, chat }: AskedChat) {
  mustBeGroup(chat)
  if (chat.creado_por !== me && !isAdministrator(me))
    throw forbidden('Solo quien creó el grupo y los administradores cambian sus integrantes.')
}

const shown = (chat: StoredChat, me: ReceiptKey): ChatParticipants => ({
  participantes: shownParticipants(chat, me),
})
type ChatParticipants = TeamChatReplies['participantes']

export default [
  create(TEAM, 'participantes'),
  create(SUPPORT, 'participantes_internos'),

  askIn(TEAM, 'GET', 'participantes', ({ me, chat }) => shown(chat, me)),

  askIn(TEAM, 'POST', 'agregar-participante', asked => {
    const { me, chat } = asked
    mustLead(asked)
    // Judged by the reach of whoever adds, not by that of the group's maker.
    const person = askedContact(me)
    if (participantOf(chat, person)) throw refused(`${nameOf(person)} ya está en el grupo.`)
    // Id of the newest message, or 0 in an empty chat. It serves the new participant's id and is
    // also handed to newParticipant. With a last message 250 and participants 200 and 201, the
    // newcomer gets 251.
    const last = messagesIn(chat.id).at(-1)?.id ?? 0
    // Never that of somebody who left: who still sees him there would take out the wrong person.
    const id = Math.max(last, ...chat.participantes.map(one => one.id)) + 1
    // Stored before the line is said, so that `say` works with a chat that already includes the
    // newcomer.
    const grown = chats.update(chat.id, {
      participantes: [...chat.participantes, newParticipant(person, id, last)],
    })
    say(grown, me, { es_sistema: true, contenido: `${nameOf(me)} agregó a ${nameOf(person)}` })
    return shown(chats.findOrFail(chat.id), me)
  }),

  askIn(TEAM, 'POST', 'remover-participante', asked => {
    const { me, chat } = asked
    const { participante_id } = validate({ participante_id: [required, integer] })
    // The number is that of the participant within this chat, not the user's number.
    const leaving = chat.participantes.find(({ id }) => id === participante_id)
    if (!leaving) throw notFound('Esta persona ya no está en el grupo.')
    // Anybody may leave a group by himself; taking out somebody else needs the right to lead it.
    const isOwn = leaving.persona === me
    if (isOwn) mustBeGroup(chat)
    else mustLead(asked)
    const contenido = isOwn
      ? `${nameOf(me)} salió del grupo`
      : `${nameOf(me)} quitó a ${nameOf(leaving.persona)}`
    // Said while the leaving person is still a participant; after the removal the line would go
    // out to a chat without him.
    say(chat, me, { es_sistema: true, contenido })
    // Read after `say`, so the removal doesn't write back an older list over whatever was stored
    // meanwhile.
    const { participantes } = chats.findOrFail(chat.id)
    const left = chats.update(chat.id, { participantes: participantes.filter(({ id }) => id !== leaving.id) })
    return shown(left, me)
  }),

  askIn(TEAM, 'POST', 'foto-grupo', async asked => {
    mustLead(asked)
    const { foto } = validate({ foto: [required, image, max(5000)] })
    // The new file is stored and entered in the chat before the old one is removed. If storing
    // fails, the group keeps the photo it had.
    const path = await storePrivate(foto, 'chat')
    const changed = chats.update(asked.chat.id, { foto: path })
    if (asked.chat.foto) removePrivate(asked.chat.foto)
    return { foto_url: shownChat(changed, asked.me).foto_url! } satisfies TeamChatReplies['foto-grupo']
  }),
]
