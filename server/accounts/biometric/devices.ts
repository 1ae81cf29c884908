import { createHash, randomBytes } from 'node:crypto'
import { collection } from '../../core/records'
import type { StaffUser } from '../../core/staff'

/** The public half of what the browser's authenticator holds; `id` and `publicKey` in Base64 for addresses. */
export type Passkey = { kind: 'passkey'; id: string; publicKey: string; counter: number }
/** The phone application got a token; only its trace stays here. */
type PhoneToken = { kind: 'phone'; trace: string }

/** A device that may sign its owner in. */
type Device = {
  id: number
  user: number
  device_name: string
  proof: Passkey | PhoneToken
  created_at?: string
}

const devices = collection<Device>('dispositivos_biometricos', { shared: true })

export const devicesOf = (user: StaffUser) => devices.where({ user: user.id })

export function forgetDevices(user: StaffUser) {
  for (const device of devicesOf(user)) devices.remove(device.id)
}

export function keepPasskey(user: StaffUser, device_name: string, proof: Passkey) {
  devices.create({ user: user.id, device_name, proof })
}

export function findPasskey(id: string): { user: number; passkey: Passkey } | undefined {
  const device = devices.first(({ proof }) => proof.kind === 'passkey' && proof.id === id)
  return device?.proof.kind === 'passkey' ? { user: device.user, passkey: device.proof } : undefined
}

/** A copied authenticator betrays itself by a counter that lags behind. */
export function noteUse(passkey: Passkey, counter: number) {
  const device = devices.first(({ proof }) => proof === passkey)
  if (device) devices.update(device.id, { proof: { ...passkey, counter } })
}

export function issuePhoneToken(user: StaffUser, device_name: string): string {
  const token = randomBytes(32).toString('base64url')
  devices.create({ user: user.id, device_name, proof: { kind: 'phone', trace: traceOf(token) } })
  return token
}

export function ownerOfPhone(token: string): number | undefined {
  const trace = traceOf(token)
  return devices.first(({ proof }) => proof.kind === 'phone' && proof.trace === trace)?.user
}

const traceOf = (token: string) => createHash('sha256').update(token).digest('hex')
