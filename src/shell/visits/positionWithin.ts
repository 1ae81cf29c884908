import { readPosition } from '@/lib/device/position'

export type Coordinates = { latitud: number; longitud: number }

/** Where the device is, if it knows in time. A missing position never holds up a visit. */
export async function positionWithin(
  milliseconds: number,
  accuracy: Omit<PositionOptions, 'timeout'> = { enableHighAccuracy: true, maximumAge: 0 },
): Promise<Coordinates | undefined> {
  const fix = readPosition({ ...accuracy, timeout: milliseconds })
  const tooLate = new Promise<undefined>(resolve => setTimeout(resolve, milliseconds))
  const answer = await Promise.race([fix, tooLate]).catch(() => undefined)
  if (!answer || !('position' in answer)) return undefined
  const { latitude, longitude } = answer.position
  return latitude === null || longitude === null ? undefined : { latitud: latitude, longitud: longitude }
}
