/*
 * Plays the part of the telephone channel for the inbox: an agent places a call or a webhook
 * reports one from a contact, and timers carry it on from there. Each call is stored as "calling",
 * and every later status goes through reach, which stores it, completes the log at the end and
 * broadcasts it. Since reach ignores calls that are over, timers need no cancelling when somebody
 * hangs up early.
 */
import { randomUUID } from 'node:crypto'
import type { CallStatus, InboxCall } from '@/messaging/model/inboxCall'
import { broadcast } from '../../core/broadcast'
import { now, nowIso } from '../../core/clock'
import { asTenant } from '../../core/context'
import { later } from '../../core/later'
import { collection } from '../../core/records'
import { notFound, refused } from '../../core/refusals'
import { post } from '../../core/routes'
import { idOf, integer, matches, optional, required, validate } from '../../core/validation'
import { webhook } from '../../core/webhooks'
import { costOf, countryOf } from '../callLog/prices'
import { MAY } from '../permissions'
import { isBlocked } from '../profile/records'
import { defaultNumber } from '../templates'
import { UNREACHABLE } from './messages'
import { askedConversation, audience, inboxChannel, inboxConversations } from './records'

/**
 * A call without a conversation has a null conversacion_id, and one from a contact has a null
 * usuario_id; reach decides by the latter who hears of it.
 */
export type StoredCall = Required<Pick<InboxCall, 'call_id' | 'direction' | 'status'>> & {
  id: number
  from: string
  to: string
  conversacion_id: number | null
  /** Who placed it. */
  usuario_id: number | null
  conectada_at?: string
  duration_seconds: number
  /** For the log, once it has ended: which of the company's numbers it was, and what it cost in dollars. */
  phone_number_id?: string | null
  pais_codigo?: string | null
  costo?: number | null
}
export const calls = collection<StoredCall>('inbox_llamadas')

const RINGS_FOR = 45_000
const TALKS_FOR = 5 * 60_000
/**
 * Keeps the digits alone, so "+1 23-45" and "12345" compare as equal.
 */
const digits = (phone: string) => phone.replace(/\D/g, '')
const ownNumber = () => digits(defaultNumber()?.numero_telefono ?? '')

/**
 * Names the live states, so any other status, such as "busy" or "missed", counts as an end.
 */
const isOver = ({ status }: StoredCall) => !['calling', 'ringing', 'connected'].includes(status)

function forTheLog(call: StoredCall, duration_seconds: number): Partial<StoredCall> {
  const pais_codigo = countryOf(call)
  // A call that never connected lasted 0 seconds and gets null for its cost.
  const costo = duration_seconds ? costOf(pais_codigo, duration_seconds) : null
  return { duration_seconds, pais_codigo, costo, phone_number_id: defaultNumber()?.phone_number_id ?? null }
}

/** What the channel reports of a call. Its end is final. */
function reach(id: number, status: CallStatus) {
  // A timer that fires after the end stops here, so "connected" cannot revive a call that was hung
  // up.
  const before = calls.find(id)
  if (!before || isOver(before)) return
  const { conectada_at, conversacion_id, usuario_id } = before
  // Only a call that was connected has a duration: connected at 10:00:00 and ended at 10:01:30
  // gives 90. One that is hung up while it rings gets 0.
  const seconds =
    status === 'ended' && conectada_at ? Math.round((now() - Date.parse(conectada_at)) / 1000) : 0
  // The log's fields are added only when the new status is an end, which is why isOver looks at
  // the old call with the new status put in.
  const call = calls.update(id, {
    status,
    ...(status === 'connected' && { conectada_at: nowIso() }),
    ...(isOver({ ...before, status }) && forTheLog(before, seconds)),
  })
  const { call_id, direction, from, to, duration_seconds } = call
  const llamada: InboxCall = { call_id, llamada_id: id, direction, status, from, to, duration_seconds }
  const conversation = inboxConversations.find(conversacion_id) ?? { asignado_a: null }
  // A call placed by an agent is reported to that agent alone, and one from a contact to the
  // audience of its conversation. An unknown caller is treated like a conversation that nobody
  // holds.
  const only = usuario_id === null ? audience(conversation) : [usuario_id]
  broadcast(inboxChannel(), '.llamada.status.changed', { llamada }, { only })
}

export default [
  post('whatsapp.llamadas.iniciar', { permission: MAY.readInbox }, ({ user }) => {
    const { to, conversacion_id = null } = validate({
      to: [required, matches(/^\+?[\d\s-]{6,20}$/)],
      conversacion_id: [optional, idOf(inboxConversations)],
    })
    if (conversacion_id !== null) askedConversation(user, conversacion_id)
    if (isBlocked(to)) throw refused('El número está bloqueado.')
    const { id, call_id } = calls.create({
      call_id: `wacid.${randomUUID()}`,
      direction: 'outbound',
      status: 'calling',
      from: ownNumber(),
      to: digits(to),
      conversacion_id,
      usuario_id: user.id,
      duration_seconds: 0,
    })
    // "busy" is an end, so the three timers below find this call over and change nothing.
    if (digits(to) === UNREACHABLE) reach(id, 'busy')
    later(800, () => reach(id, 'ringing'))
    later(4000, () => reach(id, 'connected'))
    // All three delays count from the placing of the call, so one that nobody hangs up is
    // connected for about 300 - 4 = 296 seconds.
    later(TALKS_FOR, () => reach(id, 'ended'))
    return { success: true, call_id, llamada_id: id }
  }),

  post(
    'whatsapp.llamadas.finalizar',
    { permission: MAY.readInbox, path: '/whatsapp/llamadas/{callId}/finalizar' },
    ({ user, params }) => {
      const call = calls.first({ call_id: params.callId })
      if (!call) throw notFound()
      // Whoever placed the call may end it even if the conversation has passed to somebody else;
      // others need access to the conversation.
      if (call.conversacion_id !== null && call.usuario_id !== user.id)
        askedConversation(user, call.conversacion_id)
      reach(call.id, 'ended')
      return { success: true }
    },
  ),

  // A contact calls the company.
  webhook('whatsapp.llamadas.webhook', () => {
    const { empresa_id, telefono } = validate({
      empresa_id: [required, integer],
      telefono: [required, matches(/^\+?\d{6,20}$/)],
    })
    return asTenant(empresa_id, () => {
      // The channel gets its success, but no call is stored and nobody hears it ring.
      if (isBlocked(telefono)) return { success: true }
      const from = digits(telefono)
      // Both sides are reduced to digits, so a stored number with spaces or a plus still matches.
      const conversation = inboxConversations.first(one => digits(one.telefono ?? '') === from)
      const { id, call_id } = calls.create({
        call_id: `wacid.${randomUUID()}`,
        direction: 'inbound',
        status: 'calling',
        from,
        to: ownNumber(),
        conversacion_id: conversation?.id ?? null,
        usuario_id: null,
        duration_seconds: 0,
      })
      reach(id, 'ringing')
      later(RINGS_FOR, () => reach(id, 'missed'))
      return { success: true, call_id }
    })
  }),
]
