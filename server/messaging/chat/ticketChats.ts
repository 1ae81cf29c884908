import { isFinished } from '@/fieldservice/model/tickets'
import type { ReceiptKey } from '@/messaging/model/chatPeople'
import { staffWith } from '../../core/staff'
import { MAY as FIELD } from '../../fieldservice/permissions'
import { type FieldPortalPerson, fieldPortalPeople } from '../../fieldservice/portal/customers'
import { fieldTickets } from '../../fieldservice/records'
import { canChat, isStaff, mayChat, staffKey } from './people'
import { chats, messages, messagesIn, participantOf, type StoredChat } from './records'
import { newParticipant, openChat } from './writing'

const keyOf = ({ id }: FieldPortalPerson): ReceiptKey => `portal_fs_${id}`
const isCustomer = (person: ReceiptKey) => person.startsWith('portal_fs_')

/** Where somebody reads along; nowhere without the right to chat. */
const siteOf = (person: FieldPortalPerson) => (mayChat.portal_fs(person) ? person.punto_servicio_id : null)
const peopleAt = (site: number | null | undefined) =>
  site ? fieldPortalPeople.where(person => siteOf(person) === site).map(keyOf) : []

const isUnderWay = ({ fs_ticket_id }: StoredChat) => {
  const ticket = fieldTickets.find(fs_ticket_id)
  return ticket !== undefined && !isFinished(ticket)
}

/** Some leave and some come, who read from now on. */
function seat(
  { id, participantes }: StoredChat,
  leaves: (person: ReceiptKey) => boolean,
  come: ReceiptKey[],
  last = messagesIn(id).at(-1)?.id,
) {
  const stay = participantes.filter(({ persona }) => !leaves(persona))
  const seats = Math.max(0, ...participantes.map(one => one.id))
  const joined = come.map((person, index) => newParticipant(person, seats + index + 1, last))
  chats.update(id, { participantes: [...stay, ...joined] })
}

/**
 * A ticket brings the people of its service point a conversation with whoever coordinates it. One that turns out to be
 * another point's goes to the people there.
 */
fieldTickets.whenSaved(({ action, record: ticket, before }) => {
  const site = ticket.punto_servicio_id ?? null
  if (action === 'removed' || site === (before?.punto_servicio_id ?? null)) return
  const people = peopleAt(site)
  const known = chats.first({ tipo: 'ticket', fs_ticket_id: ticket.id })
  if (known) {
    chats.update(known.id, { punto_servicio_id: site })
    seat(known, isCustomer, people)
    return
  }
  const staff = ticket.coordinador_id ?? ticket.solicitante_id
  if (!staff || people.length === 0 || isFinished(ticket)) return
  openChat([staffKey({ id: staff }), ...people], {
    tipo: 'ticket',
    titulo: `${ticket.numero_ticket} · ${ticket.titulo}`,
    fs_ticket_id: ticket.id,
    punto_servicio_id: site,
  })
})

/** Whoever goes to work at another site hears no more of the tickets of the former one, and joins those of the new. */
fieldPortalPeople.whenSaved(({ action, record, before }) => {
  const site = siteOf(record)
  if (action === 'removed' || (before && site === siteOf(before))) return
  const person = keyOf(record)
  for (const chat of chats.where({ tipo: 'ticket' })) {
    const isIn = participantOf(chat, person) !== undefined
    if (isIn && chat.punto_servicio_id !== record.punto_servicio_id) seat(chat, one => one === person, [])
    else if (!isIn && site && chat.punto_servicio_id === site && isUnderWay(chat))
      seat(chat, () => false, [person])
  }
})

/** Customers whose coordinator has left, or chats no more, are heard by all who coordinate. */
messages.whenSaved(({ action, record: { id, autor, conversacion_id } }) => {
  const chat = chats.find(conversacion_id)
  if (action !== 'created' || chat?.tipo !== 'ticket' || !isCustomer(autor)) return
  if (chat.participantes.some(({ persona }) => isStaff(persona) && canChat(persona))) return
  const coordinators = staffWith(FIELD.editTickets).filter(mayChat.interno)
  seat(chat, () => false, coordinators.map(staffKey), id - 1)
})
