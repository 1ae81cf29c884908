import type { AttendanceDayRecord, AttendanceMarkKind, QrCheckInPoint } from '@/hr/model/attendance'
import type { OvertimeRequest } from '@/hr/model/overtime'
import type { WorkScheduleRecord } from '@/hr/model/schedules'
import type { PlannedShiftRecord } from '@/hr/model/shifts'
import { sum } from '@/lib/amounts'
import { holdsWork } from '../../accounts/users/openWork'
import { today } from '../../core/days'
import { collection } from '../../core/records'
import { fileOf } from '../records'
import { type Duty, hoursFrom } from './workday'

export type StoredMark = {
  tipo: AttendanceMarkKind
  /** When it was made, as the phone says. */
  momento: string
  /** When it got here. */
  recibida: string
  /** Path of a private file. */
  foto: string | null
  latitud: number | null
  longitud: number | null
  precision: number | null
  punto_id: number | null
  /** Who of human resources wrote it down, and why: such a mark has neither photo nor place. */
  anotada_por_id?: number
  motivo?: string
}
/** Doesn't count: it waits for human resources, or they said with a reason that it isn't to. */
export type AsideMark = StoredMark & { descarte?: string | null }

type Counted = 'horario' | 'estado' | 'horas_trabajadas' | 'horas_extra' | 'minutos_atraso'
export type StoredDay = Pick<AttendanceDayRecord, 'id' | 'fecha' | 'motivo' | Counted> & {
  user_id: number
  marcas: StoredMark[]
  marcas_aparte?: AsideMark[]
  /** It stands only for a mark that came long after: nobody was missed then, whatever the mark says. */
  es_provisoria?: boolean
  /** What was to be worked that day; schedules change. */
  plan?: Duty | null
  aprobacion: 'pendiente' | 'aprobado' | 'rechazado'
  revisado_por_id?: number | null
}

export const attendanceDays = collection<StoredDay>('asistencia', {
  defaults: { marcas: [], aprobacion: 'pendiente' },
})

export const schedules = collection<WorkScheduleRecord>('horarios_trabajo', {
  defaults: { dias_laborales: [], es_rotativo: false, es_nocturno: false, activo: true },
})
/** Under which somebody works, as their file says. */
export const scheduleOf = (userId: number) => schedules.find(fileOf(userId)?.id_horario_trabajo)

export const checkInPoints = collection<QrCheckInPoint>('qr_ubicaciones', { defaults: { activo: true } })

export type StoredRequest = OvertimeRequest & {
  revisado_por_id?: number | null
  /** The day on which it was approved. */
  aprobada_el?: string
}
export const overtimeRequests = collection<StoredRequest>('horas_extra', {
  defaults: { estado: 'pendiente' },
})

export const overtimeHours = ({ fecha, hora_inicio, hora_fin }: OvertimeRequest) =>
  hoursFrom(fecha, hora_inicio, hora_fin)

/** "2025-03": hours go with the pay of the month in which they were worked, or approved later. */
export function paidIn({ aprobada_el, fecha }: StoredRequest): string {
  const day = fecha.slice(0, 10)
  return (aprobada_el && aprobada_el > day ? aprobada_el : day).slice(0, 7)
}

type Paid = {
  /** "2025-03" */
  month: string
  /** The first and the last day of the contract, as far as they are known. */
  from: string
  until: string
}

/**
 * The hours that somebody is paid on top in a month: those that human resources approved in it. What was worked on the last
 * days of a month and approved in the next one would be in neither pay, did the day of work count. What was approved ahead
 * is paid once it was worked. With a contract's last month goes what was approved since: nothing is paid after it.
 */
export const approvedOvertime = (user_id: number, { month, from, until }: Paid): number =>
  sum(
    overtimeRequests
      .where(one => {
        const day = one.fecha.slice(0, 10)
        const isDue = paidIn(one) === month || (until.startsWith(month) && paidIn(one) > month)
        const isWithin = from <= day && (!until || day <= until)
        return one.user_id === user_id && one.estado === 'aprobada' && isDue && isWithin
      })
      .map(overtimeHours),
  )

export type StoredShift = Omit<PlannedShiftRecord, 'usuarios' | 'usuarios_count' | 'creado_por'> & {
  usuarios: number[]
  creado_por_id?: number | null
}
export const plannedShifts = collection<StoredShift>('turnos_planificados', {
  defaults: { dias: [], usuarios: [], activo: true },
})
holdsWork('turno planificado', 'turnos planificados', person =>
  plannedShifts.count(
    ({ activo, usuarios, fecha_fin }) =>
      activo && usuarios.includes(person) && today() <= (fecha_fin ?? '').slice(0, 10),
  ),
)
