/*
 * Keeps the WhatsApp conversations of a company and serves them to its agents. What a contact
 * writes comes in by the webhook, is stored, updates the summary on its conversation and goes out
 * live and as a notice. Agents read, mark and answer over the routes, which all fetch the
 * conversation through `asked`. `isOpenTo` decides both what an agent may open there and who
 * receives a message live. The name of the live channel depends on the current tenant, so the
 * webhook has to enter one before it does anything else.
 */
import type { InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import { broadcast } from '../core/broadcast'
import { channel } from '../core/channels'
import { inDays, now, nowIso } from '../core/clock'
import { asTenant, currentTenant } from '../core/context'
import { collection } from '../core/records'
import { forbidden } from '../core/refusals'
import { get, post } from '../core/routes'
import { permissionsOf, type StaffUser, users } from '../core/staff'
import { integer, max, optional, required, validate } from '../core/validation'
import { webhook } from '../core/webhooks'
import { pushTo } from '../shell/webPush'

const PERMISSION = 'ver chat whatsapp oficial'

/**
 * The webhook creates a conversation with little more than a phone number and relies on these
 * defaults: it is open, belongs to nobody and has no window for free text until a message sets
 * one.
 */
export const inboxConversations = collection<InboxConversation>('inbox_conversaciones', {
  defaults: {
    canal: 'whatsapp',
    estado: 'abierta',
    asignado_a: null,
    ultimo_mensaje: null,
    ultimo_mensaje_at: null,
    ultimo_mensaje_entrante: false,
    no_leidos: 0,
    ventana_expira: null,
  },
})
export const inboxMessages = collection<InboxMessage>('inbox_mensajes')

/** Agents see their own conversations and those that wait for somebody. */
export const isOpenTo = ({ id }: StaffUser, { asignado_a }: { asignado_a: number | null }) =>
  asignado_a === null || asignado_a === id

/** Whom a conversation's messages are for, among the company's people. */
export const audienceOf = (conversation: { asignado_a: number | null }, permissions = [PERMISSION]) =>
  users
    .where(user => isOpenTo(user, conversation))
    .filter(user => permissionsOf(user).some(held => permissions.includes(held)))
    .map(({ id }) => id)

/** A message from a contact, as the channel delivers it. */
export function receiveInboxMessage(conversation: InboxConversation, text: string): InboxMessage {
  // Stored first, because the conversation takes over the message's own time as that of its last
  // message.
  const message = inboxMessages.create({
    conversacion_id: conversation.id,
    tipo: 'text',
    contenido: text,
    direccion: 'entrante',
  })
  // Every incoming message starts the 24 hours anew, and the sending route checks them. The unread
  // count builds on the conversation passed in, so callers must hand over a current one.
  const changed = inboxConversations.update(conversation.id, {
    ultimo_mensaje: text,
    ultimo_mensaje_at: message.created_at,
    ultimo_mensaje_entrante: true,
    no_leidos: conversation.no_leidos + 1,
    ventana_expira: inDays(1),
  })
  const only = audienceOf(changed)
  // Anyone in the company with the permission can listen on this channel, so `only` is what keeps
  // an assigned conversation from the other agents.
  broadcast(inboxChannel(), '.mensaje.recibido', { mensaje: message, conversacion: changed }, { only })
  announce(changed, text)
  return message
}

function announce({ id, telefono, nombre_contacto, asignado_a }: InboxConversation, text: string) {
  const name = nombre_contacto || telefono
  const notice = {
    tipo: 'nuevo_mensaje',
    titulo: 'Nuevo mensaje de WhatsApp',
    mensaje: `${name}: ${text.slice(0, 50)}`,
    data: { conversacion_id: id, telefono },
  }
  // An assigned conversation is announced on its agent's own channel, one of nobody on the channel
  // of the whole inbox.
  broadcast(asignado_a ? `whatsapp-oficial.user.${asignado_a}` : inboxChannel(), '.notificacion', notice)
  // Without an agent there is no particular person to push to, so the live notice is all.
  if (!asignado_a) return
  const url = `/whatsapp/chat-oficial?chat=${id}`
  pushTo([asignado_a], { title: name, body: text, url, tag: `whatsapp-${id}`, tipo: 'nuevo_mensaje' })
}

/**
 * A function and not a constant, since the tenant is known only while a request or `asTenant`
 * runs, not when the module loads.
 */
const inboxChannel = () => `whatsapp-oficial.${currentTenant()}`

/** The asked conversation, if this agent may see it. */
function asked(user: StaffUser, id: unknown): InboxConversation {
  const conversation = inboxConversations.findOrFail(String(id))
  // A conversation of nobody passes, so any agent with the permission can read and answer it
  // before it is assigned.
  if (!isOpenTo(user, conversation)) throw forbidden('Esta conversación está asignada a otro agente.')
  return conversation
}

export default [
  channel(
    'whatsapp-oficial.{empresa}',
    ({ user, params }) =>
      user.id_empresa_pertenece === Number(params.empresa) && permissionsOf(user).includes(PERMISSION),
  ),
  channel('whatsapp-oficial.user.{user}', ({ user, params }) => user.id === Number(params.user)),

  get('whatsapp.chat-oficial.mensajes', { permission: PERMISSION }, ({ user, query }) => {
    const conversation = asked(user, query.conversacion_id)
    return { conversacion: conversation, mensajes: inboxMessages.where({ conversacion_id: conversation.id }) }
  }),

  post('whatsapp.chat-oficial.marcar-leido', { permission: PERMISSION }, ({ user, input }) => {
    const { id } = asked(user, input.conversacion_id)
    // The count belongs to the conversation and not to each agent: once one of them has read it,
    // it is read for all who see it.
    inboxConversations.update(id, { no_leidos: 0 })
    broadcast(inboxChannel(), '.mensajes.leidos', { conversacion_id: id })
    return { success: true }
  }),

  post('whatsapp.chat-oficial.enviar-mensaje', { permission: PERMISSION }, ({ user, input }) => {
    const { id, ventana_expira } = asked(user, input.conversacion_id)
    const { mensaje: text } = validate({ mensaje: [required, max(4096)] })
    // No window at all counts the same as one that is over. The refusal is an ordinary reply with
    // `success: false`, and nothing has been stored by then.
    if (!ventana_expira || Date.parse(ventana_expira) < now()) {
      return { success: false, error: 'La ventana de 24 horas terminó: envía una plantilla.' }
    }
    const message = inboxMessages.create({
      conversacion_id: id,
      tipo: 'text',
      contenido: text,
      direccion: 'saliente',
      enviado_por: user.id,
    })
    // Leaves the window and the unread count as they are: an answer doesn't extend the 24 hours,
    // and only the other route marks messages as read.
    const changed = inboxConversations.update(id, {
      ultimo_mensaje: text,
      ultimo_mensaje_at: message.created_at,
      ultimo_mensaje_entrante: false,
    })
    const only = audienceOf(changed)
    broadcast(inboxChannel(), '.mensaje.enviado', { mensaje: message, conversacion: changed }, { only })
    return { success: true, mensaje: message }
  }),

  // The channel's own door for what contacts write.
  webhook('whatsapp.webhook', () => {
    const { empresa_id, telefono, nombre, mensaje } = validate({
      empresa_id: [required, integer],
      telefono: [required, max(20)],
      nombre: [optional, max(255)],
      mensaje: [required, max(4096)],
    })
    // The company comes from the input, as no user is signed in here. The lookup, the new
    // conversation and the broadcasts must all happen inside this call to concern that company. A
    // known phone number continues its conversation, and `nombre` is used only when one is
    // created.
    return asTenant(empresa_id, () => {
      const conversation =
        inboxConversations.first({ telefono }) ??
        inboxConversations.create({
          telefono,
          nombre_contacto: nombre ?? null,
          created_at: nowIso(),
        } as InboxConversation)
      return receiveInboxMessage(conversation, mensaje)
    })
  }),
]
