import type { AccountingJournalRecord } from '@/accounting/model/journals'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type EntryLine = {
  cuenta_id: number
  descripcion?: Text
  /** One of the two; the other is 0. */
  debe: number
  haber: number
  /** Where the account asks for them. */
  tercero?: Text
  centro_costo?: Text
  vencimiento?: Text
}

/** A posting of the books, as pages get it. */
export type JournalEntryRecord = {
  id: number
  numero: string
  fecha: string
  diario_id: number
  diario?: Pick<AccountingJournalRecord, 'id' | 'codigo' | 'nombre'> | null
  descripcion?: Text
  estado: 'borrador' | 'publicado' | 'anulado' | (string & {})
  total_debe: number | string
  total_haber?: number | string
  motivo_anulacion?: Text
  lineas?: EntryLine[]
}

export const entryStates = defineVocabulary({
  borrador: { label: 'Borrador', tone: 'warning' },
  publicado: { label: 'Publicado', tone: 'success' },
  anulado: { label: 'Anulado', tone: 'error' },
})
