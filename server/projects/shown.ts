/*
 * Turns stored projects, people, tasks and milestones into the shapes that pages receive. Progress
 * is worked out at the time of reading through the progress functions and takes the place of the
 * stored percentage. People are looked up by id through shownPerson, which passes on a fixed
 * choice of fields, and the other functions narrow that further where fewer details are needed.
 */
import type { ShownGuest } from '@/projects/model/guests'
import type { Participant, Person, ProjectRecord, ShownMember } from '@/projects/model/projects'
import { assigneesOf, type ProjectTask, type ShownMilestone, type ShownTask } from '@/projects/model/tasks'
import type { ShownProject } from '@/projects/page/pageProps'
import type { Saved } from '../core/records'
import { users } from '../core/staff'
import { hasExpired } from './access'
import { meanProgress, projectProgress, subtasksOf, taskProgress, tasksOf } from './progress'
import { comments, guests, isOverdue, milestones } from './records'

/**
 * Gives null if there is no such user. `activo` is present only as false, so a missing value means
 * an active account.
 */
export function shownPerson(id: number | null | undefined): Person | null {
  const person = users.find(id)
  if (!person) return null
  const { nombre, apellido, email, foto_perfil_url, estado_usuario } = person
  return {
    id: person.id,
    nombre,
    apellido,
    email,
    foto_perfil_url,
    ...(estado_usuario !== 'Activo' && { activo: false }),
  }
}

/** What everybody sees who may open the project at all. */
export const shownProject = (project: Saved<ProjectRecord>): ShownProject => ({
  id: project.id,
  nombre: project.nombre,
  codigo: project.codigo,
  color: project.color,
  estado: project.estado,
  prioridad: project.prioridad,
  porcentaje_avance: projectProgress(project),
  fecha_inicio: project.fecha_inicio,
  fecha_fin_estimada: project.fecha_fin_estimada,
  fecha_fin_real: project.fecha_fin_real,
  esta_vencido: isOverdue(project),
  updated_at: project.updated_at,
})

/**
 * A member whose user cannot be found stays in the list with `usuario` null.
 */
export const shownMembers = ({ miembros }: ProjectRecord): ShownMember[] =>
  miembros.map(member => ({ ...member, usuario: shownPerson(member.user_id) }))

/** For those who need to know who has a task, and no more of them. */
export const namesOnly = <One extends { id: number; user_id: number; usuario?: Person | null }>({
  id,
  user_id,
  usuario,
}: One) => ({
  id,
  user_id,
  usuario: usuario && {
    id: usuario.id,
    nombre: usuario.nombre,
    apellido: usuario.apellido,
    foto_perfil_url: usuario.foto_perfil_url,
    activo: usuario.activo,
  },
})

/** Those who left the project, and still stand at its tasks and milestones. */
export function shownFormer(project: Saved<ProjectRecord>): Participant[] {
  // Guests count as present whether or not their access has expired, since no expiry is looked at
  // here.
  const present = new Set(
    [...project.miembros, ...guests.where({ proyecto_id: project.id })].map(({ user_id }) => user_id),
  )
  const named = [
    ...tasksOf(project.id).flatMap(assigneesOf),
    ...milestones.where({ proyecto_id: project.id }).flatMap(({ responsables_ids }) => responsables_ids),
  ]
  // The same person may be named by many tasks, so ids are made unique first. The empty array
  // drops those still present and those without a user: from 4, 7 and 4 with 7 present, only 4
  // remains.
  return [...new Set(named)].flatMap(user_id => {
    const person = present.has(user_id) ? null : shownPerson(user_id)
    // Here `activo: false` says that the person is out of the project, even if the account is
    // still active.
    return person ? { user_id, usuario: { ...person, email: undefined, activo: false } } : []
  })
}

export const shownGuests = (project: number): ShownGuest[] =>
  guests
    .where({ proyecto_id: project })
    .map(guest => ({ ...guest, usuario: shownPerson(guest.user_id), ha_expirado: hasExpired(guest) }))

export function shownTasks(tasks: readonly Saved<ProjectTask>[]): ShownTask[] {
  // Counted in one pass over the comments, instead of searching them again for each task. Comments
  // on tasks 5, 5 and 8 give 5 → 2 and 8 → 1.
  const written = new Map<number, number>()
  for (const { tarea_id } of comments.all()) written.set(tarea_id, (written.get(tarea_id) ?? 0) + 1)
  return tasks.map(task => {
    // Only the first assignee is shown as `asignado`; a task without any gives null.
    const [first] = assigneesOf(task)
    const person = users.find(first)
    const milestone = milestones.find(task.hito_id)
    return {
      ...task,
      porcentaje_avance: taskProgress(task),
      asignado: person
        ? { nombre: person.nombre, apellido: person.apellido, foto_perfil_url: person.foto_perfil_url }
        : null,
      hito: milestone ? { titulo: milestone.titulo } : null,
      subtareas_count: subtasksOf(task.id).length,
      comentarios_count: written.get(task.id) ?? 0,
    }
  })
}

export function shownMilestones(project: number): ShownMilestone[] {
  const byMilestone = new Map<number, Saved<ProjectTask>[]>()
  for (const task of tasksOf(project)) {
    // Tasks without a milestone gather under 0, so that they do not mix with those of a milestone.
    const own = byMilestone.get(task.hito_id ?? 0)
    if (own) own.push(task)
    else byMilestone.set(task.hito_id ?? 0, [task])
  }
  return milestones.where({ proyecto_id: project }).map(milestone => {
    const own = byMilestone.get(milestone.id) ?? []
    // The count includes cancelled tasks, but meanProgress leaves them out. Tasks at 100 and 50
    // with a cancelled third give a count of 3 and a progress of 75.
    return { ...milestone, tareas_count: own.length, avance: meanProgress(own) }
  })
}
