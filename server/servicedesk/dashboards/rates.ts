/** "2m 05s" */
export function duration(seconds: number): string {
  // Rounded before it is split, so 119.6 gives 2m 00s and not 1m 60s.
  const whole = Math.round(seconds)
  const [hours, minutes] = [Math.floor(whole / 3600), Math.floor((whole % 3600) / 60)]
  const rest = String(whole % 60).padStart(2, '0')
  return hours ? `${hours}h ${String(minutes).padStart(2, '0')}m` : `${minutes}m ${rest}s`
}

/**
 * A percentage with one decimal: 2 of 3 give 66.7, and an empty whole gives 0.
 */
export const share = (part: number, whole: number) => (whole > 0 ? Math.round((part / whole) * 1000) / 10 : 0)

export const average = (sum: number, count: number) => (count > 0 ? Math.round((sum / count) * 10) / 10 : 0)
