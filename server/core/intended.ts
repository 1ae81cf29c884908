import type { Session } from './sessions'

const keyOf = (entrance: string) => `intended ${entrance}`

/** Where somebody wanted to go before having to pass an entrance: customers and staff come through their own. */
export function rememberAddress(session: Session, entrance: string, address: string) {
  session.values[keyOf(entrance)] = address
}

/** For the entrance, once: the address that it leads to. Ask before the session is renewed. */
export function takeAddress(session: Session, entrance: string): string | undefined {
  const address = session.values[keyOf(entrance)]
  delete session.values[keyOf(entrance)]
  return typeof address === 'string' ? address : undefined
}
