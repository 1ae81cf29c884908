/*
 * Serves the sheet of a single task: reading it with its subtasks, dependencies and comments, and
 * changing those parts. Each handler first resolves project, access and task through askedTask,
 * directly or by way of ownComment. A part named in the path must then prove to belong to that
 * task before it is touched. Handlers that write finish with done, which announces the project and
 * reports success.
 */
import { dependencyKinds, type ProjectTask, type TaskComment } from '@/projects/model/tasks'
import type { Visit } from '../../core/context'
import type { New, Saved } from '../../core/records'
import { forbidden, notFound, refused } from '../../core/refusals'
import { del, get, post, put } from '../../core/routes'
import { personName } from '../../core/staff'
import { flag, integer, max, oneOf, optional, required, validate } from '../../core/validation'
import { announce, asked, idIn, partOf } from '../access'
import { subtasksOf } from '../progress'
import { comments, dependencies, projectTasks } from '../records'
import { shownPerson, shownTasks } from '../shown'
import { changeTask, removeTasks } from './change'

const ONE = '/proyectos/{proyecto}/tareas/{tarea}'

/**
 * Reading is the default level, so a handler that changes something must ask for 'work' itself.
 */
function askedTask(visit: Pick<Visit, 'params' | 'user'>, level: 'read' | 'work' = 'read') {
  const { project, access } = asked(visit, { tab: 'tareas', level })
  return { project, access, task: partOf(projectTasks, project, visit.params.tarea) }
}

const CONTENT = { contenido: [required, max(5000)] } as const

/** A comment of this task, for its author; those who lead the project may take away others' too. */
function ownComment(visit: Visit, { isRemoval = false } = {}) {
  const { project, access, task } = askedTask(visit, 'work')
  const comment = comments.findOrFail(visit.params.comentario)
  // The comment is found by its id alone, so its task has to be compared with the one in the path.
  if (comment.tarea_id !== task.id) throw notFound()
  // Leading the project helps only with removal; the text of a comment can be changed by its
  // author alone.
  if (comment.user_id !== visit.user.id && !(isRemoval && access.may('manage'))) throw forbidden()
  return { project, comment }
}

function removeThread(comment: Pick<TaskComment, 'id'>) {
  // Answers go before the comment they belong to, at every depth, so none is left pointing to a
  // missing one.
  for (const answer of comments.where({ parent_id: comment.id })) removeThread(answer)
  comments.remove(comment.id)
}

/** Whether a task waits for another one, directly or around some corners. */
function waitsFor(task: number, other: number, seen = new Set<number>()): boolean {
  // A task counts as waiting for itself, which lets the same check refuse a dependency on itself.
  if (task === other) return true
  // `seen` is shared by all branches: a task reached by two ways is followed once, and a circle
  // comes to an end.
  if (seen.has(task)) return false
  seen.add(task)
  return dependencies
    .where({ tarea_id: task })
    .some(({ depende_de_id }) => waitsFor(depende_de_id, other, seen))
}

function subtaskOf(task: Saved<ProjectTask>, id: string | undefined) {
  const part = projectTasks.findOrFail(id)
  // A subtask of another task is answered as if it did not exist.
  if (part.tarea_padre_id !== task.id) throw notFound()
  return part
}

/** Guests read comments too, and need nobody's address for it. */
function authorOf(id: number) {
  const person = shownPerson(id)
  // Gives null for a user who cannot be found; otherwise the undefined email covers the one from
  // shownPerson.
  return person && { ...person, email: undefined }
}

const done = (project: number) => {
  announce(project)
  return { success: true }
}

export default [
  get('proyectos.tareas.show', { path: ONE }, visit => {
    const { task, access } = askedTask(visit)
    // One task goes into shownTasks and one comes out, so the first entry is there. The edit and
    // delete flags on comments follow the same split between author and project lead as
    // ownComment, so the page offers what the routes accept.
    return {
      tarea: { ...shownTasks([task])[0]!, creador: personName(task.creador_id) },
      subtareas: subtasksOf(task.id).map(({ id, titulo, estado }) => ({ id, titulo, estado })),
      dependencias: dependencies.where({ tarea_id: task.id }).map(one => {
        const other = projectTasks.find(one.depende_de_id)
        // The dependency is listed even if its other task cannot be found, with a substitute title
        // and no state.
        return { ...one, titulo: other?.titulo ?? 'Tarea eliminada', estado: other?.estado }
      }),
      comentarios: comments.where({ tarea_id: task.id }).map(comment => ({
        ...comment,
        autor: authorOf(comment.user_id),
        canEdit: access.may('work') && comment.user_id === visit.user.id,
        canDelete: access.may('manage') || (access.may('work') && comment.user_id === visit.user.id),
      })),
    }
  }),

  post('proyectos.tareas.subtareas.store', { path: `${ONE}/subtareas` }, visit => {
    const { project, task } = askedTask(visit, 'work')
    const { titulo } = validate({ titulo: [required, max(255)] }, { labels: { titulo: 'título' } })
    // The subtask takes over the parent's milestone and starts without assignees. Its place is the
    // number of subtasks so far: with two present, the new one gets 2, as counting starts at 0.
    projectTasks.create({
      proyecto_id: project.id,
      tarea_padre_id: task.id,
      titulo,
      asignados_ids: [],
      hito_id: task.hito_id,
      orden: subtasksOf(task.id).length,
      creador_id: visit.user.id,
    } as unknown as New<ProjectTask>)
    return done(project.id)
  }),

  put('proyectos.tareas.subtareas.update', { path: `${ONE}/subtareas/{subtarea}` }, visit => {
    const { project, task } = askedTask(visit, 'work')
    const { completada } = validate({ completada: [required, flag] })
    // Unticking leads to 'pendiente', whatever the state was before completion. Going through
    // changeTask also sets or clears the completion time.
    changeTask(subtaskOf(task, visit.params.subtarea), { estado: completada ? 'completada' : 'pendiente' })
    return done(project.id)
  }),

  del('proyectos.tareas.subtareas.destroy', { path: `${ONE}/subtareas/{subtarea}` }, visit => {
    const { project, task } = askedTask(visit, 'work')
    // removeTasks also takes the comments, dependencies and further subtasks below it.
    removeTasks([subtaskOf(task, visit.params.subtarea).id])
    return done(project.id)
  }),

  post('proyectos.tareas.dependencias.store', { path: `${ONE}/dependencias` }, visit => {
    const { project, task } = askedTask(visit, 'work')
    const { depende_de_id, tipo, retraso_dias } = validate(
      {
        depende_de_id: [required, idIn(projectTasks, project)],
        tipo: [required, oneOf(...dependencyKinds.values)],
        retraso_dias: [optional, integer],
      },
      { labels: { depende_de_id: 'tarea' } },
    )
    // Asks the question from the other end: the new link closes a circle if the chosen task
    // already waits for this one. If 5 waits for 3 and 3 for 1, then 1 may not wait for 5.
    if (waitsFor(depende_de_id, task.id)) throw refused('Una tarea no puede esperar por sí misma.')
    // The pair alone counts, so a second link between the same tasks is refused even with another
    // kind or delay.
    if (dependencies.first({ tarea_id: task.id, depende_de_id })) throw refused('Esa dependencia ya existe.')
    dependencies.create({ tarea_id: task.id, depende_de_id, tipo, retraso_dias: retraso_dias ?? 0 })
    return done(project.id)
  }),

  del('proyectos.tareas.dependencias.destroy', { path: `${ONE}/dependencias/{dependencia}` }, visit => {
    const { project, task } = askedTask(visit, 'work')
    const dependency = dependencies.findOrFail(visit.params.dependencia)
    if (dependency.tarea_id !== task.id) throw notFound()
    dependencies.remove(dependency.id)
    return done(project.id)
  }),

  post('proyectos.tarea-comentarios.store', { path: `${ONE}/comentarios` }, visit => {
    const { project, task } = askedTask(visit, 'work')
    const { contenido, parent_id } = validate({ ...CONTENT, parent_id: [optional, integer] })
    // Covers two cases at once: an answer to a comment of another task, and one to a comment that
    // is gone, where the lookup gives undefined.
    if (parent_id && comments.find(parent_id)?.tarea_id !== task.id)
      throw refused('El comentario que respondes ya no existe.')
    comments.create({ tarea_id: task.id, user_id: visit.user.id, contenido, parent_id: parent_id ?? null })
    return done(project.id)
  }),

  put('proyectos.tarea-comentarios.update', { path: `${ONE}/comentarios/{comentario}` }, visit => {
    const { project, comment } = ownComment(visit)
    // Only the text passes validation here, so author, task and place in the thread stay as they
    // are.
    comments.update(comment.id, validate(CONTENT))
    return done(project.id)
  }),

  del('proyectos.tarea-comentarios.destroy', { path: `${ONE}/comentarios/{comentario}` }, visit => {
    const { project, comment } = ownComment(visit, { isRemoval: true })
    // The answers of other people below the comment go with it.
    removeThread(comment)
    return done(project.id)
  }),
]
