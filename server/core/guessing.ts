import { now } from './clock'
import { whenDatabaseChanges } from './data/database'

const ALLOWED = 5
const PAUSE = 60_000

const misses = new Map<string, { count: number; until: number }>()
whenDatabaseChanges(() => misses.clear())

/** Whoever guesses from many places meets this one. */
const FROM_ANYWHERE = 30

/** Where an origin is given, it alone is shut out: a stranger's guesses don't keep the right person away. */
const limitsOf = (door: string, origin?: string): [key: string, allowed: number][] =>
  origin === undefined
    ? [[door, ALLOWED]]
    : [
        [`${door} @${origin}`, ALLOWED],
        [`${door} @`, FROM_ANYWHERE],
      ]

function secondsLeft(key: string, allowed: number): number {
  const { count, until } = misses.get(key) ?? { count: 0, until: 0 }
  return count >= allowed && until > now() ? Math.ceil((until - now()) / 1000) : 0
}

/** The seconds for which a door stays shut, after too many wrong answers at it. */
export const secondsShut = (door: string, origin?: string): number =>
  Math.max(...limitsOf(door, origin).map(([key, allowed]) => secondsLeft(key, allowed)))

const keysOf = (door: string) => [...misses.keys()].filter(key => key === door || key.startsWith(`${door} @`))

/** Whether it is shut for anybody: for those who can open it again. */
export const isShutForSomebody = (door: string) =>
  keysOf(door).some(key => secondsLeft(key, key.endsWith(' @') ? FROM_ANYWHERE : ALLOWED) > 0)

export function noteMiss(door: string, origin?: string) {
  for (const [key] of limitsOf(door, origin)) {
    const known = misses.get(key)
    const count = known && known.until > now() ? known.count + 1 : 1
    misses.set(key, { count, until: now() + PAUSE })
  }
}

export function forgiveMisses(door: string) {
  for (const key of keysOf(door)) misses.delete(key)
}
