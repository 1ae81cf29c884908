import { localDay } from '../../../core/days'
import { collection } from '../../../core/records'
import { grouped } from '../../../messaging/metrics/traffic'
import {
  inboxConversations,
  inboxMessages,
  type StoredConversation,
} from '../../../messaging/officialInbox/records'

/** A merchant's phone on one day. */
export type Contact = {
  telefono: string
  agente: number | null
  enviados: number
  /** Of these, by chatbot flows. */
  por_flujo: number
  recibidos: number
  entregado: boolean
  leido: boolean
  /** From that day's first message to the reply, whenever it came, in seconds. Null while there is none. */
  espera: number | null
  incidente: number | null
}
type ContactDay = { id: number; fecha: string; contactos: Contact[] }

/** Of the older messages, which aren't kept one by one. */
export const archivedContacts = collection<ContactDay>('inbox_contactos')

/** By the day, and everybody who was written to or wrote on it. */
export function contactDays(): [fecha: string, contact: Contact][] {
  const archived = archivedContacts
    .all()
    .flatMap(({ fecha, contactos }) => contactos.map((contact): [string, Contact] => [fecha, contact]))
  const written = grouped(inboxMessages.all(), ({ conversacion_id }) => conversacion_id)
  return archived.concat(
    [...written].flatMap(([id, messages]) => {
      const conversation = inboxConversations.find(id)
      return conversation ? daysOfTalk(conversation, messages) : []
    }),
  )
}

function daysOfTalk(talk: StoredConversation, messages: Messages): [string, Contact][] {
  const days = new Map<string, Contact>()
  /** The days on which the company wrote and has no reply yet, each with its first message. */
  const waiting = new Map<Contact, string>()
  for (const { created_at, direccion, es_bot, entregado_at, leido_at } of messages) {
    const fecha = localDay(created_at)
    const contact = days.get(fecha) ?? silent(talk)
    days.set(fecha, contact)
    if (direccion === 'entrante') {
      contact.recibidos++
      for (const [day, since] of waiting) day.espera = (Date.parse(created_at) - Date.parse(since)) / 1000
      waiting.clear()
      continue
    }
    contact.enviados++
    if (es_bot) contact.por_flujo++
    contact.entregado ||= Boolean(entregado_at || leido_at)
    contact.leido ||= Boolean(leido_at)
    if (contact.espera === null && !waiting.has(contact)) waiting.set(contact, created_at)
  }
  return [...days]
}

type Messages = ReturnType<typeof inboxMessages.all>

const silent = ({ id, telefono, asignado_a, qpl_incidente_id }: StoredConversation): Contact => ({
  telefono: telefono?.replace('+', '') || `conversación ${id}`,
  agente: asignado_a,
  enviados: 0,
  por_flujo: 0,
  recibidos: 0,
  entregado: false,
  leido: false,
  espera: null,
  incidente: qpl_incidente_id ?? null,
})
