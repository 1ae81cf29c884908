/*
 * Reopens what had ended: either the whole incident or just the technician's visit. Both routes
 * ask for a reason, check that there is something to reopen, store the change with an entry in
 * cambios, and then record the activity and announce it. They differ in reach, as the first works
 * on the incident's state and result, and the second on estado_tecnico alone.
 */
import { getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import { nowIso } from '../../../core/clock'
import { forbidden, refused } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { post } from '../../../core/routes'
import { personName, technicians } from '../../../core/staff'
import { max, oneOf, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { recordActivity } from '../activities'
import { announce } from '../announce'
import { type Incident, incidents, stageOf } from '../records'

const ADMINISTRATORS = ['Admin', 'Velora SuperAdmin']

const reason = { motivo_reapertura: [required, max(2000)] } as const
const labels = { motivo_reapertura: 'motivo de reapertura', nuevo_estado: 'nuevo estado' }

/**
 * Gives the fields to spread into an update, with a new list instead of a changed one. Ids follow
 * the length, so after two entries the next is 3; they stay unique while entries are only
 * appended.
 */
const withChange = ({ cambios }: Incident, tipo_cambio: string) => ({
  cambios: [...cambios, { id: cambios.length + 1, tipo_cambio, created_at: nowIso() }],
})

export default [
  post(
    'qpl.incidentes.reabrir-incidente',
    { path: '/qpl/incidentes/{incidente}/reabrir', permission: MAY.editIncidents },
    ({ user, params }) => {
      // Permission to edit isn't enough here. The role is checked before the lookup, so others get
      // the same refusal whether or not the incident exists.
      if (!user.roles.some(role => ADMINISTRATORS.includes(role))) throw forbidden()
      const incident = incidents.findOrFail(params.incidente)
      const { motivo_reapertura, nuevo_estado } = validate(
        {
          ...reason,
          nuevo_estado: [
            required,
            oneOf('abierto', 'en_proceso', 'coordinado', 'pendiente_llamada', 'buscando_datos'),
          ],
        },
        { labels },
      )
      if (incident.estado !== 'cerrado') throw refused(`El incidente ${incident.incidente} ya está abierto.`)
      // The result, the reason and the closing date go together with the state, otherwise an open
      // incident would still carry the marks of its closing.
      const changed = incidents.update(incident.id, {
        estado: nuevo_estado,
        resultado_cierre: null,
        motivo_baja: null,
        fecha_cierre: null,
        ...withChange(incident, 'reapertura'),
      })
      recordActivity(incident, user, 'cambio_estado', `Incidente reabierto: ${motivo_reapertura}`)
      announce(changed, '.ticket.actualizado', { estado: getEstadoLabel(nuevo_estado) })
      return back().with({ success: 'Incidente reabierto' })
    },
  ),

  post(
    'qpl.incidentes.reabrir-tecnico',
    { path: '/qpl/incidentes/{incidente}/reabrir-tecnico', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const { motivo_reapertura } = validate(reason, { labels })
      if (!incident.tecnico_qpl_id) throw refused('El incidente no tiene técnico.')
      // A visit still under way must end first, or two would run at once on the same incident.
      if (stageOf(incident) !== 'cerrado') throw refused('La visita del técnico aún no termina.')
      // The visit goes back to the same technician, so that person must still be on the list.
      // Otherwise the incident has to be assigned to somebody else.
      if (!technicians().some(({ id }) => id === incident.tecnico_qpl_id)) {
        const name = personName(incident.tecnico_qpl_id) ?? 'El técnico'
        throw refused(`${name} ya no trabaja en terreno: asigna el incidente a otro técnico.`)
      }
      // Counts the visits already in the history: with one there, this is number 2. The number
      // goes into the activity's text and isn't stored as a field.
      const visit = incident.historial_visitas.visitas.length + 1
      const changed = incidents.update(incident.id, {
        estado_tecnico: 'asignado',
        ...withChange(incident, 'reapertura_tecnico'),
      })
      recordActivity(incident, user, 'visita', `Nueva visita (n.º ${visit}): ${motivo_reapertura}`)
      announce(changed, '.ticket.actualizado', { estado: 'Nueva visita' })
      return back().with({ success: 'Nueva visita creada para el técnico' })
    },
  ),
]
