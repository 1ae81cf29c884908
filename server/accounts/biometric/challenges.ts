import { randomBytes } from 'node:crypto'
import { now } from '../../core/clock'
import type { Session } from '../../core/sessions'

const LASTS = 5 * 60_000
type Challenge = { value: string; until: number }

/** A text that an authenticator signs to prove that it answers this visitor, now. In standard Base64. */
export function challengeFor(session: Session): string {
  const value = randomBytes(32).toString('base64')
  session.values.passkeyChallenge = { value, until: now() + LASTS } satisfies Challenge
  return value
}

/** Each challenge is good for one answer. */
export function takeChallenge(session: Session): string | undefined {
  const challenge = session.values.passkeyChallenge as Challenge | undefined
  delete session.values.passkeyChallenge
  return challenge && challenge.until > now() ? challenge.value : undefined
}
