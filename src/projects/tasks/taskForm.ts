import { assigneesOf, type ProjectTask } from '@/projects/model/tasks'

/** What a task has in common with others that are made at once. */
export type CommonFields = {
  estado: string
  prioridad: string
  asignados_ids: number[]
  hito_id: string
  fecha_inicio: string
  fecha_vencimiento: string
  horas_estimadas: string
}
export type TaskFields = CommonFields & { titulo: string; descripcion: string }

export const EMPTY_COMMON: CommonFields = {
  estado: 'pendiente',
  prioridad: 'media',
  asignados_ids: [],
  hito_id: '',
  fecha_inicio: '',
  fecha_vencimiento: '',
  horas_estimadas: '',
}

const text = (value: unknown) => String(value ?? '')

export const taskFields = (task?: ProjectTask): TaskFields =>
  task
    ? {
        titulo: text(task.titulo),
        descripcion: text(task.descripcion),
        estado: task.estado || 'pendiente',
        prioridad: task.prioridad || 'media',
        asignados_ids: assigneesOf(task),
        hito_id: text(task.hito_id),
        fecha_inicio: text(task.fecha_inicio).slice(0, 10),
        fecha_vencimiento: text(task.fecha_vencimiento).slice(0, 10),
        horas_estimadas: text(task.horas_estimadas),
      }
    : { titulo: '', descripcion: '', ...EMPTY_COMMON }

/** The first field that still has to be filled in; everything but the description has to. */
export const missingField = (fields: object): string | undefined =>
  Object.entries(fields).find(
    ([name, value]) =>
      name !== 'descripcion' && (Array.isArray(value) ? value.length === 0 : text(value).trim() === ''),
  )?.[0]

/** Brings somebody to a field: `data-field` marks the place around it. */
export const focusField = (within: HTMLElement | null, name: string): void =>
  within
    ?.querySelector<HTMLElement>(`[data-field="${name}"] :is(input, select, textarea, [role="combobox"])`)
    ?.focus()
