/*
 * Gives the technicians the right to see their own reports and serials, and one of them forty
 * terminals spread over the states. The incidents must be there first, because each terminal takes
 * its merchant from one.
 */
import { dayIn } from '../../core/days'
import { grant } from '../../core/demo'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { inventorySerials } from '../serials/inventory'

const MATIAS = 5
/** From the technician's hands back to the acquirer, and where some ways end. */
const STATES = ['atendida', 'retirada', 'verificada', 'devuelta', 'descartada', 'rendida', 'devuelta']
const COUNT = 40

/** A technician's terminals in every state. */
export default function demo() {
  grant('Técnico', [MAY.seeOwnReports, MAY.seeOwnSerials])
  for (let index = 0; index < COUNT; index++) {
    const estado = STATES[index % STATES.length]!
    // Pick-ups lie three days apart, from 2 to 119 days back. A return follows two days later, so
    // at the latest it falls on today.
    const picked = -2 - index * 3
    const isReturned = estado === 'devuelta'
    // Twelve incidents, 121 to 132, are used in turn; a missing one stops the demo.
    const incident = incidents.findOrFail(121 + (index % 12))
    inventorySerials.create({
      serie: `MX${7000 + index * 13}`,
      ddll: index % 3 ? `DDLL-${61_000 + index}` : null,
      estado,
      id_incidente: incident.id,
      codigo_comercio: incident.codigo_comercio,
      tecnico_id: MATIAS,
      valorizado: 89_900,
      retirada: true,
      fecha_retiro: dayIn(picked),
      fecha_devolucion: isReturned ? dayIn(picked + 2) : null,
      numero_guia_despacho: isReturned ? `GD-${4100 + index}` : null,
    })
  }
}
