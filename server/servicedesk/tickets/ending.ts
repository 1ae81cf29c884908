import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { announce } from '../incidents/announce'
import { type Incident, incidents, merchantName, type Visit } from '../incidents/records'
import type { ProviderTicket } from './records'

/** A provider's visit ends its incident, wherever it was written down, and the desk hears of it. */
export function endIncident(incident: Incident, ticket: ProviderTicket, visit: Visit, what: string): void {
  const { visitas } = incident.historial_visitas
  const isPickup = visit.resultado === 'exitoso'
  const resultado_cierre = isPickup ? 'exitoso' : 'proveedor_sin_exito'
  const changed = incidents.update(incident.id, {
    historial_visitas: { visitas: [...visitas, { ...visit, numero_visita: visitas.length + 1 }] },
    // The desk may have closed it meanwhile: its word stands.
    ...(!countsAsClosed(incident.estado) && {
      estado: 'cerrado',
      estado_tecnico: 'finalizado',
      resultado_cierre,
      fecha_cierre: visit.fecha_cierre,
    }),
  })
  const news = { ticket_id: ticket.id, comercio_nombre: merchantName(incident) }
  const mensaje = `${incident.incidente} de ${merchantName(incident)}: ${what}`
  if (isPickup) announce(changed, '.proveedor.retiro.equipo', { ...news, mensaje })
  announce(changed, '.ticket.cerrado', { ...news, resultado: resultado_cierre, mensaje })
}
