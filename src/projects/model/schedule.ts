/*
 * Turns a project with its milestones and tasks into the flat list of rows that a Gantt chart
 * draws. `buildGanttRows` settles the project's span first, because tasks and milestones without
 * usable dates fall back on it. `spanOf` then places each task and `stateLook` picks colours by
 * state. Days are parsed through a cache shared by all calls, so the dates in the rows may be the
 * same objects and must not be changed in place.
 */
import { dayOf, toDate } from '@/lib/format'
import type { ProjectRecord } from '@/projects/model/projects'
import {
  type Milestone,
  milestoneStates,
  type ProjectTask,
  shownTaskStates,
  taskStates,
} from '@/projects/model/tasks'

export type RowColours = {
  backgroundColor: string
  backgroundSelectedColor: string
  progressColor: string
  progressSelectedColor: string
}
/** One line of the schedule. */
export type ScheduleRow = {
  /** `tarea-7`: a task and a milestone may have the same number. */
  id: string
  type: 'project' | 'milestone' | 'task'
  name: string
  start: Date
  end: Date
  /**
   * In percent. Milestones know only 0 and 100.
   */
  progress: number
  /** The row that it stands under. */
  project?: string
  dependencies?: string[]
  /**
   * True for milestones and for tasks that are completed or cancelled.
   */
  isDisabled?: boolean
  hideChildren?: boolean
  styles: RowColours
}

type ScheduledProject = Pick<
  ProjectRecord,
  'id' | 'nombre' | 'porcentaje_avance' | 'fecha_inicio' | 'fecha_fin_estimada'
>
export type ScheduledTask = Pick<
  ProjectTask,
  | 'id'
  | 'titulo'
  | 'estado'
  | 'hito_id'
  | 'fecha_inicio'
  | 'fecha_vencimiento'
  | 'porcentaje_avance'
  | 'created_at'
>
export type ScheduledMilestone = Pick<Milestone, 'id' | 'titulo' | 'estado' | 'color' | 'fecha_limite'>

const colours = (
  backgroundColor: string,
  backgroundSelectedColor: string,
  progressColor: string,
  progressSelectedColor: string,
): RowColours => ({ backgroundColor, backgroundSelectedColor, progressColor, progressSelectedColor })

const PROJECT = colours('#1E40AF', '#1E3A8A', '#3B82F6', '#2563EB')
/**
 * Replaces the colours of the state wherever a row's place is made up rather than taken from its
 * own dates.
 */
const UNDATED = colours('hsl(45, 93%, 47%)', 'hsl(45, 93%, 40%)', 'hsl(45, 93%, 60%)', 'hsl(45, 93%, 50%)')

/** The fill is the calendar's; its progress is darker. */
const shades = (hue: number, saturation: number, light: number): RowColours => {
  // `shades(217, 91, 60)` gives lightness 60, 53, 46 and 40. The last step takes off 20, so
  // `light` must not be below that; the darkest in use, 36, ends at 16.
  const shade = (by: number) => `hsl(${hue}, ${saturation}%, ${light + by}%)`
  return colours(shade(0), shade(-7), shade(-14), shade(-20))
}

type Shown = { label: string; colours: RowColours }
/**
 * `pendiente` has to exist here and in MILESTONES, as `stateLook` falls back on it without a
 * check.
 */
const TASKS: Record<string, Shown> = {
  pendiente: { label: taskStates.label('pendiente'), colours: shades(215, 20, 65) },
  en_progreso: { label: taskStates.label('en_progreso'), colours: shades(217, 91, 60) },
  completada: { label: taskStates.label('completada'), colours: shades(142, 76, 36) },
  cancelada: { label: taskStates.label('cancelada'), colours: shades(0, 84, 60) },
}
const MILESTONES: Record<string, Shown> = {
  pendiente: { label: milestoneStates.label('pendiente'), colours: shades(45, 93, 47) },
  en_progreso: { label: milestoneStates.label('en_progreso'), colours: shades(262, 83, 58) },
  completado: { label: milestoneStates.label('completado'), colours: shades(160, 84, 39) },
  cancelado: { label: milestoneStates.label('cancelado'), colours: shades(220, 9, 46) },
}

/** How the state of a row is written and painted; what nobody knows looks as if it were still to do. */
export function stateLook(type: ScheduleRow['type'], estado = 'pendiente'): Shown {
  // A project row is looked up among the task states too.
  const looks = type === 'milestone' ? MILESTONES : TASKS
  // `hasOwn` keeps inherited names out: a state called "constructor" would otherwise find a
  // function instead of a look.
  const known = Object.hasOwn(looks, estado) ? looks[estado] : undefined
  // The label comes after the spread so that it replaces "pendiente"'s own: `en_revision` has no
  // entry and gets the pending colours under its own name.
  return known ?? { ...looks.pendiente!, label: shownTaskStates.label(estado) }
}

const WARNING = '⚠️ '
const days = new Map<string, Date>()

/** Thousands of tasks share a few hundred days: each is made once. Nobody changes them. */
function dayFrom(value: string | null | undefined): Date | null {
  if (!value) return null
  // Only the day counts: "2026-03-01T10:00:00Z" and "2026-03-01" share one entry and one Date.
  const day = value.slice(0, 10)
  const known = days.get(day)
  if (known) return known
  const date = toDate(day)
  // Text that can't be read as a day isn't stored, and the caller gets what `toDate` gave.
  if (date) days.set(day, date)
  return date
}

/**
 * Counts in calendar days and lets Date carry over: 30 March plus 5 is 4 April. Adding multiples
 * of 24 hours would miss midnight when the clocks change. The result is a new Date, so cached days
 * stay as they are.
 */
const shifted = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)
const ordered = (one: Date, other: Date): [Date, Date] => (one > other ? [other, one] : [one, other])

/** Where a task is drawn. What has no day of its own gets one, which never goes back to the server. */
function spanOf(task: ScheduledTask, projectStart: Date): [Date, Date] {
  const start = dayFrom(task.fecha_inicio)
  const due = dayFrom(task.fecha_vencimiento)
  if (!start && !due) {
    const created = toDate(task.created_at)
    // Goes through `dayOf` to drop the time of creation, so the bar starts on a whole day like the
    // others. If that can't be read, the project's start stands in.
    const from = created ? (toDate(dayOf(created)) ?? projectStart) : projectStart
    return [from, shifted(from, 5)]
  }
  // `start!` holds because the case with neither date has returned above.
  if (!due) return [start!, shifted(start!, 3)]
  if (!start) return [shifted(due, -3), due]
  const [from, until] = ordered(start, due)
  // Start and due on the same day would give a bar of no width, so the end moves one day on.
  return [from, from.getTime() === until.getTime() ? shifted(until, 1) : until]
}

/** The project, each milestone after its tasks, and last the tasks without one. */
export function buildGanttRows(
  project: ScheduledProject,
  milestones: readonly ScheduledMilestone[],
  tasks: readonly ScheduledTask[],
  today = toDate(dayOf(new Date()))!,
): ScheduleRow[] {
  // `start` and `end` stay as they are for the fallbacks below; only the project's own bar gets
  // them in order. With an estimated end in the past and no start, `start` is today and lies after
  // `end`.
  const start = dayFrom(project.fecha_inicio) ?? today
  const end = dayFrom(project.fecha_fin_estimada) ?? shifted(start, 30)
  const under = `proyecto-${project.id}`

  const taskRow = (task: ScheduledTask): ScheduleRow => {
    const isUndated = !task.fecha_inicio && !task.fecha_vencimiento
    const [from, until] = spanOf(task, start)
    return {
      id: `tarea-${task.id}`,
      type: 'task',
      name: `${isUndated ? WARNING : task.hito_id ? '  ' : ''}${task.titulo}`,
      start: from,
      end: until,
      progress: task.porcentaje_avance || 0,
      project: under,
      dependencies: [],
      isDisabled: task.estado === 'completada' || task.estado === 'cancelada',
      styles: isUndated ? UNDATED : stateLook('task', task.estado).colours,
    }
  }
  const milestoneRow = ({ id, titulo, estado, color, fecha_limite }: ScheduledMilestone): ScheduleRow => {
    // Without a date the milestone stands at the project's end, with the warning in its name.
    const date = dayFrom(fecha_limite)
    const look = stateLook('milestone', estado).colours
    return {
      id: `hito-${id}`,
      type: 'milestone',
      name: `${date ? '🏁 ' : WARNING}${titulo}`,
      start: date ?? end,
      end: date ?? end,
      progress: estado === 'completado' ? 100 : 0,
      project: under,
      isDisabled: true,
      styles: date ? { ...look, backgroundColor: color || look.backgroundColor } : UNDATED,
    }
  }

  // One pass groups the tasks, so that each milestone finds its own without searching the whole
  // list. Tasks keep their given order within a group.
  const byMilestone = new Map<number, ScheduledTask[]>()
  const free: ScheduledTask[] = []
  for (const task of tasks) {
    if (!task.hito_id) free.push(task)
    else if (byMilestone.has(task.hito_id)) byMilestone.get(task.hito_id)!.push(task)
    else byMilestone.set(task.hito_id, [task])
  }
  // Swapped if need be, so the project's bar never runs backwards.
  const [from, until] = ordered(start, end)
  return [
    {
      id: under,
      type: 'project',
      name: project.nombre,
      start: from,
      end: until,
      progress: project.porcentaje_avance || 0,
      hideChildren: false,
      styles: PROJECT,
    },
    ...milestones.flatMap(milestone => [
      ...(byMilestone.get(milestone.id) ?? []).map(taskRow),
      milestoneRow(milestone),
    ]),
    ...free.map(taskRow),
  ]
}
