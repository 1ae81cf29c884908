const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** How long ago, as short as it gets: "Ahora", "5m", "2h", "3d". */
export function elapsedTime(timestamp: string, now = Date.now()): string {
  const seconds = Math.floor((now - Date.parse(timestamp)) / 1000)
  if (!(seconds >= MINUTE)) return 'Ahora'
  if (seconds < HOUR) return `${Math.floor(seconds / MINUTE)}m`
  if (seconds < DAY) return `${Math.floor(seconds / HOUR)}h`
  return `${Math.floor(seconds / DAY)}d`
}
