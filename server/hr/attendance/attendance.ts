/*
 * Serves the attendance screens of human resources: the list and its workbook, a single day, the
 * verdicts on days and marks, and the photos. Each route that changes something first gets its day
 * from askedDay, which refuses people their own. Marks that enter a day are tried with fitTogether
 * and then handed to recount, which works out the figures anew; a verdict on the whole day goes
 * through decide and leaves marks and figures as they are. Marks set aside live in marcas_aparte,
 * where one without a descarte still waits.
 */
import { type AttendanceMarkKind, MARK_KINDS, MARKS, TO_DECIDE } from '@/hr/model/attendance'
import { storageUrl } from '@/lib/storageUrl'
import { nowIso } from '../../core/clock'
import type { Visit } from '../../core/context'
import { dayIn, localTime, momentOf, shownDay as writtenDay } from '../../core/days'
import { guardedFiles } from '../../core/guardedFiles'
import { filtered, paginated, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { back, backToList, page } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { permissionsOf, personName } from '../../core/staff'
import { max, oneOf, optional, required, validate } from '../../core/validation'
import { workbook } from '../../core/workbooks'
import { notify } from '../../shell/notify'
import { MAY } from '../permissions'
import { isOwnMatter } from '../rights'
import { askedSpan, countedState, isLate, listedDay, recount, waitingMarks, workday } from './days'
import { type AsideMark, attendanceDays, checkInPoints, type StoredDay, type StoredMark } from './records'
import { TIME } from './schedules'

const permission = MAY.manageAttendance
/**
 * The placeholder's name matters: askedDay reads the id from params.asistencia.
 */
const on = (last: string) => ({ path: `/rrhh/asistencia/{asistencia}/${last}`, permission })

/** The days that the list's filters ask for, the latest first. */
function askedDays({ query }: Visit): Saved<StoredDay>[] {
  // What waits may lie months back.
  const first = query.aprobacion === TO_DECIDE && !query.desde ? '2000-01-01' : query.desde
  // A missing or malformed bound falls back to a default: with only hasta=2024-03-31 the span runs
  // from 2024-03-01, 31 days with both ends counted.
  const [from, until] = askedSpan(first, query.hasta)
  return filtered(
    attendanceDays.where(({ fecha }) => fecha >= from && fecha <= until),
    {
      search: [({ user_id }) => personName(user_id), 'horario'],
      filters: [
        'estado',
        {
          // TO_DECIDE is answered from the waiting marks and not from the stored approval, so an
          // approved day with a mark still waiting is found under both.
          aprobacion: (day, wanted) =>
            wanted === TO_DECIDE ? waitingMarks(day).length > 0 : day.aprobacion === wanted,
        },
      ],
      sort: '-fecha',
      sortable: { colaborador: ({ user_id }) => personName(user_id) },
    },
  )
}

/** A day that whoever asks may decide about. */
function askedDay({ params }: Visit) {
  const day = attendanceDays.findOrFail(params.asistencia)
  // Stands before any validation or write, so a refused request changes nothing.
  if (isOwnMatter(day.user_id, permission))
    throw refused('Es tu propia jornada: la decide otra persona de Recursos Humanos.')
  return day
}

/**
 * Stores a verdict on the whole day without counting it anew.
 */
function decide(day: StoredDay, userId: number, changes: Partial<StoredDay>) {
  // The approval that the sender's screen showed. If user 7 has approved meanwhile, a verdict sent
  // with "pendiente" is refused to user 8 but not to user 7; without visto nothing is compared.
  const { visto } = validate({ visto: [optional, max(20)] })
  // Whoever decides twice without a connection saw the first state both times.
  if (visto && visto !== day.aprobacion && day.revisado_por_id !== userId)
    throw refused(
      `${personName(day.revisado_por_id) ?? 'Alguien'} cambió esta jornada mientras la veías: ahora está "${day.aprobacion}".`,
    )
  // The changes come first, so they can't replace the reviewer. Once es_provisoria is false,
  // discarding the last waiting mark no longer removes the day.
  attendanceDays.update(day.id, { ...changes, es_provisoria: false, revisado_por_id: userId })
}

/** The moment that a time means among the marks of a day: some begin the evening before, others end the next morning. */
function momentIn({ user_id, fecha, marcas }: StoredDay, tipo: AttendanceMarkKind, hora: string): string {
  // The same clock time on the day before, on the day itself and on the day after.
  const [eve, moment, next] = [-1, 0, 1].map(days => momentOf(dayIn(days, fecha), hora)) as [
    string,
    string,
    string,
  ]
  // An entry has no other mark to lean on, so workday tells which candidate belongs to this day.
  // The day itself is tried first and is also the fallback.
  if (tipo === 'entrada')
    return [moment, eve, next].find(one => workday(user_id, one).fecha === fecha) ?? moment
  const entry = marcas.find(mark => mark.tipo === 'entrada')?.momento
  if (!entry) throw invalid({ tipo: 'Anota primero la entrada.' })
  // The first candidate that is not before the entry. With an entry at 22:00 on the 5th, 06:00 on
  // the 4th and on the 5th are too early, so the 6th is taken.
  return [eve, moment].find(one => one >= entry) ?? next
}

const LONGEST_DAY_MS = 16 * 3_600_000

/** One after the other, and within one day of work. */
function fitTogether(marks: readonly StoredMark[]): boolean {
  // Takes the first mark of each kind in the order of MARK_KINDS and skips kinds without one. A
  // second mark of the same kind goes unnoticed here, so callers have to rule it out before.
  const times = MARK_KINDS.flatMap(kind => marks.find(({ tipo }) => tipo === kind)?.momento ?? [])
  // Equal times still count as in order.
  const isInOrder = times.every((time, index) => index === 0 || time >= times[index - 1]!)
  // From 09:00 to 01:00 the next morning is exactly 16 hours and fits; one minute more doesn't.
  // Without marks the difference is NaN and the answer is false.
  return isInOrder && Date.parse(times.at(-1)!) - Date.parse(times[0]!) <= LONGEST_DAY_MS
}

const time = (moment: string | null | undefined) => (moment ? localTime(moment).slice(11, 16) : null)
const reason = () => validate({ motivo: [required, max(500)] }).motivo

/** The waiting mark that was seen: known by its moment. */
function askedMark(day: StoredDay) {
  // If somebody else has decided the mark in the meantime, it is no longer among the waiting ones
  // and the request is refused.
  const { momento } = validate({ momento: [required, max(40)] })
  const mark = waitingMarks(day).find(one => one.momento === momento)
  if (!mark) throw refused('Esa marca ya está decidida.')
  // This is the very object held in marcas_aparte; accepting and discarding find it there again by
  // identity.
  return mark
}

/**
 * Ids give way to names. anotada_por_id is taken out of the mark but handed back to isLate, which
 * would otherwise call a mark noted by hand late.
 */
const shownMark = ({ punto_id, anotada_por_id, ...mark }: AsideMark) => ({
  ...mark,
  llego_tarde: isLate({ ...mark, anotada_por_id }),
  punto: checkInPoints.find(punto_id)?.nombre ?? null,
  anotada_por: personName(anotada_por_id),
})

export default [
  get('rrhh.asistencia.index', { permission }, visit => {
    // Pages are cut before listedDay runs, so only the rows of this page are worked out.
    const { data, ...place } = paginated(askedDays(visit), { size: 25 })
    // por_decidir counts days, not marks, whatever the filters say, and leaves out those that the
    // viewer may not decide.
    return page('hr/attendance/Index', {
      asistencias: { ...place, data: data.map(listedDay) },
      filters: sentFilters(),
      por_decidir: attendanceDays.where(
        day => waitingMarks(day).length > 0 && !isOwnMatter(day.user_id, permission),
      ).length,
      puedeExportar: permissionsOf(visit.user).includes(MAY.exportAttendance),
    })
  }),

  get('rrhh.asistencia.exportar', { permission: MAY.exportAttendance }, visit =>
    workbook(
      'asistencia',
      [
        { title: 'Fecha', value: day => day.fecha },
        { title: 'Colaborador', value: day => day.colaborador },
        { title: 'Horario', value: day => day.horario },
        { title: 'Entrada', value: day => time(day.hora_entrada) },
        { title: 'Salida colación', value: day => time(day.hora_salida_colacion) },
        { title: 'Regreso colación', value: day => time(day.hora_entrada_colacion) },
        { title: 'Salida', value: day => time(day.hora_salida) },
        { title: 'Horas', value: day => Number(day.horas_trabajadas) },
        { title: 'Horas extra', value: day => day.horas_extra },
        { title: 'Atraso (min)', value: day => day.minutos_atraso },
        { title: 'Estado', value: day => day.estado },
        { title: 'Aprobación', value: day => day.aprobacion },
        { title: 'Motivo', value: day => day.motivo },
      ],
      askedDays(visit).map(listedDay),
    ),
  ),

  get('rrhh.asistencia.show', { permission }, ({ params }) => {
    // Read without askedDay: people may look at their own day here, though not decide it.
    const day = attendanceDays.findOrFail(params.asistencia)
    // listedDay brings a short form of marcas_aparte too; the full one has to come after it to
    // take its place.
    return page('hr/attendance/Show', {
      asistencia: {
        ...listedDay(day),
        revisado_por: personName(day.revisado_por_id),
        marcas: day.marcas.map(shownMark),
        marcas_aparte: (day.marcas_aparte ?? []).map(shownMark),
      },
    })
  }),

  /** What somebody forgot to mark, or marked too late. What stood there stays readable beside it. */
  post('rrhh.asistencia.anotar', on('anotar'), visit => {
    const day = askedDay(visit)
    const { tipo, hora, motivo } = validate({
      tipo: [required, oneOf(...MARK_KINDS)],
      hora: [required, TIME],
      motivo: [required, max(500)],
    })
    const kind = tipo as AttendanceMarkKind
    // For anything but an entry this needs the entry to be there already, and refuses otherwise.
    const momento = momentIn(day, kind, hora)
    if (momento > nowIso()) throw invalid({ hora: 'Esa hora todavía no llega.' })
    // The new mark replaces whatever counted for its kind.
    const before = day.marcas.filter(mark => mark.tipo === kind)
    // With anotada_por_id set, the mark is neither shown as late nor counted as lacking a place,
    // though it arrives long after its moment and has no coordinates.
    const marks = [
      ...day.marcas.filter(mark => mark.tipo !== kind),
      {
        tipo: kind,
        momento,
        recibida: nowIso(),
        foto: null,
        latitud: null,
        longitud: null,
        precision: null,
        punto_id: null,
        anotada_por_id: visit.user.id,
        motivo,
      },
    ]
    // Checked on the finished set, with the replaced mark already out, and before anything is
    // stored.
    if (!fitTogether(marks)) throw invalid({ hora: 'A esa hora la marca no calza con las demás del día.' })
    // The replaced marks get the reason as their descarte, so they stay readable without waiting
    // for a decision.
    recount(day, marks, {
      marcas_aparte: [...(day.marcas_aparte ?? []), ...before.map(mark => ({ ...mark, descarte: motivo }))],
    })
    return back().with({ success: `${MARKS[kind].label} anotada a las ${hora}` })
  }),

  /** Marks that came too late to count by themselves. */
  post('rrhh.asistencia.aceptar', on('aceptar'), visit => {
    const day = askedDay(visit)
    const mark = askedMark(day)
    const marks = [...day.marcas, mark]
    // Has to be asked apart, since fitTogether sees only the first mark of a kind.
    if (day.marcas.some(({ tipo }) => tipo === mark.tipo))
      throw refused(`La jornada ya tiene ${MARKS[mark.tipo].label}: descarta esta, o corrige la hora.`)
    if (!fitTogether(marks))
      throw refused('No calza con las demás marcas del día: descártala y anota la hora correcta.')
    // The mark moves from one list to the other in a single update. recount also ends
    // es_provisoria, and the excuse that a provisional day was given.
    recount(day, marks, { marcas_aparte: day.marcas_aparte?.filter(one => one !== mark) })
    return back().with({ success: `${MARKS[mark.tipo].label} de las ${time(mark.momento)} aceptada` })
  }),
  post('rrhh.asistencia.descartar', on('descartar'), visit => {
    const day = askedDay(visit)
    const mark = askedMark(day)
    const descarte = reason()
    const { label } = MARKS[mark.tipo]
    const success = `${label} de las ${time(mark.momento)} descartada`
    // A provisional day exists only for its waiting marks. With two of them, the first discard
    // keeps the day and the second removes it; the descarte goes with it, so the person is told by
    // a notice.
    if (day.es_provisoria && waitingMarks(day).length === 1) {
      attendanceDays.remove(day.id)
      notify({
        usuario_id: day.user_id,
        tipo: 'rechazo',
        titulo: 'Marca de asistencia descartada',
        mensaje: `${label} del ${writtenDay(day.fecha)}: ${descarte}`,
      })
      // The day's own page is gone by now, so the way leads to the list.
      return backToList('rrhh.asistencia.index').with({ success })
    }
    // The mark stays with its descarte, which is what takes it out of waitingMarks.
    attendanceDays.update(day.id, {
      marcas_aparte: day.marcas_aparte?.map(one => (one === mark ? { ...one, descarte } : one)),
    })
    return back().with({ success })
  }),

  post('rrhh.asistencia.aprobar', on('aprobar'), visit => {
    const day = askedDay(visit)
    const { user } = visit
    // The motive of an excused day is its excuse and stays; on other days it may be that of an
    // earlier rejection, and is cleared.
    decide(day, user.id, { aprobacion: 'aprobado', motivo: day.estado === 'justificado' ? day.motivo : null })
    return back().with({ success: 'Jornada aprobada' })
  }),
  post('rrhh.asistencia.rechazar', on('rechazar'), visit => {
    const day = askedDay(visit)
    const { user } = visit
    // Read before decide, so a missing reason leaves the day untouched.
    const motivo = reason()
    // What had been excused counts again as it was.
    decide(day, user.id, { estado: countedState(day), aprobacion: 'rechazado', motivo })
    if (day.user_id !== user.id)
      notify({
        usuario_id: day.user_id,
        tipo: 'rechazo',
        titulo: 'Jornada rechazada',
        mensaje: `${writtenDay(day.fecha)}: ${motivo}`,
        url: urlOf('mi-panel.mi-asistencia.historial'),
      })
    return back().with({ success: 'Jornada rechazada' })
  }),
  post('rrhh.asistencia.justificar', on('justificar'), visit => {
    const day = askedDay(visit)
    const { user } = visit
    // Figures stay as they were, so a later rejection can still get the counted state from
    // minutos_atraso and the marks.
    decide(day, user.id, { estado: 'justificado', aprobacion: 'aprobado', motivo: reason() })
    return back().with({
      success: `${writtenDay(day.fecha)} quedó justificado para ${personName(day.user_id) ?? 'la persona'}`,
    })
  }),

  /** The photos of the marks: for human resources, and for whoever is on them. */
  guardedFiles('asistencia', ({ user }, address) => {
    // null stands for no photo that this visitor may see, whether or not there is one.
    if (!user) return null
    const managesAll = permissionsOf(user).includes(permission)
    for (const { user_id, marcas, marcas_aparte = [] } of attendanceDays.all()) {
      if (!managesAll && user_id !== user.id) continue
      // Marks set aside are searched too, even discarded ones, because their photos are still
      // shown with the day.
      const mark = [...marcas, ...marcas_aparte].find(({ foto }) => foto && storageUrl(foto) === address)
      if (mark) return { name: `${MARKS[mark.tipo].label}.jpg` }
    }
    return null
  }),
]
