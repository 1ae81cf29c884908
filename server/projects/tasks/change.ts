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

/** With everything that makes no sense without it. */
export function removeTask(id: number): void {
  for (const { id: part } of subtasksOf(id)) removeTask(part)
  for (const comment of comments.where({ tarea_id: id })) comments.remove(comment.id)
  for (const one of dependencies.where(
    ({ tarea_id, depende_de_id }) => tarea_id === id || depende_de_id === id,
  ))
    dependencies.remove(one.id)
  projectTasks.remove(id)
}
