/*
 * Adds and removes the serials noted on an incident and marks whether a terminal was picked up. An
 * incident's serials live in series_validadas as one text joined by commas, and a terminal on its
 * way back has a record in inventorySerials as well. Adding and removing compare the two without
 * regard to capitals, and removing has to clear both.
 */
import { nowIso } from '../../../core/clock'
import { invalid, notFound } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { del, post } from '../../../core/routes'
import { flag, max, required, validate } from '../../../core/validation'
import { expectTerminal } from '../../inventory/whereabouts'
import { MAY } from '../../permissions'
import { inventorySerials } from '../../serials/inventory'
import { asStored } from '../../serials/serials'
import { recordActivity } from '../activities'
import { type Incident, incidents, touch } from '../records'

/**
 * Blank pieces are dropped, so «A1, ,B2» gives A1 and B2, and null gives an empty list.
 */
const serialsOf = ({ series_validadas }: Incident) =>
  (series_validadas ?? '')
    .split(',')
    .map(serial => serial.trim())
    .filter(Boolean)

const isSame = (one: string) => (other: string) => one.toUpperCase() === other.toUpperCase()

/** The terminal's place on its way back, if it is on it for this incident. */
const recordOf = ({ id }: Incident, serial: string) =>
  inventorySerials.first(({ id_incidente, serie }) => id_incidente === id && isSame(serial)(serie))

const readSerial = () => validate({ serie: [required, max(100)] }).serie

export default [
  post(
    'qpl.incidentes.agregar-serie',
    { path: '/qpl/incidentes/{incidente}/series', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const serie = readSerial()
      // The comma separates serials in the stored text, so one inside a serial would be read back
      // as two.
      if (serie.includes(',')) throw invalid({ serie: 'Agrega las series de a una, sin comas.' })
      const known = serialsOf(incident)
      if (known.some(isSame(serie))) throw invalid({ serie: 'Esta serie ya está en el incidente.' })
      // A serial with an inventory record for this incident is already accounted for, so the
      // terminal is checked just when there is none.
      if (!recordOf(incident, serie)) expectTerminal(asStored(serie), incident)
      incidents.update(incident.id, { series_validadas: [...known, serie].join(',') })
      recordActivity(incident, user, 'serie', `Serie ${serie} agregada`)
      return back().with({ success: 'Serie agregada correctamente' })
    },
  ),

  del(
    'qpl.incidentes.eliminar-serie',
    { path: '/qpl/incidentes/{incidente}/series', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const serie = readSerial()
      const record = recordOf(incident, serie)
      // A serial can go while the incident is open and its record, if there is one, is still
      // pending. Past that point the inventory has acted on it.
      if (incident.estado === 'cerrado' || (record && record.estado !== 'pendiente')) {
        throw invalid({ serie: `La serie ${serie} ya no se puede eliminar.` })
      }
      const others = serialsOf(incident).filter(other => !isSame(serie)(other))
      // Removing the last serial leaves null, not an empty text.
      incidents.update(incident.id, { series_validadas: others.join(',') || null })
      if (record) inventorySerials.remove(record.id)
      recordActivity(incident, user, 'serie', `Serie ${serie} eliminada`)
      return back().with({ success: 'Serie eliminada' })
    },
  ),

  post(
    'qpl.incidentes.series.actualizar-retirada',
    { path: '/qpl/incidentes/{incidenteId}/series/{serieId}/retirada', permission: MAY.editInventory },
    ({ params }) => {
      const incident = incidents.findOrFail(params.incidenteId)
      const { id, id_incidente } = inventorySerials.findOrFail(params.serieId)
      // The serial is looked up by its own id, so it has to be tied to the incident in the path.
      if (id_incidente !== incident.id) throw notFound()
      const { retirada } = validate({ retirada: [required, flag] })
      // Taking the mark back clears the time too, so retirada_at is set just while the terminal
      // counts as picked up.
      inventorySerials.update(id, { retirada, retirada_at: retirada ? nowIso() : null })
      // The update above went to the inventory record, so the incident has to be touched
      // separately.
      touch(incident)
      return back().with({
        success: retirada ? 'Serie marcada como retirada' : 'Serie marcada como no retirada',
      })
    },
  ),
]
