import type { Tone } from '@/ui/Badge'

const TONES = new Map<string, Tone>([
  ['baja', 'success'],
  ['media', 'warning'],
  ['alta', 'warning'],
  ['critica', 'error'],
])

/** How technicians' lists colour a priority, which they show as it is stored. */
export const priorityTone = (prioridad: string | null | undefined): Tone =>
  TONES.get(prioridad ?? '') ?? 'neutral'
