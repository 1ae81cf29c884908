type Text = string | null | undefined

/** A workbook of merchants' people, and what became of it. */
export type ContactImportRecord = {
  id: number
  nombre_archivo: string
  tamano_archivo?: number | null
  usuario?: { nombre: string; apellido?: Text } | null
  created_at?: Text
  /** See `importStates`. */
  estado: string
  contactos_nuevos?: number
  contactos_actualizados?: number
  errores_detectados?: number
  total_registros?: number
  observaciones?: Text
  logs?: RowError[]
}

export type RowError = { fila: number; error: string; datos?: unknown }

/** What the upload page hears of the import just made. */
export type ContactImportResult = {
  contactos_nuevos: number
  contactos_actualizados: number
  total_procesados: number
  /** Codes whose rows were left out. */
  comercios_no_encontrados: string[]
  errores: unknown[]
}
