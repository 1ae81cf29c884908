/*
 * Prepares the choices for a project's team tab and handles adding and removing members. Members
 * live in an array inside the project record, so both routes write that whole array anew. Adding
 * checks every user before it writes anything, and the people concerned and the project are told
 * only after the write.
 */
import type { ProjectMember, ProjectRecord } from '@/projects/model/projects'
import { memberRoles } from '@/projects/model/projects'
import { announceAccess } from '../../accounts/roles/announce'
import type { Saved } from '../../core/records'
import { notFound, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, post } from '../../core/routes'
import { type StaffUser, users } from '../../core/staff'
import { integer, list, oneOf, required, validate } from '../../core/validation'
import { notify } from '../../shell/notify'
import { type Access, announce, announceEnd, asked, backTo } from '../access'
import { projects } from '../records'

const PATH = '/proyectos/{proyecto}/miembros'

/**
 * Active users are offered, and inactive ones only if `kept` names them. isLeftOut has the last
 * word over both.
 */
export const staffChoices = (
  isLeftOut: (id: number) => boolean = () => false,
  kept: readonly (number | null | undefined)[] = [],
) =>
  users
    .where(({ id, estado_usuario }) => (estado_usuario === 'Activo' || kept.includes(id)) && !isLeftOut(id))
    .map(({ id, nombre, apellido, email }) => ({ id, nombre, apellido, email }))

export const teamShare = (project: ProjectRecord, access: Access) => ({
  usuariosDisponibles: access.may('manage')
    ? staffChoices(id => project.miembros.some(({ user_id }) => user_id === id))
    : [],
  roles: Object.fromEntries(memberRoles.options.map(({ value, label }) => [value, label])),
})

/** Whoever takes part in a project has a list of them in the menu. */
export function tellMenu(user: number) {
  const person = users.find(user)
  if (person) announceAccess([person])
}

/** The message leads there. */
export function welcome(project: Saved<ProjectRecord>, user: number, by: StaffUser) {
  // Comes before the early return, because people who add themselves need the new menu entry too;
  // only the message is spared them.
  tellMenu(user)
  if (user === by.id) return
  notify({
    tipo: 'info',
    titulo: 'Te sumaron a un proyecto',
    mensaje: `${project.codigo} · ${project.nombre}`,
    url: `/proyectos/${project.id}`,
    usuario_id: user,
  })
}

/**
 * Takes the highest member id found and adds one: 4 and 9 give 10, no members give 1. Nothing is
 * reserved, so whoever adds several must count on from it.
 */
export const nextMemberId = () =>
  projects.everywhere
    .all()
    .reduce((last, { miembros }) => Math.max(last, ...miembros.map(({ id }) => id)), 0) + 1

export default [
  post('proyectos.agregar-miembro', { path: PATH }, visit => {
    const { project } = asked(visit, { tab: 'equipo', level: 'manage' })
    const { user_ids, rol } = validate(
      { user_ids: [required, list], rol: [required, oneOf(...memberRoles.values)] },
      { labels: { user_ids: 'usuarios' } },
    )
    const known = new Set(project.miembros.map(({ user_id }) => user_id))
    // Turned into numbers before duplicates go, so '5' and 5 are one person. With 3 already a
    // member, [3, 5, '5'] leaves [5].
    const added = [...new Set(user_ids.map(Number))].filter(id => !known.has(id))
    if (!added.every(id => users.find(id))) throw refused('Uno de los usuarios ya no existe.')
    const first = nextMemberId()
    // If the next free id is 10, three new members get 10, 11 and 12.
    const members = added.map((user_id, at): ProjectMember => ({ id: first + at, user_id, rol }))
    projects.update(project.id, { miembros: [...project.miembros, ...members] })
    for (const id of added) welcome(project, id, visit.user)
    announce(project.id)
    return back().with({
      success: added.length === 1 ? 'Miembro agregado' : `${added.length} miembros agregados`,
    })
  }),

  del('proyectos.remover-miembro', { path: PATH }, visit => {
    const { project } = asked(visit, { tab: 'equipo', level: 'manage' })
    const { user_id } = validate({ user_id: [required, integer] })
    const miembros = project.miembros.filter(member => member.user_id !== user_id)
    // An unchanged length means that the user was not a member.
    if (miembros.length === project.miembros.length) throw notFound()
    projects.update(project.id, { miembros })
    tellMenu(user_id)
    announceEnd(project.id, [user_id])
    announce(project.id)
    return backTo(project, visit.user).with({ success: 'Miembro removido del proyecto' })
  }),
]
