/*
 * Runs the ringing of chat calls for staff and support customers: starting, finding, answering and
 * cancelling. Each call is a record that holds the caller, those still called, a deadline and
 * whether it rings. Requests change that record and then tell the people concerned by events,
 * while a scheduled job ends what nobody answered. Nothing here carries sound or picture; it ends
 * once somebody accepts or the ringing stops.
 */
import {
  type CallAnswer,
  type CallEnding,
  type ChatCall,
  hasCalls,
  RINGS_FOR,
} from '@/messaging/model/chatCalls'
import { personOfKey, type ReceiptKey } from '@/messaging/model/chatPeople'
import type { CallReplies } from '@/messaging/model/chatRequests'
import { now } from '../../core/clock'
import { due } from '../../core/due'
import type { Saved } from '../../core/records'
import { notFound, refused } from '../../core/refusals'
import { urlOf } from '../../core/routes'
import { oneOf, required, validate } from '../../core/validation'
import { pushTo } from '../../shell/webPush'
import { tellPeople } from './news'
import { canChat, nameOf } from './people'
import { calls, type StoredCall } from './records'
import { type Asked, ask, askIn, type Side, SUPPORT, TEAM } from './sides'

/**
 * Those still called, that is: whoever declined has been taken out of `llamados` and isn't told
 * again.
 */
const everybodyIn = ({ llama, llamados }: StoredCall) => [llama, ...llamados]

const shownCall = ({ id, conversacion_id, tipo, llama, expira_at }: StoredCall): ChatCall => ({
  id,
  conversacion_id,
  tipo,
  caller: { ...personOfKey(llama), nombre: nameOf(llama) },
  expira_at,
})

/**
 * Both are needed: accepting or ending clears `suena` early, and the deadline can pass before the
 * scheduled job has cleared it.
 */
const isRinging = ({ suena, expira_at }: StoredCall) => suena && Date.parse(expira_at) > now()

/**
 * The record is changed before anybody is told, so a page that asks again on the event no longer
 * finds the call ringing.
 */
function end(call: Saved<StoredCall>, motivo: CallEnding) {
  calls.update(call.id, { suena: false })
  const { id: llamada_id, conversacion_id } = call
  tellPeople(everybodyIn(call), '.llamada.terminada', { llamada_id, conversacion_id, motivo })
}

const unanswered = due('chat.llamada', ({ llamada_id }: { llamada_id: number }) => {
  const call = calls.find(llamada_id)
  // Asks `suena` alone, because the deadline has passed by now and `isRinging` would be false. A
  // call accepted or cancelled earlier is left alone.
  if (call?.suena) end(call, 'sin_respuesta')
})

/** Reaches those who have no page open. Portals have no notices of their own. */
function push(call: StoredCall) {
  const staff = call.llamados.map(personOfKey).filter(({ tipo }) => tipo === 'interno')
  const { nombre } = shownCall(call).caller
  pushTo(
    staff.map(({ id }) => id),
    {
      title: call.tipo === 'video' ? 'Videollamada entrante' : 'Llamada entrante',
      body: `${nombre} te está llamando`,
      url: urlOf('chat.index', { conversacion: call.conversacion_id }),
      tipo: 'chat_llamada',
      datos: { tipo_llamada: call.tipo, llamada_id: call.id },
    },
  )
}

/** A call that still rings, for one of those whom it concerns. */
function askedCall({ me, params }: Asked, whom: (call: StoredCall) => readonly ReceiptKey[]) {
  // Somebody whom the call doesn't concern gets the same answer as for a call that doesn't exist.
  // Whether it still rings is left to the requests: answering refuses a finished call, cancelling
  // lets it pass.
  const call = calls.find(params.llamada)
  if (!call || !whom(call).includes(me)) throw notFound('La llamada ya terminó.')
  return call
}

const calling = (side: Side) => [
  askIn(side, 'POST', 'llamar', ({ me, chat }): CallReplies['llamar'] => {
    const { tipo } = validate({ tipo: [required, oneOf('audio', 'video')] })
    if (chat.estado === 'cerrada') throw refused('Esta conversación está cerrada.')
    if (chat.es_canal_anuncios) throw refused('En un canal de anuncios no hay llamadas.')
    const ringing = calls.where(call => call.conversacion_id === chat.id && isRinging(call))
    // Two who call each other at once get the same call: the second has only to accept it, also after declining it.
    const other = ringing.find(({ llama }) => llama !== me)
    if (other) {
      // The set keeps a person who is still called from appearing twice and brings back one who
      // had declined.
      const llamados = [...new Set([...other.llamados, me])]
      return { llamada: shownCall(calls.update(other.id, { llamados })) }
    }
    // What still rings here was started by the same person, so a new call replaces it instead of
    // ringing beside it.
    for (const own of ringing) end(own, 'cancelada')

    const llamados = chat.participantes
      .map(({ persona }) => persona)
      .filter(person => person !== me && hasCalls(personOfKey(person).tipo) && canChat(person))
    // Checked before anything is stored, so no call is left ringing for nobody.
    if (!llamados.length) throw refused('No hay a quién llamar en esta conversación.')
    const expira_at = new Date(now() + RINGS_FOR).toISOString()
    const call = calls.create({
      conversacion_id: chat.id,
      tipo,
      llama: me,
      llamados,
      expira_at,
      suena: true,
    })
    // The job carries only the id and reads the call afresh, since it may have been answered by
    // then.
    unanswered.at(expira_at, { llamada_id: call.id })
    tellPeople(llamados, '.llamada.entrante', shownCall(call))
    push(call)
    return { llamada: shownCall(call) }
  }),

  ask(side, 'GET', 'llamada-entrante', ({ me }): CallReplies['llamada-entrante'] => {
    // If several ring for this person, the last one counts.
    const call = calls.where(one => isRinging(one) && one.llamados.includes(me)).at(-1)
    return { llamada: call ? shownCall(call) : null }
  }),

  // Whoever accepts first has the call. It ends once everybody has declined.
  ask(
    side,
    'POST',
    'responder-llamada',
    asked => {
      const call = askedCall(asked, ({ llamados }) => llamados)
      const { respuesta } = validate({ respuesta: [required, answers] })
      // Accepting clears `suena`, so a second person who accepts a moment later is refused here.
      if (!isRinging(call)) throw refused('La llamada ya terminó.')
      answer(call, asked.me, respuesta)
      return { success: true } satisfies CallReplies['responder-llamada']
    },
    'llamadas/{llamada}/responder',
  ),

  ask(
    side,
    'POST',
    'cancelar-llamada',
    asked => {
      const call = askedCall(asked, ({ llama }) => [llama])
      // Cancelling a call that is already over changes nothing and still succeeds, so the caller
      // can repeat it.
      if (isRinging(call)) end(call, 'cancelada')
      return { success: true } satisfies CallReplies['cancelar-llamada']
    },
    'llamadas/{llamada}/cancelar',
  ),
]

const answers = oneOf('aceptada', 'rechazada', 'sin_microfono')

/**
 * With A calling B and C, B's refusal leaves C and tells only B. When C declines too, nobody is
 * left, so the call ends for A and C with C's answer as the reason.
 */
function answer(call: Saved<StoredCall>, me: ReceiptKey, respuesta: CallAnswer) {
  const { id: llamada_id, conversacion_id } = call
  if (respuesta === 'aceptada') {
    calls.update(call.id, { suena: false })
    const por = personOfKey(me)
    // The others who were called hear of it as well, so their pages can stop ringing.
    return tellPeople(everybodyIn(call), '.llamada.aceptada', { llamada_id, conversacion_id, por })
  }
  const llamados = call.llamados.filter(person => person !== me)
  if (!llamados.length) return end(call, respuesta)
  calls.update(call.id, { llamados })
  // The person's other pages stop ringing; the others go on.
  tellPeople([me], '.llamada.terminada', { llamada_id, conversacion_id, motivo: respuesta })
}

export default [TEAM, SUPPORT].map(calling)
