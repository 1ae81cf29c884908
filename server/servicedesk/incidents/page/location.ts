/*
 * Changes where an incident's merchant is found and what it is called. One route stores the
 * checked address, the other edits the merchant's data as kept on the incident, and both write an
 * entry to its history. The checked address matters to the second route too, as it decides whether
 * an edited address clears the coordinates.
 */
import { back } from '../../../core/replies'
import { post } from '../../../core/routes'
import { max, optional, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { recordActivity } from '../activities'
import { incidents } from '../records'
import { sentAddress } from '../sentAddress'

const text = [optional, max(255)] as const

export default [
  post(
    'qpl.incidentes.validar-datos',
    { path: '/qpl/incidentes/{incidente}/validar-datos', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const place = sentAddress(incident)
      incidents.update(incident.id, place)
      const { direccion_validada, numero_validado, comuna_validada } = place
      // Reads like «Simón Bolívar 99, Ñuñoa» in the history.
      const address = `${direccion_validada} ${numero_validado}, ${comuna_validada}`
      recordActivity(incident, user, 'validacion', `Ubicación validada: ${address}`)
      return back().with({ success: 'Ubicación validada' })
    },
  ),

  post(
    'qpl.incidentes.actualizar-comercio',
    { path: '/qpl/incidentes/{incidente}/comercio', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const data = validate(
        {
          razon_social: text,
          nombre_fantasia: text,
          ciudad: text,
          dir_concat: [optional, max(500)],
          region: text,
          comuna: text,
        },
        { record: incident },
      )
      // Until somebody has checked the address, this is where technicians are led.
      const hasMoved =
        !incident.direccion_validada && (data.dir_concat ?? null) !== (incident.dir_concat ?? null)
      // A missing address and a null one count as equal, so leaving it blank is no move. When the
      // address did change, the old coordinates would point to the former place, so both go to
      // null. With a checked address they stay, and spreading false adds nothing.
      incidents.update(incident.id, { ...data, ...(hasMoved && { latitud: null, longitud: null }) })
      recordActivity(incident, user, 'comercio', 'Datos del comercio actualizados')
      return back().with({ success: 'Datos del comercio actualizados' })
    },
  ),
]
