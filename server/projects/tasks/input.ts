/*
 * Defines what a task may be given as input and tidies such values for storing. taskRules makes
 * its rules for one project, since assignees and milestones must belong to it. Given an existing
 * task, it also accepts the state, priority and people that the task already has, so that editing
 * does not fail over them.
 */
import { priorities } from '@/lib/priorities'
import type { ProjectRecord } from '@/projects/model/projects'
import { assigneesOf, type ProjectTask, taskStates } from '@/projects/model/tasks'
import type { Saved } from '../../core/records'
import { date, list, max, min, number, optional, type Rule, required } from '../../core/validation'
import { idIn, participantsOf } from '../access'
import { milestones } from '../records'

/** Members and guests. Whoever has the task already may keep it. */
function peopleIn(project: Saved<ProjectRecord>, task?: ProjectTask): Rule<number[]> {
  const people = new Set([...participantsOf(project), ...(task ? assigneesOf(task) : [])])
  return {
    read: sent => {
      // Numbers are made before duplicates go, so '3' and 3 count once. A single id outside the
      // group makes the whole result undefined, instead of being left out quietly.
      const ids = [...new Set(list.read!(sent)?.map(Number))]
      return ids.every(id => people.has(id)) ? ids : undefined
    },
  }
}

/** A word of the vocabulary, or the one that the task has. */
const word = (values: readonly string[], held?: string): Rule<string> => ({
  // `held` is undefined for a new task; the first test keeps a missing input from matching it.
  read: sent => [...values, held].find(value => value !== undefined && value === sent),
})

/** Spreadsheets set to Spanish write 20-03-2026 or 20/03/2026 into the files that people import. */
const ownDay: Rule<string> = {
  read: sent => {
    const [, day, month, year] = /^(\d{1,2})[-/](\d{1,2})[-/](\d{4})$/.exec(String(sent)) ?? []
    // The day comes first: 5/3/2026 becomes 2026-03-05. Other text passes unchanged.
    return day ? `${year}-${month!.padStart(2, '0')}-${day.padStart(2, '0')}` : String(sent)
  },
}
/**
 * ownDay must stand before `date`, which then judges the rewritten text.
 */
const day: readonly Rule<unknown>[] = [optional, ownDay, max(30), date]

export const taskRules = (project: Saved<ProjectRecord>, task?: ProjectTask) =>
  ({
    titulo: [required, max(255)],
    descripcion: [optional, max(5000)],
    estado: [required, word(taskStates.values, task?.estado)],
    prioridad: [required, word(priorities.values, task?.prioridad)],
    asignados_ids: [required, peopleIn(project, task)],
    hito_id: [required, idIn(milestones, project)],
    fecha_inicio: day,
    fecha_vencimiento: day,
    horas_estimadas: [optional, number, min(0), max(100_000)],
  }) as const

export const TASK_LABELS = {
  titulo: 'título',
  descripcion: 'descripción',
  asignados_ids: 'asignados',
  hito_id: 'hito',
  fecha_inicio: 'fecha de inicio',
  fecha_vencimiento: 'fecha de vencimiento',
  horas_estimadas: 'horas estimadas',
  porcentaje_avance: 'avance',
}

/**
 * Empty values become null. tidy calls this only for dates that are present, so a partial change
 * leaves the others alone.
 */
const dayPart = (value: unknown) => (value ? String(value).slice(0, 10) : null)

/** Days without their times, and hours as a number. */
export const tidy = (values: Record<string, unknown>): Partial<ProjectTask> => ({
  ...values,
  ...('fecha_inicio' in values && { fecha_inicio: dayPart(values.fecha_inicio) }),
  ...('fecha_vencimiento' in values && { fecha_vencimiento: dayPart(values.fecha_vencimiento) }),
  ...('horas_estimadas' in values && { horas_estimadas: Number(values.horas_estimadas) || 0 }),
})
