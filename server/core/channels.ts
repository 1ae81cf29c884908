import type { Audience, Recipient } from './broadcast'
import { inTheNameOf } from './context'
import { account, type Guard, personKey } from './guards'
import { Refusal } from './refusals'
import type { Session } from './sessions'
import type { StaffUser } from './staff'

/** `params` holds the named parts of the channel. */
type Asked<Person> = { user: Person; params: Record<string, string> }
type Allows<Person> = (asked: Asked<Person>) => boolean

export type ChannelRule = {
  kind: 'channel'
  pattern: RegExp
  guard: Guard<{ id: number }>
  allows: Allows<unknown>
  hasPublicForm: boolean
}

type ChannelOptions<Person> = {
  /** Who is asked: staff unless said otherwise. Staff and customers share a channel by one rule for each. */
  guard?: Guard<Person>
  /** Whoever may join it can do so under its public name too, which screens need no authorisation for. */
  hasPublicForm?: boolean
}

/**
 * Who may join a private channel: `channel('chat.{conversation}', ({ user, params }) => …)`. It is asked again at
 * every event, so whoever loses the right hears no more.
 */
export function channel<Person extends { id: number } = StaffUser>(
  name: string,
  allows: Allows<Person>,
  { guard, hasPublicForm = false }: ChannelOptions<Person> = {},
): ChannelRule {
  const pattern = name.replaceAll('.', '\\.').replace(/\{(\w+)\}/g, '(?<$1>[^.]+)')
  return {
    kind: 'channel',
    pattern: new RegExp(`^${pattern}$`),
    guard: (guard ?? account) as ChannelRule['guard'],
    allows: allows as Allows<unknown>,
    hasPublicForm,
  }
}

const ownChannels = [
  channel('empresa.{empresa}', ({ user, params }) => user.id_empresa_pertenece === Number(params.empresa), {
    hasPublicForm: true,
  }),
  channel('App.Models.User.{user}', ({ user, params }) => user.id === Number(params.user)),
  channel('permissions.{user}', ({ user, params }) => user.id === Number(params.user)),
]

let rules: ChannelRule[] = []

export function knowChannels(added: ChannelRule[]) {
  rules = [...ownChannels, ...added]
}

/** Whose hold on a channel it is: staff and customers of one browser share its session, but not their channels. */
export type Listener = { session: Session; entrance: string }

/** By one of the rules; the public form of a channel begins without `private-`. */
export function mayHear({ session, entrance }: Listener, name: string, only?: Audience): boolean {
  const isPrivate = name.startsWith('private-')
  const bare = name.replace(/^private-/, '')
  return rules.some(({ pattern, guard, allows, hasPublicForm }) => {
    if (guard.entrance !== entrance || !(isPrivate || hasPublicForm)) return false
    const match = pattern.exec(bare)
    const user = match && guard.who(session)
    if (!match || !user) return false
    const isJudged = typeof only === 'function'
    if (only && !isJudged && !only.map(keyOf).includes(personKey(guard, user))) return false
    if (isJudged && guard.entrance !== account.entrance) return false
    const asked = { user, params: { ...match.groups } }
    return inTheNameOf(
      guard.tenant(user),
      () =>
        isAllowed(allows, asked) && (!isJudged || isAllowed(({ user }) => only(user as StaffUser), asked)),
    )
  })
}

/** The record that a channel is about may be gone: whoever sends the event must not fail for it. */
function isAllowed(allows: Allows<unknown>, asked: Asked<unknown>): boolean {
  try {
    return allows(asked)
  } catch (error) {
    if (!(error instanceof Refusal)) console.error(error)
    return false
  }
}

const keyOf = (recipient: Recipient) =>
  typeof recipient === 'number'
    ? personKey(account, { id: recipient })
    : personKey(recipient.guard, recipient)
