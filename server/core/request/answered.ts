import type { Visit } from '../context'

/** How a request ended. Nothing in it comes from its sender: addresses and bodies may hold secrets. */
export type Answered = {
  method: string
  route: string | undefined
  status: number
  milliseconds: number
  user: number | null
  /** What broke, where the server itself failed. */
  failure?: unknown
}
type Hear = (answered: Answered) => void

const listeners = new Set<Hear>()
const failures = new WeakMap<Visit<unknown>, unknown>()

/** Hears of every request once it is answered: for a log. */
export const whenAnswered = (hear: Hear) => void listeners.add(hear)

export const noteFailure = (visit: Visit<unknown>, failure: unknown) => void failures.set(visit, failure)

export function tellAnswered(
  visit: Visit<unknown>,
  route: string | undefined,
  status: number,
  milliseconds: number,
) {
  const { method, session } = visit
  const answered = { method, route, status, milliseconds, user: session.user, failure: failures.get(visit) }
  for (const hear of listeners) hear(answered)
}
