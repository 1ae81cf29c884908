/*
 * Wraps the browser's WebAuthn calls for creating and using a credential. Challenges arrive as
 * Base64 and are decoded to bytes for the browser; the binary results are encoded back into the
 * snake_case fields that get posted. Both calls demand user verification and may reject, which is
 * left to the caller.
 */
import type { BiometryType } from '@/accounts/biometric/authenticator'
import { fromBase64, toBase64 } from '@/accounts/biometric/base64'
import { SENDER_NAME } from '@/lib/brand'

export type PasskeyUser = { id: number; email: string; name: string }

const ES256 = -7
const RS256 = -257
const TIMEOUT = 60_000

/** Makes a credential on this device, in the form that the server registers. */
export async function createPasskey(challenge: string, user: PasskeyUser, kind: BiometryType | null) {
  // Only the kind `webauthn` restricts the choice to the authenticator built into the device; for
  // other kinds the attachment stays unset and the browser may offer, say, a security key.
  const credential = (await navigator.credentials.create({
    publicKey: {
      challenge: fromBase64(challenge),
      rp: { name: SENDER_NAME, id: location.hostname },
      user: { id: new TextEncoder().encode(String(user.id)), name: user.email, displayName: user.name },
      pubKeyCredParams: [
        { type: 'public-key', alg: ES256 },
        { type: 'public-key', alg: RS256 },
      ],
      authenticatorSelection: {
        ...(kind === 'webauthn' && { authenticatorAttachment: 'platform' }),
        // Signing in names no credential, so the device has to find this one by itself.
        residentKey: 'preferred',
        requireResidentKey: false,
        userVerification: 'required',
      },
      timeout: TIMEOUT,
      attestation: 'none',
    },
  })) as PublicKeyCredential
  const response = credential.response as AuthenticatorAttestationResponse
  // This is `null` when the browser can't export the key's algorithm, and then `public_key` is
  // sent as `null`.
  const publicKey = response.getPublicKey()
  return {
    credential_id: toBase64(credential.rawId),
    public_key: publicKey && toBase64(publicKey),
    authenticator_data: toBase64(response.getAuthenticatorData()),
    client_data_json: toBase64(response.clientDataJSON),
    attestation_object: toBase64(response.attestationObject),
    device_name: deviceName(),
  }
}

/** Lets the person pick a credential of this site and signs the server's challenge with it. */
export async function signWithPasskey(challenge: string) {
  const credential = (await navigator.credentials.get({
    publicKey: { challenge: fromBase64(challenge), userVerification: 'required', timeout: TIMEOUT },
  })) as PublicKeyCredential
  const response = credential.response as AuthenticatorAssertionResponse
  return {
    credential_id: toBase64(credential.rawId),
    authenticator_data: toBase64(response.authenticatorData),
    client_data_json: toBase64(response.clientDataJSON),
    signature: toBase64(response.signature),
  }
}

/**
 * Takes the first parenthesised part of the user agent: `Mozilla/5.0 (Linux; Android 15)` gives
 * `Linux; Android 15`.
 */
const deviceName = () => navigator.userAgent.match(/\(([^)]*)\)/)?.[1] || 'Navegador'
