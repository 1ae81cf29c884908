/*
 * Registers devices that can sign their owner in, and signs in with them. There are two kinds: a
 * browser's passkey, which signs a challenge kept in the session, and the phone application, which
 * presents a token issued to it. Both lead to a user's id, and from there the sign-in is the same.
 * A passkey therefore needs its challenge fetched first in the same session, and each challenge
 * serves one attempt.
 */
import { fullName } from '@/lib/people'
import { account, open } from '../../core/guards'
import { refused } from '../../core/refusals'
import { del, get, post } from '../../core/routes'
import { users } from '../../core/staff'
import { required, validate } from '../../core/validation'
import { noteAccess } from '../accessLog/record'
import { enter } from '../auth/enter'
import { demandFreshPassword } from '../auth/freshPassword'
import { challengeFor } from './challenges'
import {
  devicesOf,
  findPasskey,
  forgetDevices,
  issuePhoneToken,
  keepPasskey,
  noteUse,
  ownerOfPhone,
} from './devices'
import { forAddress, verifyProof, verifyRegistration } from './verification'

const UNPROVEN = 'No pudimos comprobar este dispositivo.'

export default [
  get('biometric.status', { guard: account }, ({ user }) => {
    // Picks the fields one by one so that the proof, with its key or trace, stays on the server.
    const credentials = devicesOf(user).map(({ id, device_name, created_at }) => ({
      id,
      device_name,
      created_at,
    }))
    return { has_biometric: credentials.length > 0, credentials }
  }),

  get('biometric.register.challenge', { guard: account }, ({ user, session }) => {
    demandFreshPassword(session)
    return {
      challenge: challengeFor(session),
      user: { id: user.id, email: user.email, name: fullName(user) },
    }
  }),

  post('biometric.register', { guard: account }, async visit => {
    // Asked for again, because the phone's way needs no challenge and could come here without
    // passing the check above.
    demandFreshPassword(visit.session)
    // Only the phone application sends a platform when it registers; anything else is taken for a
    // passkey.
    if ('platform' in visit.input) {
      const { device_name } = validate({
        device_name: [required],
        platform: [required],
        biometry_type: [required],
      })
      // The one time the token can be seen: only its hash is stored, so a phone that loses it has
      // to register again.
      return { session_token: issuePhoneToken(visit.user, device_name) }
    }
    const { device_name, ...sent } = validate({
      device_name: [required],
      credential_id: [required],
      client_data_json: [required],
      attestation_object: [required],
    })
    // The library throws on a response that doesn't fit; that becomes the same refusal as a
    // missing or expired challenge.
    const passkey = await verifyRegistration(sent, visit).catch(() => undefined)
    if (!passkey) throw refused(UNPROVEN)
    keepPasskey(visit.user, device_name, passkey)
    return { success: true }
  }),

  get('biometric.login.challenge', { guard: open }, ({ session }) => ({ challenge: challengeFor(session) })),

  // The proof itself is bound to this visitor, so the page's token adds nothing.
  post('biometric.login', { guard: open, csrf: false }, async visit => {
    const owner = 'session_token' in visit.input ? byPhone() : await byPasskey(visit)
    const user = users.everywhere.find(owner)
    // An unknown device, a failed proof and an owner who is no longer active all end in the same
    // refusal.
    if (user?.estado_usuario !== 'Activo') throw refused(UNPROVEN)
    noteAccess('login', user, 'biometric')
    return { success: true, redirect: enter(visit.session, user) }
  }),

  del('biometric.disable', { guard: account }, ({ user }) => {
    // Removes all of the user's devices at once, passkeys and phones alike.
    forgetDevices(user)
    return { success: true }
  }),
]

function byPhone(): number | undefined {
  const { session_token } = validate({ session_token: [required], platform: [required] })
  return ownerOfPhone(session_token)
}

async function byPasskey(visit: Parameters<typeof verifyProof>[2]): Promise<number | undefined> {
  const sent = validate({
    credential_id: [required],
    authenticator_data: [required],
    client_data_json: [required],
    signature: [required],
  })
  // Ids are stored in the alphabet for addresses but arrive in the standard one: "+/8=" has to
  // become "-_8" to be found.
  const known = findPasskey(forAddress(sent.credential_id))
  if (!known) return undefined
  const counter = await verifyProof(sent, known.passkey, visit).catch(() => undefined)
  // Compared with undefined because 0 is a valid counter: some authenticators never count.
  if (counter === undefined) return undefined
  // noteUse finds the device by object identity, so it needs the very passkey that findPasskey
  // returned, not a copy.
  noteUse(known.passkey, counter)
  return known.user
}
