import type { ChatLinkPreview, ChatMention, ChatMetadata } from '@/messaging/model/chat'
import type { CallKind } from '@/messaging/model/chatCalls'
import type { ReceiptKey } from '@/messaging/model/chatPeople'
import type { ChatPresenceState } from '@/messaging/model/presence'
import { collection, type Saved } from '../../core/records'
import { notFound } from '../../core/refusals'

/** Ids of messages only grow, so one of them says how far somebody has come. */
export type StoredParticipant = {
  id: number
  persona: ReceiptKey
  leido_hasta: number
  recibido_hasta: number
  /** Customers who join later don't see what colleagues said before. */
  ve_desde?: number
  anclado?: boolean
  silenciado?: boolean
  archivado?: boolean
}

export type StoredChat = {
  id: number
  tipo: 'directa' | 'grupal' | 'ticket'
  titulo: string | null
  descripcion: string | null
  /** Of the private store. */
  foto: string | null
  es_canal_anuncios: boolean
  estado: 'abierta' | 'cerrada'
  creado_por: ReceiptKey | null
  soporte_ticket_id: number | null
  fs_ticket_id: number | null
  punto_servicio_id: number | null
  etiquetas: string[]
  participantes: StoredParticipant[]
}

export type StoredFile = { id: number; ruta: string; nombre: string; bytes: number }

export type StoredPoll = {
  pregunta: string
  opciones: { id: number; texto: string }[]
  opcion_multiple: boolean
  anonima: boolean
  cerrada_at: string | null
  votos: { opcion_id: number; persona: ReceiptKey }[]
}

export type StoredMessage = {
  id: number
  conversacion_id: number
  autor: ReceiptKey
  tipo_mensaje: string
  contenido: string | null
  /** What somebody did, in place of what he wrote. */
  es_sistema: boolean
  es_nota_interna: boolean
  archivos: StoredFile[]
  metadata: ChatMetadata | null
  respuesta_a_id: number | null
  menciones: ChatMention[]
  reacciones: { persona: ReceiptKey; emoji: string }[]
  favorito_de: ReceiptKey[]
  encuesta: StoredPoll | null
  link_preview: ChatLinkPreview | null
  reenviado: boolean
  fijado_at: string | null
  editado_at: string | null
  eliminado_at: string | null
}

export const chats = collection<StoredChat>('chat_conversaciones', {
  defaults: {
    titulo: null,
    descripcion: null,
    foto: null,
    es_canal_anuncios: false,
    estado: 'abierta',
    creado_por: null,
    soporte_ticket_id: null,
    fs_ticket_id: null,
    punto_servicio_id: null,
    etiquetas: [],
  },
})

export const messages = collection<StoredMessage>('chat_mensajes', {
  defaults: {
    tipo_mensaje: 'texto',
    contenido: null,
    es_sistema: false,
    es_nota_interna: false,
    archivos: [],
    metadata: null,
    respuesta_a_id: null,
    menciones: [],
    reacciones: [],
    favorito_de: [],
    encuesta: null,
    link_preview: null,
    reenviado: false,
    fijado_at: null,
    editado_at: null,
    eliminado_at: null,
  },
})

/** What staff chose to show, by the id of the person. */
export const presences = collection<{ id: number; estado: ChatPresenceState }>('chat_presencia')

/** What the company's administrators left to the customers of the support portal. */
export const portalSettings = collection<{ id: number; roles_visibles: string[]; chat_habilitado: boolean }>(
  'chat_portal_soporte',
)

export type StoredCall = {
  id: number
  conversacion_id: number
  tipo: CallKind
  llama: ReceiptKey
  llamados: ReceiptKey[]
  expira_at: string
  suena: boolean
}
export const calls = collection<StoredCall>('chat_llamadas')

type Message = Saved<StoredMessage>
const sorted = new WeakMap<readonly Message[], Map<number, Message[]>>()

/** The messages of a conversation, oldest first. They are sorted out once after each write, for all conversations. */
export function messagesIn(conversation: number): readonly Message[] {
  const all = messages.all()
  let known = sorted.get(all)
  if (!known) {
    known = new Map()
    for (const message of all) {
      const list = known.get(message.conversacion_id)
      if (list) list.push(message)
      else known.set(message.conversacion_id, [message])
    }
    sorted.set(all, known)
  }
  return known.get(conversation) ?? []
}

export const participantOf = ({ participantes }: StoredChat, person: ReceiptKey) =>
  participantes.find(({ persona }) => persona === person)

/** The conversation, for somebody who takes part; nobody else learns that there is one. */
export function chatFor(person: ReceiptKey, id: string | number | undefined): Saved<StoredChat> {
  const chat = chats.find(id)
  if (!chat || !participantOf(chat, person)) throw notFound()
  return chat
}

export const changeParticipant = (
  { id }: Pick<StoredChat, 'id'>,
  person: ReceiptKey,
  changes: Partial<StoredParticipant>,
): Saved<StoredChat> =>
  chats.update(id, {
    participantes: chats
      .findOrFail(id)
      .participantes.map(one => (one.persona === person ? { ...one, ...changes } : one)),
  })
