import { defineVocabulary } from '@/ui/vocabulary'

/** Of the list: medium and high press alike. */
export const listPriorities = defineVocabulary({
  baja: { label: 'Baja', tone: 'neutral' },
  media: { label: 'Media', tone: 'warning' },
  alta: { label: 'Alta', tone: 'warning' },
  critica: { label: 'Crítica', tone: 'error' },
})

const DOTS: Record<string, string> = {
  baja: '#64748B',
  media: '#EAB308',
  alta: '#F97316',
  critica: '#EF4444',
}

/** Of a card: from grey-blue to red. */
export const priorityDot = (priority: string): string => DOTS[priority] ?? '#9CA3AF'
