import type { ProjectRecord } from '@/projects/model/projects'
import type { Milestone, ProjectTask } from '@/projects/model/tasks'
import { today } from '../core/days'
import { collection } from '../core/records'

export const projects = collection<ProjectRecord>('proyectos', {
  defaults: { estado: 'planificacion', prioridad: 'media', porcentaje_avance: 0, miembros: [] },
})
export const projectTasks = collection<ProjectTask>('proyecto_tareas', {
  defaults: { estado: 'pendiente', prioridad: 'media', horas_estimadas: 0, orden: 0, porcentaje_avance: 0 },
})
export const milestones = collection<Milestone>('proyecto_hitos', {
  defaults: { estado: 'pendiente', responsables_ids: [] },
})

const IS_OVER = ['completado', 'cancelado']

export const isOverdue = ({ estado, fecha_fin_estimada }: ProjectRecord) =>
  !IS_OVER.includes(estado) && !!fecha_fin_estimada && fecha_fin_estimada.slice(0, 10) < today()
