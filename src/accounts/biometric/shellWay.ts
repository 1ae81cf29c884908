/*
 * Puts a system biometric prompt in front of both operations, and contacts the server only once it
 * is confirmed. Registration stores the session token that the server returns; sign-in reads that
 * token back and sends it as proof. Both expect to run inside the phone application, since they
 * use the shell without checking that it exists.
 */
import { SHELL_MARKER } from '@/accounts/biometric/authenticator'
import { sessionToken } from '@/accounts/biometric/deviceMemory'
import { outcomeOf, PASSWORD_NEEDED, type SignInReply, type Way } from '@/accounts/biometric/way'
import { SENDER_NAME } from '@/lib/brand'
import { csrfToken } from '@/lib/csrf'
import { type BiometryPrompt, phoneShell } from '@/lib/device/shell'
import { request } from '@/lib/http'

/** In the phone application: the system checks the person, a token in its keychain proves the account. */
export const shellWay: Way = {
  register: async kind => {
    const shell = phoneShell()!
    const confirmed = await confirm({
      reason: 'Activar autenticación biométrica',
      androidTitle: 'Verificar identidad',
      androidSubtitle: 'Activar inicio de sesión biométrico',
    })
    if (!confirmed) return 'cancelled'
    if (!csrfToken()) throw new Error('CSRF token no encontrado')
    const { ok, status, data } = await request<{ session_token: string }>('POST', '/biometric/register', {
      body: { device_name: `${shell.platform} ${kind}`, platform: SHELL_MARKER, biometry_type: kind },
    })
    // A 423 answer isn't `ok` either, so it must be picked out before the general error.
    if (status === PASSWORD_NEEDED) return 'needsPassword'
    if (!ok) throw new Error(`Error ${status}: ${asText(data).slice(0, 100)}`)
    await sessionToken.keep(data.session_token)
    return 'done'
  },

  signIn: async () => {
    const confirmed = await confirm({
      reason: `Iniciar sesión en ${SENDER_NAME}`,
      androidTitle: 'Iniciar sesión',
      androidSubtitle: 'Verifica tu identidad',
    })
    if (!confirmed) return { outcome: 'cancelled' }
    const token = await sessionToken.read()
    // With nothing to prove the account by, the login request is skipped.
    if (!token) return { outcome: 'expired' }
    const { ok, data } = await request<SignInReply>('POST', '/biometric/login', {
      body: { session_token: token, platform: SHELL_MARKER },
    })
    if (ok) return outcomeOf(data)
    // Drops the token on any answer that isn't `ok`, so the next attempt ends as expired without a
    // request.
    await sessionToken.forget()
    return { outcome: 'expired' }
  },
}

async function confirm(texts: Omit<BiometryPrompt, 'cancelTitle' | 'iosFallbackTitle'>): Promise<boolean> {
  try {
    const prompt = { ...texts, cancelTitle: 'Cancelar', iosFallbackTitle: 'Usar código' }
    return (await phoneShell()!.biometrics.confirm(prompt)) === 'confirmed'
  } catch (failure) {
    // A thrown error whose message contains `cancel` in any case, such as `User Cancelled`, counts
    // as a refusal by the person.
    if (failure instanceof Error && /cancel/i.test(failure.message)) return false
    throw failure
  }
}

const asText = (body: unknown) => (typeof body === 'string' ? body : JSON.stringify(body))
