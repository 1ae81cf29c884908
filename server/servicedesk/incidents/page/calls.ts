/*
 * Lists the phone calls logged on an incident, with totals, and logs new ones. A new call is
 * validated, stored with its incident's id and repeated as a line among the incident's activities.
 * The list is built from the stored calls on every request, so the totals need no upkeep.
 */
import { fullName } from '@/lib/people'
import type { IncidentCall } from '@/servicedesk/model/calls'
import { callResults } from '@/servicedesk/model/calls'
import { collection } from '../../../core/records'
import { back } from '../../../core/replies'
import { get, post } from '../../../core/routes'
import { date, integer, max, min, oneOf, optional, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { recordActivity } from '../activities'
import { incidents } from '../records'

export const calls = collection<IncidentCall & { qpl_incidente_id: number }>('qpl_llamadas')

export default [
  get(
    'qpl.llamadas.por-incidente',
    { path: '/qpl/llamadas/incidente/{incidente}', permission: MAY.seeIncidents },
    ({ params }) => {
      const { id } = incidents.findOrFail(params.incidente)
      // Reversed from the order in which the collection gives them, so the last one comes first.
      const llamadas = calls.where({ qpl_incidente_id: id }).reverse()
      const contestadas = llamadas.filter(({ resultado_llamada }) => resultado_llamada === 'contestada')
      // A call without a duration adds nothing: 5, none and 12 make a `total` of 3 calls and 17
      // `minutos`. Unanswered calls count in both figures.
      const minutos = llamadas.reduce((total, { duracion }) => total + (duracion ?? 0), 0)
      const estadisticas = { total: llamadas.length, contestadas: contestadas.length, minutos }
      return { success: true, llamadas, estadisticas }
    },
  ),

  post(
    'qpl.incidentes.llamadas.store',
    { path: '/qpl/incidentes/{incidente}/llamadas', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      // Taken from the shared model, so a result added there is accepted here as well.
      const results = callResults.values
      const call = validate(
        {
          descripcion: [optional, max(2000)],
          resultado_llamada: [required, oneOf(...results)],
          duracion: [optional, integer, min(0), max(600)],
          proximo_contacto: [optional, date],
        },
        { labels: { resultado_llamada: 'resultado', duracion: 'duración' } },
      )
      // The name is stored as text with the call, so it stays as it was even if the user is
      // renamed later.
      const usuario = { nombre: fullName(user) }
      calls.create({ ...call, qpl_incidente_id: incident.id, usuario })
      // `filter(Boolean)` drops an empty description, so the activity then holds just the result's
      // label without a trailing full stop and space.
      const words = [callResults.label(call.resultado_llamada), call.descripcion].filter(Boolean).join('. ')
      recordActivity(incident, user, 'llamada', `Llamada: ${words}`)
      incidents.update(incident.id, {})
      return back().with({ success: 'Llamada registrada' })
    },
  ),
]
