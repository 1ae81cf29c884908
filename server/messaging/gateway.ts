/*
 * Runs the chat of the TextMeBot gateway: reading a conversation, marking it read, writing in it
 * and taking in what arrives by webhook. Messages of both directions end in store, which saves
 * them, refreshes the conversation's summary and broadcasts the result to the company's pages.
 * Incoming ones go through receiveGatewayMessage, which also pushes to the assigned agent. The
 * staff routes reach a conversation through asked, which turns away those it isn't open to.
 */
import type { GatewayConversation, GatewayMessage } from '@/messaging/model/gateway'
import { chatNumber, samePhone } from '../../src/lib/phones'
import { broadcast } from '../core/broadcast'
import { asTenant, currentTenant } from '../core/context'
import { collection } from '../core/records'
import { forbidden } from '../core/refusals'
import { get, post } from '../core/routes'
import type { StaffUser } from '../core/staff'
import { integer, max, optional, required, validate } from '../core/validation'
import { webhook } from '../core/webhooks'
import { pushTo } from '../shell/webPush'
import { gatewayIsDown } from './gatewayStatus'
import { audienceOf, isOwnOrFree } from './ownChats'

const PERMISSION = 'ver chat textmebot'

export const gatewayConversations = collection<GatewayConversation>('textmebot_conversaciones', {
  defaults: {
    estado: 'abierta',
    asignado_a: null,
    nombre_contacto: null,
    ultimo_mensaje: null,
    ultimo_mensaje_at: null,
    no_leidos: 0,
  },
})
export const gatewayMessages = collection<GatewayMessage>('textmebot_mensajes')

type Draft = Pick<GatewayMessage, 'mensaje' | 'direccion' | 'enviado_por'>

type Recipient = { telefono: string; nombre: string | null }

/** Keeps a message of either direction and tells the company's pages. */
function store(conversation: GatewayConversation, draft: Draft): GatewayMessage {
  // The message is created first, because the conversation takes its text and created_at for the
  // summary.
  const message = gatewayMessages.create({ conversacion_id: conversation.id, ...draft })
  // With 2 unread, an incoming message makes 3 and an outgoing one leaves 2. The count starts from
  // the conversation passed in, so callers must hand over a fresh record.
  const changed = gatewayConversations.update(conversation.id, {
    ultimo_mensaje: message.mensaje,
    ultimo_mensaje_at: message.created_at,
    no_leidos: conversation.no_leidos + (draft.direccion === 'entrante' ? 1 : 0),
  })
  const empresa_id = currentTenant()
  // The text travels under both mensaje and contenido. The conversation is the updated one, so
  // pages get the new summary and unread count.
  const event = {
    mensaje: { ...message, contenido: message.mensaje },
    conversacion: { ...changed, empresa_id },
  }
  // The official inbox's people see these messages among their notifications.
  const only = audienceOf(changed, [PERMISSION, 'ver chat whatsapp oficial'])
  // Goes to the channel of the current tenant, narrowed by only to the audience of this
  // conversation.
  broadcast(`empresa.${empresa_id}`, '.whatsapp.mensaje.recibido', event, { only })
  return message
}

export function receiveGatewayMessage(conversation: GatewayConversation, text: string): GatewayMessage {
  const message = store(conversation, { mensaje: text, direccion: 'entrante' })
  const { id, asignado_a, nombre_contacto, telefono } = conversation
  // An unassigned conversation pushes to nobody; its messages still reach open pages through the
  // broadcast in store.
  if (asignado_a) {
    const title = nombre_contacto || telefono
    pushTo([asignado_a], { title, body: text, url: '/textmebot/chat', tag: `textmebot-${id}` })
  }
  return message
}

/** A message that somebody of the company writes outside of the inbox, to a number perhaps never written to. */
export function writeThroughGateway(
  author: Pick<StaffUser, 'id'>,
  to: Recipient,
  text: string,
): GatewayMessage {
  // Brought to the chat form before searching, and also stored that way if the conversation is
  // new.
  const telefono = chatNumber(to.telefono)
  // samePhone does the comparing, so a number stored in another notation can still match and no
  // second conversation is opened for the same person. The name given is used only for a new
  // conversation; an existing one keeps its own.
  const conversation =
    gatewayConversations.first(known => samePhone(known.telefono, telefono)) ??
    gatewayConversations.create({ telefono, nombre_contacto: to.nombre } as GatewayConversation)
  return store(conversation, { mensaje: text, direccion: 'saliente', enviado_por: author.id })
}

function asked(user: StaffUser, id: string | undefined): GatewayConversation {
  const conversation = gatewayConversations.findOrFail(id)
  // Looked up first, so an unknown id fails as not found and another agent's conversation as
  // forbidden.
  if (!isOwnOrFree(user, conversation)) throw forbidden('Esta conversación está asignada a otro agente.')
  return conversation
}

const ONE = '/textmebot/conversaciones/{conversacion}'

export default [
  get('textmebot.mensajes', { path: `${ONE}/mensajes`, permission: PERMISSION }, ({ user, params }) => {
    const conversation = asked(user, params.conversacion)
    return {
      conversacion: conversation,
      mensajes: gatewayMessages.where({ conversacion_id: conversation.id }),
    }
  }),

  post('textmebot.marcar-leida', { path: `${ONE}/marcar-leida`, permission: PERMISSION }, visit => {
    // asked runs before the update, so only somebody who may open the conversation can reset its
    // count.
    gatewayConversations.update(asked(visit.user, visit.params.conversacion).id, { no_leidos: 0 })
    return { success: true }
  }),

  post('textmebot.enviar', { path: `${ONE}/enviar`, permission: PERMISSION }, ({ user, params, input }) => {
    const conversation = asked(user, params.conversacion)
    // The text may come as texto or as mensaje, and texto wins if both are there. A complaint
    // calls it 'mensaje' either way.
    const { texto } = validate(
      { texto: [required, max(4096)] },
      { input: { texto: input.texto ?? input.mensaje }, labels: { texto: 'mensaje' } },
    )
    // Tested before store, so that a message written while the gateway is down isn't kept or shown
    // as sent.
    if (gatewayIsDown()) return { success: false, error: 'TextMeBot está desconectado.' }
    const message = store(conversation, { mensaje: texto, direccion: 'saliente', enviado_por: user.id })
    return { success: true, mensaje: message, estado: 'enviado', delay_segundos: 0 }
  }),

  // The gateway's own door for what merchants write.
  webhook('textmebot.webhook.mensaje', () => {
    const { empresa_id, telefono, nombre, mensaje } = validate({
      empresa_id: [required, integer],
      telefono: [required, max(20)],
      nombre: [optional, max(255)],
      mensaje: [required, max(4096)],
    })
    // store names its channel after the current tenant, so finding the conversation and storing
    // the message both have to run as the company that was sent.
    return asTenant(empresa_id, () => {
      // A first message opens the conversation with the defaults, 'abierta', unassigned and 0
      // unread, and store then raises the count to 1. As nobody is assigned yet, no push goes out.
      const conversation =
        gatewayConversations.first({ telefono }) ??
        gatewayConversations.create({ telefono, nombre_contacto: nombre ?? null } as GatewayConversation)
      return receiveGatewayMessage(conversation, mensaje)
    })
  }),
]
