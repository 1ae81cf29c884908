import { readText, writeText } from '@/accounts/biometric/storedText'
import { phoneShell } from '@/lib/device/shell'
import { readStored, removeStored, writeStored } from '@/lib/storage'

const ENABLED = 'biometric_auth_enabled'
const SNOOZED_UNTIL = 'biometric_prompt_dismissed_until'
const SESSION_TOKEN = 'biometric_session_token'

/** What this device remembers of biometric sign-in. It stands in for the server wherever that can't be asked. */
export const wasEnabled = () => readStored(ENABLED) === true
export const rememberEnabled = (enabled: boolean) => void writeStored(ENABLED, enabled)
export const forgetEnabled = () => removeStored(ENABLED)

/** The offer is due while the feature is off and nobody has put it off. */
export function isOfferDue(): boolean {
  if (wasEnabled()) return false
  const until = readText(SNOOZED_UNTIL)
  if (until && Date.parse(until) > Date.now()) return false
  endSnooze()
  return true
}

export function snoozeOffer(days: number): void {
  const end = new Date()
  end.setDate(end.getDate() + days)
  writeText(SNOOZED_UNTIL, end.toISOString())
}

export const endSnooze = () => removeStored(SNOOZED_UNTIL)

/** Proves the account from within the phone application; it lives in the system's keychain, and nowhere in a browser. */
export const sessionToken = {
  read: async () => (await phoneShell()?.secrets.get(SESSION_TOKEN)) ?? null,
  keep: async (token: string) => phoneShell()?.secrets.set(SESSION_TOKEN, token),
  forget: async () => phoneShell()?.secrets.remove(SESSION_TOKEN),
}
