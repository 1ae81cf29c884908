import type { ProjectTab } from '@/projects/model/guests'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { type Access, asked } from '../access'
import { MAY } from '../permissions'
import { tasksOf } from '../progress'
import { namesOnly, shownGuests, shownMembers, shownMilestones, shownProject, shownTasks } from '../shown'
import { calculatorShare } from './calculator'
import { documentsShare } from './documents'
import { automationsShare } from './rules'
import { summaryShare } from './summary'
import { teamShare } from './team'
import { whiteboardsShare } from './whiteboards'

const seesOneOf = ({ tabs }: Access, wanted: ProjectTab[]) => wanted.some(tab => tabs.includes(tab))

export default get('proyectos.show', visit => {
  const { project, access } = asked(visit)
  const sees = (...tabs: ProjectTab[]) => seesOneOf(access, tabs)
  const tasks = () => {
    const all = shownTasks(tasksOf(project.id))
    if (sees('tareas')) return all
    // The schedule alone needs neither words nor people.
    return all.map(({ descripcion: _, asignado, asignados_ids, asignado_a, ...task }) => task)
  }
  return page('projects/page/ProjectShow', {
    proyecto: shownProject(project),
    pestanas: access.tabs,
    canManage: access.may('manage'),
    canWork: access.may('work'),
    canEdit: access.isInside && access.may('manage'),
    canList: permissionsOf(visit.user).includes(MAY.see),
    // What a tab doesn't need stays here: a guest's page holds nothing of what is hidden from them.
    ...(sees('tareas', 'cronograma', 'calendario') && { tareas: tasks() }),
    ...(sees('tareas', 'hitos', 'cronograma', 'calendario') && { hitos: shownMilestones(project.id) }),
    ...(sees('tareas', 'hitos', 'equipo') && {
      miembros: sees('equipo') ? shownMembers(project) : shownMembers(project).map(namesOnly),
    }),
    ...(sees('tareas', 'invitados') && {
      invitados: access.isInside ? shownGuests(project.id) : shownGuests(project.id).map(namesOnly),
    }),
    ...(sees('resumen') && { resumen: summaryShare(project, access) }),
    ...(sees('documentos') && { documentos: documentsShare(project) }),
    ...(sees('equipo') && { equipo: teamShare(project, access) }),
    ...(sees('automatizaciones') && { automatizaciones: automationsShare(project) }),
    ...(sees('pizarrones') && { pizarrones: whiteboardsShare(project) }),
    ...(sees('calculadora') && { calculadora: calculatorShare(project, visit.user) }),
  })
})
