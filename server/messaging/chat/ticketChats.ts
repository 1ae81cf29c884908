import type { ReceiptKey } from '@/messaging/model/chatPeople'
import { fieldPortalPeople } from '../../fieldservice/portal/customers'
import { fieldTickets } from '../../fieldservice/records'
import { mayChat, staffKey } from './people'
import { chats } from './records'
import { openChat } from './writing'

/** Each new ticket of a service point brings its people a conversation with whoever coordinates it. */
fieldTickets.whenSaved(({ action, record: ticket }) => {
  const staff = ticket.coordinador_id ?? ticket.solicitante_id
  if (action !== 'created' || !ticket.punto_servicio_id || !staff) return
  const customers = fieldPortalPeople.where(
    person => person.punto_servicio_id === ticket.punto_servicio_id && mayChat.portal_fs(person),
  )
  if (!customers.length) return
  openChat([staffKey({ id: staff }), ...customers.map(({ id }): ReceiptKey => `portal_fs_${id}`)], {
    tipo: 'ticket',
    titulo: `${ticket.numero_ticket} · ${ticket.titulo}`,
    fs_ticket_id: ticket.id,
    punto_servicio_id: ticket.punto_servicio_id,
  })
})

/** Whoever goes to work at another site hears no more of the tickets of the former one. */
fieldPortalPeople.whenSaved(({ action, record, before }) => {
  if (action !== 'updated' || before?.punto_servicio_id === record.punto_servicio_id) return
  const person: ReceiptKey = `portal_fs_${record.id}`
  for (const { id, punto_servicio_id, participantes } of chats.where({ tipo: 'ticket' })) {
    const others = participantes.filter(({ persona }) => persona !== person)
    if (punto_servicio_id !== record.punto_servicio_id && others.length < participantes.length)
      chats.update(id, { participantes: others })
  }
})
