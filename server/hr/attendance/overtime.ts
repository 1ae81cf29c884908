/*
 * Takes requests for overtime from staff and lets human resources approve or reject them. A
 * request starts as 'pendiente' and moves on only through the routes here that first check its
 * present state, so an answer given on an outdated screen is refused. Approval stores the day on
 * which it was given, from which paidIn derives the month of pay; once that month is over, the
 * request can't be rejected any more. Deciding also notifies whoever asked.
 */
import type { OvertimeRequest } from '@/hr/model/overtime'
import { minutesBetween } from '@/hr/model/schedules'
import { round } from '@/lib/amounts'
import { formatNumber } from '@/lib/format'
import type { Visit } from '../../core/context'
import { shownDay, today } from '../../core/days'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { invalid, notFound, refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { permissionsOf, personName, type StaffUser } from '../../core/staff'
import { date, matches, max, oneOf, optional, required, validate } from '../../core/validation'
import { notify } from '../../shell/notify'
import { MAY } from '../permissions'
import { isOwnMatter, reader } from '../rights'
import { overtimeHours, overtimeRequests, paidIn, type StoredRequest } from './records'
import { SAME_TIME, TIME } from './schedules'
import { spanOf } from './workday'

const decides = (user: StaffUser) => permissionsOf(user).includes(MAY.manageAttendance)
/**
 * The placeholder has to be called solicitud, since pending reads params.solicitud.
 */
const on = (last: string, permission: string) => ({
  path: `/rrhh/horas-extra/{solicitud}/${last}`,
  permission,
})

type Span = Pick<OvertimeRequest, 'fecha' | 'hora_inicio' | 'hora_fin'>
/** Also where one of them began the evening before. */
function overlap(one: Span, other: Span): boolean {
  // spanOf turns both into moments, with the end on the next day where it is earlier than the
  // start. So 22:00 to 02:00 on the 6th overlaps 01:00 to 03:00 on the 7th.
  const [[start, end], [otherStart, otherEnd]] = [one, other].map(({ fecha, hora_inicio, hora_fin }) =>
    spanOf(fecha, hora_inicio, hora_fin),
  ) as [[number, number], [number, number]]
  // Both comparisons are strict: 18:00 to 20:00 and 20:00 to 22:00 only touch, and may both be
  // asked for.
  return start < otherEnd && otherStart < end
}

/** More than this is a slip: whoever confuses both times asks for most of a day. */
const MOST_HOURS = 12

/**
 * seen is the state that the sender believes the request to be in. If somebody has decided or
 * cancelled it meanwhile, the action stops here before anything is written.
 */
function pending({ params }: Visit, seen = 'pendiente') {
  const request = overtimeRequests.findOrFail(params.solicitud)
  if (request.estado !== seen) throw refused(`La solicitud ya no está ${seen}.`)
  return request
}

/** The pay of that month is over: nobody takes it back by a word here. */
const isPaid = (request: StoredRequest) =>
  request.estado === 'aprobada' && paidIn(request) < today().slice(0, 7)

function decidable(visit: Visit, seen?: string) {
  const request = pending(visit, seen)
  if (isOwnMatter(request.user_id, MAY.manageAttendance))
    throw refused('Es tu propia solicitud: la decide otra persona de Recursos Humanos.')
  return request
}

/** Whoever asked would look for the answer every day. */
function tellAnswer({ user_id, fecha }: OvertimeRequest, answer: string, comment?: string | null) {
  // Whoever acts on their own request already knows the answer.
  if (user_id === reader().id) return
  notify({
    usuario_id: user_id,
    tipo: answer === 'aprobadas' ? 'aprobacion' : 'rechazo',
    titulo: `Horas extra ${answer}`,
    mensaje: `${shownDay(fecha)}${comment ? `: ${comment}` : ''}`,
    url: urlOf('rrhh.horas-extra.index'),
  })
}

export default [
  get('rrhh.horas-extra.index', { permission: [MAY.clockIn, MAY.manageAttendance] }, ({ user }) => {
    const seesAll = decides(user)
    const rows = filtered(seesAll ? overtimeRequests.all() : overtimeRequests.where({ user_id: user.id }), {
      search: ['motivo', ({ user_id }) => personName(user_id)],
      filters: ['estado'],
      sort: '-fecha',
    })
    // Names and hours are worked out after paging, so only for the rows that are sent.
    const { data, ...place } = paginated(rows)
    return page('hr/overtime/HorasExtra', {
      solicitudes: {
        ...place,
        data: data.map(request => ({
          ...request,
          colaborador: personName(request.user_id) ?? '—',
          horas: overtimeHours(request),
          revisado_por: personName(request.revisado_por_id),
          pagada: isPaid(request),
          es_propia: isOwnMatter(request.user_id, MAY.manageAttendance),
        })),
      },
      filters: sentFilters(),
      puedeDecidir: seesAll,
      puedePedir: permissionsOf(user).includes(MAY.clockIn),
    })
  }),
  post('rrhh.horas-extra.store', { permission: MAY.clockIn }, ({ user }) => {
    // The pattern for fecha has no end, so a time may follow the day; spanOf and paidIn cut it to
    // ten characters.
    const values = validate(
      {
        fecha: [required, date, matches(/^\d{4}-\d\d-\d\d/)],
        hora_inicio: [required, TIME],
        hora_fin: [required, TIME],
        motivo: [required, max(500)],
      },
      { labels: { hora_inicio: 'inicio', hora_fin: 'término' } },
    )
    // An end before the start counts as the next day: 20:30 to 18:00 gives 21.5 hours and is
    // refused as a swap, while 20:00 to 08:00 gives exactly 12 and passes.
    const hours = minutesBetween(values.hora_inicio, values.hora_fin) / 60
    if (hours === 0) throw invalid({ hora_fin: SAME_TIME })
    if (hours > MOST_HOURS)
      throw invalid({
        hora_fin: `De ${values.hora_inicio} a ${values.hora_fin} son ${formatNumber(round(hours, 1))} horas: revisa cuál es el inicio.`,
      })
    // Rejected and cancelled requests don't block the same hours from being asked for again.
    const isAsked = overtimeRequests.first(
      one =>
        one.user_id === user.id && ['pendiente', 'aprobada'].includes(one.estado) && overlap(one, values),
    )
    // Whoever asks twice for the same hours would be paid twice.
    if (isAsked) throw invalid({ hora_inicio: 'Ya pediste horas extra a esa hora.' })
    overtimeRequests.create({ ...values, user_id: user.id, estado: 'pendiente' })
    return back().with({ success: 'Solicitud enviada a Recursos Humanos' })
  }),
  post('rrhh.horas-extra.cancelar', on('cancelar', MAY.clockIn), visit => {
    // Somebody else's request is answered like one that doesn't exist, so its number reveals
    // nothing.
    if (overtimeRequests.findOrFail(visit.params.solicitud).user_id !== visit.user.id) throw notFound()
    overtimeRequests.update(pending(visit).id, { estado: 'cancelada' })
    return back().with({ success: 'Solicitud cancelada' })
  }),
  post('rrhh.horas-extra.aprobar', on('aprobar', MAY.manageAttendance), visit => {
    const request = decidable(visit)
    const { comentario } = validate({ comentario: [optional, max(500)] })
    // aprobada_el decides the month of pay: hours worked on 2025-03-30 and approved on 2025-04-02
    // go with "2025-04".
    overtimeRequests.update(request.id, {
      estado: 'aprobada',
      comentario,
      revisado_por_id: visit.user.id,
      aprobada_el: today(),
    })
    tellAnswer(request, 'aprobadas', comentario)
    return back().with({ success: 'Horas extra aprobadas' })
  }),
  post('rrhh.horas-extra.rechazar', on('rechazar', MAY.manageAttendance), visit => {
    // visto has to be read before the request is looked up, as it chooses the state to expect.
    // Without it only a pending request can be rejected; with 'aprobada' an approval can be taken
    // back.
    const { comentario, visto } = validate({
      comentario: [required, max(500)],
      visto: [optional, oneOf('pendiente', 'aprobada')],
    })
    // What was approved by mistake would be paid.
    const request = decidable(visit, visto ?? undefined)
    // Hours worked and approved in March can still be rejected until the end of March; from 1
    // April "2025-03" is less than "2025-04" and they stay.
    if (isPaid(request)) throw refused('Estas horas ya se pagaron con un sueldo anterior.')
    overtimeRequests.update(request.id, { estado: 'rechazada', comentario, revisado_por_id: visit.user.id })
    tellAnswer(request, 'rechazadas', comentario)
    return back().with({ success: 'Solicitud rechazada' })
  }),
]
