import { runVisit, type Visit } from './context'
import { account, type Guard } from './guards'
import type { StaffUser } from './staff'

/** Whether the visitor may join; `params` holds the named parts of the channel. */
type Allows<Person> = (visit: Visit<Person>) => boolean

export type ChannelRule = { kind: 'channel'; pattern: RegExp; guard: Guard<unknown>; allows: Allows<unknown> }

/** Who may join a private channel: `channel('chat.{conversation}', ({ user, params }) => …)`. */
export function channel<Person = StaffUser>(
  name: string,
  allows: Allows<Person>,
  guard: Guard<Person> = account as unknown as Guard<Person>,
): ChannelRule {
  const pattern = name.replaceAll('.', '\\.').replace(/\{(\w+)\}/g, '(?<$1>[^.]+)')
  return {
    kind: 'channel',
    pattern: new RegExp(`^${pattern}$`),
    guard,
    allows: allows as Allows<unknown>,
  }
}

const ownChannels = [
  channel('empresa.{empresa}', ({ user, params }) => user.id_empresa_pertenece === Number(params.empresa)),
  channel('App.Models.User.{user}', ({ user, params }) => user.id === Number(params.user)),
  channel('permissions.{user}', ({ user, params }) => user.id === Number(params.user)),
]

let rules: ChannelRule[] = []

export function knowChannels(added: ChannelRule[]) {
  rules = [...ownChannels, ...added]
}

/** One rule that lets the visitor in is enough: staff and customers may share a channel. */
export function mayJoin(visit: Visit<unknown>, name: string): boolean {
  return rules.some(({ pattern, guard, allows }) => {
    const match = pattern.exec(name)
    const user = match && guard.who(visit.session)
    if (!match || !user) return false
    const asked = { ...visit, user, params: { ...match.groups } }
    return runVisit(asked, guard.tenant(user), () => allows(asked))
  })
}
