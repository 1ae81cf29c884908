/*
 * Declares the collections that hold projects and all that belongs to them, some with defaults for
 * new records. It also settles when a project is over or overdue, and registers with holdsWork how
 * much open work a person still has. isOver is the common test behind both work counts and the
 * overdue check.
 */
import type { StoredRule } from '@/projects/model/automation'
import type { ProjectDocument } from '@/projects/model/documents'
import type { CostEstimate } from '@/projects/model/estimates'
import type { ProjectGuest } from '@/projects/model/guests'
import type { ProjectCatalogValue, ProjectRecord } from '@/projects/model/projects'
import {
  assigneesOf,
  type Milestone,
  type ProjectTask,
  type TaskComment,
  type TaskDependency,
} from '@/projects/model/tasks'
import type { Whiteboard, WhiteboardDrawing } from '@/projects/model/whiteboards'
import type { CustomField } from '@/shell/customFields/customField'
import { holdsWork } from '../accounts/users/openWork'
import { today } from '../core/days'
import { collection } from '../core/records'

export const projects = collection<ProjectRecord>('proyectos', {
  defaults: { estado: 'planificacion', prioridad: 'media', porcentaje_avance: 0, miembros: [] },
})
/**
 * Subtasks are kept here as well, told apart by their tarea_padre_id.
 */
export const projectTasks = collection<ProjectTask>('proyecto_tareas', {
  defaults: { estado: 'pendiente', prioridad: 'media', horas_estimadas: 0, orden: 0, porcentaje_avance: 0 },
})
/** Nothing in it waits for anybody any more. */
export const isOver = (project: Pick<ProjectRecord, 'estado'> | undefined) =>
  !project || ['completado', 'cancelado'].includes(project.estado)

holdsWork('proyecto', 'proyectos', person =>
  projects.count(project => project.responsable_id === person && !isOver(project)),
)
// Counts subtasks like tasks. One whose project cannot be found does not count, because isOver
// takes a missing project as over.
holdsWork('tarea de proyecto', 'tareas de proyecto', person =>
  projectTasks.count(
    task =>
      assigneesOf(task).includes(person) &&
      !['completada', 'cancelada'].includes(task.estado) &&
      !isOver(projects.find(task.proyecto_id)),
  ),
)
export const milestones = collection<Milestone>('proyecto_hitos', {
  defaults: { estado: 'pendiente', responsables_ids: [] },
})
/**
 * In each record the task tarea_id waits for the task depende_de_id.
 */
export const dependencies = collection<TaskDependency>('proyecto_dependencias')
export const comments = collection<TaskComment>('proyecto_comentarios')
export const guests = collection<ProjectGuest>('proyecto_invitados')
export const projectDocuments = collection<ProjectDocument>('proyecto_documentos')
export const automations = collection<StoredRule>('proyecto_automatizaciones')
/** The due dates that a rule has seen to: each is announced once. */
export const dueNotices = collection<{ id: number; regla_id: number; tarea_id: number; vence: string }>(
  'proyecto_vencimientos',
)

// What each company makes its own.
export const catalogValues = collection<ProjectCatalogValue>('proyecto_catalogos')
export const projectFields = collection<CustomField & { id: number; opciones: string[] }>('proyecto_campos')

export const estimates = collection<CostEstimate>('proyecto_estimaciones')
export const whiteboards = collection<Whiteboard>('proyecto_pizarrones', {
  defaults: { estado: 'activo', es_plantilla: false, invitados_ids: [] },
})
/** Apart from their boards, so that a list of boards stays light. */
export const drawings = collection<WhiteboardDrawing>('proyecto_dibujos')

/**
 * Days are compared as text, which works because year, month and day stand in that order; slice
 * removes a time. The last day itself is still in time: an end on 2026-03-20 is overdue from
 * 2026-03-21. Without an estimated end a project is never overdue.
 */
export const isOverdue = ({ estado, fecha_fin_estimada }: ProjectRecord) =>
  !isOver({ estado }) && !!fecha_fin_estimada && fecha_fin_estimada.slice(0, 10) < today()
