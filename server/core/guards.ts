import { heldUp } from './gates'
import type { PageReply, RedirectReply } from './replies'
import type { Session } from './sessions'
import { staffProps } from './sharedProps'
import { permissionsOf, type StaffUser, users } from './staff'

/**
 * Who may enter a route, and what its pages receive. An area with users of its own writes another one: it finds them
 * by `session.customers`, which `renewCustomer` fills at their sign-in page, and names that page as `entrance`.
 */
export type Guard<Person> = {
  /** The person behind this session; undefined sends the visitor to `entrance`. */
  who(session: Session): Person | undefined
  /** The named route for those who may not enter. */
  entrance: string
  /** In whose name the route reads and writes records. */
  tenant(person: Person): number | null
  may(person: Person, permission: string): boolean
  /** The props that all its pages share, each computed only when a page sends it. */
  shared(person: Person): Record<string, unknown>
  /** What this person has to see before any page. */
  instead?(person: Person): PageReply | RedirectReply | undefined
}

/** Staff and the customers of each portal count their ids apart. */
export const personKey = ({ entrance }: Pick<Guard<never>, 'entrance'>, { id }: { id: number | string }) =>
  `${entrance} ${id}`

function signedIn(session: Session): StaffUser | undefined {
  if (session.user === null) return undefined
  const user = users.everywhere.find(session.user)
  return user?.estado_usuario === 'Activo' ? user : undefined
}

const may = (user: StaffUser | null, permission: string) =>
  user !== null && permissionsOf(user).includes(permission)

/** Signed in, whatever the account still waits for. */
export const account: Guard<StaffUser> = {
  who: signedIn,
  entrance: 'login',
  tenant: user => user.id_empresa_pertenece,
  may,
  shared: staffProps,
}

export const staff: Guard<StaffUser> = { ...account, instead: heldUp }

/** For pages that only make sense before signing in. */
export const guest: Guard<null> = {
  who: session => (signedIn(session) ? undefined : null),
  entrance: 'dashboard',
  tenant: () => null,
  may: () => false,
  shared: staffProps,
}

/** For everyone, signed in or not. */
export const open: Guard<StaffUser | null> = {
  who: session => signedIn(session) ?? null,
  entrance: 'login',
  tenant: user => user?.id_empresa_pertenece ?? null,
  may,
  shared: staffProps,
}
