import { rememberAddress } from '../../core/intended'
import { Refusal } from '../../core/refusals'
import { back, type RedirectReply, redirect } from '../../core/replies'
import type { Session } from '../../core/sessions'

const FRESH = 15 * 60_000

/** The user has just typed the password of the account. */
export function notePassword(session: Session) {
  session.values.passwordAt = Date.now()
}

const isFresh = (session: Session) => Date.now() - Number(session.values.passwordAt ?? 0) < FRESH

/** For what a session left open must not do. The client leads to the page that asks, and from there back. */
export function demandFreshPassword(session: Session) {
  if (isFresh(session)) return
  rememberAddress(session, 'password.confirm', back().url)
  throw new Refusal(423, 'Confirma tu contraseña para continuar.')
}

/**
 * The same for a form of a page: the way to the page that asks, and from there back to the form, which still holds what
 * was typed. Nothing for those who have just typed their password.
 */
export function passwordFirst(session: Session): RedirectReply | undefined {
  if (isFresh(session)) return undefined
  rememberAddress(session, 'password.confirm', back().url)
  return redirect('password.confirm').with({
    error: 'Confirma tu contraseña para cambiar tu correo o tu teléfono, y vuelve a guardar.',
  })
}
