import { rememberAddress } from '../../core/intended'
import { Refusal } from '../../core/refusals'
import { back } from '../../core/replies'
import type { Session } from '../../core/sessions'

const FRESH = 15 * 60_000

/** The user has just typed the password of the account. */
export function notePassword(session: Session) {
  session.values.passwordAt = Date.now()
}

/** For what a session left open must not do. The client leads to the page that asks, and from there back. */
export function demandFreshPassword(session: Session) {
  if (Date.now() - Number(session.values.passwordAt ?? 0) < FRESH) return
  rememberAddress(session, 'password.confirm', back().url)
  throw new Refusal(423, 'Confirma tu contraseña para continuar.')
}
