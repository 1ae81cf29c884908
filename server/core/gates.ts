import type { PageReply, RedirectReply } from './replies'
import type { StaffUser } from './staff'

type Check = (user: StaffUser) => PageReply | RedirectReply | undefined

export type Gate = { kind: 'gate'; check: Check }

/**
 * Something a signed-in user has to do before anything else: the page to show in place of any other, or nothing.
 * The routes that serve that page take the guard `account`.
 */
export const gate = (check: Check): Gate => ({ kind: 'gate', check })

let gates: Gate[] = []

export function knowGates(added: Gate[]) {
  gates = added
}

export function heldUp(user: StaffUser): PageReply | RedirectReply | undefined {
  for (const { check } of gates) {
    const instead = check(user)
    if (instead) return instead
  }
  return undefined
}
