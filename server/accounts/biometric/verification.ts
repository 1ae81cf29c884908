import type { Visit } from '../../core/context'
import { takeChallenge } from './challenges'
import type { Passkey } from './devices'

/** What a browser sends of a new credential, each in standard Base64. */
type Registration = { credential_id: string; client_data_json: string; attestation_object: string }
type Proof = {
  credential_id: string
  client_data_json: string
  authenticator_data: string
  signature: string
}
type Place = Pick<Visit<unknown>, 'session' | 'url'>

const ES256 = -7
const RS256 = -257

/** The credential, if it was made for this site and answers the challenge that this visitor got. */
export async function verifyRegistration(sent: Registration, place: Place): Promise<Passkey | undefined> {
  const expected = expectedBy(place)
  if (!expected) return undefined
  const { verifyRegistrationResponse } = await import('@simplewebauthn/server')
  const id = forAddress(sent.credential_id)
  const { registrationInfo } = await verifyRegistrationResponse({
    ...expected,
    supportedAlgorithmIDs: [ES256, RS256],
    response: {
      id,
      rawId: id,
      type: 'public-key',
      clientExtensionResults: {},
      response: {
        clientDataJSON: forAddress(sent.client_data_json),
        attestationObject: forAddress(sent.attestation_object),
      },
    },
  })
  if (!registrationInfo) return undefined
  const { credential } = registrationInfo
  const publicKey = Buffer.from(credential.publicKey).toString('base64url')
  return { kind: 'passkey', id: credential.id, publicKey, counter: credential.counter }
}

/** The authenticator's new counter, if the signature is this passkey's over this visitor's challenge. */
export async function verifyProof(sent: Proof, passkey: Passkey, place: Place): Promise<number | undefined> {
  const expected = expectedBy(place)
  if (!expected) return undefined
  const { verifyAuthenticationResponse } = await import('@simplewebauthn/server')
  const { verified, authenticationInfo } = await verifyAuthenticationResponse({
    ...expected,
    credential: {
      id: passkey.id,
      publicKey: new Uint8Array(Buffer.from(passkey.publicKey, 'base64url')),
      counter: passkey.counter,
    },
    response: {
      id: passkey.id,
      rawId: passkey.id,
      type: 'public-key',
      clientExtensionResults: {},
      response: {
        clientDataJSON: forAddress(sent.client_data_json),
        authenticatorData: forAddress(sent.authenticator_data),
        signature: forAddress(sent.signature),
      },
    },
  })
  return verified ? authenticationInfo.newCounter : undefined
}

function expectedBy({ session, url }: Place) {
  const challenge = takeChallenge(session)
  return (
    challenge && {
      expectedChallenge: forAddress(challenge),
      expectedOrigin: url.origin,
      expectedRPID: url.hostname,
      requireUserVerification: true,
    }
  )
}

/** The standard alphabet of Base64 in the one that the Web Authentication library reads. */
export const forAddress = (base64: string) => Buffer.from(base64, 'base64').toString('base64url')
