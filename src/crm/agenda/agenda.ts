import { type CrmTask, taskStates } from '@/crm/model/tasks'

/** A task as the agenda's screens get it: with the names of whom it is about. */
export type AgendaTask = CrmTask & {
  contacto?: { nombre: string } | null
  crm_empresa?: { nombre_empresa: string } | null
}

/** An appointment of the user's own calendar at Google. It can be seen here, not changed. */
export type GoogleEvent = {
  id: string
  titulo?: string
  name?: string
  title?: string
  startAt: string
  hora_inicio?: string | null
  todo_el_dia?: boolean
  color?: string | null
  es_google?: boolean
  /** Where it stands in that calendar. */
  enlace?: string | null
}

export type TaskState = 'pendiente' | 'en_progreso' | 'completada' | 'cancelada' | 'pospuesta'

/** Grounds of white text, quiet enough for a month full of them. */
const STATE_COLORS: Record<TaskState, string> = {
  pendiente: '#5B6E8C',
  en_progreso: '#3D72C4',
  completada: '#3F8068',
  cancelada: '#8C8C94',
  pospuesta: '#7D6BA8',
}

const isState = (state: string): state is TaskState => Object.hasOwn(STATE_COLORS, state)
export const stateOf = ({ estado }: Pick<CrmTask, 'estado'>): TaskState =>
  isState(estado) ? estado : 'pendiente'

export const colorOf = (task: Pick<CrmTask, 'color' | 'estado'>) => task.color || STATE_COLORS[stateOf(task)]

export const PRIORITY_EMOJIS: Record<string, string> = { urgente: '🚨', alta: '🔴', media: '🟡', baja: '🟢' }

/** What can be done next with a task in each state. */
export const NEXT_STATES: Record<TaskState, { to: TaskState; label: string }[]> = {
  pendiente: [{ to: 'en_progreso', label: '▶️ Iniciar' }],
  en_progreso: [
    { to: 'completada', label: '✓ Completar' },
    { to: 'pospuesta', label: '⏸️ Posponer' },
  ],
  cancelada: [{ to: 'pendiente', label: '♾️ Reactivar' }],
  pospuesta: [{ to: 'pendiente', label: '♾️ Reactivar' }],
  completada: [],
}

export const stateLabel = (state: TaskState) => taskStates.label(state)

/** `09:00 - 10:30`, or that it lasts the whole day. */
export function hoursOf({ todo_el_dia, hora_inicio, hora_fin }: CrmTask): string {
  if (todo_el_dia || !hora_inicio) return 'Todo el día'
  return [hora_inicio, hora_fin].flatMap(time => time?.slice(0, 5) || []).join(' - ')
}
