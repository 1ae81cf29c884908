import { checkRequirements } from '@/accounts/password/requirements'
import { now, nowIso } from '../../core/clock'
import { hashPassword, passwordMatches } from '../../core/passwords'
import { collection } from '../../core/records'
import { endSession, openSessions, type Session } from '../../core/sessions'
import { type StaffUser, users } from '../../core/staff'
import type { Rule } from '../../core/validation'
import { forgetDevices } from '../biometric/devices'

const LASTS = 90 * 86_400_000
const REMEMBERED = 3

/** The policy in the words that people read; the client tells from them how far a new password has come. */
export const passwordRequirements = [
  'Mínimo 8 caracteres',
  'Al menos una mayúscula',
  'Al menos un número',
  `No puedes reutilizar tus últimas ${REMEMBERED} contraseñas`,
]

/** What is known of a user's password besides the password; the id is the user's. */
type PasswordHistory = { id: number; temporary: boolean; changed_at: string; former: string[] }
export const passwordHistories = collection<PasswordHistory>('historial_contrasenas', { shared: true })

/** The rule for a new password of this user. */
export const meetsPolicy = (user: StaffUser | undefined): Rule => ({
  check: value => {
    const password = String(value)
    const unmet = checkRequirements(password, passwordRequirements).find(({ met }) => met === false)
    if (unmet) return `La contraseña no cumple con: ${unmet.label}.`
    if (user && formerOf(user).some(known => passwordMatches(password, known))) {
      return 'Ya usaste esta contraseña. Elige una distinta.'
    }
  },
})

type ChangeOptions = {
  /** Somebody else chose it: the user has to replace it at the next visit. */
  temporary?: boolean
  /** The session that stays open; whoever knew the old password is signed out everywhere else. */
  session: Session
}

export function changePassword(
  user: StaffUser,
  password: string,
  { temporary = false, session }: ChangeOptions,
) {
  const former = formerOf(user)
  users.everywhere.update(user.id, { password: hashPassword(password) })
  passwordHistories.replace({ id: user.id, temporary, changed_at: nowIso(), former })
  // A device may have been added with the password of before.
  forgetDevices(user)
  for (const open of openSessions()) {
    if (open.user === user.id && open.id !== session.id) endSession(open)
  }
}

/** Sent to whoever asked for it in the user's name: it counts once somebody signs in with it, and not before. */
type OfferedPassword = { id: number; hash: string; until: number }
const offers = collection<OfferedPassword>('contrasenas_ofrecidas', { shared: true })
const OFFER_LASTS = 24 * 60 * 60_000

export function offerPassword(user: StaffUser, password: string) {
  offers.replace({ id: user.id, hash: hashPassword(password), until: now() + OFFER_LASTS })
}

/** Makes the offered password the user's own, if this is the one. */
export function acceptOffer(user: StaffUser, password: string, session: Session): boolean {
  const offer = offers.find(user.id)
  if (!offer || offer.until < now() || !passwordMatches(password, offer.hash)) return false
  offers.remove(offer.id)
  changePassword(user, password, { temporary: true, session })
  return true
}

/** Why a user has to choose another password before anything else, if at all. */
export function reasonToChange(user: StaffUser): 'temporary' | 'expired' | undefined {
  const history = passwordHistories.find(user.id)
  if (history?.temporary) return 'temporary'
  return history && Date.parse(history.changed_at) + LASTS < now() ? 'expired' : undefined
}

const formerOf = (user: StaffUser) =>
  [user.password, ...(passwordHistories.find(user.id)?.former ?? [])].slice(0, REMEMBERED)
