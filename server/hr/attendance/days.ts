import { type AttendanceDayRecord, type AttendanceMarkKind, MARK_KINDS } from '@/hr/model/attendance'
import { now, nowIso } from '../../core/clock'
import { dayIn, localDay, today } from '../../core/days'
import { daily } from '../../core/due'
import type { Saved } from '../../core/records'
import { personName, users } from '../../core/staff'
import { MAY } from '../permissions'
import { employeeFiles } from '../records'
import { isOwnMatter } from '../rights'
import { dutyOn, shiftOn } from './duty'
import { attendanceDays, type StoredDay, type StoredMark, schedules } from './records'
import { type Duty, dayFigures, workdayOf } from './workday'

type Day = Saved<StoredDay>

const dayOfPerson = (userId: number, fecha: string) =>
  attendanceDays.first(day => day.fecha === fecha && day.user_id === userId)

/** What still waits for human resources. */
export const waitingMarks = ({ marcas_aparte = [] }: Pick<StoredDay, 'marcas_aparte'>) =>
  marcas_aparte.filter(({ descarte }) => !descarte)

/** All that somebody has said of a day: nobody marks the same twice because it still waits. */
export const marksOf = (day: StoredDay | undefined) => (day ? [...day.marcas, ...waitingMarks(day)] : [])

function isOpen(day: StoredDay | undefined): boolean {
  const done = marksOf(day).map(({ tipo }) => tipo)
  return done.includes('entrada') && !done.includes('salida')
}

/** What was to be worked on a day that is over, whatever their schedule has become since; today what is planned by now. */
function plannedOn(userId: number, fecha: string): Duty | undefined {
  const plan = fecha < today() ? dayOfPerson(userId, fecha)?.plan : undefined
  return plan === undefined ? dutyOn(userId, fecha) : (plan ?? undefined)
}

/** The day that somebody works on at a moment. */
export function workday(userId: number, moment = nowIso()) {
  const place = workdayOf(
    moment,
    day => plannedOn(userId, day),
    day => isOpen(dayOfPerson(userId, day)),
  )
  return { ...place, duty: plannedOn(userId, place.fecha), day: dayOfPerson(userId, place.fecha) }
}

/** Up to so long a phone may wait for a connection, and its marks still count by themselves. */
const LONGEST_WAIT_MS = 3 * 24 * 3_600_000

/**
 * Only human resources rewrite a day that they have decided, or one long past. Whoever is still at work goes on with a day
 * that was approved early.
 */
function needsDecision(day: StoredDay | undefined, mark: StoredMark): boolean {
  if (now() - Date.parse(mark.momento) > LONGEST_WAIT_MS) return true
  if (!day || day.aprobacion === 'pendiente') return false
  return day.aprobacion === 'rechazado' || day.marcas.length === 0 || isLate(mark)
}

/** A mark gets into its day, which is counted anew, or waits there for human resources. */
export function addMark(userId: number, mark: StoredMark): { waits: boolean } {
  const { fecha, duty, day } = workday(userId, mark.momento)
  const waits = needsDecision(day, mark)
  const held =
    day ??
    attendanceDays.create({
      user_id: userId,
      fecha,
      ...planned(duty),
      marcas: [],
      aprobacion: 'pendiente',
      ...dayFigures(fecha, [], duty),
      // Until somebody accepts the mark, nobody was missed: absences had been noted by then.
      ...(waits && {
        es_provisoria: true,
        estado: 'justificado',
        motivo: 'Solo tiene una marca por decidir',
      }),
      ...(!waits && !duty?.isDue && { estado: 'justificado', motivo: 'No era día de trabajo' }),
    })
  if (waits) attendanceDays.update(held.id, { marcas_aparte: [...(held.marcas_aparte ?? []), mark] })
  // Whoever is at work follows what is planned by now.
  else recount({ ...held, ...planned(duty) }, [...held.marcas, mark])
  return { waits }
}

const planned = (duty: Duty | undefined) => ({ horario: duty?.nombre ?? null, plan: duty ?? null })

/** The day as these marks make it, by what was planned then: whoever approved it has seen another one. */
export function recount(day: Day, marks: StoredMark[], more: Partial<StoredDay> = {}): Day {
  const duty = day.plan === undefined ? dutyOn(day.user_id, day.fecha) : (day.plan ?? undefined)
  const marcas = marks.toSorted((one, other) => MARK_KINDS.indexOf(one.tipo) - MARK_KINDS.indexOf(other.tipo))
  // Whoever was excused for coming late stays so; an excused absence with marks was none.
  const isExcused = day.estado === 'justificado' && day.marcas.length > 0
  return attendanceDays.update(day.id, {
    ...dayFigures(day.fecha, marcas, duty),
    ...(isExcused
      ? { estado: 'justificado' }
      : { aprobacion: 'pendiente' as const, motivo: null, revisado_por_id: null }),
    ...planned(duty),
    marcas,
    es_provisoria: false,
    ...more,
  })
}

/** A phone's clock can be turned back: what arrives so much later than it says is shown as such. */
const LATE_MS = 2 * 60_000
export const isLate = ({
  momento,
  recibida,
  anotada_por_id,
}: Pick<StoredMark, 'momento' | 'recibida' | 'anotada_por_id'>) =>
  !anotada_por_id && Date.parse(recibida) - Date.parse(momento) > LATE_MS

/** As the employee reads it. */
export function shownDay({ marcas, marcas_aparte, ...day }: Day): AttendanceDayRecord {
  const at = (kind: AttendanceMarkKind) => marcas.find(({ tipo }) => tipo === kind)?.momento ?? null
  const { id, fecha, horario, estado, horas_trabajadas, horas_extra, minutos_atraso, aprobacion, motivo } =
    day
  return {
    id,
    fecha,
    horario,
    estado,
    horas_trabajadas: Number(horas_trabajadas ?? 0).toFixed(1),
    horas_extra,
    minutos_atraso,
    aprobacion,
    motivo: motivo ?? null,
    hora_entrada: at('entrada'),
    hora_salida_colacion: at('salida_colacion'),
    hora_entrada_colacion: at('entrada_colacion'),
    hora_salida: at('salida'),
    marcas_aparte: (marcas_aparte ?? []).map(({ tipo, momento, descarte }) => ({
      tipo,
      momento,
      descarte: descarte ?? null,
    })),
    marcas_anotadas: marcas.flatMap(({ tipo, momento, motivo }) => (motivo ? { tipo, momento, motivo } : [])),
  }
}

/** As human resources read it. */
export const listedDay = (day: Day) => ({
  ...shownDay(day),
  colaborador: personName(day.user_id) ?? '—',
  marcas_tarde: day.marcas.filter(isLate).length,
  sin_ubicacion: day.marcas.filter(({ latitud, anotada_por_id }) => latitud === null && !anotada_por_id)
    .length,
  sin_salida: isOpen(day) && day.fecha < today(),
  por_decidir: waitingMarks(day).length,
  es_propia: isOwnMatter(day.user_id, MAY.manageAttendance),
})

/** How a day went by its marks, whatever human resources had decided. */
export const countedState = ({ marcas, minutos_atraso }: StoredDay) =>
  marcas.length === 0 ? 'ausente' : minutos_atraso ? 'atraso' : 'presente'

/** Yesterday, where it was a working day on which nobody came. Files, schedules and shifts count from the day after their first. */
function noteAbsences(): void {
  const fecha = dayIn(-1)
  const isKept = ({ created_at }: { created_at: string }) => localDay(created_at) < fecha
  for (const file of employeeFiles.all()) {
    const { user_id, id_horario_trabajo, fecha_ingreso, fecha_termino } = file
    const plan = shiftOn(user_id, fecha) ?? schedules.find(id_horario_trabajo)
    if (!plan?.activo || !isKept(plan) || !isKept(file)) continue
    const duty = dutyOn(user_id, fecha)
    const isEmployed =
      users.find(user_id)?.estado_usuario === 'Activo' &&
      (fecha_ingreso ?? '') <= fecha &&
      (!fecha_termino || fecha <= fecha_termino)
    if (!duty?.isDue || !isEmployed || dayOfPerson(user_id, fecha)) continue
    attendanceDays.create({
      user_id,
      fecha,
      ...planned(duty),
      marcas: [],
      aprobacion: 'pendiente',
      ...dayFigures(fecha, [], duty),
    })
  }
}

daily('rrhh.ausencias', '05:30', noteAbsences)

/** A span that the query names, and without one the last 31 days. */
export function askedSpan(from: unknown, until: unknown): [from: string, until: string] {
  const dayIn31 = (last: string) => dayIn(-30, last)
  const isDay = (value: unknown): value is string =>
    /^\d{4}-\d\d-\d\d$/.test(String(value ?? '')) && !Number.isNaN(Date.parse(String(value)))
  const last = isDay(until) ? until : today()
  return [isDay(from) ? from : dayIn31(last), last]
}
