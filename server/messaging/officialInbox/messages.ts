import { randomUUID } from 'node:crypto'
import { samePhone } from '@/lib/phones'
import { kindOf } from '@/messaging/model/messageKinds'
import type { Channel, InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import { broadcast } from '../../core/broadcast'
import { inDays, nowIso } from '../../core/clock'
import { signedAddress } from '../../core/guardedFiles'
import { later } from '../../core/later'
import { sendWhatsApp } from '../../core/outbox'
import type { New } from '../../core/records'
import type { StaffUser } from '../../core/staff'
import { pushTo } from '../../shell/webPush'
import { tellHistory } from '../client/history'
import { fileOfMessage } from '../files'
import { isBlocked } from '../profile/records'
import {
  audience,
  changeConversation,
  inboxChannel,
  inboxConversations,
  inboxMessages,
  type StoredConversation,
} from './records'

const channelId = (kind: string) => `${kind}.${randomUUID()}`

type Content = Partial<New<InboxMessage>> & { tipo: string }

const previewOf = ({ contenido, tipo }: Content) => contenido || kindOf(tipo).words || ''

/** The state of a conversation that goes on, which its history tells if it was closed. `by` nobody: its contact wrote. */
export function openedAgain(
  conversation: StoredConversation,
  by: Pick<StaffUser, 'id'> | null,
): StoredConversation['estado'] {
  const { estado: estado_anterior } = conversation
  if (estado_anterior !== 'cerrada') return estado_anterior
  const estado_nuevo = 'abierta'
  tellHistory(conversation, by, 'estado', { metadata: { estado_anterior, estado_nuevo } })
  return estado_nuevo
}

/** A message from a contact, as the channel delivers it. It opens the window for a day, and a closed conversation. */
export function receiveMessage(conversation: StoredConversation, content: Content): InboxMessage {
  const isSocial = conversation.canal === 'messenger' || conversation.canal === 'instagram'
  const message = inboxMessages.create({
    // The channel's own id: reactions name the message by it.
    ...(isSocial ? { message_id: channelId('m') } : { wamid: channelId('wamid') }),
    ...content,
    conversacion_id: conversation.id,
    direccion: 'entrante',
  } as New<InboxMessage>)
  const changed = changeConversation(
    conversation.id,
    {
      estado: openedAgain(conversation, null),
      ultimo_mensaje: previewOf(content),
      ultimo_mensaje_at: message.created_at,
      ultimo_mensaje_entrante: true,
      no_leidos: conversation.no_leidos + 1,
      ...(!isSocial && { ventana_inicio: nowIso(), ventana_expira: inDays(1) }),
    },
    isSocial ? '.SocialInboxMensajeRecibido' : '.mensaje.recibido',
    { mensaje: message },
  )
  announce(changed, content.contenido ?? '')
  return message
}

const SOCIAL: Partial<Record<Channel, string>> = { messenger: 'Messenger', instagram: 'Instagram' }

/** The bells of those whom it concerns, in the words that the inbox page uses too. */
function announce(
  { id, canal, telefono, username, nombre_contacto, asignado_a }: InboxConversation,
  text: string,
) {
  const name = nombre_contacto || username || telefono || 'Usuario'
  const social = canal && SOCIAL[canal]
  const notice = {
    tipo: social ? 'nuevo_mensaje_social' : 'nuevo_mensaje',
    titulo: `Nuevo mensaje de ${social ?? 'WhatsApp'}`,
    mensaje: `${name}: ${text.slice(0, 50) || 'Archivo adjunto'}`,
    data: social ? { conversacion_id: id, canal } : { conversacion_id: id, telefono },
  }
  broadcast(asignado_a ? `whatsapp-oficial.user.${asignado_a}` : inboxChannel(), '.notificacion', notice)
  if (!asignado_a) return
  const url = `/whatsapp/chat-oficial?chat=${id}`
  pushTo([asignado_a], { title: name, body: text, url, tag: `whatsapp-${id}`, tipo: 'nuevo_mensaje' })
}

/** A message that somebody of the company sends. The channel delivers it, or says why not. */
export function sendMessage(
  user: Pick<StaffUser, 'id' | 'nombre' | 'apellido'>,
  conversation: StoredConversation,
  content: Content,
  changes: Partial<StoredConversation> = {},
): InboxMessage {
  const message = inboxMessages.create({
    estado: 'pending',
    ...content,
    conversacion_id: conversation.id,
    direccion: 'saliente',
    enviado_por: user.id,
    enviador: { nombre: user.nombre, apellido: user.apellido },
  } as New<InboxMessage>)
  changeConversation(
    conversation.id,
    {
      ultimo_mensaje: previewOf(content),
      ultimo_mensaje_at: message.created_at,
      ultimo_mensaje_entrante: false,
      ...changes,
    },
    '.mensaje.enviado',
    { mensaje: message },
  )
  handOver(message, conversation)
  deliver(message.id, conversation)
  return message
}

/** He answers by himself, so that a conversation can be tried alone. */
export const ANSWERS = '56961558231'

/** This number takes no messages, so that a failure can be seen. */
export const UNREACHABLE = '56900000404'

/** Why no message reaches a number. */
export function hindranceAt(telefono: string | null | undefined): string | undefined {
  if (telefono?.replace(/\D/g, '') === UNREACHABLE) return 'El número no puede recibir mensajes de WhatsApp.'
  return isBlocked(telefono) ? 'El número está bloqueado.' : undefined
}

const HOURS_TO_FETCH = 24

/** The channel has no session here: it fetches a message's file by an address that ends. */
function handOver(message: InboxMessage, { telefono }: StoredConversation) {
  const address = fileOfMessage(message)
  if (telefono && address.startsWith('/storage/'))
    sendWhatsApp(telefono, signedAddress(address, HOURS_TO_FETCH))
}

function deliver(id: number, conversation: StoredConversation) {
  const { telefono, canal } = conversation
  const reach = (estado: string, fields: Partial<InboxMessage>) => {
    if (!inboxMessages.find(id)) return
    const mensaje = inboxMessages.update(id, { estado, ...fields })
    // It may have been handed on since.
    const present = inboxConversations.find(conversation.id) ?? conversation
    broadcast(inboxChannel(), '.mensaje.estado.actualizado', { mensaje, canal }, { only: audience(present) })
  }
  later(400, () => reach('sent', { enviado_at: nowIso() }))
  const hindrance = hindranceAt(telefono)
  if (hindrance) {
    later(900, () =>
      reach('failed', { fallido_at: nowIso(), error_code: '131026', error_mensaje: hindrance }),
    )
    return
  }
  later(900, () => reach('delivered', { entregado_at: nowIso() }))
  later(3000, () => reach('read', { leido_at: nowIso() }))
  if (telefono !== ANSWERS) return
  later(4500, () => {
    const present = inboxConversations.find(conversation.id)
    if (present) receiveMessage(present, { tipo: 'text', contenido: 'Recibido, muchas gracias. 🙌' })
  })
}

type Contact = { canal?: Channel; telefono?: string; platform_user_id?: string; nombre?: string | null }

/** The conversation with this contact on this channel, new if there is none. */
export function conversationWith({
  canal = 'whatsapp',
  telefono,
  platform_user_id,
  nombre,
}: Contact): StoredConversation {
  const known = inboxConversations.first(one =>
    canal === 'whatsapp'
      ? (one.canal ?? 'whatsapp') === canal && samePhone(one.telefono, telefono)
      : one.canal === canal && one.platform_user_id === platform_user_id,
  )
  return (
    known ??
    inboxConversations.create({
      canal,
      telefono,
      platform_user_id,
      nombre_contacto: nombre ?? null,
    } as New<StoredConversation>)
  )
}
