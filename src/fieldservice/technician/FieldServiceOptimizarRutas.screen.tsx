/*
 * Turns the technician's tickets of the day into the visits that a shared route planner works on.
 * Each ticket is cut down to its id, number, address and coordinates plus a name for its place,
 * and the wording and the two page addresses are supplied here.
 */
import { dayPlace } from '@/fieldservice/technician/DayTicketCard'
import type { DayTicket } from '@/fieldservice/technician/jornadaItem'
import { useTenantId } from '@/lib/useTenantId'
import { hasPlace } from '@/shell/visits/route/calculateRoute'
import { RoutePlanner } from '@/shell/visits/route/RoutePlanner'

/** The best way through the tickets of the day. */
export default function FieldServiceOptimizarRutas({ tickets = [] }: { tickets?: DayTicket[] }) {
  const empresa = useTenantId()
  // Every ticket becomes a visit, with or without a place; only ofDay below is narrowed by
  // hasPlace. Of three tickets with one lacking a place, visits holds three and ofDay two ids.
  const visits = tickets.map(ticket => {
    const { id, numero_ticket, direccion_completa, latitud, longitud } = ticket
    return {
      ...{ id, numero_ticket, direccion_completa, latitud, longitud },
      punto_servicio_nombre: dayPlace(ticket),
    }
  })
  return (
    <RoutePlanner
      visits={visits}
      // A ticket without a place would be visited in the middle of Santiago.
      ofDay={visits.filter(hasPlace).map(({ id }) => id)}
      namesOf={({ punto_servicio_nombre, numero_ticket }) => ({
        name: punto_servicio_nombre,
        number: numero_ticket,
      })}
      calculateAt={route('fieldservice.tecnico.optimizar-rutas.calcular', { empresa })}
      backHref={route('fieldservice.tecnico.mi-jornada', { empresa })}
      words={{
        visits: 'Tickets',
        noVisits: 'No tienes tickets abiertos en tu jornada',
        noneChosen: 'Selecciona al menos un ticket para optimizar la ruta',
        noOrigin: 'No se pudo obtener tu ubicación.',
      }}
    />
  )
}
