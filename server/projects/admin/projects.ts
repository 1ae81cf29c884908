/*
 * Serves the admin routes that list, create, edit, update and destroy projects. Store and update
 * both pass the form through sentProject, which validates it, checks the dates and rebuilds the
 * member list, so whatever is saved has one shape. An update compares the members before and after
 * the save, to welcome the new ones and tell those who left. Destroying a project first deals with
 * everything that points to it and removes the project itself last.
 */
import { priorities } from '@/lib/priorities'
import {
  memberRoles,
  type ProjectCatalogue,
  type ProjectMember,
  type ProjectRecord,
  projectStates,
} from '@/projects/model/projects'
import { customFieldLabels, customFieldRules } from '../../core/customFields'
import { filtered, paginated, sentFilters } from '../../core/lists'
import type { New, Saved } from '../../core/records'
import { invalid } from '../../core/refusals'
import { backToList, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { removePrivate } from '../../core/storage'
import {
  date,
  idOf,
  list,
  matches,
  max,
  oneOf,
  optional,
  type Rule,
  required,
  unique,
  validate,
} from '../../core/validation'
import { accessTo, announce, announceEnd, asked } from '../access'
import { nextMemberId, staffChoices, tellMenu, welcome } from '../page/team'
import { MAY } from '../permissions'
import { tasksOf } from '../progress'
import {
  automations,
  estimates,
  guests,
  milestones,
  projectDocuments,
  projectFields,
  projects,
  whiteboards,
} from '../records'
import { shownProject } from '../shown'
import { removeTasks } from '../tasks/change'
import { FIELD_KINDS, valuesIn } from './config'

/**
 * Null when nobody is found under the id, so the list can show a project without a responsible
 * person. The trim takes away the space that an empty surname would leave.
 */
const responsible = (id: number | null | undefined) => {
  const person = users.find(id)
  if (!person) return null
  const { nombre, apellido, email, foto_perfil_url } = person
  return { name: `${nombre} ${apellido}`.trim(), email, foto_perfil_url }
}

/**
 * Serves both forms: without a project, proyecto is null and the form starts blank. Members go out
 * without their ids; sentProject finds those again by user_id.
 */
const formProps = (project?: Saved<ProjectRecord>) => ({
  proyecto: project
    ? { ...project, miembros: project.miembros.map(({ user_id, rol }) => ({ user_id, rol })) }
    : null,
  // Whoever left and still stands in the project is named there, and can be taken out.
  usuarios: staffChoices(undefined, [
    project?.responsable_id,
    ...(project?.miembros ?? []).map(({ user_id }) => user_id),
  ]),
  tipos: valuesIn('tipo'),
  categorias: valuesIn('categoria'),
  campos: projectFields.all(),
  tiposCampo: FIELD_KINDS,
})

/**
 * Takes a slug that the catalogue has now, or the one that this project already holds. So a
 * project whose slug has since left the catalogue can still be saved unchanged, while other
 * unknown slugs read as undefined.
 */
const slugIn = (catalogo: ProjectCatalogue, held?: ProjectRecord): Rule<string> => ({
  read: sent =>
    [...valuesIn(catalogo).map(({ slug }) => slug), held?.catalogos?.[catalogo]].find(
      slug => slug && slug === sent,
    ) ?? undefined,
})

const labels = {
  codigo: 'código',
  descripcion: 'descripción',
  fecha_fin_estimada: 'fecha de término',
  fecha_fin_real: 'fecha de término real',
  responsable_id: 'responsable',
  'catalogos.tipo': 'tipo',
  'catalogos.categoria': 'categoría',
}

/** The form's fields; members keep their ids, since others name them. */
function sentProject(project?: Saved<ProjectRecord>) {
  // Read once, so that the rules and the labels below speak of the same fields.
  const fields = projectFields.all()
  // The custom values are split off here because the form calls them campos_custom while the
  // record keeps them as campos.
  const { campos_custom, ...sent } = validate(
    {
      nombre: [required, max(150)],
      codigo: [required, max(30), unique(projects, 'codigo')],
      descripcion: [optional, max(5000)],
      objetivos: [optional, max(5000)],
      alcance: [optional, max(5000)],
      color: [optional, matches(/^#[0-9a-f]{6}$/i)],
      estado: [required, oneOf(...projectStates.values)],
      prioridad: [required, oneOf(...priorities.values)],
      fecha_inicio: [optional, date],
      fecha_fin_estimada: [optional, date],
      fecha_fin_real: [optional, date],
      responsable_id: [optional, idOf(users)],
      'catalogos.tipo': [required, slugIn('tipo', project)],
      'catalogos.categoria': [required, slugIn('categoria', project)],
      miembros: [optional, list],
      ...customFieldRules(fields, (_, { id }) => project?.campos?.[id]),
    },
    {
      labels: { ...labels, ...customFieldLabels(fields) },
      record: project,
      // Puts the stored project in the form's own shape: custom values under campos_custom,
      // members without ids.
      shown: (project: ProjectRecord) => ({
        ...project,
        campos_custom: project.campos ?? {},
        miembros: project.miembros.map(({ user_id, rol }) => ({ user_id, rol })),
      }),
    },
  ) as Partial<ProjectRecord> & { campos_custom?: Record<string, string | null> }
  // Compared as text, which follows the calendar as long as both dates are written year first.
  // Equal days pass, and with either one missing there is nothing to compare.
  const { fecha_inicio, fecha_fin_estimada } = sent
  if (fecha_inicio && fecha_fin_estimada && fecha_fin_estimada < fecha_inicio)
    throw invalid({ fecha_fin_estimada: 'El término no puede estar antes del inicio.' })
  // Taken once, before the loop, because nothing is saved in between and a new row's id is this
  // number plus its position. With first at 50 and the rows held, new, new, the new ones get 51
  // and 52; the gap does no harm.
  const first = nextMemberId()
  // Keyed by person, so somebody sent twice ends up as one member, with the role of the last row.
  const members = new Map<number, ProjectMember>()
  for (const [at, { user_id, rol }] of ((sent.miembros ?? []) as Omit<ProjectMember, 'id'>[]).entries()) {
    const person = users.find(user_id)
    // A row without a role counts as 'miembro'. One unknown person or role refuses the whole form,
    // not just that row.
    if (!person || !memberRoles.has(rol ?? 'miembro'))
      throw invalid({ miembros: 'Uno de los miembros no es válido.' })
    // Whoever was a member before keeps the same id.
    const held = project?.miembros.find(member => member.user_id === person.id)
    members.set(person.id, { id: held?.id ?? first + at, user_id: person.id, rol: rol ?? 'miembro' })
  }
  // Whoever is to answer for a project has to get into it.
  const { responsable_id } = sent
  // Applies only when the responsible person changes, so one who stays responsible can be left out
  // of the members. The id lies one past the last row's: with first at 50 and three rows, the loop
  // reaches 52 and this takes 53.
  if (responsable_id && responsable_id !== project?.responsable_id && !members.has(responsable_id))
    members.set(responsable_id, {
      id: first + (sent.miembros?.length ?? 0),
      user_id: responsable_id,
      rol: 'lider',
    })
  // Empty answers are dropped, so campos holds only fields that were filled in.
  const campos = Object.fromEntries(
    Object.entries(campos_custom ?? {}).filter(([, value]) => value),
  ) as Record<string, string>
  return { ...sent, miembros: [...members.values()], campos }
}

/** The list knows no other states: what it calls planning is found as such. */
const LISTED = ['planificacion', 'en_progreso', 'pausado', 'completado', 'cancelado']
/**
 * The filter compares with this result instead of the stored state: a project in 'en_revision'
 * turns up under 'planificacion'.
 */
const listedState = (state: string) => (LISTED.includes(state) ? state : 'planificacion')

/** Its leaders too, whatever permissions they hold. */
function mayEdit(project: Saved<ProjectRecord>, user: StaffUser): boolean {
  // Both conditions must hold: the right to manage doesn't count for somebody who isn't inside the
  // project.
  const access = accessTo(project, user)
  return access.isInside && access.may('manage')
}

export default [
  /** Each finds there what they may open: without any permission, the projects in which they take part. */
  get('proyectos.index', ({ user }) => {
    // These permissions settle the page's general flags; canEdit is worked out for each project
    // instead.
    const held = permissionsOf(user)
    // Access is checked before searching and paging, so pages of 15 are cut from readable projects
    // alone and none comes up short.
    const { data, meta } = paginated(
      filtered(
        projects.all().filter(project => accessTo(project, user).may('read')),
        {
          search: ['nombre', 'codigo', 'descripcion'],
          filters: ['prioridad', { estado: ({ estado }, wanted) => listedState(estado) === wanted }],
          sort: '-updated_at',
        },
      ),
      { size: 15 },
    )
    // The description and the responsible person are added here only for readers who have the
    // 'resumen' tab; spreading false adds nothing.
    return page('projects/admin/ProjectList', {
      proyectos: {
        data: data.map(project => ({
          ...shownProject(project),
          ...(accessTo(project, user).tabs.includes('resumen') && {
            descripcion: project.descripcion,
            responsable: responsible(project.responsable_id),
          }),
          canEdit: mayEdit(project, user),
        })),
        meta,
      },
      filters: sentFilters(),
      canCreate: held.includes(MAY.create),
      canDelete: held.includes(MAY.remove),
      canSeeDashboard: held.includes(MAY.seeDashboard),
    })
  }),

  get('proyectos.create', { permission: MAY.create }, () =>
    page('projects/admin/ProjectCreate', formProps()),
  ),

  post('proyectos.store', { permission: MAY.create }, ({ user }) => {
    const sent = sentProject()
    // True if the creator may edit projects anyway or is among the members sent, in whatever role.
    // Otherwise they are added below as 'lider'.
    const isLed = permissionsOf(user).includes(MAY.edit) || sent.miembros.some(one => one.user_id === user.id)
    // Nobody makes a project that is closed to them at once.
    const own: ProjectMember[] = isLed
      ? []
      : [{ id: nextMemberId() + sent.miembros.length, user_id: user.id, rol: 'lider' }]
    const project = projects.create({
      ...sent,
      miembros: [...sent.miembros, ...own],
    } as unknown as New<ProjectRecord>)
    // Goes through the members sent, so a creator who was added just above gets no welcome to
    // their own project.
    for (const { user_id } of sent.miembros) welcome(project, user_id, user)
    return redirect('proyectos.show', { proyecto: project.id }).with({
      success: 'Proyecto creado exitosamente',
    })
  }),

  get('proyectos.edit', visit => {
    // The same demand as in the update, so whoever can open the form can also send it.
    const { project } = asked(visit, { tab: 'automatizaciones', level: 'manage' })
    return page('projects/admin/ProjectEdit', formProps(project))
  }),

  put('proyectos.update', visit => {
    const { project } = asked(visit, { tab: 'automatizaciones', level: 'manage' })
    // Read before the save, so it holds the old members whatever the update does to the record.
    // With 3, 4 and 5 before and 3, 5 and 6 after, 6 is welcomed and 4 has left.
    const known = new Set(project.miembros.map(({ user_id }) => user_id))
    const next = projects.update(project.id, sentProject(project))
    for (const { user_id } of next.miembros) if (!known.has(user_id)) welcome(next, user_id, visit.user)
    const left = [...known].filter(id => !next.miembros.some(({ user_id }) => user_id === id))
    announceEnd(project.id, left)
    for (const id of left) tellMenu(id)
    announce(project.id)
    // Asked of the saved project: users may have just taken themselves out of it, and then they go
    // to the dashboard instead of a page they can't read.
    const stays = accessTo(next, visit.user).may('read')
    const target = stays ? backToList('proyectos.show', { proyecto: project.id }) : redirect('dashboard')
    return target.with({ success: 'Proyecto actualizado exitosamente' })
  }),

  del('proyectos.destroy', { permission: MAY.remove }, ({ params }) => {
    const project = projects.findOrFail(params.proyecto)
    const { id } = project
    // The readers are gathered while the project and its members still stand, since access is
    // worked out from them.
    announceEnd(
      id,
      users.where(user => accessTo(project, user).may('read')).map(user => user.id),
    )
    removeTasks(tasksOf(id).map(task => task.id))
    // The cast is there because the three collections hold different records, and TypeScript finds
    // no common type for the condition.
    for (const part of [milestones, guests, automations])
      for (const one of part.where({ proyecto_id: id } as never)) part.remove(one.id)
    for (const document of projectDocuments.where({ proyecto_id: id })) {
      // The record goes first and its file after it; a document without a path has no file to
      // remove.
      projectDocuments.remove(document.id)
      if (document.archivo_path) removePrivate(document.archivo_path)
    }
    // Drawings and figures are worth something without their project.
    for (const board of whiteboards.where({ proyecto_id: id }))
      whiteboards.update(board.id, { proyecto_id: null })
    // Without a project they still appear in the calculator, which lists all estimates.
    for (const estimate of estimates.where({ proyecto_id: id }))
      estimates.update(estimate.id, { proyecto_id: null })
    // Last, so that nothing above has to work for a project that is already gone.
    projects.remove(id)
    return backToList('proyectos.index').with({ success: 'Proyecto eliminado exitosamente' })
  }),
]
