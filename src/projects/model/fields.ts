/** A field that the company adds to all its projects, as its dialog has it. */
export type ProjectCustomField = {
  id: number
  nombre_campo: string
  tipo_campo: string
  requerido: boolean
  descripcion: string
  opciones: FieldOption[]
}

export type FieldOption = { label: string; value: string }

/** "Alta  Tensión" → "alta_tensión" */
export const fieldOption = (typed: string): FieldOption => {
  const label = typed.trim()
  return { label, value: label.toLowerCase().replace(/\s+/g, '_') }
}
