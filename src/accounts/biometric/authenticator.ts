/*
 * Asks the phone application's shell or, without one, the browser what can verify a person, and
 * brings both answers to one shape. Whatever throws on the way counts as no authenticator.
 */
import { isHandheld } from '@/lib/device/handheld'
import { type BiometryKind, phoneShell } from '@/lib/device/shell'

/** Names the phone application towards the server. */
export const SHELL_MARKER = 'native'

export type BiometryType = 'passkey' | 'webauthn' | Exclude<BiometryKind, 'unknown'> | typeof SHELL_MARKER
export type Authenticator = { isAvailable: boolean; biometryType: BiometryType | null }

const NONE: Authenticator = { isAvailable: false, biometryType: null }

/** What this device can check a person with. */
export async function findAuthenticator(): Promise<Authenticator> {
  try {
    // The `await` keeps a rejected check inside this `try`; a bare returned promise would skip the
    // `catch`.
    return await (phoneShell() ? shellAuthenticator() : browserAuthenticator())
  } catch {
    return NONE
  }
}

async function shellAuthenticator(): Promise<Authenticator> {
  const { available, kind } = await phoneShell()!.biometrics.check()
  return { isAvailable: available, biometryType: kind === 'unknown' ? SHELL_MARKER : kind }
}

async function browserAuthenticator(): Promise<Authenticator> {
  // Where `PublicKeyCredential` is missing, this awaits `undefined` and ends in `NONE`.
  const present = await globalThis.PublicKeyCredential?.isUserVerifyingPlatformAuthenticatorAvailable()
  if (!present) return NONE
  return { isAvailable: true, biometryType: isHandheld() ? 'passkey' : 'webauthn' }
}
