import type { Tone } from '@/ui/Badge'
import { defineVocabulary } from '@/ui/vocabulary'

/** How much something presses: tickets, incidents, projects and their tasks. */
export const priorities = defineVocabulary({
  baja: { label: 'Baja', tone: 'neutral' },
  media: { label: 'Media', tone: 'info' },
  alta: { label: 'Alta', tone: 'warning' },
  critica: { label: 'Crítica', tone: 'error' },
})
export type Priority = (typeof priorities.values)[number]

/** For sorting: the most urgent weighs most, unknown ones nothing. */
export const priorityWeight = (priority: string | null | undefined) =>
  priorities.has(priority) ? priorities.values.indexOf(priority) + 1 : 0

const LIGHTS: Record<Priority, Tone> = {
  baja: 'success',
  media: 'warning',
  alta: 'warning',
  critica: 'error',
}

/** In place of the vocabulary's own tones where the colours are a traffic light: in forms, and in a technician's work. */
export const priorityTone = (priority: string | null | undefined): Tone =>
  priorities.has(priority) ? LIGHTS[priority] : 'neutral'
