/** The server's time. Tests move it; everything that needs "now" asks here. */
let offset = 0

export const now = () => Date.now() + offset
export const nowIso = () => new Date(now()).toISOString()

/** So many days from now, for demo records that stay fresh; negative for the past. */
export const inDays = (days: number) => new Date(now() + days * 86_400_000).toISOString()

const onMove = new Set<() => void>()

/** What waits for a time hears that it may have come. */
export function whenClockMoves(look: () => void) {
  onMove.add(look)
}

export function moveClock(milliseconds: number) {
  offset = milliseconds
  for (const look of onMove) look()
}
