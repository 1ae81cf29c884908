import { addDays, differenceInCalendarDays } from 'date-fns'
import { type AgendaTask, colorOf, type GoogleEvent } from '@/crm/agenda/agenda'
import { toDate } from '@/lib/format'

/** A task or a Google event as it stands on one day of the calendar. */
export type AgendaItem = {
  /** A task of several days stands on each of them. */
  key: string
  id: number | string
  title: string
  color: string
  /** Of its first day, unless it lasts the whole day. */
  time: string | null
  startAt: Date
  isGoogle: boolean
  /** Missing for what comes from Google. */
  task?: AgendaTask
  enlace?: string | null
}

const LONGEST = 60

export function itemsOfTask(task: AgendaTask): AgendaItem[] {
  const first = toDate(task.fecha_inicio?.slice(0, 10))
  if (!first) return []
  const last = toDate(task.fecha_fin?.slice(0, 10)) ?? first
  const days = Math.min(LONGEST, Math.max(0, differenceInCalendarDays(last, first)))
  return Array.from({ length: days + 1 }, (_, index) => ({
    key: `${task.id} ${index}`,
    id: task.id,
    title: task.titulo,
    color: colorOf(task),
    time: (index === 0 && !task.todo_el_dia && task.hora_inicio?.slice(0, 5)) || null,
    startAt: addDays(first, index),
    isGoogle: false,
    task,
  }))
}

export function itemOfEvent(event: GoogleEvent): AgendaItem[] {
  const startAt = toDate(event.startAt)
  if (!startAt) return []
  return [
    {
      key: String(event.id),
      id: event.id,
      title: event.titulo || event.name || event.title || 'Evento',
      color: event.color || '#3D72C4',
      time: (!event.todo_el_dia && event.hora_inicio?.slice(0, 5)) || null,
      startAt,
      isGoogle: event.es_google || String(event.id).startsWith('google_'),
      enlace: event.enlace,
    },
  ]
}
