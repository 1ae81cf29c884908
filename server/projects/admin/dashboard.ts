/*
 * Gathers the figures of the project dashboard in one pass over the records. The filters narrow
 * the projects first, and totals, counts, monthly tasks and late projects all come from those
 * rows. The choices offered for filtering come from all projects instead, so picking one doesn't
 * make the others vanish. Projects count whether or not the user may open them; accessTo only
 * marks the late ones that are closed to this user.
 */
import type { ProjectRecord } from '@/projects/model/projects'
import { dayOf, localDay, today } from '../../core/days'
import { filtered, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { personName } from '../../core/staff'
import { accessTo } from '../access'
import { MAY } from '../permissions'
import { projectProgress, tasksOf } from '../progress'
import { isOver, isOverdue, projects } from '../records'

const MONTHS = ['ene', 'feb', 'mar', 'abr', 'may', 'jun', 'jul', 'ago', 'sep', 'oct', 'nov', 'dic']

/**
 * A project without a start date falls under the year it was created.
 */
const yearOf = ({ fecha_inicio, created_at }: Saved<ProjectRecord>) =>
  dayOf(fecha_inicio ?? created_at).slice(0, 4)

function countBy(rows: readonly Saved<ProjectRecord>[], keyOf: (row: ProjectRecord) => string) {
  const counts = new Map<string, number>()
  for (const row of rows) counts.set(keyOf(row), (counts.get(keyOf(row)) ?? 0) + 1)
  // Largest first; equal counts keep the order in which they were first met, as the sort is
  // stable.
  return [...counts].sort(([, one], [, other]) => other - one)
}

export default get('proyectos.dashboard', { permission: MAY.seeDashboard }, ({ query, user }) => {
  const all = projects.all()
  const rows = filtered(all, {
    filters: ['estado', 'responsable_id', { anio: (project, year) => yearOf(project) === year }],
  })
  const year = String(query.anio || today().slice(0, 4))
  const completed = Array<number>(12).fill(0)
  for (const { id } of rows) {
    for (const task of tasksOf(id)) {
      if (task.estado !== 'completada') continue
      // A completed task without a time of completion is counted by its last change.
      const day = localDay(task.completada_at ?? task.updated_at)
      // Months start at 0 in the array: 2024-03-15 gives "03" and adds to index 2, mar.
      if (day.startsWith(year)) completed[Number(day.slice(5, 7)) - 1]! += 1
    }
  }
  // The map serves as a set: a person with three projects appears once, and projects without one
  // add nothing.
  const leaders = new Map(all.flatMap(({ responsable_id }) => (responsable_id ? [[responsable_id, 1]] : [])))
  const progress = rows.map(projectProgress)
  return page('projects/admin/ProjectDashboard', {
    cifras: {
      activos: rows.filter(project => !isOver(project)).length,
      vencidos: rows.filter(isOverdue).length,
      completados: rows.filter(({ estado }) => estado === 'completado').length,
      avance: progress.length ? Math.round(progress.reduce((sum, one) => sum + one, 0) / progress.length) : 0,
    },
    porEstado: countBy(rows, ({ estado }) => estado).map(([estado, cantidad]) => ({ estado, cantidad })),
    porResponsable: countBy(rows, ({ responsable_id }) => personName(responsable_id) ?? 'Sin asignar')
      .slice(0, 10)
      .map(([nombre, cantidad]) => ({ nombre, cantidad })),
    tareasPorMes: MONTHS.map((mes, at) => ({ mes, cantidad: completed[at]! })),
    anio: year,
    atrasados: rows.filter(isOverdue).map(project => ({
      id: project.id,
      nombre: project.nombre,
      codigo: project.codigo,
      estado: project.estado,
      fecha_fin_estimada: project.fecha_fin_estimada,
      cerrado: !accessTo(project, user).may('read'),
    })),
    responsables: [...leaders.keys()].map(id => ({ id, nombre: personName(id) ?? `User #${id}` })),
    anios: [...new Set([today().slice(0, 4), ...all.map(yearOf)])].sort().reverse(),
    filters: sentFilters(),
  })
})
