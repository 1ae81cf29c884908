import { rememberAddress } from '../../core/intended'
import { sendMail } from '../../core/outbox'
import { Refusal } from '../../core/refusals'
import { back, Detour, redirect } from '../../core/replies'
import type { Session } from '../../core/sessions'
import type { StaffUser } from '../../core/staff'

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
 * The same for a form of a page, which still holds what was typed when its user comes back to it. `place` opens it there,
 * where it stands in a dialog.
 */
export function passwordFirst(session: Session, place = back().url) {
  if (isFresh(session)) return
  rememberAddress(session, 'password.confirm', place)
  session.values.passwordForForm = true
  const error = 'Confirma tu contraseña para cambiar tu correo o tu teléfono, y vuelve a guardar.'
  throw new Detour(redirect('password.confirm').with({ error }))
}

/** What is left to do for whoever has come by a form. */
export function afterPassword(session: Session) {
  const { passwordForForm } = session.values
  delete session.values.passwordForForm
  return passwordForForm ? { info: 'Contraseña confirmada. Guarda ahora tu cambio.' } : {}
}

/** Goes to the address that was known until now: whoever left a session open learns of it. */
export const tellChange = ({ email, nombre }: StaffUser, what: string) =>
  sendMail(
    email,
    'Cambiaron los datos de tu cuenta',
    `Hola ${nombre}: en tu cuenta de Velora cambió ${what}. Si no fuiste tú, avisa a quien administra los usuarios.`,
  )
