/*
 * Puts together the project page for one visitor. It finds the project, works out the visitor's
 * access, refuses those who may not read, and then adds each part only if an open tab needs it.
 * Tasks, milestones and people come in fuller or barer form depending on the tabs, so hiding
 * something happens here and not in the browser.
 */
import type { ProjectTab } from '@/projects/model/guests'
import type { ScheduledMilestone, ScheduledTask } from '@/projects/model/schedule'
import type { ShownTask } from '@/projects/model/tasks'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { type Access, accessTo, closed } from '../access'
import { tasksOf } from '../progress'
import { projects } from '../records'
import {
  namesOnly,
  shownFormer,
  shownGuests,
  shownMembers,
  shownMilestones,
  shownProject,
  shownTasks,
} from '../shown'
import { calculatorShare } from './calculator'
import { documentsShare } from './documents'
import { automationsShare } from './rules'
import { summaryShare } from './summary'
import { teamShare } from './team'
import { whiteboardsShare } from './whiteboards'

const seesOneOf = ({ tabs }: Access, wanted: ProjectTab[]) => wanted.some(tab => tabs.includes(tab))

/** The schedule alone needs neither words nor people. */
const scheduled = (task: ShownTask): ScheduledTask => ({
  id: task.id,
  titulo: task.titulo,
  estado: task.estado,
  hito_id: task.hito_id,
  fecha_inicio: task.fecha_inicio,
  fecha_vencimiento: task.fecha_vencimiento,
  porcentaje_avance: task.porcentaje_avance,
  created_at: task.created_at,
})
/**
 * Copied field by field on purpose: the argument may carry more than its type says, and returning
 * it whole would send that along.
 */
const datesOf = ({ id, titulo, estado, color, fecha_limite }: ScheduledMilestone): ScheduledMilestone => ({
  id,
  titulo,
  estado,
  color,
  fecha_limite,
})

export default get('proyectos.show', visit => {
  const project = projects.findOrFail(visit.params.proyecto)
  const access = accessTo(project, visit.user)
  // Comes before any part is gathered, so someone without access gets no project data beyond the
  // name in the message.
  if (!access.may('read')) throw closed(visit, 'proyectos.index', `Ya no participas en ${project.nombre}`)
  const sees = (...tabs: ProjectTab[]) => seesOneOf(access, tabs)
  // A function, so tasks are read only when a tab asks for them. Without 'tareas' the schedule or
  // calendar gets the bare form.
  const tasks = () => {
    const all = shownTasks(tasksOf(project.id))
    if (sees('tareas')) return all
    return all.map(scheduled)
  }
  // There are three depths: everything with 'hitos', the dates with 'cronograma', and otherwise
  // only id and title, enough to name a task's milestone.
  const milestones = () => {
    const all = shownMilestones(project.id)
    if (sees('hitos')) return all
    return all.map(one => (sees('cronograma') ? datesOf(one) : { id: one.id, titulo: one.titulo }))
  }
  // Spreading false adds nothing, so a closed part is absent from the page, not null. With only
  // 'tareas' and 'cronograma' open, a visitor gets full tasks, milestones with dates, members by
  // name only and the former members, but no summary, documents or rules. Guests are shown in full
  // only to those inside the project.
  return page('projects/page/ProjectShow', {
    proyecto: shownProject(project),
    pestanas: access.tabs,
    canManage: access.may('manage'),
    canWork: access.may('work'),
    canEdit: access.isInside && access.may('manage'),
    // What a tab doesn't need stays here: a guest's page holds nothing of what is hidden from them.
    ...(sees('tareas', 'cronograma', 'calendario') && { tareas: tasks() }),
    ...(sees('tareas', 'hitos', 'cronograma', 'calendario') && { hitos: milestones() }),
    ...(sees('tareas', 'hitos', 'equipo') && {
      miembros: sees('equipo') ? shownMembers(project) : shownMembers(project).map(namesOnly),
    }),
    ...(sees('tareas', 'hitos') && { anteriores: shownFormer(project) }),
    ...(sees('tareas', 'invitados') && {
      invitados: access.isInside ? shownGuests(project.id) : shownGuests(project.id).map(namesOnly),
    }),
    ...(sees('resumen') && { resumen: summaryShare(project, access, visit.user) }),
    ...(sees('documentos') && { documentos: documentsShare(project) }),
    ...(sees('equipo') && { equipo: teamShare(project, access) }),
    ...(sees('automatizaciones') && { automatizaciones: automationsShare(project) }),
    ...(sees('pizarrones') && { pizarrones: whiteboardsShare(project) }),
    ...(sees('calculadora') && { calculadora: calculatorShare(project, visit.user) }),
  })
})
