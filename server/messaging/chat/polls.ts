/*
 * Lets staff put a poll into a conversation, vote in it and close it. A poll has no record of its
 * own: it lives inside its message, so a vote or a closing builds a new `StoredPoll` and hands it
 * to `changePoll`, which stores it and tells those who have the conversation open. `openPoll`
 * comes before both changes, so a closed poll takes no more votes and can't be closed again.
 */
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { nowIso } from '../../core/clock'
import type { Saved } from '../../core/records'
import { forbidden, refused } from '../../core/refusals'
import { flag, integer, list, max, min, required, validate, wantedState } from '../../core/validation'
import { onMessage } from './messageActions'
import { tellOpen } from './news'
import { messages, type StoredChat, type StoredMessage, type StoredPoll } from './records'
import { shownMessage, shownPoll } from './shown'
import { askIn, TEAM } from './sides'
import { mustBeWritable, say } from './writing'

function openPoll({ encuesta }: StoredMessage): StoredPoll {
  if (!encuesta) throw refused('Este mensaje no es una encuesta.')
  if (encuesta.cerrada_at) throw refused('La encuesta está cerrada.')
  return encuesta
}

/** Everybody sees the counts; who voted for what stays here. */
function changePoll(
  chat: StoredChat,
  { id }: Saved<StoredMessage>,
  encuesta: StoredPoll,
  me: StoredMessage['autor'],
) {
  // Stored first, then shown as `me` sees it. `mi_voto_opcion_ids` is therefore the voter's own,
  // and the news for the others must go out without it.
  const poll = shownPoll(messages.update(id, { encuesta }), me)!
  const { resultados, activa, cerrada_at, mi_voto_opcion_ids } = poll
  const news = { mensaje_id: id, resultados, activa, cerrada_at }
  const others = chat.participantes.map(({ persona }) => persona).filter(persona => persona !== me)
  tellOpen(chat, '.encuesta.actualizada', news, others)
  // At the other window a press would take back a vote that doesn't show there.
  tellOpen(chat, '.encuesta.actualizada', { ...news, mi_voto_opcion_ids }, [me])
  return { encuesta: poll }
}

export default [
  askIn(TEAM, 'POST', 'crear-encuesta', ({ me, chat }): TeamChatReplies['crear-encuesta'] => {
    mustBeWritable(chat, me)
    const { pregunta, opciones, opcion_multiple, anonima } = validate(
      {
        pregunta: [required, max(500)],
        opciones: [required, list, min(2), max(10)],
        'opciones.*': [required, max(200)],
        opcion_multiple: [flag],
        anonima: [flag],
      },
      { labels: { 'opciones.*': 'opción' } },
    )
    // Options are numbered by their place, counted from 1: three texts get the ids 1, 2 and 3, and
    // votes refer to these.
    const encuesta: StoredPoll = {
      pregunta,
      opciones: opciones.map((texto, index) => ({ id: index + 1, texto })),
      opcion_multiple: opcion_multiple ?? false,
      anonima: anonima ?? false,
      cerrada_at: null,
      votos: [],
    }
    // The question is also the text of the message, which is where the search of messages looks.
    return { mensaje: shownMessage(chat, say(chat, me, { contenido: pregunta, encuesta }), me) }
  }),

  // A second press takes the vote back. With one choice, another answer takes the place of the first.
  onMessage(TEAM, 'POST', 'votar-encuesta', ({ me, chat, message }): TeamChatReplies['votar-encuesta'] => {
    const poll = openPoll(message)
    const { opcion_id } = validate({ opcion_id: [required, integer] })
    if (!poll.opciones.some(({ id }) => id === opcion_id)) throw refused('Esta opción no existe.')
    const isOwn = (vote: (typeof poll.votos)[number]) => vote.persona === me && vote.opcion_id === opcion_id
    const isWanted = wantedState('votada', poll.votos.some(isOwn))
    const isKept = (vote: (typeof poll.votos)[number]) =>
      isWanted && !poll.opcion_multiple ? vote.persona !== me : !isOwn(vote)
    const others = poll.votos.filter(isKept)
    const votos = isWanted ? [...others, { opcion_id, persona: me }] : others
    return changePoll(chat, message, { ...poll, votos }, me)
  }),

  onMessage(TEAM, 'POST', 'cerrar-encuesta', ({ me, chat, message }): TeamChatReplies['cerrar-encuesta'] => {
    const poll = openPoll(message)
    if (message.autor !== me) throw forbidden('Solo quien creó la encuesta puede cerrarla.')
    return changePoll(chat, message, { ...poll, cerrada_at: nowIso() }, me)
  }),
]
