import { now } from './clock'
import { whenDatabaseChanges } from './database'

const ALLOWED = 5
const PAUSE = 60_000

const misses = new Map<string, { count: number; until: number }>()
whenDatabaseChanges(() => misses.clear())

/** The seconds for which a door stays shut, after too many wrong answers at it. */
export function secondsShut(door: string): number {
  const { count, until } = misses.get(door) ?? { count: 0, until: 0 }
  return count >= ALLOWED && until > now() ? Math.ceil((until - now()) / 1000) : 0
}

export function noteMiss(door: string) {
  const known = misses.get(door)
  const count = known && known.until > now() ? known.count + 1 : 1
  misses.set(door, { count, until: now() + PAUSE })
}

export const forgiveMisses = (door: string) => void misses.delete(door)
