/*
 * Shows one ticket to the technician who works on it, together with answers, contacts, access
 * notes and his expenses. The ticket is found first, then the right to see it is checked, and only
 * then is the page put together. A second route leads to the inbox for conversations, taking the
 * phone number along, or sends the user back with an error if he may not read it.
 */
import type { SiteAccessInfo } from '@/fieldservice/technician/SiteAccess'
import { forbidden } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { get } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { MAY as CHATS } from '../../messaging/permissions'
import { expenseReports, withPeople } from '../../servicedesk/expenses/reports'
import { visitor } from '../../servicedesk/visit/formerHands'
import { PANEL, ticketAt } from '../addresses'
import { hasOrHad } from '../ownWork'
import { MAY } from '../permissions'
import { clients, type FieldTicket, peopleFor, servicePoints, shownTicket } from '../records'
import { answersOf } from '../tickets/answers'

/** What was written for whoever has to get in. */
function accessTo({ cliente_id, punto_servicio_id }: FieldTicket): SiteAccessInfo {
  // Either lookup may find nothing, as a ticket can be without a site. The lists then become
  // empty, while the texts of the client stay undefined.
  const client = clients.find(cliente_id)
  const site = servicePoints.find(punto_servicio_id)
  return {
    instrucciones: client?.instrucciones_acceso,
    horario: client?.horario_atencion,
    horarios: site?.horarios ?? [],
    notas: (site?.notas ?? []).map(({ nota }) => nota),
  }
}

export default [
  get(
    'fieldservice.tecnico.ver-ticket',
    { path: `${PANEL}/tickets/{ticket}`, permission: MAY.work, guard: visitor },
    visit => {
      const ticket = ticketAt(visit)
      // Throwing here ends the visit before answers, contacts or access notes are gathered.
      if (!hasOrHad(visit.user, ticket)) {
        throw forbidden(`El ticket ${ticket.numero_ticket} está asignado a otro técnico.`)
      }
      // Expenses are narrowed to the visitor's own: two technicians who worked on the same ticket
      // each see their own trips.
      return page('fieldservice/technician/FieldServiceVerTicket', {
        ticket: shownTicket(ticket),
        respuestas: answersOf(ticket),
        contactos: peopleFor(ticket),
        acceso: accessTo(ticket),
        rendiciones: expenseReports
          .where({ field_service_ticket_id: ticket.id, user_id: visit.user.id })
          .map(withPeople),
      })
    },
  ),

  /** Conversations with clients are held in the official inbox. */
  get('whatsapp.chat', { path: '/whatsapp/chat' }, ({ user, query }) =>
    permissionsOf(user).includes(CHATS.readInbox)
      ? redirect('whatsapp.chat-oficial.index', { telefono: String(query.telefono ?? '') })
      : back().with({ error: 'No tienes acceso a las conversaciones de WhatsApp.' }),
  ),
]
