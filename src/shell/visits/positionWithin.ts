import { readPosition } from '@/lib/device/position'

export type Coordinates = { latitud: number; longitud: number }

/** Where the device is, if it knows in time. A missing position never holds up a visit. */
export async function positionWithin(milliseconds: number): Promise<Coordinates | undefined> {
  const fix = readPosition({ enableHighAccuracy: true, timeout: milliseconds, maximumAge: 0 })
  const tooLate = new Promise<undefined>(resolve => setTimeout(resolve, milliseconds))
  const answer = await Promise.race([fix, tooLate]).catch(() => undefined)
  if (!answer || !('position' in answer)) return undefined
  const { latitude, longitude } = answer.position
  return latitude === null || longitude === null ? undefined : { latitud: latitude, longitud: longitude }
}
