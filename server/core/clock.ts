/** The server's time. Tests move it; everything that needs "now" asks here. */
let offset = 0

export const now = () => Date.now() + offset
export const nowIso = () => new Date(now()).toISOString()
export const minutes = (count: number) => count * 60_000
export const days = (count: number) => count * 86_400_000

export function moveClock(milliseconds: number) {
  offset = milliseconds
}
