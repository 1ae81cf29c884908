/*
 * Describes a journal of the books, with its numbering and default accounts, and gives each
 * journal type its label and tone.
 */
import { defineVocabulary } from '@/ui/vocabulary'

/** Files entries and numbers them. */
export type AccountingJournalRecord = {
  id: number
  codigo: string
  nombre: string
  /**
   * Open to other words as well, so the compiler does not notice a type that lacks its entry in
   * journalTypes.
   */
  tipo: 'venta' | 'compra' | 'banco' | 'caja' | 'general' | 'apertura' | 'ajuste' | (string & {})
  descripcion?: string | null
  /** "VTA-" makes VTA-0001. */
  prefijo_secuencia?: string | null
  siguiente_numero: number
  cuenta_debito_defecto_id?: number | null
  cuenta_credito_defecto_id?: number | null
  cuenta_suspensa_id?: number | null
  activo: boolean
  asientos_count?: number
}

export const journalTypes = defineVocabulary({
  venta: { label: 'Ventas', tone: 'success' },
  compra: { label: 'Compras', tone: 'info' },
  banco: { label: 'Banco', tone: 'primary' },
  caja: { label: 'Caja', tone: 'warning' },
  general: { label: 'General', tone: 'neutral' },
  apertura: { label: 'Apertura', tone: 'info' },
  ajuste: { label: 'Ajuste', tone: 'warning' },
})
