import { formatDate, formatTime } from '@/lib/format'
import type { InboxClientData } from '@/messaging/model/clientData'
import type { InboxConversation } from '@/messaging/model/officialInbox'

type Text = string | null | undefined

/** A text that agents send often. */
export type QuickReply = {
  id: number
  nombre: string
  /** Brings it up in the composer: "/hola". */
  atajo?: Text
  contenido: string
  /** The same text. */
  mensaje: string
  categoria?: Text
  favorito?: boolean
  /** Everybody in the company has it. */
  es_global?: boolean
}

type Known = {
  conversation: InboxConversation
  client: Pick<InboxClientData, 'comercio' | 'contacto'> | null
  /** The agent's name. */
  agent: Text
}

const VALUES: Record<string, (known: Known) => Text> = {
  comercio: ({ client, conversation }) =>
    client?.comercio?.nombre_fantasia || client?.comercio?.codigo || conversation.nombre_contacto,
  contacto: ({ client, conversation }) => client?.contacto?.nombre || conversation.nombre_contacto,
  'codigo comercio': ({ client }) => client?.comercio?.codigo,
  fecha: () => formatDate(new Date()),
  hora: () => formatTime(new Date()),
  direccion: ({ client }) => client?.comercio?.direccion,
  comuna: ({ client }) => client?.comercio?.comuna,
  telefono: ({ client, conversation }) => client?.contacto?.telefono || conversation.telefono,
  incidente: ({ conversation }) => conversation.incidente?.incidente,
  agente: ({ agent }) => agent,
}

const BRACKETED = /\[([^[\]]+)\]/g

/** The words in square brackets, each once. */
export const placeholdersOf = (text: string): string[] => [
  ...new Set([...text.matchAll(BRACKETED)].map(([, name]) => name!)),
]

/** A reply as the customer gets it. What nobody knows stays in its brackets, for the agent to fill in. */
export const filledReply = (text: string, known: Known): string =>
  // In one go: a value that looks like a placeholder is only a text.
  text.replace(BRACKETED, (gap, name: string) => {
    const key = name.toLowerCase()
    return (Object.hasOwn(VALUES, key) && VALUES[key]!(known)) || gap
  })
