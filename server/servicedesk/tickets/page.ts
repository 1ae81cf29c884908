/*
 * Takes the number from a notification and decides which page its reader gets. The ticket's own
 * technician gets the working screen, put together from the ticket, its incident and the
 * merchant's records. Others are redirected: first to a ticket of their own provider, then to the
 * desk's view of the incident, and otherwise to the incident in the technician's panel.
 */
import type { Visit } from '../../core/context'
import { page, redirect } from '../../core/replies'
import { get } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { activities } from '../incidents/activities'
import { type Incident, incidents, shownIncident } from '../incidents/records'
import { merchantContacts } from '../merchants/records'
import { MAY } from '../permissions'
import { terminalSerials } from '../serials/serials'
import { visitor } from '../visit/formerHands'
import { savedSignatures } from '../visit/savedSignatures'
import { isProvidersOwn, type ProviderTicket, providerTickets } from './records'

/**
 * Of 25 activities the screen gets the last 20, turned round so that the last one comes first.
 */
const NEWEST = 20

function screenProps({ cambios, cue, ...ticket }: ProviderTicket, incident: Incident) {
  const { codigo_comercio, multimedia } = incident
  return {
    ticket: { ...ticket, id_incidente_velora: incident.id, incidente_velora: shownIncident(incident) },
    cambios,
    cue: cue && (incident.cues.find(({ ticket_id }) => ticket_id === ticket.id) ?? cue),
    seriesARetirar: terminalSerials.where({ codigo_comercio, retirada: false }).map(({ serie }) => serie),
    contactosComercio: merchantContacts.where({ codigo_comercio }),
    actividadesIncidente: activities.where({ qpl_incidente_id: incident.id }).slice(-NEWEST).reverse(),
    multimediaWhatsApp: multimedia,
  }
}

/** Notifications lead here with the number of a provider's ticket or, where there is none, of an incident. */
function showTicket({ user, params }: Visit) {
  const ticket = providerTickets.find(params.id)
  // A ticket wins over an incident with the same number, since params.id counts as an incident's
  // only when no ticket was found.
  const incident = incidents.findOrFail(ticket?.qpl_incidente_id ?? params.id)
  if (ticket?.tecnico_id === user.id) {
    const firmaUsuario = savedSignatures.find(user.id)?.url ?? null
    return page('servicedesk/technician/ticket/VerTicket', { ...screenProps(ticket, incident), firmaUsuario })
  }
  // The ticket that was asked for comes before the incident's first one, and either may be
  // undefined.
  const own = [ticket, providerTickets.first({ qpl_incidente_id: incident.id })].find(
    one => one && isProvidersOwn(one, user),
  )
  if (own) return redirect('qpl.proveedor.tickets.show', { ticket: own.id })
  // The incident's own technician goes on to the panel, even with the right to see all incidents.
  if (incident.tecnico_qpl_id !== user.id && permissionsOf(user).includes(MAY.seeIncidents)) {
    return redirect('qpl.incidentes.show', { incidente: incident.id })
  }
  return redirect('qpl.mi-panel.ver-incidente', { incidente: incident.id })
}

export default get(
  'qpl.mi-panel.ver-ticket',
  {
    path: '/qpl/mi-panel/ver-ticket/{id}',
    permission: [MAY.work, MAY.seeIncidents, MAY.seeProviderTickets],
    guard: visitor,
  },
  showTicket,
)
