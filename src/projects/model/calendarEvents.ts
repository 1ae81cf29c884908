/*
 * Turns a project, its tasks and its milestones into one flat list of calendar events, coloured by
 * kind and state. `buildCalendarEvents` begins with what `projectEvents` returns, then adds tasks
 * and milestones that have a day and pass the filters. Days are handled as YYYY-MM-DD text, so
 * comparing them as strings puts them in order and no time zone can shift them.
 */
import { dayOf as localDay, toDate } from '@/lib/format'
import { fullName } from '@/lib/people'
import type { ProjectRecord } from '@/projects/model/projects'
import type { Milestone, ShownTask } from '@/projects/model/tasks'

/** `end` is the last day that counts. */
export type ProjectCalendarEvent = {
  /**
   * The prefix keeps kinds apart: task 7 is 'tarea-7' and milestone 7 is 'hito-7', while `record`
   * holds the bare 7.
   */
  id: string
  title: string
  start: string
  end?: string
  color: string
  borderColor: string
  isBand?: boolean
  tipo: 'proyecto' | 'tarea' | 'hito'
  /** Of the task or the milestone. */
  record?: number
  estado: string
  prioridad?: string
  asignado?: string | null
  descripcion?: string | null
}

export type KindFilter = 'todos' | 'tareas' | 'hitos'

type Paint = { color: string; borderColor: string }
const paint = (color: string, borderColor: string): Paint => ({ color, borderColor })

const PROJECT = paint('hsl(239 84% 67%)', 'hsl(239 84% 55%)')
const TASKS: Record<string, Paint> = {
  pendiente: paint('hsl(215 20% 65%)', 'hsl(215 16% 47%)'),
  en_progreso: paint('hsl(217 91% 60%)', 'hsl(217 91% 45%)'),
  completada: paint('hsl(142 76% 36%)', 'hsl(142 76% 30%)'),
  cancelada: paint('hsl(0 84% 60%)', 'hsl(0 84% 45%)'),
}
const MILESTONES: Record<string, Paint> = {
  pendiente: paint('hsl(45 93% 47%)', 'hsl(45 93% 35%)'),
  en_progreso: paint('hsl(262 83% 58%)', 'hsl(262 83% 45%)'),
  completado: paint('hsl(160 84% 39%)', 'hsl(160 84% 30%)'),
  cancelado: paint('hsl(220 9% 46%)', 'hsl(220 9% 36%)'),
}
/**
 * Unknown states take the colours of 'pendiente', so every map needs that entry. `hasOwn` keeps a
 * state such as 'constructor' from finding an inherited property.
 */
const paintOf = (paints: Record<string, Paint>, state: string): Paint =>
  (Object.hasOwn(paints, state) && paints[state]) || paints.pendiente!

/**
 * Cuts a timestamp such as 2025-05-03T00:00:00Z down to 2025-05-03. An empty result becomes
 * undefined, so that the `??` chains below move on to the next date.
 */
const dayOf = (value: string | null | undefined) => value?.slice(0, 10) || undefined
/** A task that is due before it starts keeps its length. */
const span = (one: string, other: string | undefined) =>
  other && other < one ? { start: other, end: one } : { start: one, end: other }

type Project = Pick<ProjectRecord, 'nombre' | 'estado' | 'fecha_inicio' | 'fecha_fin_estimada'>

function projectEvents({
  nombre,
  estado,
  fecha_inicio,
  fecha_fin_estimada,
}: Project): ProjectCalendarEvent[] {
  // Either date stands in for the other, so a project with only one of them gets a band of a
  // single day. With neither there are no project events.
  const first = fecha_inicio || fecha_fin_estimada
  const last = fecha_fin_estimada || fecha_inicio
  if (!first || !last) return []
  const event = { ...PROJECT, tipo: 'proyecto' as const, estado }
  return [
    {
      ...event,
      id: 'proyecto-rango',
      title: `📌 ${nombre}`,
      ...span(dayOf(first)!, dayOf(last)),
      isBand: true,
      descripcion: `Proyecto: ${first} → ${last}`,
    },
    { ...event, id: 'proyecto-inicio', title: '🚀 Inicio del proyecto', start: dayOf(first)! },
    ...(fecha_fin_estimada && fecha_fin_estimada !== fecha_inicio
      ? [
          {
            ...event,
            id: 'proyecto-fin',
            title: '🏁 Fin estimado del proyecto',
            start: dayOf(fecha_fin_estimada)!,
          },
        ]
      : []),
  ]
}

/** The project with its tasks and milestones; the filters never hide the project itself. */
export function buildCalendarEvents(
  project: Project,
  tasks: readonly ShownTask[],
  milestones: readonly Milestone[],
  kind: KindFilter = 'todos',
  state = 'todos',
): ProjectCalendarEvent[] {
  const events = projectEvents(project)
  const isWanted = (estado: string) => state === 'todos' || estado === state
  for (const task of kind === 'hitos' ? [] : tasks) {
    const created = toDate(task.created_at)
    // The start date comes first, then the due date, then the local day of creation. A task due
    // 2025-05-10 without a start therefore begins and ends on that day. If it starts on 2025-05-10
    // but is due on 2025-05-03, `span` swaps the two.
    const start =
      dayOf(task.fecha_inicio) ?? dayOf(task.fecha_vencimiento) ?? (created ? localDay(created) : undefined)
    if (!start || !isWanted(task.estado)) continue
    events.push({
      id: `tarea-${task.id}`,
      title: task.titulo,
      ...span(start, dayOf(task.fecha_vencimiento)),
      ...paintOf(TASKS, task.estado),
      tipo: 'tarea',
      record: task.id,
      estado: task.estado,
      prioridad: task.prioridad,
      asignado: fullName(task.asignado) || null,
      descripcion: task.descripcion,
    })
  }
  for (const { id, titulo, estado, fecha_limite, descripcion } of kind === 'tareas' ? [] : milestones) {
    const start = dayOf(fecha_limite)
    // A finished milestone is 'completado' and a finished task 'completada'. Translating it here
    // lets one filter find both; the event keeps the milestone's own word, by which it is painted.
    if (!start || !isWanted(estado === 'completado' ? 'completada' : estado)) continue
    events.push({
      id: `hito-${id}`,
      title: `🏁 ${titulo}`,
      start,
      ...paintOf(MILESTONES, estado),
      tipo: 'hito',
      record: id,
      estado,
      descripcion,
    })
  }
  // Not sorted by date: the project comes first, then tasks, then milestones, each in the order
  // they were given.
  return events
}
