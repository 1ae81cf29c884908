/*
 * Fills the demo with inventory: it grants two roles their permissions and then books in terminals
 * from the latest visits of existing incidents. The incidents and their visits must therefore have
 * been created before. State, dates and history of each entry follow from its position in the run
 * and from the day its visit was closed, so that they agree with each other.
 */
import { dayIn, localDay, momentOf } from '../../core/days'
import { grant } from '../../core/demo'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { inventorySerials } from '../serials/inventory'
import { demoPhoto } from '../tasks/demoPhotos'

const READING = [MAY.seeInventory, MAY.seeSerials]
/** The visits of the last weeks, the newest first. */
const FIRST_VISIT = 10_000
const VISITS = 60
const WITH_PHOTOS = 8
const KEEPER = 'Marcos Leyton Cabrera'

/** Who works with the terminals, and those that the last visits brought back. */
export default function demo() {
  grant('Bodeguero', [...READING, MAY.editInventory])
  grant('Coordinador', [...READING, MAY.editInventory, MAY.editSerials, MAY.seeProviderTickets])
  // Covers the incident ids 10000 to 10059.
  for (let index = 0; index < VISITS; index++) addTaken(index)
}

function addTaken(index: number) {
  const incident = incidents.find(FIRST_VISIT + index)
  const visit = incident?.historial_visitas.visitas.at(-1)
  const serie = visit?.series?.[0]
  // An incident without a closed visit or without a serial is passed over, so fewer than sixty
  // entries may result.
  if (!incident || !visit?.fecha_cierre || !serie) return
  const taken = localDay(visit.fecha_cierre)
  // Positions 0 to 9 are 'atendida', 10 to 33 'retirada' and 34 to 59 'devuelta'. The oldest
  // visits are thus the ones whose terminals have gone furthest.
  const estado = index < 10 ? 'atendida' : index < 34 ? 'retirada' : 'devuelta'
  const received = momentOf(dayIn(1, taken), '11:20')
  const returned = dayIn(6, taken)
  // Positions that share a sixth share a guide, as if sent back together: 34 and 35 give GD-5205,
  // 36 to 41 give GD-5206.
  const numero_guia_despacho = estado === 'devuelta' ? `GD-${5200 + Math.floor(index / 6)}` : null
  inventorySerials.create({
    serie,
    modelo: 'MOVE 2500',
    estado,
    id_incidente: incident.id,
    codigo_comercio: incident.codigo_comercio,
    tecnico_id: visit.cerrado_por_id,
    valorizado: 89_900,
    retirada: true,
    retirada_at: visit.fecha_cierre,
    fecha_retiro: taken,
    fecha_devolucion: estado === 'devuelta' ? returned : null,
    numero_guia_despacho,
    fotos: index < WITH_PHOTOS ? [demoPhoto(serie), demoPhoto()] : [],
    historial: [
      { estado: 'pendiente', fecha: incident.created_at ?? visit.fecha_cierre },
      { estado: 'atendida', fecha: visit.fecha_cierre, usuario: visit.cerrado_por_nombre },
      ...(estado === 'atendida' ? [] : [{ estado: 'retirada', fecha: received, usuario: KEEPER }]),
      ...(estado === 'devuelta'
        ? [{ estado, fecha: momentOf(returned, '16:00'), usuario: KEEPER, numero_guia_despacho }]
        : []),
    ],
  })
}
