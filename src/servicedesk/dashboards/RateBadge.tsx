import { Badge, type Tone } from '@/ui/Badge'

type RateBadgeProps = {
  rate: number | string | null | undefined
  /** From here on it's good, and from there on not bad. */
  limits: readonly [good: number, middling: number]
  tones?: readonly [good: Tone, middling: Tone, low: Tone]
}

export const LIGHTS: RateBadgeProps['tones'] = ['success', 'warning', 'error']

/** A rate, judged. */
export function RateBadge({ rate, limits, tones = ['primary', 'neutral', 'error'] }: RateBadgeProps) {
  const value = Number(rate) || 0
  const place = limits.findIndex(limit => value >= limit)
  return <Badge tone={tones[place < 0 ? 2 : place]}>{`${rate ?? 0}%`}</Badge>
}
