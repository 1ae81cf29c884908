import { chatNumber, samePhone } from '@/lib/phones'
import type { GatewayMessage } from '@/messaging/model/gateway'
import { kindOf } from '@/messaging/model/messageKinds'
import { broadcast } from '../../core/broadcast'
import { now } from '../../core/clock'
import { currentTenant } from '../../core/context'
import { later } from '../../core/later'
import type { StaffUser } from '../../core/staff'
import { pushTo } from '../../shell/webPush'
import { incidentBehind } from '../knownByNumber'
import { audienceOf, isDeserted } from '../ownChats'
import { MAY } from '../permissions'
import { gatewayConversations, gatewayMessages, type StoredConversation, shownConversation } from './records'
import { changeConversation } from './workflow'

type Draft = Pick<GatewayMessage, 'mensaje' | 'direccion' | 'enviado_por' | 'tipo' | 'metadata' | 'estado'>
type StoredMessage = GatewayMessage & { conversacion_id: number }

const previewOf = ({ mensaje, tipo }: Pick<GatewayMessage, 'mensaje' | 'tipo'>) =>
  mensaje || kindOf(tipo).words || ''

/** Tells the pages of those whom the conversation concerns. */
function tell(conversation: StoredConversation, message: StoredMessage) {
  const empresa_id = currentTenant()
  const { id, telefono, nombre_contacto, ultimo_mensaje, asignado_a, tags } = shownConversation(conversation)
  const event = {
    mensaje: { ...message, contenido: message.mensaje },
    conversacion: { id, telefono, nombre_contacto, ultimo_mensaje, asignado_a, tags, empresa_id },
  }
  // The official inbox's people see these messages among their notifications.
  const only = new Set([
    ...audienceOf(conversation, [MAY.readGateway, MAY.readInbox]),
    ...audienceOf(conversation, [MAY.readGateway], MAY.readWholeGateway),
  ])
  broadcast(`empresa.${empresa_id}`, '.whatsapp.mensaje.recibido', event, { only: [...only], on: 'both' })
}

/** Keeps a message of either direction and tells the company's pages. */
function store(conversation: StoredConversation, draft: Draft): StoredMessage {
  const isIncoming = draft.direccion === 'entrante'
  const message = gatewayMessages.create({ tipo: 'text', conversacion_id: conversation.id, ...draft })
  const present = gatewayConversations.findOrFail(conversation.id)
  const { no_leidos } = present
  const changed = gatewayConversations.update(conversation.id, {
    qpl_incidente_id: incidentBehind(present)?.id ?? null,
    ultimo_mensaje: previewOf(message),
    ultimo_mensaje_at: message.created_at,
    no_leidos: no_leidos + (isIncoming ? 1 : 0),
  })
  tell(changed, message)
  return message
}

export function receiveGatewayMessage(
  conversation: StoredConversation,
  content: Pick<Draft, 'mensaje' | 'tipo' | 'metadata'>,
): StoredMessage {
  const { id, nombre_contacto, telefono } = conversation
  const changes: Partial<StoredConversation> = {
    // With its agent gone, it waits for everybody.
    ...(isDeserted(conversation, MAY.readGateway) && { asignado_a: null }),
    // Whoever writes again has a question again.
    ...(conversation.estado === 'cerrada' && { estado: 'abierta' }),
  }
  const { asignado_a } = Object.keys(changes).length ? changeConversation(id, changes) : conversation
  const message = store(conversation, { ...content, direccion: 'entrante' })
  if (asignado_a) {
    const title = nombre_contacto || telefono
    pushTo([asignado_a], { title, body: previewOf(message), url: '/textmebot/chat', tag: `textmebot-${id}` })
  }
  return message
}

/** So many ms the gateway leaves between two messages, or the number is taken for a machine's. */
const GAP = 1500
const lastOut = new Map<number | null, number>()

type Sent = { mensaje: StoredMessage; estado: 'enviado' | 'en_cola'; delay_segundos: number }

/** Hands a message to the gateway, which sends it now or after the one before it. */
export function sendThroughGateway(
  author: Pick<StaffUser, 'id'>,
  conversation: StoredConversation,
  content: Pick<Draft, 'mensaje' | 'tipo' | 'metadata'>,
): Sent {
  const tenant = currentTenant()
  const wait = Math.min(30_000, Math.max(0, (lastOut.get(tenant) ?? 0) + GAP - now()))
  lastOut.set(tenant, now() + wait)
  const estado = wait > 0 ? 'en_cola' : 'enviado'
  const mensaje = store(conversation, { ...content, direccion: 'saliente', enviado_por: author.id, estado })
  const reach = (estado: string) => {
    const present = gatewayConversations.find(conversation.id)
    if (present && gatewayMessages.find(mensaje.id))
      tell(present, gatewayMessages.update(mensaje.id, { estado }))
  }
  if (wait > 0) later(wait, () => reach('enviado'))
  later(wait + 900, () => reach('entregado'))
  later(wait + 3000, () => reach('leido'))
  return { mensaje, estado, delay_segundos: Math.ceil(wait / 1000) }
}

/** The conversation with a number, new if there is none. A name is kept where none was known. */
export function conversationWith(telefono: string, nombre?: string | null): StoredConversation {
  const known = gatewayConversations.first(one => samePhone(one.telefono, telefono))
  if (known) {
    const isNews = nombre && !known.nombre_contacto
    return isNews ? gatewayConversations.update(known.id, { nombre_contacto: nombre }) : known
  }
  return gatewayConversations.create({
    telefono: chatNumber(telefono),
    nombre_contacto: nombre ?? null,
  } as StoredConversation)
}

/** A message that somebody of the company writes outside of the inbox, to a number perhaps never written to. */
export const writeThroughGateway = (
  author: Pick<StaffUser, 'id'>,
  to: { telefono: string; nombre: string | null },
  text: string,
): GatewayMessage =>
  sendThroughGateway(author, conversationWith(to.telefono, to.nombre), { mensaje: text }).mensaje
