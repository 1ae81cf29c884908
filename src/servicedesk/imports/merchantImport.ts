type Text = string | null | undefined
type Person = { nombre: string; apellido?: Text }

/** A workbook of merchants, and what became of it. */
export type MerchantImportRecord = {
  id: number
  created_at?: Text
  usuario?: Person | null
  /** See `importStates`. */
  estado: string
  total_registros: number
  comercios_nuevos: number
  comercios_actualizados: number
  duplicados_detectados: number
}

/** A row whose terminal or contact clashed with another one. */
export type ImportDuplicateRecord = {
  id?: number
  codigo_comercio: string
  serie?: Text
  /** See `duplicateKinds`. */
  tipo: string
  /** What clashed, as a record or as its JSON text. */
  datos_originales?: unknown
  created_at: string
}

/** Something that the import did. */
export type ImportLogRecord = {
  id?: number
  codigo_comercio?: Text
  accion: string
  descripcion: string
  comercio?: { nombre_fantasia: string } | null
  created_at: string
}

/** Lists may come with their length alone, or cut where they are too long. */
export type WholeList<Row> = { data?: Row[]; total?: number }
