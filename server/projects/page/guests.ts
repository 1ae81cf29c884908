/*
 * Manages who is invited to a project: the list, a search for people to invite, and adding,
 * changing and removing an invitation. Reading the list needs access to the tab, while the search
 * and the changes need level 'manage'. What a form sends passes through RULES and then through
 * stored(), which gives empty choices their one stored form.
 */
import { guestRights, SECTIONS } from '@/projects/model/guests'
import { invalid } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { users } from '../../core/staff'
import { fold } from '../../core/text'
import { date, idOf, list, max, oneOf, optional, type Rule, required, validate } from '../../core/validation'
import { announce, announceEnd, asked, backTo, partOf } from '../access'
import { guests } from '../records'
import { shownGuests } from '../shown'
import { staffChoices, tellMenu, welcome } from './team'

const PATH = '/proyectos/{proyecto}/invitados'
const ONE = `${PATH}/{invitado}`
const MOST = 20

/** Nothing chosen means all of them. */
const sections: Rule<string[]> = {
  read: sent => {
    // One unknown section makes the whole answer undefined; it is not quietly dropped from the
    // list. An empty list passes, and stored() turns it into null.
    const chosen = list.read!(sent)?.map(String)
    return chosen?.every(one => SECTIONS.some(({ value }) => value === one)) ? chosen : undefined
  },
}
/**
 * The person is not among these fields: user_id is asked for only when the invitation is created,
 * so an update can't hand it to someone else.
 */
const RULES = {
  permiso: [required, oneOf(...guestRights.values)],
  secciones_visibles: [optional, sections],
  notas: [optional, max(1000)],
  fecha_expiracion: [optional, date],
} as const

/**
 * An empty or absent list of sections becomes null, so readers have one value for "all". The
 * expiry keeps its first ten characters, the day of an ISO date without its time.
 */
const stored = ({
  secciones_visibles,
  fecha_expiracion,
  ...values
}: ReturnType<typeof validate<typeof RULES>>) => ({
  ...values,
  secciones_visibles: secciones_visibles?.length ? secciones_visibles : null,
  fecha_expiracion: fecha_expiracion?.slice(0, 10) ?? null,
})

export default [
  get('proyectos.invitados.index', { path: PATH }, visit => {
    const { project } = asked(visit, { tab: 'invitados' })
    return { invitados: shownGuests(project.id) }
  }),

  get('proyectos.invitados.buscar', { path: `${PATH}/buscar` }, visit => {
    const { project } = asked(visit, { tab: 'invitados', level: 'manage' })
    // Members and guests go into one set, so staffChoices can ask about each id without walking
    // both lists.
    const known = new Set([
      ...project.miembros.map(({ user_id }) => user_id),
      ...guests.where({ proyecto_id: project.id }).map(({ user_id }) => user_id),
    ])
    // Every word must occur somewhere in name, surname or email, in whatever order. An empty query
    // yields one empty word, which every text contains, so everybody passes.
    const words = fold(visit.query.q ?? '').split(/\s+/)
    const usuarios = staffChoices(id => known.has(id)).filter(({ nombre, apellido, email }) => {
      const text = fold(`${nombre} ${apellido} ${email}`)
      return words.every(word => text.includes(word))
    })
    // Cut after filtering, so the limit counts matches and not the people looked at.
    return { usuarios: usuarios.slice(0, MOST) }
  }),

  post('proyectos.invitados.store', { path: PATH }, visit => {
    const { project } = asked(visit, { tab: 'invitados', level: 'manage' })
    const { user_id, ...values } = validate(
      { ...RULES, user_id: [required, idOf(users)] },
      { labels: { user_id: 'usuario' } },
    )
    // One invitation per person and project. The handler never awaits, so no other request can
    // slip in between this check and the create below.
    if (guests.first({ proyecto_id: project.id, user_id }))
      throw invalid({ user_id: 'Esa persona ya está invitada.' })
    guests.create({ ...stored(values), proyecto_id: project.id, user_id })
    welcome(project, user_id, visit.user)
    announce(project.id)
    return back().with({ success: 'Invitado agregado' })
  }),

  put('proyectos.invitados.update', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'invitados', level: 'manage' })
    const guest = partOf(guests, project, visit.params.invitado)
    guests.update(guest.id, stored(validate(RULES, { record: guest })))
    announce(project.id)
    return backTo(project, visit.user).with({ success: 'Invitado actualizado' })
  }),

  del('proyectos.invitados.destroy', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'invitados', level: 'manage' })
    // The removed record comes back from remove(), and its user id is still needed to tell that
    // person.
    const { user_id } = guests.remove(partOf(guests, project, visit.params.invitado).id)
    tellMenu(user_id)
    announceEnd(project.id, [user_id])
    announce(project.id)
    return backTo(project, visit.user).with({ success: 'Invitado eliminado' })
  }),
]
