import { defineVocabulary } from '@/ui/vocabulary'

const pending = { label: 'Pendiente', tone: 'neutral' } as const

/** How far an import of the service desk is. */
export const importStates = defineVocabulary(
  {
    pendiente: pending,
    procesando: { label: 'Procesando', tone: 'warning' },
    completado: { label: 'Completado', tone: 'success' },
    error: { label: 'Error', tone: 'error' },
  },
  pending,
)
