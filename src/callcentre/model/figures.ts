/** Figures come as numbers or as text; one that can't be read counts as nothing. */
export function countOf(value: unknown): number {
  const count = typeof value === 'string' || typeof value === 'number' ? Number(value) : 0
  return Number.isFinite(count) ? count : 0
}

/** The length of a call or message in seconds as "1:05"; minutes go on beyond the hour. */
export function callLength(seconds: unknown): string {
  const whole = Math.max(0, Math.floor(countOf(seconds)))
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}
