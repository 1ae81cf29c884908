import type { JournalEntryRecord } from '@/accounting/model/entries'
import { defineVocabulary } from '@/ui/vocabulary'

/** Days of a fiscal year in which entries are recorded, as long as it is open. */
export type FiscalPeriodRecord = {
  id: number
  nombre: string
  codigo?: string | null
  anio: number
  fecha_inicio: string
  fecha_fin: string
  estado: 'abierto' | 'cerrado' | 'bloqueado' | (string & {})
  asientos?: JournalEntryRecord[]
}

export const periodStates = defineVocabulary({
  abierto: { label: 'Abierto', tone: 'success' },
  cerrado: { label: 'Cerrado', tone: 'warning' },
  bloqueado: { label: 'Bloqueado', tone: 'error' },
})
