import type { ProjectTask } from '@/projects/model/tasks'
import { nowIso } from '../../core/clock'
import type { Saved } from '../../core/records'
import { subtasksOf } from '../progress'
import { comments, dependencies, projectTasks } from '../records'

type Values = Partial<ProjectTask>

/** What follows from a task's own fields: who is asked first, and when it was completed. */
export function settled(values: Values, task?: Saved<ProjectTask>): Values {
  const state = values.estado ?? task?.estado
  const completed = state === 'completada' ? (task?.completada_at ?? nowIso()) : null
  return {
    ...values,
    // Filters read both, and an old name would still be found.
    ...(values.asignados_ids && { asignado_a: values.asignados_ids[0] ?? null }),
    ...(values.estado && { completada_at: completed }),
  }
}

export const changeTask = (task: Saved<ProjectTask>, values: Values) =>
  projectTasks.update(task.id, settled(values, task))

/** With everything that makes no sense without them. */
export function removeTasks(ids: number[]): void {
  const gone = new Set<number>()
  const take = (id: number) => {
    gone.add(id)
    for (const part of subtasksOf(id)) take(part.id)
  }
  ids.forEach(take)
  for (const { id } of comments.where(({ tarea_id }) => gone.has(tarea_id))) comments.remove(id)
  for (const { id } of dependencies.where(
    ({ tarea_id, depende_de_id }) => gone.has(tarea_id) || gone.has(depende_de_id),
  ))
    dependencies.remove(id)
  for (const id of gone) projectTasks.remove(id)
}
