import type { ProjectRecord } from '@/projects/model/projects'
import type { ProjectTask } from '@/projects/model/tasks'
import type { Saved } from '../core/records'
import { projectTasks } from './records'

type Task = Saved<ProjectTask>
type Index = { byProject: Map<number, Task[]>; byParent: Map<number, Task[]> }

const indexes = new WeakMap<readonly Task[], Index>()

const add = (map: Map<number, Task[]>, key: number, task: Task) => {
  const list = map.get(key)
  if (list) list.push(task)
  else map.set(key, [task])
}

/** Made anew only when some task has changed: lists ask for every project, and a project for every task. */
function index(): Index {
  const all = projectTasks.all()
  const known = indexes.get(all)
  if (known) return known
  const made: Index = { byProject: new Map(), byParent: new Map() }
  for (const task of all) {
    if (task.tarea_padre_id) add(made.byParent, task.tarea_padre_id, task)
    else add(made.byProject, task.proyecto_id, task)
  }
  indexes.set(all, made)
  return made
}

/** The tasks of a project; their subtasks belong to them. */
export const tasksOf = (project: number): readonly Task[] => index().byProject.get(project) ?? []
export const subtasksOf = (task: number): readonly Task[] => index().byParent.get(task) ?? []

const isDone = ({ estado }: ProjectTask) => estado === 'completada'

/** Completed is all of it; until then its finished subtasks count, or what was set on the schedule. */
export function taskProgress(task: Task): number {
  if (isDone(task)) return 100
  const parts = subtasksOf(task.id).filter(({ estado }) => estado !== 'cancelada')
  if (parts.length) return Math.round((parts.filter(isDone).length / parts.length) * 100)
  return Math.round(task.porcentaje_avance) || 0
}

export const meanProgress = (tasks: readonly Task[]): number => {
  const counted = tasks.filter(({ estado }) => estado !== 'cancelada')
  const all = counted.reduce((sum, task) => sum + taskProgress(task), 0)
  return counted.length ? Math.round(all / counted.length) : 0
}

/** The mean of its tasks. One that was closed without any is done all the same. */
export function projectProgress({ id, estado }: Pick<ProjectRecord, 'id' | 'estado'>): number {
  const tasks = tasksOf(id)
  return !tasks.length && estado === 'completado' ? 100 : meanProgress(tasks)
}
