import type { BiometryType } from '@/accounts/biometric/authenticator'

type SignInOutcome =
  | { outcome: 'signedIn'; redirect: string }
  /** The server has forgotten this device: the password is needed once more. */
  | { outcome: 'expired' }
  | { outcome: 'cancelled' }
  | { outcome: 'refused' }

/** How a device proves who holds it. Both operations fail with an error that names the reason. */
export type Way = {
  register: (kind: BiometryType | null) => Promise<'done' | 'cancelled' | 'needsPassword'>
  signIn: () => Promise<SignInOutcome>
}

/** The server wants the password once more before it trusts a device. */
export const PASSWORD_NEEDED = 423

export type SignInReply = { success?: boolean; redirect?: string | null }

export const outcomeOf = ({ success, redirect }: SignInReply): SignInOutcome =>
  success ? { outcome: 'signedIn', redirect: redirect || '/dashboard' } : { outcome: 'refused' }
