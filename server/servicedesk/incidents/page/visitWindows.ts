/*
 * Agrees and removes the dates on which an incident may be visited, kept as four numbered windows
 * on the incident itself. A new date is validated, given a window by `windowFor` and turned into
 * fields by `agreedIn`; a removal blanks the fields of its window. Both routes end in `change`,
 * which saves, records the activity and announces it.
 */
import { WINDOW_NUMBERS, type WindowNumber } from '@/servicedesk/model/incident'
import { invalid, notFound, refused } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { del, post } from '../../../core/routes'
import type { StaffUser } from '../../../core/staff'
import { list, matches, oneOf, optional, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { recordActivity } from '../activities'
import { agreedIn } from '../agreedWindows'
import { announce } from '../announce'
import { type Incident, incidents } from '../records'

/**
 * The order counts: picked days are stored in the order of this list, whatever order they were
 * sent in.
 */
const WEEK = ['lunes', 'martes', 'miercoles', 'jueves', 'viernes', 'sabado', 'domingo'] as const
/**
 * Hours need two digits and seconds may follow: '08:30' and '23:59:00' pass, '8:30' and '24:00'
 * don't.
 */
const time = matches(/^([01]\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/)

/**
 * Somebody else may have filled the window that was free, or over, on the sender's page: what was agreed there stays.
 * `replaced` is what the sender saw in it.
 */
export function windowFor(
  incident: Incident,
  wanted: number,
  replaced: string | null | undefined,
): WindowNumber {
  const held = (number: WindowNumber) => incident[`fecha_agendamiento_${number}`]
  // Searching the known numbers, rather than casting, also narrows a plain number to
  // `WindowNumber`.
  const asked = WINDOW_NUMBERS.find(number => number === wanted)
  if (!asked) throw invalid({ numero_fecha: 'Las visitas tienen cuatro fechas.' })
  // The wanted window is used if it is empty or still holds what the sender saw. If the sender saw
  // window 2 empty and a colleague has filled it since, the search goes on below.
  if (!held(asked) || held(asked) === replaced) return asked
  // It moved up since.
  const moved = WINDOW_NUMBERS.find(number => replaced && held(number) === replaced)
  if (moved) return moved
  // Nothing is overwritten from here on: with 1 and 2 taken the date lands in 3, and with four
  // taken it is refused.
  const free = WINDOW_NUMBERS.find(number => !held(number))
  if (free) return free
  throw refused(`El incidente ${incident.incidente} ya tiene sus cuatro fechas tomadas.`)
}

function change(incident: Incident, author: StaffUser, windows: Partial<Incident>, what: string) {
  const changed = incidents.update(incident.id, windows)
  recordActivity(incident, author, 'cambio_fecha', what)
  announce(changed, '.fechas.actualizadas', {
    ticket_numero: incident.incidente,
    incidente_numero: incident.incidente,
  })
}

export default [
  post(
    'qpl.incidentes.fechas-agendamiento',
    { path: '/qpl/incidentes/{incidente}/fechas-agendamiento', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const sent = validate(
        {
          numero_fecha: [required, oneOf('1', '2', '3', '4')],
          fecha: [optional, matches(/^\d{4}-\d\d-\d\d$/)],
          dias_semana: [optional, list],
          'dias_semana.*': [oneOf(...WEEK)],
          hora_inicio: [optional, time],
          hora_fin: [optional, time],
          reemplaza: [optional],
        },
        { labels: { hora_inicio: 'hora de inicio', hora_fin: 'hora de término' } },
      )
      const { fecha, hora_inicio = null, hora_fin = null } = sent
      // An exact date wins over weekdays. Filtering `WEEK` instead of the sent list sorts the days
      // and drops repeats: viernes, lunes, lunes becomes 'lunes,viernes'.
      const day = fecha || WEEK.filter(name => sent.dias_semana?.includes(name)).join(',')
      if (!day) throw invalid({ fecha: 'Indica una fecha o los días de la semana.' })
      // Comparing as text works because hours have leading zeros: '09:00' sorts before '10:30'.
      // Equal times are refused, and a single time passes without its partner.
      if (hora_inicio && hora_fin && hora_fin <= hora_inicio) {
        throw invalid({ hora_fin: 'La hora de término tiene que ser posterior a la de inicio.' })
      }
      const wanted = windowFor(incident, Number(sent.numero_fecha), sent.reemplaza)
      // The messages use the `number` that comes back from here, because the date may have landed
      // in another window than the one asked for.
      const { number, windows } = agreedIn(incident, wanted, { fecha: day, hora_inicio, hora_fin })
      change(incident, user, windows, `Fecha ${number} agendada: ${day}`)
      return back().with({ success: `Fecha ${number} agregada` })
    },
  ),

  del(
    'qpl.incidentes.eliminar-fecha',
    { path: '/qpl/incidentes/{incidente}/fechas-agendamiento/{numero}', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      // Compared as text, so '1' is found but '01' is not.
      const number = WINDOW_NUMBERS.find(known => String(known) === params.numero)
      if (!number) throw notFound()
      // The three fields are cleared together, so that no hours stay behind without their date.
      const window = {
        [`fecha_agendamiento_${number}`]: null,
        [`hora_inicio_${number}`]: null,
        [`hora_fin_${number}`]: null,
        // Whatever fills this window next isn't agreed with anybody yet.
        ...(incident.horario_confirmado === number && { horario_confirmado: null }),
      }
      change(incident, user, window, `Fecha ${number} eliminada`)
      return back().with({ success: `Fecha ${number} eliminada` })
    },
  ),
]
