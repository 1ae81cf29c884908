/*
 * Lets staff make their own attendance marks and look back at their days. A press is validated,
 * its photo stored, its moment settled and the workday found from that moment; only then is its
 * kind checked against the marks already made and handed to addMark, which tells whether it has to
 * wait for human resources. The history and the calendar read the stored days by the visitor's
 * user_id and pass them through shownDay.
 */
import { type AttendanceMarkKind, attendanceLook, MARK_KINDS, MARKS, nextMarks } from '@/hr/model/attendance'
import { nowIso } from '../../core/clock'
import type { Visit } from '../../core/context'
import { dayIn, dayOf, localDay, localTime, shownDay as writtenDay } from '../../core/days'
import { madeAt } from '../../core/headers/madeAt'
import { sentPosition } from '../../core/headers/position'
import { filtered, sentFilters } from '../../core/lists'
import { refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { image, max, min, number, oneOf, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { addMark, askedSpan, isLate, marksOf, shownDay, workday } from './days'
import { attendanceDays, checkInPoints } from './records'

const permission = MAY.clockIn
/**
 * An empty, unknown or inactive code gives undefined alike. The page then reports punto_vencido if
 * a code was sent, while a mark is still taken, with punto_id null.
 */
const pointOf = (codigo: unknown) =>
  codigo ? checkInPoints.first({ codigo: String(codigo), activo: true }) : undefined

const COLOURS: Record<string, string> = {
  presente: '#16a34a',
  atraso: '#d97706',
  ausente: '#dc2626',
  justificado: '#2563eb',
}

const clockText = (moment: string | null | undefined) => (moment ? localTime(moment).slice(11, 16) : null)

/** Only what waited on a phone has a time of its own. Of what comes straight from the press, the phone's clock knows less. */
function momentOfMark(visit: Visit): string {
  const [said, recibida] = [madeAt(visit), nowIso()]
  // A queued mark keeps the phone's time however late it arrives; one sent directly gives way to
  // the time of receipt when isLate says so.
  return !visit.headers.has('X-Queued-At') && isLate({ momento: said, recibida }) ? recibida : said
}

export default [
  get('mi-panel.mi-asistencia.index', { permission }, ({ user, query }) => {
    const { fecha, desde, hasta, duty, day } = workday(user.id)
    const point = pointOf(query.punto)
    // por_decidir compares by identity: marksOf has to hand out the very objects held in
    // day.marcas, since a copy would show as undecided. day! relies on marksOf giving no marks
    // where there is no day.
    return page('hr/clockIn/MyAttendanceIndex', {
      jornada: {
        fecha,
        desde,
        hasta,
        marcas: marksOf(day).map(mark => ({
          tipo: mark.tipo,
          momento: mark.momento,
          por_decidir: !day!.marcas.includes(mark),
        })),
      },
      horario: duty
        ? { nombre: duty.nombre, entrada: duty.hora_entrada, salida: duty.hora_salida, libre: !duty.isDue }
        : null,
      punto: point ? { nombre: point.nombre, codigo: point.codigo } : null,
      punto_vencido: Boolean(query.punto) && !point,
    })
  }),

  post('mi-panel.mi-asistencia.marcar', { permission }, async visit => {
    const { tipo, foto, precision, punto } = validate({
      tipo: [required, oneOf(...MARK_KINDS)],
      foto: [required, image, max(10_240)],
      precision: [optional, number, min(0)],
      punto: [optional, max(64)],
    })
    const position = sentPosition()
    const path = await storePrivate(foto, 'asistencia')
    const momento = momentOfMark(visit)
    // The day comes from the mark's moment, not from now, so a mark queued last night is checked
    // against last night's marks. Nothing is awaited from here to addMark, so within one process
    // two presses sent together can't both pass the checks below.
    const { day } = workday(visit.user.id, momento)
    const done = marksOf(day).map(mark => mark.tipo)
    const { label } = MARKS[tipo]
    if (done.includes(tipo)) throw refused(`Ya marcaste ${label} en esta jornada.`)
    if (!nextMarks(done).includes(tipo)) throw refused(`${label} no corresponde ahora: recarga la página.`)
    // precision follows the spread of position, so the validated value wins over one that position
    // may bring.
    const { waits } = addMark(visit.user.id, {
      tipo: tipo as AttendanceMarkKind,
      momento,
      recibida: nowIso(),
      foto: path,
      ...position,
      precision: precision ?? null,
      punto_id: pointOf(punto)?.id ?? null,
    })
    const at = clockText(momento)
    if (!waits) return back().with({ success: `${label} registrada a las ${at}` })
    const when = `${writtenDay(localDay(momento))} a las ${at}`
    return back().with({ warning: `${label} del ${when}: contará cuando Recursos Humanos la acepte` })
  }),

  get('mi-panel.mi-asistencia.historial', { permission }, ({ user, query }) => {
    const [from, until] = askedSpan(query.desde, query.hasta)
    const own = attendanceDays.where(
      ({ user_id, fecha }) => user_id === user.id && fecha >= from && fecha <= until,
    )
    return page('hr/attendance/Historial', {
      historial: filtered(own, { filters: ['estado'], sort: '-fecha' }).map(shownDay),
      filters: { desde: '', hasta: '', estado: '', ...sentFilters() },
    })
  }),

  get('mi-panel.mi-asistencia.calendario', { permission }, () => page('hr/attendance/Calendario')),

  get('mi-panel.mi-asistencia.calendario.eventos', { permission }, ({ user, query }) => {
    const from = dayOf(query.start) || dayIn(-31)
    // The end is the first moment that isn't in sight any more.
    const until = dayOf(query.end) || dayIn(1)
    // Days are compared as text, which works for year-month-day. Unlike in the history, the end is
    // left out: the default dayIn(1) is tomorrow, so today is still shown.
    return attendanceDays
      .where(({ user_id, fecha }) => user_id === user.id && fecha >= from && fecha < until)
      .map(day => {
        const shown = shownDay(day)
        const color = COLOURS[day.estado] ?? '#6b7280'
        // The title drops a missing time: "08:30 - 18:00", or "08:30" alone before the exit, and
        // the label of the state where there is neither.
        return {
          id: day.id,
          title:
            [clockText(shown.hora_entrada), clockText(shown.hora_salida)].filter(Boolean).join(' - ') ||
            attendanceLook(day.estado, 'history').label,
          start: day.fecha,
          allDay: true,
          backgroundColor: color,
          borderColor: color,
          extendedProps: {
            hora_entrada: clockText(shown.hora_entrada),
            hora_salida: clockText(shown.hora_salida),
            horas_trabajadas: shown.horas_trabajadas,
            horas_extra: shown.horas_extra,
            minutos_atraso: shown.minutos_atraso,
            horario: shown.horario,
            estado: shown.estado,
          },
        }
      })
  }),
]
