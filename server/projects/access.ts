import { INNER_TABS, type ProjectGuest, type ProjectTab, SECTIONS } from '@/projects/model/guests'
import type { ProjectRecord } from '@/projects/model/projects'
import { broadcast } from '../core/broadcast'
import { channel } from '../core/channels'
import { currentTenant, type Visit } from '../core/context'
import { today } from '../core/days'
import { showEntryTo } from '../core/menu'
import type { Collection, Saved } from '../core/records'
import { forbidden, notFound } from '../core/refusals'
import { back, Detour, redirect } from '../core/replies'
import { permissionsOf, type StaffUser, users } from '../core/staff'
import type { Rule } from '../core/validation'
import { MAY } from './permissions'
import { guests, projects } from './records'

/** `work`: moves cards, comments, keeps subtasks and dependencies. `manage`: everything within the project. */
const LEVELS = ['none', 'read', 'work', 'manage'] as const
type Level = (typeof LEVELS)[number]

const OF_MEMBERS: Record<string, Level> = {
  lider: 'manage',
  miembro: 'work',
  observador: 'read',
  cliente: 'read',
}
const OF_GUESTS: Record<ProjectGuest['permiso'], Level> = { admin: 'manage', editar: 'work', ver: 'read' }

const OUTER_TABS: ProjectTab[] = SECTIONS.map(({ value }) => value)

export const hasExpired = ({ fecha_expiracion }: ProjectGuest) =>
  fecha_expiracion !== null && fecha_expiracion.slice(0, 10) < today()

export type Access = {
  tabs: ProjectTab[]
  /** Of the company's staff or the team, not a guest. */
  isInside: boolean
  may: (level: Level) => boolean
}

/** What somebody may see and do in a project: the most that their permissions, their role and an invitation give. */
export function accessTo(project: Saved<ProjectRecord>, user: StaffUser): Access {
  const held = permissionsOf(user)
  const member = project.miembros.find(({ user_id }) => user_id === user.id)
  const guest = guests.first(
    one => one.proyecto_id === project.id && one.user_id === user.id && !hasExpired(one),
  )
  const levels: Level[] = [
    held.includes(MAY.edit) ? 'manage' : held.includes(MAY.see) ? 'read' : 'none',
    member ? (OF_MEMBERS[member.rol || 'miembro'] ?? 'read') : 'none',
    guest ? OF_GUESTS[guest.permiso] : 'none',
  ]
  const highest = Math.max(...levels.map(level => LEVELS.indexOf(level)))
  const isInside = member !== undefined || held.includes(MAY.edit) || held.includes(MAY.see)
  const shown = guest?.secciones_visibles ?? OUTER_TABS
  return {
    tabs: isInside
      ? [...OUTER_TABS, ...INNER_TABS]
      : guest
        ? OUTER_TABS.filter(tab => shown.includes(tab))
        : [],
    isInside,
    may: level => highest >= LEVELS.indexOf(level),
  }
}

const takesPart = ({ id }: StaffUser) =>
  projects.first(({ miembros }) => miembros.some(({ user_id }) => user_id === id)) !== undefined ||
  guests.first(guest => guest.user_id === id && !hasExpired(guest)) !== undefined

showEntryTo(MAY.see, takesPart)

type Needs = {
  /** One of several is enough. */
  tab?: ProjectTab | ProjectTab[]
  level?: Level
}

/** The project of a route, for whoever may do there what the route does. */
export function asked({ params, user }: Pick<Visit, 'params' | 'user'>, { tab, level = 'read' }: Needs = {}) {
  const project = projects.findOrFail(params.proyecto)
  const access = accessTo(project, user)
  const sees = !tab || [tab].flat().some(one => access.tabs.includes(one))
  if (!sees || !access.may(level)) throw forbidden()
  return { project, access }
}

/**
 * Why a page doesn't open. Whoever has it open already, and lost it to a colleague's change, is led to its list and reads
 * `word` there.
 */
export function closed({ url, headers }: Pick<Visit, 'url' | 'headers'>, list: string, word: string): Error {
  const from = headers.get('Referer') ?? ''
  const isOpen = headers.has('X-Inertia') && URL.canParse(from) && new URL(from).pathname === url.pathname
  return isOpen ? new Detour(redirect(list).with({ warning: word })) : forbidden()
}

/** Whom something can be given to: who left, or whose invitation is over, would never read of it. */
export const participantsOf = ({ id, miembros }: Pick<Saved<ProjectRecord>, 'id' | 'miembros'>): number[] =>
  [...miembros, ...guests.where(guest => guest.proyecto_id === id && !hasExpired(guest))].flatMap(
    ({ user_id }) => (users.find(user_id)?.estado_usuario === 'Activo' ? user_id : []),
  )

type Part = { id: number; proyecto_id: number }

/** A task, a milestone … of this project, not of another. */
export function partOf<T extends Part>(
  records: Collection<T>,
  project: { id: number },
  id: string | undefined,
) {
  const record = records.findOrFail(id)
  if (record.proyecto_id !== project.id) throw notFound()
  return record
}

/** The same for an id in a form. */
export const idIn = <T extends Part>(records: Collection<T>, project: { id: number }): Rule<number> => ({
  read: sent => {
    const record = records.find(sent as string)
    return record?.proyecto_id === project.id ? record.id : undefined
  },
})

/** Tells those who have the project open that something changed: once for each request, without saying what. */
export const announce = (project: number) => broadcast(`proyecto.${project}`, '.proyecto.actualizado')

/**
 * Tells open pages of a project that it is gone, or closed to these people: its own channel is closed to them, too. To be
 * called with those who could read it before.
 */
export const announceEnd = (project: number, people: readonly number[]) =>
  broadcast(`empresa.${currentTenant()}`, '.proyecto.cerrado', { id: project }, { only: [...people] })

/** Where a write leads that may have closed the project to whoever made it. */
export const backTo = ({ id }: { id: number }, user: StaffUser) =>
  accessTo(projects.findOrFail(id), user).may('read') ? back() : redirect('dashboard')

export default channel('proyecto.{id}', ({ user, params }) =>
  accessTo(projects.findOrFail(params.id), user).may('read'),
)
