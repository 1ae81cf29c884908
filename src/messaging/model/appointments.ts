import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type AppointmentState =
  'pendiente' | 'confirmada' | 'completada' | 'cancelada' | 'reprogramada' | 'no_asistio'

/** A client's hour with a professional. Bots write some names in another way. */
export type Appointment = {
  id: number
  cliente_nombre?: Text
  nombre_cliente?: Text
  cliente_telefono?: Text
  telefono?: Text
  cliente_email?: Text
  email?: Text
  /** `2026-03-05` */
  fecha: string
  /** `10:30`, perhaps with seconds. */
  hora_inicio: string
  hora_fin: string
  estado?: AppointmentState | (string & {}) | null
  notas?: Text
  id_agente_asignado?: number | null
  id_profesional?: number | null
  profesional?: Partial<
    Pick<Professional, 'nombre' | 'nombre_completo' | 'especialidad' | 'color' | 'foto_url'>
  > | null
  /** As it was when the appointment was made. */
  profesional_nombre?: Text
}

export type Professional = {
  id: number
  nombre: string
  apellido?: Text
  nombre_completo?: string
  especialidad?: Text
  color?: Text
  foto_url?: Text
  /** Start times; without a list, those of the whole day. */
  horarios_disponibles?: string[] | null
  /** The colleague whose Google calendar may follow. */
  id_usuario?: number | null
  google_sync_enabled?: boolean
}

export type AppointmentStats = Partial<
  Record<'total' | 'pendientes' | 'confirmadas' | 'completadas' | 'canceladas' | 'no_asistieron', number>
> & {
  por_profesional?: { profesional: { id: number; nombre: string; color?: Text }; total: number }[]
}

/** Says when bots may offer an hour. */
export type AvailabilityRule = {
  id: number
  nombre: string
  dias_semana?: string[] | null
  horarios_disponibles?: string[] | null
  duracion_bloque_minutos?: number | null
  max_citas_por_dia?: number | null
  max_citas_por_bloque?: number | null
  /** Days without any appointment. */
  fechas_bloqueadas?: string[] | null
  dias_anticipacion_min?: number | null
  dias_anticipacion_max?: number | null
  activo?: boolean | null
}

const PENDING = { label: 'Pendiente', tone: 'warning' } as const

export const appointmentStates = defineVocabulary<AppointmentState>(
  {
    pendiente: PENDING,
    confirmada: { label: 'Confirmada', tone: 'success' },
    completada: {
      label: 'Completada',
      tone: 'success',
      look: 'bg-emerald-600/15 text-emerald-800 dark:text-emerald-300',
    },
    cancelada: { label: 'Cancelada', tone: 'error' },
    reprogramada: {
      label: 'Reprogramada',
      tone: 'primary',
      look: 'bg-purple-500/12 text-purple-800 dark:text-purple-300',
    },
    no_asistio: { label: 'No asistió', tone: 'neutral' },
  },
  PENDING,
)

export const stateOf = ({ estado }: Pick<Appointment, 'estado'>): AppointmentState =>
  appointmentStates.has(estado) ? estado : 'pendiente'

/** Where people may lead an appointment from its present state. */
export const nextStates: Record<AppointmentState, AppointmentState[]> = {
  pendiente: ['confirmada', 'completada', 'no_asistio', 'cancelada'],
  confirmada: ['completada', 'no_asistio', 'cancelada'],
  reprogramada: [],
  no_asistio: [],
  cancelada: [],
  completada: [],
}

export const weekdays = [
  { value: 'lunes', label: 'Lunes' },
  { value: 'martes', label: 'Martes' },
  { value: 'miercoles', label: 'Miércoles' },
  { value: 'jueves', label: 'Jueves' },
  { value: 'viernes', label: 'Viernes' },
  { value: 'sabado', label: 'Sábado' },
  { value: 'domingo', label: 'Domingo' },
] as const

/** Every half hour from 07:00 to 21:30. */
export const DEFAULT_TIME_SLOTS: readonly string[] = Array.from({ length: 30 }, (_, place) =>
  clockTime(7 * 60 + place * 30),
)

export const PROFESSIONAL_COLORS = [
  '#3B82F6',
  '#10B981',
  '#F59E0B',
  '#EF4444',
  '#8B5CF6',
  '#06B6D4',
  '#EC4899',
  '#84CC16',
  '#F97316',
  '#6366F1',
] as const
const NO_COLOR = '#6B7280'

export const colorOfProfessional = (professional: { color?: Text } | null | undefined) =>
  professional?.color || NO_COLOR

export const professionalName = ({ nombre_completo, nombre, apellido }: Partial<Professional>) =>
  nombre_completo || [nombre, apellido].filter(Boolean).join(' ')

/** `10:00:00` is 10:00 to people. */
export const shortTime = (time: string | null | undefined) => time?.slice(0, 5) ?? ''

export const clientOf = (appointment: Appointment) => ({
  nombre: appointment.cliente_nombre || appointment.nombre_cliente || '',
  telefono: appointment.cliente_telefono || appointment.telefono || '',
  email: appointment.cliente_email || appointment.email || '',
})

/** The others leave their hour free. */
export const takesPlace = (appointment: Pick<Appointment, 'estado'>) =>
  !['cancelada', 'no_asistio'].includes(stateOf(appointment))

type Span = Pick<Appointment, 'fecha' | 'hora_inicio' | 'hora_fin'>

export const overlaps = (one: Span, other: Span) =>
  one.fecha === other.fecha &&
  shortTime(one.hora_inicio) < shortTime(other.hora_fin) &&
  shortTime(other.hora_inicio) < shortTime(one.hora_fin)

/** The appointment that the same professional has at that time already. */
export const clashOf = <One extends Appointment>(
  planned: Span & { id?: number; id_profesional?: number | '' | null },
  others: readonly One[],
): One | undefined =>
  planned.id_profesional
    ? others.find(
        one =>
          one.id !== planned.id &&
          one.id_profesional === planned.id_profesional &&
          takesPlace(one) &&
          overlaps(one, planned),
      )
    : undefined

/** `10:00 a 10:45 con Rosa Henríquez` */
export const clashText = (other: Appointment) =>
  `${shortTime(other.hora_inicio)} a ${shortTime(other.hora_fin)} con ${clientOf(other).nombre || 'otro cliente'}`

export const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5))

export function clockTime(minutes: number): string {
  return [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')
}

/** Adds the grid's times between two bounds, both included; nothing that was chosen goes. */
export const withSlots = (chosen: readonly string[], from: string, to: string) =>
  [...new Set([...chosen, ...DEFAULT_TIME_SLOTS.filter(time => time >= from && time <= to)])].sort()

/** The hours to choose from. What will be sent is always among them, or the field would show another hour. */
export function hourChoices(professional: Professional | undefined, start: string, end: string) {
  const own = professional?.horarios_disponibles ?? DEFAULT_TIME_SLOTS
  const including = (times: readonly string[], time: string) =>
    time && !times.includes(time) ? [...times, time].sort() : [...times]
  // The day's last hour has to end too.
  const isLast = start !== '' && start === own.at(-1)
  const ends = isLast ? [...own, clockTime(minutesOf(start) + 30)] : own
  return { starts: including(own, start), ends: including(ends, end) }
}
