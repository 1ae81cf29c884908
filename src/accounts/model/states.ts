import { defineVocabulary } from '@/ui/vocabulary'

/** Flags travel as booleans; filters and forms write them as 1 and 0. */
export const asFlag = (value: boolean): '1' | '0' => (value ? '1' : '0')

export const positionStates = defineVocabulary({
  '1': { label: 'Activo', tone: 'success' },
  '0': { label: 'Inactivo', tone: 'neutral' },
})

export const areaStates = defineVocabulary({
  '1': { label: 'Activa', tone: 'success' },
  '0': { label: 'Inactiva', tone: 'neutral' },
})
