/*
 * Prepares projects for readers outside the staff, as a list with counters or as one project with
 * its tasks, team and latest activity. Both build on shown, which picks the fields by name, so a
 * new field on the record stays out of the portals until it is added there. Access isn't checked
 * here: the caller passes in projects that the reader may follow.
 */
import type { ProjectRecord } from '@/projects/model/projects'
import { shownDay } from '../core/days'
import { filtered, sentFilters } from '../core/lists'
import type { Saved } from '../core/records'
import { personName } from '../core/staff'
import { projectProgress, taskProgress, tasksOf } from './progress'
import { projects } from './records'

/**
 * Progress is worked out from the project at each call, and dates go out as days without a time.
 */
function shown(project: Saved<ProjectRecord>) {
  const { responsable_id, fecha_inicio, fecha_fin_estimada, fecha_fin_real, updated_at } = project
  const { id, codigo, nombre, estado, prioridad, color } = project
  return {
    id,
    codigo,
    nombre,
    estado,
    prioridad,
    color,
    porcentaje_avance: projectProgress(project),
    responsable: personName(responsable_id),
    fecha_inicio: shownDay(fecha_inicio),
    fecha_fin_estimada: shownDay(fecha_fin_estimada),
    fecha_fin_real: shownDay(fecha_fin_real),
    updated_at: shownDay(updated_at),
  }
}

/** What a customers' portal shows of the projects that its reader may follow. The counters know no filter. */
export function projectListForPortal(own: Saved<ProjectRecord>[]) {
  // Counts over all projects handed in, before the search: with eight projects and one match,
  // total still says 8. States such as 'en_revision' have no counter of their own, so the three
  // needn't add up to the total.
  const count = (state: string) => own.filter(({ estado }) => estado === state).length
  return {
    proyectos: filtered(own, { search: ['nombre', 'codigo'], filters: ['estado'] }).map(project => ({
      ...shown(project),
      tareas_count: tasksOf(project.id).length,
    })),
    stats: {
      total: own.length,
      en_progreso: count('en_progreso'),
      completados: count('completado'),
      pausados: count('pausado'),
    },
    filters: sentFilters(),
  }
}

export function projectForPortal(project: Saved<ProjectRecord>) {
  // toSorted makes a new array, so the one from tasksOf keeps its order.
  const tasks = tasksOf(project.id).toSorted((one, other) => one.orden - other.orden)
  // Cancelled tasks count in the total but in none of the three states, so those can add up to
  // less.
  const count = (state: string) => tasks.filter(({ estado }) => estado === state).length
  const { descripcion, objetivos, alcance, miembros } = project
  // The activity is made from completed tasks, the ten changed last. Its sort works in place, but
  // on the array that filter has just made, so the tasks listed above keep their order.
  return {
    proyecto: { ...shown(project), descripcion, objetivos, alcance },
    tareas: tasks.map(task => ({
      id: task.id,
      titulo: task.titulo,
      estado: task.estado,
      fecha_vencimiento: shownDay(task.fecha_vencimiento),
      porcentaje_avance: taskProgress(task),
    })),
    tareasStats: {
      total: tasks.length,
      pendiente: count('pendiente'),
      en_progreso: count('en_progreso'),
      completada: count('completada'),
    },
    equipo: miembros.map(({ user_id, rol }) => ({ nombre: personName(user_id), rol })),
    actividades: tasks
      .filter(({ estado }) => estado === 'completada')
      .sort((one, other) => other.updated_at.localeCompare(one.updated_at))
      .slice(0, 10)
      .map(({ titulo, updated_at }) => ({
        descripcion: `Tarea completada: ${titulo}`,
        created_at: shownDay(updated_at),
      })),
  }
}

/**
 * Without this check, a reader with no company would be given the internal projects, since those
 * carry null as their company.
 */
export const projectsOfCompany = (company: number | null) =>
  company ? projects.where({ crm_empresa_id: company }) : []
