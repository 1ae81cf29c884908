import { messageOf } from '@/lib/device/failure'
import { type Permission, toPermission } from '@/lib/device/permission'
import { type PhoneShell, phoneShell, type ShellPosition } from '@/lib/device/shell'

export type GeoPosition = {
  latitude: number | null
  longitude: number | null
  accuracy: number | null
  altitude: number | null
  altitudeAccuracy: number | null
  heading: number | null
  speed: number | null
  /** When the fix was taken, in milliseconds since the epoch. */
  timestamp: number | null
}

export type PositionError = { code: number; message: string }
export type PositionAnswer = { position: GeoPosition } | { error: PositionError }

const NOT_SUPPORTED: PositionError = { code: 0, message: 'Geolocalización no soportada' }
/** Browsers give their refusals the same code. */
export const REFUSED: PositionError = { code: 1, message: 'Permisos de ubicación denegados' }
const TOO_LATE: PositionError = { code: 3, message: 'La ubicación no llegó a tiempo' }
const DEFAULT_TIMEOUT = 10_000
const failed = (failure: unknown, fallback: string): PositionError => ({
  code: 2,
  message: messageOf(failure, fallback),
})

export async function readPosition(options: PositionOptions): Promise<PositionAnswer> {
  const shell = phoneShell()
  if (!shell) return Promise.race([readInBrowser(options), lateAnswer(options.timeout)])
  try {
    const permission = await shell.position.permission()
    if (permission === 'denied') return { error: REFUSED }
    if (permission === 'prompt' && (await shell.position.requestPermission()) !== 'granted')
      return { error: REFUSED }
    return { position: toGeoPosition(await shell.position.current(options)) }
  } catch (failure) {
    return { error: failed(failure, 'Error al obtener ubicación') }
  }
}

/** The browser's own limit begins only once its question about the permission is answered, and that may stand there unseen. */
const lateAnswer = (timeout = DEFAULT_TIMEOUT) =>
  new Promise<PositionAnswer>(resolve => setTimeout(() => resolve({ error: TOO_LATE }), timeout + 1000))

function readInBrowser(options: PositionOptions): Promise<PositionAnswer> {
  const { geolocation } = navigator
  if (!geolocation) return Promise.resolve({ error: NOT_SUPPORTED })
  return new Promise(resolve =>
    geolocation.getCurrentPosition(
      position => resolve({ position: toGeoPosition(position) }),
      ({ code, message }) => resolve({ error: { code, message } }),
      options,
    ),
  )
}

export type WatchId = string | number

/** Follows the device. Gives the id that ends the watch, or why there is none. */
export async function watchPosition(
  options: PositionOptions,
  onAnswer: (answer: PositionAnswer) => void,
): Promise<{ id: WatchId } | { error: PositionError }> {
  const fallback = 'Error al observar ubicación'
  const onPosition = (position: ShellPosition | GeolocationPosition) =>
    onAnswer({ position: toGeoPosition(position) })
  const shell = phoneShell()
  try {
    if (shell) {
      if (!(await mayWatch(shell))) return { error: REFUSED }
      const onFailure = (failure: unknown) => onAnswer({ error: failed(failure, fallback) })
      return { id: await shell.position.watch(options, onPosition, onFailure) }
    }
    if (!navigator.geolocation) return { error: NOT_SUPPORTED }
    const onFailure = ({ code, message }: PositionError) => onAnswer({ error: { code, message } })
    return { id: navigator.geolocation.watchPosition(onPosition, onFailure, options) }
  } catch (failure) {
    return { error: failed(failure, fallback) }
  }
}

/** A watch asks again even after a refusal. */
const mayWatch = async ({ position }: PhoneShell) =>
  (await position.permission()) === 'granted' || (await position.requestPermission()) === 'granted'

export async function clearWatch(id: WatchId | null | undefined): Promise<void> {
  if (!id) return
  try {
    const shell = phoneShell()
    if (shell) await shell.position.clearWatch(String(id))
    else navigator.geolocation.clearWatch(Number(id))
  } catch {
    // The watch is over either way.
  }
}

/** The permission as it stands, without asking; null when the device does not tell. */
export async function positionPermission(): Promise<Permission | null> {
  try {
    const shell = phoneShell()
    if (shell) return await shell.position.permission()
    return toPermission((await navigator.permissions.query({ name: 'geolocation' })).state)
  } catch {
    return null
  }
}

/** Asks the person. Browsers only ask when a position is wanted. Null when that failed for another reason. */
export async function requestPositionPermission(): Promise<Permission | null> {
  const shell = phoneShell()
  if (shell) return shell.position.requestPermission().catch(() => 'denied' as const)
  const answer = await readInBrowser({ enableHighAccuracy: true, timeout: 10_000 })
  if ('position' in answer) return 'granted'
  return answer.error.code === REFUSED.code ? 'denied' : null
}

function toGeoPosition({ coords, timestamp }: ShellPosition | GeolocationPosition): GeoPosition {
  const { latitude, longitude, accuracy, altitude, altitudeAccuracy = null, heading, speed } = coords
  return { latitude, longitude, accuracy, altitude, altitudeAccuracy, heading, speed, timestamp }
}
