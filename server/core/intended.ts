import type { Session } from './sessions'

const keyOf = (entrance: string) => `intended ${entrance}`
const leaverAt = (entrance: string) => `left ${entrance}`

type Intended = { address: string; whose?: unknown }

/** Where somebody wanted to go before having to pass an entrance: customers and staff come through their own. */
export function rememberAddress(session: Session, entrance: string, address: string) {
  const intended: Intended = { address, whose: session.values[leaverAt(entrance)] }
  session.values[keyOf(entrance)] = intended
}

/** Pages that somebody leaves open after signing out are still that person's. Note it once the session is renewed. */
export function noteLeaver(session: Session, entrance: string, person: number) {
  session.values[leaverAt(entrance)] = person
}

/**
 * For the entrance, once: the address that it leads to. From the pages of somebody else there is no way on. Ask before
 * the session is renewed.
 */
export function takeAddress(session: Session, entrance: string, person?: number): string | undefined {
  const intended = session.values[keyOf(entrance)] as Intended | undefined
  delete session.values[keyOf(entrance)]
  const isOwn = intended?.whose === undefined || intended.whose === person
  return isOwn ? intended?.address : undefined
}
