/** The entry that a movement most probably belongs to. */
export type ReconciliationSuggestion = { confianza: number; asiento_numero: string }

/** Entries that a movement could be tied to, the best first. */
export type EntryCandidate = {
  id: number
  numero: string
  fecha: string
  descripcion?: string | null
  confianza: number
}
