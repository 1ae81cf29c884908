/*
 * Runs passkey registration and sign-in as the same exchange: fetch a challenge, let the browser's
 * credential prompt answer it, post the result. Refused requests and failed prompts throw, while a
 * needed password and, in sign-in, a closed prompt come back as ordinary outcomes.
 */
import { createPasskey, type PasskeyUser, signWithPasskey } from '@/accounts/biometric/passkey'
import { outcomeOf, PASSWORD_NEEDED, type SignInReply, type Way } from '@/accounts/biometric/way'
import { request } from '@/lib/http'

/** In a browser: a passkey, whose public half the server keeps. */
export const browserWay: Way = {
  register: async kind => {
    const start = await request<{ challenge: string; user: PasskeyUser }>(
      'GET',
      '/biometric/register/challenge',
    )
    // Has to come before the `ok` check, or a 423 would surface as an error instead of leading to
    // the password.
    if (start.status === PASSWORD_NEEDED) return 'needsPassword'
    if (!start.ok) throw new Error('Error al generar challenge')
    const credential = await createPasskey(start.data.challenge, start.data.user, kind)
    const { ok } = await request('POST', '/biometric/register', { body: credential })
    if (!ok) throw new Error('Error al guardar credencial')
    return 'done'
  },

  signIn: async () => {
    const start = await request<{ challenge: string }>('GET', '/biometric/login/challenge')
    if (!start.ok) throw new Error('No challenge')
    // A cancelled prompt turns into `null` here and ends before the login request; other failures
    // are rethrown.
    const proof = await signWithPasskey(start.data.challenge).catch(unlessCancelled)
    if (!proof) return { outcome: 'cancelled' }
    const { ok, data } = await request<SignInReply>('POST', '/biometric/login', { body: proof })
    if (!ok) throw new Error('Proof refused')
    return outcomeOf(data)
  },
}

/** Browsers report a closed prompt and a missing passkey alike, so that no page learns which it was. */
function unlessCancelled(failure: Error): null {
  const cancelled = ['NotAllowedError', 'AbortError'].includes(failure.name)
  if (cancelled || failure.message.includes('No credentials available')) return null
  throw failure
}
