/*
 * Creates, changes and deletes the milestones of a project, for those with level 'manage' on the
 * tab. The validation rules are built anew for each request, because the people who may be
 * responsible depend on the project and, in an update, on the milestone itself. A deletion
 * releases the tasks before the milestone goes.
 */
import type { ProjectRecord } from '@/projects/model/projects'
import { type Milestone, milestoneStates } from '@/projects/model/tasks'
import type { New, Saved } from '../../core/records'
import { back } from '../../core/replies'
import { del, post, put } from '../../core/routes'
import {
  date,
  list,
  matches,
  max,
  oneOf,
  optional,
  type Rule,
  required,
  validate,
} from '../../core/validation'
import { announce, asked, participantsOf, partOf } from '../access'
import { milestones, projectTasks } from '../records'

const PATH = '/proyectos/{proyecto}/hitos'
const ONE = `${PATH}/{hito}`
const labels = { titulo: 'título', descripcion: 'descripción', fecha_limite: 'fecha límite' }

/**
 * People the milestone already holds stay acceptable even when they no longer take part, so such a
 * milestone can still be edited. With participants 3 and 5 and 9 held, [5, 9] passes, while [5, 8]
 * makes the whole list undefined.
 */
function peopleOf(project: Saved<ProjectRecord>, held: readonly number[] = []): Rule<number[]> {
  const known = [...participantsOf(project), ...held]
  return {
    read: sent => {
      // Form values may arrive as text, and includes() compares strictly, so they become numbers
      // first; what is no number turns into NaN and matches no id.
      const ids = list.read!(sent)?.map(Number)
      return ids?.every(id => known.includes(id)) ? ids : undefined
    },
  }
}

const rules = (project: Saved<ProjectRecord>, held?: Milestone) =>
  ({
    titulo: [required, max(255)],
    descripcion: [optional, max(5000)],
    estado: [required, oneOf(...milestoneStates.values)],
    color: [optional, matches(/^#[0-9a-f]{6}$/i)],
    fecha_limite: [optional, date],
    responsables_ids: [optional, peopleOf(project, held?.responsables_ids)],
  }) as const

export default [
  post('proyectos.store-hito', { path: PATH }, visit => {
    const { project } = asked(visit, { tab: 'hitos', level: 'manage' })
    const values = validate(rules(project), { labels })
    // With nobody named, an empty list is stored, so readers don't have to deal with a missing
    // one.
    milestones.create({
      ...values,
      responsables_ids: values.responsables_ids ?? [],
      proyecto_id: project.id,
    } as New<Milestone>)
    announce(project.id)
    return back().with({ success: 'Hito creado exitosamente' })
  }),

  put('proyectos.update-hito', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'hitos', level: 'manage' })
    // Looked up before validating, since the rules need the people it holds.
    const milestone = partOf(milestones, project, visit.params.hito)
    const { responsables_ids, ...values } = validate(rules(project, milestone), { labels, record: milestone })
    // The people are written only when a list came through. An empty array is truthy, so sending
    // [] clears them, while leaving the field out keeps them.
    milestones.update(milestone.id, { ...values, ...(responsables_ids && { responsables_ids }) })
    announce(project.id)
    return back().with({ success: 'Hito actualizado exitosamente' })
  }),

  del('proyectos.destroy-hito', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'hitos', level: 'manage' })
    // Confirms that the milestone belongs to this project before any task is touched.
    const { id } = partOf(milestones, project, visit.params.hito)
    // A task with a lost milestone would be found by no filter and stand nowhere on the schedule.
    for (const task of projectTasks.where({ hito_id: id })) projectTasks.update(task.id, { hito_id: null })
    milestones.remove(id)
    announce(project.id)
    return back().with({ success: 'Hito eliminado exitosamente' })
  }),
]
